import type { PageRecord } from '../../platform/pages'

const form = () => import('./LeaveForm.vue')
const record = () => import('./LeaveRecord.vue')

export const pages: PageRecord[] = [
  { path: '/pagesA/vpageA/leave/leave', title: '请假', screen: form },
  { path: '/pagesC/vpagesA/leave/leave', title: '请假', screen: form },
  { path: '/pagesB/vpageA/leave/leave', title: '请假', screen: () => import('./LeaveSample.vue') },

  { path: '/pagesA/vpageB/check/leaveApplication', title: '详情', screen: record, settings: { decides: true } },
  { path: '/pagesC/vpagesB/check/leaveApplication', title: '详情', screen: record, settings: { decides: true, hasPictures: true } },
  { path: '/pagesB/vpageB/check/leaveApplication', title: '详情', screen: record, settings: { decides: true } },

  { path: '/pagesA/vpageB/myCreation/leave/detail', title: '详情', screen: record },
  { path: '/pagesC/vpagesB/myCreation/leave/detail', title: '详情', screen: record },
  { path: '/pagesB/vpageB/myCreation/leave/detail', title: '详情', screen: record },
]
