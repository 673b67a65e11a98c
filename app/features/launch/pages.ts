import type { PageRecord } from '../../platform/pages'

export const pages: PageRecord[] = [
  // It leads to the login itself, after an update has been offered.
  { path: '/pages/index/index', title: '班组首页', ownBar: true, isPublic: true, screen: () => import('./Launch.vue') },
]
