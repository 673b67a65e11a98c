import type { PageRecord } from '../../platform/pages'

export const pages: PageRecord[] = [
  { path: '/pagesA/vpageA/changeShifts/index', title: '交接班', button: { text: '历史记录' } },
  { path: '/pagesC/vpagesA/changeShifts/index', title: '交接班', button: { text: '历史记录' } },
  { path: '/pagesB/vpageA/changeShifts/index', title: '交接班' },
  { path: '/pagesA/vpageA/changeShifts/taskContent', title: '任务内容' },
  { path: '/pagesC/vpagesA/changeShifts/taskContent', title: '任务内容' },
  { path: '/pagesB/vpageA/changeShifts/taskContent', title: '任务内容' },
  { path: '/pagesA/vpageA/changeShifts/taskContentdetails', title: '任务内容' },
  { path: '/pagesC/vpagesA/changeShifts/taskContentdetails', title: '任务内容' },
  { path: '/pagesA/vpageA/changeShifts/indexChoose', title: '工器具选择' },
  { path: '/pagesC/vpagesA/changeShifts/indexChoose', title: '工器具选择' },
  { path: '/pagesB/vpageA/changeShifts/indexChoose', title: '工器具选择' },
  { path: '/pagesA/vpageA/changeShifts/addTools', title: '新增工器具' },
  { path: '/pagesC/vpagesA/changeShifts/addTools', title: '新增工器具' },
  { path: '/pagesB/vpageA/changeShifts/addTools', title: '新增工器具' },
  { path: '/pagesA/vpageA/changeShifts/details', title: '', ownBar: true },
  { path: '/pagesC/vpagesA/changeShifts/details', title: '', ownBar: true },
  { path: '/pagesA/vpageA/changeShifts/viewdetails', title: '详情' },
  { path: '/pagesC/vpagesA/changeShifts/viewdetails', title: '详情' },

  { path: '/pagesA/vpageB/task/handover/detail', title: '详情' },
  { path: '/pagesC/vpagesB/task/handover/detail', title: '详情' },
  { path: '/pagesB/vpageB/task/handover/detail', title: '详情' },
  { path: '/pagesA/vpageB/task/handover/taskProcess', title: '任务内容' },
  { path: '/pagesC/vpagesB/task/handover/taskProcess', title: '任务内容' },
  { path: '/pagesB/vpageB/task/handover/taskProcess', title: '任务内容' },
]
