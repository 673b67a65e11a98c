import { Role } from '../../../contract/core/roles'
import type { PageRecord } from '../../platform/pages'
import { inTrees } from '../../platform/tree'

export const pages: PageRecord[] = [
  ...inTrees('vpageA/culture/index', { title: '班组文化' }, [Role.member, Role.leader]),
  { path: '/pagesB/vpageA/culture/index', title: '班组文化', ownBar: true },

  ...inTrees('vpageA/activity/index', { title: '精彩活动', ownBar: true }),
  ...inTrees('vpageA/activity/add', { title: '主题创建' }),

  ...inTrees('vpageA/activity/components/advertiseView', { title: '宣传稿件详情' }),
  ...inTrees('vpageA/activity/components/caseView', { title: '活动剪影详情', ownBar: true }),

  ...inTrees('vpageD/release/myRelease', { title: '', ownBar: true }),
  ...inTrees('vpageD/release/releaseDetail', { title: '活动剪影详情' }, [Role.member, Role.leader]),

  ...inTrees('vpageD/honor/myHonor', { title: '', ownBar: true }),

  ...inTrees('vpageD/innovate/myInnovate', { title: '', ownBar: true }),
  ...inTrees('vpageD/innovate/myInnovateDetail', { title: '详情' }),

  ...inTrees('vpageD/feedback/myFeedback', { title: '意见反馈' }),
]
