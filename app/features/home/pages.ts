import type { PageRecord } from '../../platform/pages'
import { loadHome } from './service'

const workbench = () => import('./Workbench.vue')
const centre = () => import('./Centre.vue')

export const pages: PageRecord[] = [
  { path: '/pagesA/vpage/index/index', title: '组员端', ownBar: true, screen: loadHome },
  { path: '/pagesC/vpage/index/index', title: '班组长端', ownBar: true, screen: loadHome },
  { path: '/pagesB/vpage/index/index', title: '区队端', ownBar: true, screen: loadHome },

  { path: '/pagesA/vpage/application/index', title: '应用中心', backArrow: false, screen: workbench },
  { path: '/pagesC/vpage/application/index', title: '应用中心', backArrow: false, screen: workbench },
  { path: '/pagesB/vpage/application/index', title: '应用中心', backArrow: false, screen: workbench },

  { path: '/pagesA/vpage/info/center', title: '个人中心', ownBar: true, screen: centre },
  { path: '/pagesC/vpage/info/center', title: '班组长端', ownBar: true, screen: centre },
  { path: '/pagesB/vpage/info/center', title: '个人中心', ownBar: true, screen: centre },
]
