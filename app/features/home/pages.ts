import type { PageRecord } from '../../platform/pages'

export const pages: PageRecord[] = [
  { path: '/pagesA/vpage/index/index', title: '组员端', ownBar: true },
  { path: '/pagesC/vpage/index/index', title: '班组长端', ownBar: true },
  { path: '/pagesB/vpage/index/index', title: '区队端', ownBar: true },

  { path: '/pagesA/vpage/application/index', title: '应用中心', backArrow: false },
  { path: '/pagesC/vpage/application/index', title: '应用中心', backArrow: false },
  { path: '/pagesB/vpage/application/index', title: '应用中心', backArrow: false },

  { path: '/pagesA/vpage/info/center', title: '个人中心', ownBar: true },
  { path: '/pagesC/vpage/info/center', title: '班组长端', ownBar: true },
  { path: '/pagesB/vpage/info/center', title: '个人中心', ownBar: true },
]
