import type { PageRecord } from '../../platform/pages'

const overview = () => import('./Messages.vue')
const ofType = () => import('./MessagesOfType.vue')

export const pages: PageRecord[] = [
  { path: '/pagesA/vpageA/message/index', title: '消息通知', ownBar: true, screen: overview },
  { path: '/pagesC/vpagesA/message/index', title: '消息通知', ownBar: true, screen: overview },
  { path: '/pagesB/vpageA/message/index', title: '消息通知', ownBar: true, screen: overview },
  { path: '/pagesA/vpageA/message/detail', title: '消息通知', screen: ofType },
  { path: '/pagesC/vpagesA/message/detail', title: '消息通知', screen: ofType },
  { path: '/pagesB/vpageA/message/detail', title: '消息通知', screen: ofType },
]
