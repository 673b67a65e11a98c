import type { PageRecord } from '../../platform/pages'

export const pages: PageRecord[] = [
  { path: '/pagesA/vpageA/message/index', title: '消息通知', ownBar: true },
  { path: '/pagesC/vpagesA/message/index', title: '消息通知', ownBar: true },
  { path: '/pagesB/vpageA/message/index', title: '消息通知', ownBar: true },
  { path: '/pagesA/vpageA/message/detail', title: '消息通知' },
  { path: '/pagesC/vpagesA/message/detail', title: '消息通知' },
  { path: '/pagesB/vpageA/message/detail', title: '消息通知' },
]
