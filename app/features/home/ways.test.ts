// @vitest-environment happy-dom
import { beforeAll, expect, test } from 'vitest'
import { Role } from '../../../contract/core/roles'
import { open, startWholeApp } from '../../../tests/wholeApp'
import { back, relaunch } from '../../platform/navigator'
import { stack } from '../../platform/stack'
import { routeFor } from '../../platform/tree'
import { soon, top } from '../../testing'

// Without the flag the app would count as started for the first time.
beforeAll(() => {
  startWholeApp()
  localStorage.launchFlag = 'true'
})

const { member, leader, district } = Role

/** Where things lead, in words of the members' tree. */
const pages: Record<string, string> = {
  每日一题: 'learning/dailyQuestion/index',
  请假申请: 'vpageA/leave/leave',
  物资入库: 'vpageA/materialwarehousing/index',
  设备点检: '/pagesD/deviceManagement/deviceCheck/index',
  今日考核: 'vpageA/secondaryPage/assessmenToday/weekindex',
  现场安全: 'vpageA/secondaryPage/siteSafety/index',
  设备异常: 'vpageA/secondaryPage/equipmentAbnormality/index',
  点名签到: 'vpageA/signIn/index',
  任务分派: 'vpageA/task/index',
  每日考核: 'vpageA/assessmentToday/assessmentToday',
  今日出勤: 'vpageA/salary/index',
  班组任务: 'vpageA/renwu/index',
  新建计划: 'vpageA/plan/add',
  计划下发: 'vpageA/plan/index',
  三违登记: 'vpageA/threeDisobeying/threeDisobeying',
  项目计划: 'vpageA/plan/statistics',
  学习专栏: 'learning/index',
  考试专栏: '/pagesD/qualityImprovement/group/exam/index',
  物资退库: 'vpageA/materialReturn/index',
  物资转移: 'vpageA/materialTransfer/index',
  设备档案: '/pagesD/deviceManagement/equipmentArchives/index',
  设备保养: '/pagesD/deviceManagement/maintenance/index',
  换件登记: '/pagesD/deviceManagement/deviceReplace/index',
  换件记录: '/pagesD/deviceManagement/deviceReplace/replacementRecord',
  隐患登记: 'vpageA/hiddenDanger/hiddenDanger',
  质量登记: 'vpageA/quality/quality',
  标准化登记: 'vpageA/standard/standard',
  其他登记: 'vpageA/else/else',
  交接班: 'vpageA/changeShifts/index',
  加班: 'vpageA/workOvertime/workOvertime',
  活动剪影: 'vpageA/activity/index',
  新建任务: 'vpageA/task/add',
  月度考核: 'vpageA/monthlyAssessment/monthlyAssessment',
  排班: 'vpageA/personSchedu/index',
  事故登记: 'vpageA/accident/accident',
  我的收藏: 'vpageD/collection/myCollection',
  我的发布: 'vpageD/release/myRelease',
  学习: 'vpage/study/index',
  我的学习: 'vpageD/myStudy/index',
  我的排班: 'vpageD/scheduling/myScheduling',
  我的设备: 'vpageD/equipment/myEquipment',
  我的考勤: 'vpageD/attendance/myAttendance',
  我的考核: 'vpageD/assessment/myAssessment',
  我的荣誉: 'vpageD/honor/myHonor',
  我的创新: 'vpageD/innovate/myInnovate',
}
/** What leads elsewhere in some role. */
const own: Record<Role, Record<string, string>> = {
  [member]: {},
  [leader]: {},
  [district]: {
    今日考核: 'vpageA/secondaryPage/assessmenToday/index',
    点名签到: 'vpageA/signIn/signIn',
    考试专栏: 'learning/exam/index',
  },
}

/**
 * Matches everything that leads somewhere on the pages below: tiles, figures, buttons in cards and
 * cells in groups.
 */
const places = '.tiles button, .figures button, .card li button, .group .van-cell'
// The last column is the number of places on the page, which changes with the tiles. A leader's
// workbench has groups of 10, 3, 8 and 6 tiles, which makes 27. A member's has 3, 8, 4 and 4,
// which makes 19.
test.each([
  [member, 'vpage/index/index', 7],
  [leader, 'vpage/index/index', 8],
  [district, 'vpage/index/index', 10],
  [member, 'vpage/application/index', 19],
  [leader, 'vpage/application/index', 27],
  [district, 'vpage/application/index', 18],
  [leader, 'vpage/info/center', 10],
  [district, 'vpage/info/center', 6],
])('for role %i, everything on %s leads to its own page', async (role, page, count) => {
  // The role has to be set before the page opens, since it decides what is shown.
  localStorage.authType = role
  const home = routeFor(role, page)
  await open(home)
  // Waiting for the exact number also keeps the test from passing with an empty list.
  await soon(() => expect(top().querySelectorAll(places)).toHaveLength(count))
  // Cuts figures off the end, so that a text like 今日出勤 12/30 is looked up as 今日出勤.
  const names = [...top().querySelectorAll(places)].map(({ textContent }) =>
    textContent!.replace(/[\d—/ ]+$/, '').trim(),
  )
  const found = []
  // Goes by position and looks the elements up again each time, as those found before leaving may
  // have been replaced on return.
  for (const place of names.keys()) {
    top().querySelectorAll<HTMLElement>(places)[place]!.click()
    found.push(stack.at(-1)!.page.path)
    back()
    // The stack and the page on screen must both be home again, or the next click could hit the
    // page just left.
    await soon(() => expect([stack.at(-1)!.page.path, top().dataset.path]).toEqual([home, home]))
  }
  relaunch('/start')
  // What a role has of its own wins over the common table. 点名签到 leads a district to
  // `vpageA/signIn/signIn`, everybody else to `vpageA/signIn/index`. Both lists are in the order
  // of the page, so a mismatch shows which place is wrong.
  expect(found).toEqual(names.map(name => routeFor(role, own[role][name] ?? pages[name]!)))
})
