import type { PageRecord } from '../../platform/pages'

export const pages: PageRecord[] = [
  { path: '/pagesA/vpageA/personSchedu/index', title: '排班', ownBar: true },
  { path: '/pagesC/vpagesA/personSchedu/index', title: '排班' },
  { path: '/pagesB/vpageA/personSchedu/index', title: '排班' },
  { path: '/pagesA/vpageA/personSchedu/selectPerson', title: '人员选择' },
  { path: '/pagesA/vpageA/personSchedu/selectPersonAll', title: '', ownBar: true },
  { path: '/pagesC/vpagesA/personSchedu/selectPersonAll', title: '', ownBar: true },
  { path: '/pagesB/vpageA/personSchedu/selectPersonAll', title: '', ownBar: true },
  { path: '/pagesA/vpageA/personSchedu/toSchedule', title: '', ownBar: true },
  { path: '/pagesC/vpagesA/personSchedu/toSchedule', title: '', ownBar: true },
  { path: '/pagesB/vpageA/personSchedu/toSchedule', title: '', ownBar: true },
  { path: '/pagesC/vpagesA/personSchedu/scheduInfo', title: '排班记录', ownBar: true },
  { path: '/pagesB/vpageA/personSchedu/scheduInfo', title: '排班记录', ownBar: true },
  { path: '/pagesC/vpagesA/personSchedu/createSchedule', title: '新增排班' },
  { path: '/pagesB/vpageA/personSchedu/createSchedule', title: '新增排班' },
  { path: '/pagesC/vpagesA/personSchedu/editSchedule', title: '修改排班' },
  { path: '/pagesB/vpageA/personSchedu/editSchedule', title: '修改排班' },
  { path: '/pagesC/vpagesA/personSchedu/toEditSchedule', title: '', ownBar: true },
  { path: '/pagesB/vpageA/personSchedu/toEditSchedule', title: '', ownBar: true },

  { path: '/pagesA/vpageD/scheduling/myScheduling', title: '我的排班' },
  { path: '/pagesC/vpagesD/scheduling/myScheduling', title: '我的排班' },
]
