/*
 * Takes one plan through its whole course, from creation to confirmation, and checks whether it
 * ends as finished in time or late. The requests build on each other, each using ids found by the
 * one before.
 */
import { afterAll, expect, test, vi } from 'vitest'
import { moveTo, testServer } from '../../testing'

// Only the date is faked, and before the server starts. Real timers keep running for whatever
// awaits them.
vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-12-30T08:00:00+08:00') })
afterAll(() => void vi.useRealTimers())
const { get } = await testServer()

const [inTime, late] = [4, 5]

test.each([
  ['2026-12-31T11:50', inTime],
  ['2026-12-31T12:10', late],
  ['2027-01-08T08:00', late],
])('work of the last day of a plan that is reported at %s', async (time, planStatus) => {
  const day = '2026-12-30'
  moveTo(`${day}T08:00`)
  const days = { beginTime: day, endTime: day }
  const work = { ...days, taskNum: 10, unit: '米', weight: 100 }
  // The time makes the code unique, so each case finds only its own plan on the shared server.
  const planCode = `T-${time}`
  await get('B1001', 'POST /Plan/add', {
    ...{ planCode, planName: '巷道维护', directorList: [{ id: 'user-B1001' }], ...days },
    planListList: [{ isStandard: 0, operationLabel: '清理浮煤', ...work }],
  })
  const planId = (await get('B1001', 'GET /Plan/query', { blurry: planCode }))[0]!.id
  const [item] = await get('B1001', 'GET /PlanList/query', { planId })
  await get('B1001', 'POST /Task/issueTask', { planListId: item!.id, orgId: 'team-1-1', jointOrgList: [], ...work })
  const [task] = (await get('C1001', 'GET /Task/pageQuery', { blurry: planCode })).content
  await get('C1001', 'POST /SubTask/addFromApp', [
    { ...work, teamTaskId: task!.id, type: 1, taskName: planCode, directorId: 'user-A1001', memberList: [] },
  ])
  const { id } = (await get('C1001', 'GET /DailyTask/pageQuery', { blurry: planCode })).content[0]!

  moveTo(time)
  await get('A1001', 'POST /DailyTask/submitDailyTask', { id, completedNum: 10, completedHours: 8 })
  // Confirmation comes late in every case, so only the time of the report can make the results
  // differ.
  moveTo('2027-01-09T08:00')
  await get('C1001', 'POST /DailyTask/confirmDailyTask', { id, completedNum: 10, completedHours: 8 })
  expect(await get('B1001', 'GET /Plan/findById', { id: planId })).toMatchObject({ planStatus, planSchedule: 100 })
})
