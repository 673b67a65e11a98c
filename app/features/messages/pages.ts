/*
 * Registers the two message pages through inTrees without naming roles; their screens load on
 * demand.
 */
import type { PageRecord } from '../../platform/pages'
import { inTrees } from '../../platform/tree'

export const pages: PageRecord[] = [
  ...inTrees('vpageA/message/index', { title: '消息通知', ownBar: true, screen: () => import('./Messages.vue') }),
  ...inTrees('vpageA/message/detail', { title: '消息通知', screen: () => import('./MessagesOfType.vue') }),
]
