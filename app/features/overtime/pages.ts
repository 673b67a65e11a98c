import type { PageRecord } from '../../platform/pages'

export const pages: PageRecord[] = [
  { path: '/pagesA/vpageA/workOvertime/workOvertime', title: '申请加班' },
  { path: '/pagesC/vpagesA/workOvertime/workOvertime', title: '申请加班' },
  { path: '/pagesB/vpageA/workOvertime/workOvertime', title: '申请加班' },

  { path: '/pagesA/vpageB/check/overtimeApproval', title: '详情' },
  { path: '/pagesC/vpagesB/check/overtimeApproval', title: '详情' },
  { path: '/pagesB/vpageB/check/overtimeApproval', title: '详情' },

  { path: '/pagesA/vpageB/myCreation/overtime/detail', title: '详情' },
  { path: '/pagesC/vpagesB/myCreation/overtime/detail', title: '详情' },
  { path: '/pagesB/vpageB/myCreation/overtime/detail', title: '详情' },
]
