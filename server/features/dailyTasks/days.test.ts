/*
 * Follows daily tasks from one day to the next under a clock that the tests set themselves. Each
 * test begins with a fresh plan and task that start on the current fake day and bear it in their
 * name, then moves the clock and reads lists, messages and assessments back. The clock only runs
 * forward between tests, so each has days of its own on the shared server. The helpers narrow what
 * they read to the test's own task id or name.
 */
import { afterAll, afterEach, beforeEach, expect, test, vi } from 'vitest'
import { addDays, today } from '../../core/dates'
import { everyDay, moveTo, planShifts, testServer } from '../../testing'

const setDay = (day: string) => moveTo(`${day}T08:00`)
// Only `Date` is faked, so timers that the server waits for still run. This comes before the
// server is made, so that what is dated during its start already belongs to the fake day. Two days
// on, the tests cross into a new year.
vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-12-30T08:00:00+08:00') })
afterAll(() => void vi.useRealTimers())
const { call, get } = await testServer()
// Everybody used here has the early shift each day, unless a test plans something else.
planShifts('team-1-1', everyDay('早班'), ['A1001', 'A1002', 'A1003', 'A1004'])

let name: string, planId: string, taskId: string, first: string, next: string

/**
 * The work runs for five days beyond `first`, so it is still due when a test moves to `next`.
 * `taskId`, `name` and `first` are read at the call, after `beforeEach` has set them.
 */
const row = (values: object = {}) => ({
  teamTaskId: taskId,
  type: 1,
  taskName: name,
  beginTime: first,
  endTime: addDays(first, 5),
  directorId: 'user-A1001',
  memberList: [{ membersId: 'user-A1002' }],
  taskNum: 5,
  unit: '米',
  weight: 50,
  ...values,
})
/**
 * Newest day first, which the tests rely on when they destructure the result. The search also
 * looks at names of people, so rows are filtered by the task afterwards.
 */
const found = async (blurry = name) =>
  (await get('C1001', 'GET /DailyTask/pageQuery', { blurry, size: 1000 })).content.filter(
    ({ teamTaskId }) => teamTaskId === taskId,
  )
const report = (id: string, completedNum: number) => ({ id, completedNum, completedHours: 1 })
/**
 * What the assessment of one person and day shows of this test's work, or an empty list if it
 * shows no tasks.
 */
const workOf = async (who: string, assessDate: string) =>
  (
    await get('C1001', 'GET /DailyAssess/dailyAssessDetail', { membersId: `user-${who}`, assessDate })
  ).dailyTask?.filter(({ taskName }) => taskName === name) ?? []

// Goes on from wherever the test left the clock, so the next `first` is a day that no earlier test
// has used as its own.
afterEach(() => setDay(addDays(today(), 1)))
beforeEach(async () => {
  first = today()
  next = addDays(first, 1)
  // The day makes the name unique, and so the lookups below can take the first match.
  name = `铺设轨道${first}`
  await get('B1001', 'POST /Plan/add', {
    planCode: name,
    planName: name,
    directorList: [{ id: 'user-B1001' }],
    beginTime: first,
    endTime: next,
    planListList: [
      { isStandard: 0, beginTime: first, endTime: next, taskNum: 1, unit: '米', weight: 100, operationLabel: name },
    ],
  })
  planId = (await get('B1001', 'GET /Plan/query', { blurry: name }))[0]!.id
  await get('C1001', 'POST /Task/selfBuidPlan', {
    planId,
    taskName: name,
    beginTime: first,
    endTime: addDays(first, 30),
    taskNum: 20,
    unit: '米',
  })
  taskId = (await get('C1001', 'GET /Task/pageQuery', { blurry: name })).content[0]!.id
})

test('a day keeps its people, name and quantity when the work changes later, and what is in work follows', async () => {
  await get('C1001', 'POST /SubTask/addFromApp', [row()])
  const [daily] = await found()
  // 5 reported but only 4 confirmed, so one is left and the work goes on tomorrow.
  await get('A1001', 'POST /DailyTask/submitDailyTask', report(daily!.id, 5))
  await get('C1001', 'POST /DailyTask/confirmDailyTask', report(daily!.id, 4))
  const before = await found()

  setDay(next)
  const subTask = await get('C1001', 'GET /SubTask/findById', { id: daily!.subTaskId })
  // Saving sends the whole subtask as it was read, with only the given fields changed.
  const change = (values: object) => get('C1001', 'POST /SubTask/add', [{ ...subTask, ...values }])
  // Issued for the second day before the change, so that there is one settled day and one open day
  // for the change to meet.
  await get('C1001', 'POST /DailyTask/add', [{ subTaskId: subTask.id }])
  await change({
    taskName: '铺设道岔',
    directorId: 'user-A1003',
    memberList: [{ membersId: 'user-A1004' }],
    taskNum: 8,
  })

  // Times are text that begins with the date, so comparing with `next` drops the messages of the
  // first day.
  const toldOf = async (who: string) =>
    (await get(who, 'GET /StationMessage/pageQuery', { type: 1, size: 5 })).content
      .filter(({ sendTime }) => sendTime >= next)
      .map(({ title }) => title)
  // Newest first: A1001 was given the second day and then lost it, while A1003 only hears of work
  // that is new to him.
  expect([await toldOf('A1001'), await toldOf('A1003')]).toEqual([['任务变更', '任务下发'], ['任务下发']])

  // The new name is only on the open day. The settled one kept its own, and the task above both
  // still has the old name.
  expect(await found('铺设道岔')).toMatchObject([{ directorId: 'user-A1003', taskNum: 8, dailyTime: next }])
  // The old name finds both days, the newer one through the name of its task, so the settled day
  // is second.
  const [, old] = await found()
  expect(old).toMatchObject({
    directorId: 'user-A1001',
    memberList: before[0]!.memberList,
    taskName: name,
    taskNum: 5,
    dailyTime: first,
  })
  // Even the subtask inside the daily task is shown as it was on that day, not as it is now.
  expect((await get('C1001', 'GET /DailyTask/findById', { id: daily!.id })).subTaskVo).toMatchObject({
    directorId: 'user-A1001',
    taskNum: 5,
  })
  expect(await workOf('A1001', first)).toMatchObject([{ taskNum: 5, exceptionFlag: 2 }])
  const handedOver = async (userId: string) =>
    (await get('C1001', 'GET /TaskHandover/getSubTaskInfo', { userIds: [userId], planId, date: first })).length
  // A handover for the first day still knows A1002, and does not know A1004, who came later.
  expect([await handedOver('user-A1002'), await handedOver('user-A1004')]).toEqual([1, 0])
  const people = await get('C1001', 'GET /User/query', { orgId: 'team-1-1' })
  // Searching by a person's name has to find the days on which he was a member, not all days of
  // work that he is in now.
  const daysOf = async (jobNumber: string) =>
    (await found(people.find(person => person.jobNumber === jobNumber)!.name)).map(({ dailyTime }) => dailyTime)
  expect([await daysOf('A1002'), await daysOf('A1004')]).toEqual([[first], [next]])
})

test('work that was left open overnight is among the others of its leader until it is settled', async () => {
  await get('C1001', 'POST /SubTask/addFromApp', [row()])
  // Keeps only `openTask` of each match: `[]` means that the work is not in the list,
  // `[undefined]` that it is there with nothing left open.
  const lists = async () =>
    Promise.all(
      (['waitDailyIssuedSubTask', 'otherWaitDailyIssuedSubTask'] as const).map(async list =>
        (await get('C1001', `GET /SubTask/${list}`))
          .filter(({ teamTaskId }) => teamTaskId === taskId)
          .map(({ openTask }) => openTask),
      ),
    )
  // Issued for today, it is neither waiting nor among the others.
  expect(await lists()).toEqual([[], []])
  const [news] = (await get('A1001', 'GET /StationMessage/pageQuery', { type: 1 })).content
  expect(news!.context).toBe(`朱庆丰向您下发了今日任务“${name}”，数量5米。`)

  setDay(next)
  const [{ id, subTaskId }] = (await found()) as [Awaited<ReturnType<typeof found>>[number]]
  expect(await lists()).toEqual([[], [{ id, status: 1, dailyTime: first }]])
  await get('A1001', 'POST /DailyTask/submitDailyTask', report(id, 2))
  // Once reported, the work can be issued again and stands in the waiting list, while the report
  // of 2 stays among the others until the leader confirms it.
  expect(await lists()).toEqual([[undefined], [{ id, status: 3, dailyTime: first }]])
  // A report that awaits confirmation keeps the subtask from being deleted.
  expect(await call('C1001', 'DELETE /SubTask/deleteById', { id: subTaskId })).toMatchObject({
    msg: '该任务已下发，请先关闭或确认日常任务',
  })
  await get('C1001', 'POST /DailyTask/confirmDailyTask', report(id, 2))
  // 2 of 5 are confirmed, so the work still waits to be issued, but nothing of the day before is
  // open.
  expect(await lists()).toEqual([[undefined], []])
})

test('what the next shift was given ends with the work, once all of it is done', async () => {
  await get('C1001', 'POST /SubTask/addFromApp', [row()])
  // By 15:30 the early shift is over, so issuing now is for the next day.
  moveTo(`${first}T15:30`)
  const [{ id, subTaskId }] = (await found()) as [Awaited<ReturnType<typeof found>>[number]]
  await get('C1001', 'POST /DailyTask/add', [{ subTaskId }])
  await get('A1001', 'POST /DailyTask/submitDailyTask', report(id, 5))
  await get('C1001', 'POST /DailyTask/confirmDailyTask', report(id, 5))
  // Confirming all 5 settles the first day and ends the next one with status 5, though nobody
  // reported on it.
  expect((await found()).map(({ dailyTime, status }) => [dailyTime, status])).toEqual([
    [next, 5],
    [first, 4],
  ])
  const [news] = (await get('A1001', 'GET /StationMessage/pageQuery', { type: 1 })).content
  expect(news!.title).toBe('任务变更')
})

test('whoever takes over what was left open overnight has it from that day on', async () => {
  await get('C1001', 'POST /SubTask/addFromApp', [row()])
  setDay(next)
  const [{ subTaskId }] = (await found()) as [Awaited<ReturnType<typeof found>>[number]]
  const subTask = await get('C1001', 'GET /SubTask/findById', { id: subTaskId })
  await get('C1001', 'POST /SubTask/add', [{ ...subTask, taskNum: 4 }])
  // A new quantity alone leaves the day where it is: the first day now says 4.
  expect(await workOf('A1001', first)).toMatchObject([{ taskNum: 4, exceptionFlag: 1 }])
  // A new director moves the open day itself. It is gone from `first`, so he is not charged with a
  // day on which the work was not his.
  await get('C1001', 'POST /SubTask/add', [{ ...subTask, directorId: 'user-A1003' }])
  expect([(await workOf('A1003', first)).length, (await workOf('A1003', next)).length]).toEqual([0, 1])
})

test('whoever joins what was left open overnight has it from that day on, and its report still counts', async () => {
  await get('C1001', 'POST /SubTask/addFromApp', [row()])
  setDay(next)
  const [daily] = await found()
  const subTask = await get('C1001', 'GET /SubTask/findById', { id: daily!.subTaskId })
  const memberList = [...subTask.memberList, { membersId: 'user-A1003' }]
  // Unlike a change of director, a new member splits the work: the first day stays with those who
  // had it, and `next` gets a day with all three.
  await get('C1001', 'POST /SubTask/add', [{ ...subTask, memberList }])
  // Saved once more to show that no third day appears, and that a new quantity reaches both open
  // days.
  await get('C1001', 'POST /SubTask/add', [{ ...subTask, memberList, taskNum: 4 }])
  expect((await found()).map(({ dailyTime, taskNum }) => [dailyTime, taskNum])).toEqual([
    [next, 4],
    [first, 4],
  ])
  const [news] = (await get('A1003', 'GET /StationMessage/pageQuery', { type: 1 })).content
  expect(news!.context).toContain(name)
  // Reports on the first day, which has been split off, under its old id.
  await get('A1001', 'POST /DailyTask/submitDailyTask', report(daily!.id, 2))
  const days = async (who: string) => [(await workOf(who, first)).length, (await workOf(who, next)).length]
  expect([await days('A1001'), await days('A1002'), await days('A1003')]).toEqual([
    [1, 1],
    [1, 1],
    [0, 1],
  ])
})

test('what has been issued ahead stands in one list on every day', async () => {
  const later = addDays(first, 2)
  await get('C1001', 'POST /SubTask/addFromApp', [row({ beginTime: later, endTime: later })])
  const ofTask = <Row extends { teamTaskId: string }>(rows: Row[]) =>
    rows.filter(({ teamTaskId }) => teamTaskId === taskId).length
  const standsIn = async () => {
    const range = { beginTime: today(), endTime: `${today()} 23:59:59` }
    const { content, totalElements } = await get('C1001', 'GET /DailyTask/pageQuery', { ...range, size: 1000 })
    // The counter has to agree with the list on each day that is looked at.
    expect(await get('C1001', 'GET /DailyTask/count', range)).toBe(totalElements)
    return {
      toIssue: ofTask(await get('C1001', 'GET /SubTask/waitDailyIssuedSubTask')),
      others: ofTask(await get('C1001', 'GET /SubTask/otherWaitDailyIssuedSubTask')),
      issued: ofTask(content),
    }
  }
  // Issued for two days ahead, the work is listed as issued from the start and up to its own day,
  // and nowhere else.
  for (const day of [first, next, later]) {
    setDay(day)
    expect(await standsIn()).toEqual({ toIssue: 0, others: 0, issued: 1 })
  }
  // At 08:00 on the day after, the early shift of the director is over, so the work is no longer
  // issued but left open.
  setDay(addDays(later, 1))
  expect(await standsIn()).toEqual({ toIssue: 0, others: 1, issued: 0 })
})

test('work that is given out for tomorrow is work of tomorrow, unless it is done today', async () => {
  const ofTomorrow = { beginTime: next, endTime: next }
  // The same row twice gives two pieces of work: one is done early below, the other put off.
  await get('C1001', 'POST /SubTask/addFromApp', [row(ofTomorrow), row(ofTomorrow)])
  expect((await found()).map(({ dailyTime }) => dailyTime)).toEqual([next, next])
  // Going through numbers drops leading zeros, as the message does: 2027-01-05 reads 1月5日.
  const [, month, day] = next.split('-').map(Number)
  const [news] = (await get('A1001', 'GET /StationMessage/pageQuery', { type: 1 })).content
  expect(news!.context).toBe(`朱庆丰向您下发了${month}月${day}日的任务“${name}”，数量5米。`)
  expect([await workOf('A1001', first), (await workOf('A1001', next)).length]).toEqual([[], 2])

  const [early, other] = await found()
  await get('A1001', 'POST /DailyTask/submitDailyTask', report(early!.id, 5))
  // Reporting ahead of time pulls the daily task to the day on which it was done.
  expect(await get('C1001', 'GET /DailyTask/findById', { id: early!.id })).toMatchObject({ dailyTime: first })

  // Put off by another day.
  const subTask = await get('C1001', 'GET /SubTask/findById', { id: other!.subTaskId })
  const later = addDays(next, 1)
  // Moving the dates of the subtask takes the daily task with it, although that had been issued
  // already.
  await get('C1001', 'POST /SubTask/add', [{ ...subTask, beginTime: later, endTime: later }])
  expect(await get('C1001', 'GET /DailyTask/findById', { id: other!.id })).toMatchObject({ dailyTime: later })
})

// `onDay`, `begins` and `day` pick `first` (0) or `next` (1), and `time` is on `first`. In the top
// row A1001 has the night shift of `next`: at 13:00 the work already waits to be issued, and the
// daily task is for `next`. At 11:00 it is still among the others, but issuing it gives the same
// day.
test.each<[shift: string, onDay: 0 | 1, begins: 0 | 1, time: string, isWaiting: boolean, day: 0 | 1]>([
  // The leader works by day, and his people in the night after it.
  ['夜班', 1, 1, '13:00', true, 1],
  ['夜班', 1, 0, '23:30', true, 1],
  ['夜班', 1, 1, '11:00', false, 1],
  ['晚班', 0, 0, '13:00', true, 0],
  ['早班', 1, 0, '13:00', true, 0],
  ['早班', 1, 1, '19:00', false, 1],
  ['早班', 1, 1, '21:00', true, 1],
])('before the %s of day %i, work from day %i on at %s', async (shift, onDay, begins, time, isWaiting, day) => {
  const days = [first, next]
  planShifts('team-1-1', { [days[onDay]!]: shift }, ['A1001'])
  // Added without being issued, unlike through `addFromApp`, so that the test can look at the
  // lists first.
  await get('C1001', 'POST /SubTask/add', [row({ beginTime: days[begins] })])
  moveTo(`${first}T${time}`)
  const waiting = (await get('C1001', 'GET /SubTask/waitDailyIssuedSubTask')).filter(row => row.teamTaskId === taskId)
  const others = (await get('C1001', 'GET /SubTask/otherWaitDailyIssuedSubTask')).filter(
    row => row.teamTaskId === taskId,
  )
  // The work has to be in exactly one of the two lists.
  expect([waiting.length, others.length]).toEqual(isWaiting ? [1, 0] : [0, 1])
  // Issued from whichever list has it, as the leader may issue early as well.
  await get('C1001', 'POST /DailyTask/add', [{ subTaskId: [...waiting, ...others][0]!.id }])
  const [task] = await found()
  expect(task!.dailyTime).toBe(days[day])

  // What is corrected in the evening stays with its day.
  moveTo(`${first}T23:50`)
  const subTask = await get('C1001', 'GET /SubTask/findById', { id: task!.subTaskId })
  await get('C1001', 'POST /SubTask/add', [{ ...subTask, taskNum: 4 }])
  expect(await found()).toMatchObject([{ dailyTime: days[day], taskNum: 4 }])
})
