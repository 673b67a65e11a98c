import type { PageRecord } from '../../platform/pages'

export const pages: PageRecord[] = [
  { path: '/pagesA/vpage/backlog/index', title: '待办', ownBar: true },
  { path: '/pagesC/vpage/backlog/index', title: '待办', ownBar: true },
  { path: '/pagesB/vpage/backlog/index', title: '待办', ownBar: true },
]
