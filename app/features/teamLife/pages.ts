/*
 * Lists the page records of the team life screens: culture, activities, releases, honours,
 * innovations and feedback. Paths without a leading slash go through `inTrees`, whose records are
 * spread into one flat array. Screens are functions around a dynamic import, so a component is
 * loaded when its function is called.
 */
import { Role } from '../../../contract/core/roles'
import type { PageRecord } from '../../platform/pages'
import { inTrees } from '../../platform/tree'

/**
 * Shared by both culture records, which differ in path, bar and settings but show the same
 * component.
 */
const culture = () => import('./Culture.vue')
const ownBar = true

/**
 * The second record is written out with its full path because it alone carries `chooses`.
 */
export const pages: PageRecord[] = [
  ...inTrees('vpageA/culture/index', { title: '班组文化', screen: culture }, [Role.member, Role.leader]),
  { path: '/pagesB/vpageA/culture/index', title: '班组文化', ownBar, screen: culture, settings: { chooses: true } },

  ...inTrees('vpageA/activity/index', { title: '精彩活动', ownBar, screen: () => import('./Activities.vue') }),
  ...inTrees('vpageA/activity/add', { title: '主题创建', screen: () => import('./NewActivity.vue') }),

  ...inTrees('vpageA/activity/components/advertiseView', {
    title: '宣传稿件详情',
    screen: () => import('./Manuscript.vue'),
  }),
  ...inTrees('vpageA/activity/components/caseView', {
    title: '活动剪影详情',
    ownBar,
    screen: () => import('./Album.vue'),
  }),

  ...inTrees('vpageD/release/myRelease', { title: '', ownBar, screen: () => import('./MyReleases.vue') }),
  ...inTrees('vpageD/release/releaseDetail', { title: '活动剪影详情', screen: () => import('./ReleaseDetail.vue') }, [
    Role.member,
    Role.leader,
  ]),

  ...inTrees('vpageD/honor/myHonor', { title: '', ownBar, screen: () => import('./Honours.vue') }),

  ...inTrees('vpageD/innovate/myInnovate', { title: '', ownBar, screen: () => import('./Innovations.vue') }),
  ...inTrees('vpageD/innovate/myInnovateDetail', { title: '详情', screen: () => import('./Innovation.vue') }),

  ...inTrees('vpageD/feedback/myFeedback', { title: '意见反馈', screen: () => import('./Feedback.vue') }),
]
