/*
 * Lists the pages for roll call, attendance and rankings, each with its path, title and a function
 * that imports its screen on demand. One screen often serves several paths, told apart by
 * `settings` or by the query in the address. `inTrees` takes a path without its tree and the roles
 * that get the page; for a leader vpageA/signIn/index becomes /pagesC/vpagesA/signIn/index.
 */
import { Role } from '../../../contract/core/roles'
import type { PageRecord } from '../../platform/pages'
import { inTrees } from '../../platform/tree'

/**
 * Used for scores and for study time. The `by` setting has the same values as the keys of
 * `rankings`, so both must change together.
 */
const ranking = () => import('./Ranking.vue')
/**
 * Serves a leader's own team and, at the district's weekindex, the team named in the query.
 */
const teamToday = () => import('./TeamToday.vue')
const shift = { title: '调整班次', screen: () => import('./ChangeShift.vue') }
const myAttendance = { title: '我的考勤', screen: () => import('./MyAttendance.vue') }

/**
 * Under /pagesA, roll call and editing use the screens in `samples`, not those of leaders and
 * districts.
 */
export const pages: PageRecord[] = [
  { path: '/pagesA/vpageA/signIn/index', title: '点名签到', screen: () => import('./samples/RollCall.vue') },
  { path: '/pagesA/vpageA/signIn/edit', title: '编辑', screen: () => import('./samples/Entry.vue') },
  ...inTrees('vpageA/signIn/index', { title: '点名签到', screen: () => import('./RollCall.vue') }, [
    Role.leader,
    Role.district,
  ]),
  ...inTrees('vpageA/signIn/edit', { title: '编辑', screen: () => import('./Entry.vue') }, [
    Role.leader,
    Role.district,
  ]),
  { path: '/pagesC/vpagesA/signIn/shift', ...shift },
  { path: '/pagesB/vpageA/signIn/shift', ...shift, settings: { ofDistrict: true } },
  { path: '/pagesB/vpageA/signIn/signIn', title: '点名签到', screen: () => import('./Teams.vue') },

  { path: '/pagesA/vpageA/salary/index', title: '排行榜', ownBar: true, screen: ranking, settings: { by: 'score' } },
  { path: '/pagesC/vpagesA/salary/index', title: '今日出勤', screen: teamToday },
  { path: '/pagesB/vpageA/salary/index', title: '今日出勤', screen: () => import('./DistrictToday.vue') },
  ...inTrees('vpageA/salary/weekindex', { title: '本周学习排行榜', screen: ranking, settings: { by: 'study' } }, [
    Role.member,
    Role.leader,
  ]),
  { path: '/pagesB/vpageA/salary/weekindex', title: '', screen: teamToday },
  { path: '/pagesB/vpageA/salary/detail', title: '详情', screen: () => import('./ByType.vue') },

  { path: '/pagesA/vpageD/attendance/myAttendance', ...myAttendance },
  { path: '/pagesC/vpagesD/attendance/myAttendance', ...myAttendance, settings: { leads: true } },
  {
    path: '/pagesC/vpagesD/attendance/overtimeHours',
    title: '月度加班时长',
    screen: () => import('./OvertimeList.vue'),
  },
  {
    path: '/pagesC/vpagesD/attendance/attendanceDetails',
    title: '考勤明细',
    shrinks: true,
    screen: () => import('./Details.vue'),
  },
]
