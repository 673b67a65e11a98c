import type { PageRecord } from '../../platform/pages'

export const pages: PageRecord[] = [
  { path: '/pagesA/vpageA/culture/index', title: '班组文化' },
  { path: '/pagesC/vpagesA/culture/index', title: '班组文化' },
  { path: '/pagesB/vpageA/culture/index', title: '班组文化', ownBar: true },

  { path: '/pagesA/vpageA/activity/index', title: '精彩活动', ownBar: true },
  { path: '/pagesC/vpagesA/activity/index', title: '精彩活动', ownBar: true },
  { path: '/pagesB/vpageA/activity/index', title: '精彩活动', ownBar: true },
  { path: '/pagesA/vpageA/activity/add', title: '主题创建' },
  { path: '/pagesC/vpagesA/activity/add', title: '主题创建' },
  { path: '/pagesB/vpageA/activity/add', title: '主题创建' },

  { path: '/pagesA/vpageA/activity/components/advertiseView', title: '宣传稿件详情' },
  { path: '/pagesC/vpagesA/activity/components/advertiseView', title: '宣传稿件详情' },
  { path: '/pagesB/vpageA/activity/components/advertiseView', title: '宣传稿件详情' },
  { path: '/pagesA/vpageA/activity/components/caseView', title: '活动剪影详情', ownBar: true },
  { path: '/pagesC/vpagesA/activity/components/caseView', title: '活动剪影详情', ownBar: true },
  { path: '/pagesB/vpageA/activity/components/caseView', title: '活动剪影详情', ownBar: true },

  { path: '/pagesA/vpageD/release/myRelease', title: '', ownBar: true },
  { path: '/pagesC/vpagesD/release/myRelease', title: '', ownBar: true },
  { path: '/pagesB/vpageD/release/myRelease', title: '', ownBar: true },
  { path: '/pagesA/vpageD/release/releaseDetail', title: '活动剪影详情' },
  { path: '/pagesC/vpagesD/release/releaseDetail', title: '活动剪影详情' },

  { path: '/pagesA/vpageD/honor/myHonor', title: '', ownBar: true },
  { path: '/pagesC/vpagesD/honor/myHonor', title: '', ownBar: true },
  { path: '/pagesB/vpageD/honor/myHonor', title: '', ownBar: true },

  { path: '/pagesA/vpageD/innovate/myInnovate', title: '', ownBar: true },
  { path: '/pagesC/vpagesD/innovate/myInnovate', title: '', ownBar: true },
  { path: '/pagesB/vpageD/innovate/myInnovate', title: '', ownBar: true },
  { path: '/pagesA/vpageD/innovate/myInnovateDetail', title: '详情' },
  { path: '/pagesC/vpagesD/innovate/myInnovateDetail', title: '详情' },
  { path: '/pagesB/vpageD/innovate/myInnovateDetail', title: '详情' },

  { path: '/pagesA/vpageD/feedback/myFeedback', title: '意见反馈' },
  { path: '/pagesC/vpagesD/feedback/myFeedback', title: '意见反馈' },
  { path: '/pagesB/vpageD/feedback/myFeedback', title: '意见反馈' },
]
