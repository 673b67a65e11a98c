/*
 * Drives a test server over its endpoints under a faked clock, to check which daily tasks exist
 * when work passes from one shift to the next. A test first calls give, which sets the shared name
 * and subTaskId; the helpers that look up, change or hand out the work read these, so they need it
 * to have run. Tests then move the clock, hand out or change the work, and compare what is in
 * hand. The days span the turn of the year.
 */
import { afterAll, beforeEach, expect, test, vi } from 'vitest'

const [first, next, third] = ['2026-12-31', '2027-01-01', '2027-01-02']
// Only Date is faked, so real timers still run for the server. The clock is set before the dynamic
// imports below; static ones would be loaded ahead of this line.
vi.useFakeTimers({ toFake: ['Date'], now: new Date(`${first}T07:45:00+08:00`) })
afterAll(() => void vi.useRealTimers())
const { client } = await import('../../core/database')
const { everyDay, moveTo, planShifts, testServer } = await import('../../testing')
const { call, get } = await testServer()

const work = { beginTime: first, endTime: '2027-01-10', unit: '米' }
let name = ''
let subTaskId = ''

/**
 * Searches by the random name, because tasks of earlier tests stay in the database. The newest
 * comes first, and several tests rely on that when they pick by index.
 */
const tasks = async () => (await get('C1001', 'GET /DailyTask/pageQuery', { blurry: name })).content
/**
 * Keeps only status 1 and shortens each row to day, director, members: 'user-A1001' loses its
 * first five characters and becomes 'A1001'.
 */
const inHand = async () =>
  (await tasks())
    .filter(({ status }) => status === 1)
    .map(({ dailyTime, directorId, memberList }) => [
      dailyTime,
      ...[directorId, ...memberList.map(({ id }) => id)].map(id => id.slice(5)),
    ])
/**
 * Posts the whole stored sub-task back with only the given values replaced, and returns the raw
 * answer so that a test can check its msg.
 */
const change = async (values: object) => {
  const subTask = await get('C1001', 'GET /SubTask/findById', { id: subTaskId })
  return call('C1001', 'POST /SubTask/add', [{ ...subTask, ...values }])
}
const giveAgain = () => get('C1001', 'POST /DailyTask/add', [{ subTaskId }])
const report = (id: string, completedNum: number) => ({ id, completedNum, completedHours: 8 })
const toldOf = async (who: string) =>
  (await get(who, 'GET /StationMessage/pageQuery', { type: 1 })).content
    .map(({ context }) => context)
    .filter(context => context.includes(name))

/**
 * Creates a task of 100 and, out of it, a sub-task of 5 directed by A1001. Shifts that matter for
 * the first daily task must be planned before this call.
 */
async function give(): Promise<void> {
  name = `扩修${Math.random()}`
  await get('C1001', 'POST /Task/selfBuidPlan', { ...work, taskNum: 100, taskName: name })
  const [task] = (await get('C1001', 'GET /Task/pageQuery', { blurry: name })).content
  const row = { ...work, taskNum: 5, weight: 10, type: 1, taskName: name }
  await get('C1001', 'POST /SubTask/addFromApp', [
    { ...row, teamTaskId: task!.id, directorId: 'user-A1001', memberList: [] },
  ])
  // The id is taken from the daily task that adding the sub-task brings about at once; without one
  // this line would throw.
  subTaskId = (await tasks())[0]!.subTaskId
}

// Earlier tests leave the clock and the shifts changed, so both are set anew. A test that plans
// other shifts for one person leaves the other on the early shift.
beforeEach(() => {
  moveTo(`${first}T07:45`)
  client.exec('delete from attendance; delete from leave; delete from overtime')
  planShifts('team-1-1', everyDay('早班'), ['A1001', 'A1002'])
})

test.each([
  ['goes to a colleague', { directorId: 'user-A1002' }, [next, 'A1002']],
  ['gets another member', { memberList: [{ membersId: 'user-A1002' }] }, [next, 'A1001', 'A1002']],
  ['is put off', { beginTime: '2027-01-05' }, ['2027-01-05', 'A1001']],
])('when the next shift %s, the one that ends stays as it was', async (_, values, changed) => {
  await give()
  moveTo(`${first}T15:30`)
  // Adds a second daily task, for the next day, so that the change has both an ending and a coming
  // shift to choose between.
  await giveAgain()
  expect(await change(values)).toMatchObject({ msg: '' })
  expect(await inHand()).toEqual([changed, [first, 'A1001']])
})

// The night shift ends on the next calendar day, yet its daily task keeps the day on which it
// began: at 08:10 on January 1 the report is still for December 31.
test.each([
  ['早班', `${first}T16:10`],
  ['晚班', `${next}T08:10`],
])('whoever comes off the %s reports it, although his work has just gone to a colleague', async (shift, time) => {
  planShifts('team-1-1', everyDay(shift), ['A1001'])
  await give()
  moveTo(time)
  await change({ directorId: 'user-A1002' })
  expect(await inHand()).toEqual([
    [next, 'A1002'],
    [first, 'A1001'],
  ])
  // The second row is the older one, still his, since the newest comes first.
  const { id } = (await tasks())[1]!
  expect(await call('A1001', 'POST /DailyTask/submitDailyTask', report(id, 2))).toMatchObject({ msg: '' })
  expect((await tasks()).map(({ dailyTime }) => dailyTime)).toEqual([next, first])
})

test('two people have the same work on one day, and each keeps his when it is changed again', async () => {
  planShifts('team-1-1', everyDay('中班'), ['A1002'])
  await give()
  moveTo(`${first}T15:30`)
  await change({ directorId: 'user-A1002' })
  await change({ taskNum: 4 })
  // At 15:30 the late shift of the colleague is still to come, so his daily task gets the same day
  // as that of A1001 instead of the next.
  const both = [
    [first, 'A1002'],
    [first, 'A1001'],
  ]
  expect(await inHand()).toEqual(both)

  // Closed, it is not given out again by itself.
  await get('C1001', 'POST /DailyTask/updateType', { planId: (await tasks())[0]!.id, planStatus: 5 })
  // A change would normally reach the open daily tasks; here it must not bring back the closed
  // one, so only that of A1001 remains.
  await change({ endTime: third })
  expect(await inHand()).toEqual(both.slice(1))
})

test('work of a day on which its director was off is that of his next shift, also for whoever joins', async () => {
  await give()
  // The day off has to follow the spread, or the early shift would overwrite it.
  planShifts('team-1-1', { ...everyDay('早班'), [first]: '休' }, ['A1001'])
  moveTo(`${next}T09:00`)
  await change({ memberList: [{ membersId: 'user-A1002' }] })
  expect(await inHand()).toEqual([[next, 'A1001', 'A1002']])
})

test('what was to be done on a day that became a day off is done once, in the next shift', async () => {
  await give()
  const isOffered = async () =>
    (await get('C1001', 'GET /SubTask/waitDailyIssuedSubTask')).some(({ id }) => id === subTaskId)
  planShifts('team-1-1', { ...everyDay('早班'), [first]: '休' }, ['A1001'])
  moveTo(`${first}T10:00`)
  expect(await isOffered()).toBe(false)
  moveTo(`${next}T15:30`)
  expect(await isOffered()).toBe(true)
  await giveAgain()
  // The newest stands on top, and is what he taps.
  await get('A1001', 'POST /DailyTask/submitDailyTask', report((await tasks())[0]!.id, 2))
  // One report closes one day only: the row of January 1 is reported, and that of January 2 stays
  // open.
  expect((await tasks()).map(({ dailyTime, status }) => [dailyTime, status])).toEqual([
    [third, 1],
    [next, 3],
  ])
})

test('two shifts together report no more than there is to do, and leave the work open to changes', async () => {
  await give()
  moveTo(`${first}T15:30`)
  await giveAgain()
  const [later, earlier] = (await tasks()).map(({ id }) => id) as [string, string]
  await get('A1001', 'POST /DailyTask/submitDailyTask', report(earlier, 3))
  moveTo(`${next}T15:50`)
  // The 3 reported in the first shift count here although nobody has confirmed them yet, which
  // leaves 5 - 3 = 2 for the second.
  expect((await get('A1001', 'GET /DailyTask/findById', { id: later })).subTaskVo.completedNum).toBe(3)
  expect(await call('A1001', 'POST /DailyTask/submitDailyTask', report(later, 5))).toMatchObject({
    msg: '完成数量不能大于剩余数量2米',
  })
  await get('A1001', 'POST /DailyTask/submitDailyTask', report(later, 2))
  expect(await change({ precautions: '', endTime: third })).toMatchObject({ msg: '' })
  for (const [id, num] of [
    [later, 2],
    [earlier, 3],
  ] as const)
    expect(await call('C1001', 'POST /DailyTask/confirmDailyTask', report(id, num))).toMatchObject({ msg: '' })
  // Confirmed are 2 + 3 = 5, the whole quantity, so rollUp completes the sub-task.
  expect(await get('C1001', 'GET /SubTask/findById', { id: subTaskId })).toMatchObject({ status: 2, completedNum: 5 })
})

test('whoever has work for two shifts learns which of them was closed', async () => {
  await give()
  moveTo(`${first}T15:30`)
  await giveAgain()
  await get('C1001', 'POST /DailyTask/updateType', { planId: (await tasks())[0]!.id, planStatus: 5 })
  // The closed task is not of today, so the message names its day: '2027-01-01' becomes 1月1日.
  expect((await toldOf('A1001'))[0]).toBe(`朱庆丰已将1月1日的任务“${name}”关闭，您无需再处理。`)
})

test('what somebody was given ahead waits for his leader as soon as he has left the team', async () => {
  planShifts('team-1-1', { [first]: '休', [next]: '休', [third]: '早班' }, ['A1001'])
  await give()
  expect(await inHand()).toEqual([[third, 'A1001']])
  const moveToTeam = (team: string) => client.exec(`update user set org_id = '${team}' where id = 'user-A1001'`)
  moveToTeam('team-1-2')
  const others = await get('C1001', 'GET /SubTask/otherWaitDailyIssuedSubTask')
  // The daily task remains open under its old day until the leader changes the director; the
  // colleague works today, so his is dated December 31.
  expect(others.find(({ id }) => id === subTaskId)).toMatchObject({ hasLeft: true, openTask: { dailyTime: third } })
  await change({ directorId: 'user-A1002' })
  expect(await inHand()).toEqual([[first, 'A1002']])
  // beforeEach does not restore users, and later tests need him in his team.
  moveToTeam('team-1-1')
})

// The columns after the title are the day of the daily task that is reported, the time of the
// report, and whether there was work to score on each of the two days.
test.each([
  ['in time, has nothing to do in the next shift', first, `${first}T15:50`, [true, false]],
  ['a day late, has worked in both', next, `${next}T15:50`, [true, true]],
  ['for yesterday in the morning, has nothing to do today', first, `${next}T08:10`, [true, false]],
])('whoever reports the last of some work %s', async (_, reported, time, worked) => {
  // Scores are asked for by person and day, not by name of the work, so daily tasks of earlier
  // tests would count too.
  client.exec('delete from daily_task; delete from daily_score')
  await give()
  await change({ memberList: [{ membersId: 'user-A1002' }] })
  moveTo(`${first}T15:30`)
  await giveAgain()
  const { id } = (await tasks()).find(({ dailyTime }) => dailyTime === reported)!
  moveTo(time)
  await get('A1001', 'POST /DailyTask/submitDailyTask', report(id, 5))
  moveTo(`${third}T08:30`)
  await get('C1001', 'POST /DailyTask/confirmDailyTask', report(id, 5))
  expect(await inHand()).toEqual([])
  for (const who of ['A1001', 'A1002']) {
    const isToScore = async (assessDate: string) =>
      (await get('C1001', 'GET /DailyAssess/query', { assessDate })).find(row => row.membersId === `user-${who}`)!
        .taskStatus
    expect([await isToScore(first), await isToScore(next)]).toEqual(worked)
  }
})

test('whose shift begins when all of his work has been done has nothing to do, although it is reported a little later', async () => {
  client.exec('delete from daily_task; delete from daily_score')
  planShifts('team-1-1', everyDay('中班'), ['A1002'])
  await give()
  moveTo(`${first}T15:30`)
  await change({ directorId: 'user-A1002' })
  // Both daily tasks have the same day, so the director tells them apart.
  const { id } = (await tasks()).find(({ directorId }) => directorId === 'user-A1001')!
  moveTo(`${first}T16:10`)
  await get('A1001', 'POST /DailyTask/submitDailyTask', report(id, 5))
  await get('C1001', 'POST /DailyTask/confirmDailyTask', report(id, 5))
  const days = await get('C1001', 'GET /DailyAssess/query', { assessDate: first })
  expect(days.find(({ membersId }) => membersId === 'user-A1002')!.taskStatus).toBe(false)
})
