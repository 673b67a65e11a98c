import type { PageRecord } from '../../platform/pages'

export const pages: PageRecord[] = [
  { path: '/pagesA/vpageA/signIn/index', title: '点名签到' },
  { path: '/pagesC/vpagesA/signIn/index', title: '点名签到' },
  { path: '/pagesB/vpageA/signIn/index', title: '点名签到' },
  { path: '/pagesA/vpageA/signIn/edit', title: '编辑' },
  { path: '/pagesC/vpagesA/signIn/edit', title: '编辑' },
  { path: '/pagesB/vpageA/signIn/edit', title: '编辑' },
  { path: '/pagesC/vpagesA/signIn/shift', title: '调整班次' },
  { path: '/pagesB/vpageA/signIn/shift', title: '调整班次' },
  { path: '/pagesB/vpageA/signIn/signIn', title: '点名签到' },

  { path: '/pagesA/vpageA/salary/index', title: '排行榜', ownBar: true },
  { path: '/pagesC/vpagesA/salary/index', title: '今日出勤' },
  { path: '/pagesB/vpageA/salary/index', title: '今日出勤' },
  { path: '/pagesA/vpageA/salary/weekindex', title: '本周学习排行榜' },
  { path: '/pagesC/vpagesA/salary/weekindex', title: '本周学习排行榜' },
  { path: '/pagesB/vpageA/salary/weekindex', title: '' },
  { path: '/pagesB/vpageA/salary/detail', title: '详情' },

  { path: '/pagesA/vpageD/attendance/myAttendance', title: '我的考勤' },
  { path: '/pagesC/vpagesD/attendance/myAttendance', title: '我的考勤' },
  { path: '/pagesC/vpagesD/attendance/overtimeHours', title: '月度加班时长' },
  { path: '/pagesC/vpagesD/attendance/attendanceDetails', title: '考勤明细', shrinks: true },
]
