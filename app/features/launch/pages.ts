import type { PageRecord } from '../../platform/pages'

export const pages: PageRecord[] = [
  { path: '/pages/index/index', title: '班组首页', ownBar: true, screen: () => import('./Launch.vue') },
]
