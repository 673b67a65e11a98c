import type { PageRecord } from '../../platform/pages'

const screen = () => import('./TodoPage.vue')

export const pages: PageRecord[] = [
  { path: '/pagesA/vpage/backlog/index', title: '待办', ownBar: true, screen },
  { path: '/pagesC/vpage/backlog/index', title: '待办', ownBar: true, screen },
  { path: '/pagesB/vpage/backlog/index', title: '待办', ownBar: true, screen },
]
