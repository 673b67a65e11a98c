/*
 * Lists the home, the application centre and the personal centre. The first and the last are
 * written out for each tree because their titles differ, while the application centre is the same
 * everywhere and goes through `inTrees`.
 */
import type { PageRecord } from '../../platform/pages'
import { inTrees } from '../../platform/tree'

/**
 * One screen serves the home of all three trees, so a change to it reaches every role.
 */
const home = () => import('./Home.vue')
const centre = () => import('./Centre.vue')

export const pages: PageRecord[] = [
  { path: '/pagesA/vpage/index/index', title: '组员端', ownBar: true, screen: home },
  { path: '/pagesC/vpage/index/index', title: '班组长端', ownBar: true, screen: home },
  { path: '/pagesB/vpage/index/index', title: '区队端', ownBar: true, screen: home },

  ...inTrees('vpage/application/index', {
    title: '应用中心',
    backArrow: false,
    screen: () => import('./Workbench.vue'),
  }),

  { path: '/pagesA/vpage/info/center', title: '个人中心', ownBar: true, screen: centre },
  { path: '/pagesC/vpage/info/center', title: '班组长端', ownBar: true, screen: centre },
  { path: '/pagesB/vpage/info/center', title: '个人中心', ownBar: true, screen: centre },
]
