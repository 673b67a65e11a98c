import type { PageRecord } from '../../platform/pages'

export const pages: PageRecord[] = [
  { path: '/pagesA/vpageA/leave/leave', title: '请假' },
  { path: '/pagesC/vpagesA/leave/leave', title: '请假' },
  { path: '/pagesB/vpageA/leave/leave', title: '请假' },

  { path: '/pagesA/vpageB/check/leaveApplication', title: '详情' },
  { path: '/pagesC/vpagesB/check/leaveApplication', title: '详情' },
  { path: '/pagesB/vpageB/check/leaveApplication', title: '详情' },

  { path: '/pagesA/vpageB/myCreation/leave/detail', title: '详情' },
  { path: '/pagesC/vpagesB/myCreation/leave/detail', title: '详情' },
  { path: '/pagesB/vpageB/myCreation/leave/detail', title: '详情' },
]
