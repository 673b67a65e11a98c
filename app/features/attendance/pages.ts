import { Role } from '../../../contract/core/roles'
import type { PageRecord } from '../../platform/pages'
import { inTrees } from '../../platform/tree'

export const pages: PageRecord[] = [
  ...inTrees('vpageA/signIn/index', { title: '点名签到' }),
  ...inTrees('vpageA/signIn/edit', { title: '编辑' }),
  ...inTrees('vpageA/signIn/shift', { title: '调整班次' }, [Role.leader, Role.district]),
  { path: '/pagesB/vpageA/signIn/signIn', title: '点名签到' },

  { path: '/pagesA/vpageA/salary/index', title: '排行榜', ownBar: true },
  ...inTrees('vpageA/salary/index', { title: '今日出勤' }, [Role.leader, Role.district]),
  ...inTrees('vpageA/salary/weekindex', { title: '本周学习排行榜' }, [Role.member, Role.leader]),
  { path: '/pagesB/vpageA/salary/weekindex', title: '' },
  { path: '/pagesB/vpageA/salary/detail', title: '详情' },

  ...inTrees('vpageD/attendance/myAttendance', { title: '我的考勤' }, [Role.member, Role.leader]),
  { path: '/pagesC/vpagesD/attendance/overtimeHours', title: '月度加班时长' },
  { path: '/pagesC/vpagesD/attendance/attendanceDetails', title: '考勤明细', shrinks: true },
]
