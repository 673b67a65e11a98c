/*
 * Follows the work of a group from the task to the score: who counts as having worked, who is told
 * what, and what becomes of work that is handed on, closed or stopped. The first test goes through
 * a week that crosses the turn of the year, and the later ones set the clock themselves or go on
 * from where it stands. All share one server and find tasks and messages by name, so each task
 * needs a name of its own.
 */
import { afterAll, expect, test, vi } from 'vitest'
import { addDays } from '../../core/dates'
import { client } from '../../core/database'
import { moveTo, planShifts, testServer } from '../../testing'

vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-12-28T08:00:00+08:00') })
afterAll(() => void vi.useRealTimers())
const { call, get } = await testServer()

// The team works without schedules.
client.exec("update org set is_schedule = 0 where id = 'team-1-1'; delete from planned_shift where org_id = 'team-1-1'")

const first = '2026-12-28'
const week = [0, 1, 2, 3, 4, 5, 6].map(age => addDays(first, age))
/**
 * The first of the eight is responsible for the group's tasks and reports; the other seven are its
 * members.
 */
const [director, ...members] = [1, 2, 3, 4, 5, 6, 7, 8].map(number => `user-A100${number}`)
const typeId = (name: string) =>
  (client.prepare('select id from attendance_type where name = ?').get([name]) as { id: string }).id
/** Who was not there on which day, and who came although he had leave. */
const away: Record<string, string> = { 'user-A1002 2026-12-29': '旷工', 'user-A1003 2027-01-01': '事假' }
/**
 * Both entries of away count as not there, the leave as well as the absence without one.
 */
const isThere = (userId: string, date: string) => !away[`${userId} ${date}`]

/**
 * values is spread last, so a test can replace any field, such as the end or the members.
 */
const work = (name: string, values: object = {}) => ({
  ...{ type: 1, taskName: name, beginTime: first, endTime: week.at(-1), taskNum: 5, unit: '米', weight: 5 },
  ...{ directorId: director, memberList: members.map(membersId => ({ membersId })), ...values },
})
await get('C1001', 'POST /Task/selfBuidPlan', {
  ...{ taskName: '巷道扩修', beginTime: first, endTime: week.at(-1), taskNum: 1000, unit: '米' },
})
/**
 * The plan is found again by its name, because the tasks issued below need its id.
 */
const [{ id: teamTaskId } = { id: '' }] = (await get('C1001', 'GET /Task/pageQuery', { blurry: '巷道扩修' })).content

const issue = (name: string, values?: object) =>
  get('C1001', 'POST /SubTask/addFromApp', [{ ...work(name, values), teamTaskId }])
const daily = async (name: string) => (await get('C1001', 'GET /DailyTask/pageQuery', { blurry: name })).content
/**
 * Each person reads his own messages: slice(5) cuts off "user-", so user-A1002 asks as A1002.
 */
const newsOf = async (userId: string, name: string) =>
  (await get(userId.slice(5), 'GET /StationMessage/pageQuery', { type: 1, size: 100 })).content
    .filter(({ context }) => context.includes(name))
    .map(({ title, context }) => `${title} ${context}`)
const rowOf = async (membersId: string, assessDate: string) =>
  (await get('C1001', 'GET /DailyAssess/query', { assessDate })).find(row => row.membersId === membersId)!
/**
 * The person asks for himself, and the end is the last second of the day, so that the whole day is
 * covered.
 */
const workOf = async (userId: string, day: string, who = userId.slice(5)) =>
  (await get(who, 'GET /DailyTask/query', { beginTime: day, endTime: `${day} 23:59:59`, directorId: userId })).map(
    ({ taskName }) => taskName,
  )

test('in a group of eight everybody has worked who was there, and is told whose report it is', async () => {
  const everybody = [director!, ...members]
  for (const [index, day] of week.entries()) {
    moveTo(`${day}T08:00`)
    const name = `扩修第${index + 1}段`
    await issue(name)
    // Whoever has no entry in away for this day is recorded as present.
    await get(
      'C1001',
      'POST /AttendanceDetail/add',
      everybody.map(userId => ({ userId, date: day, attendanceId: typeId(away[`${userId} ${day}`] ?? '出勤') })),
    )
    const [task] = await daily(name)
    const sent = { id: task!.id, completedNum: 5, completedHours: 8 }
    // A member cannot report for the group. The same data are accepted right after from the one
    // who is responsible, and then confirmed.
    expect((await call('A1004', 'POST /DailyTask/submitDailyTask', sent)).msg).toBe('只有任务负责人可以提交')
    await get('A1001', 'POST /DailyTask/submitDailyTask', sent)
    await get('C1001', 'POST /DailyTask/confirmDailyTask', sent)

    // Only rows with taskStatus are sent: somebody without work cannot be scored, and one refused
    // row would stop the whole save. After it nobody is left open.
    const { msg } = await call(
      'C1001',
      'POST /DailyAssess/addAndSave',
      (await get('C1001', 'GET /DailyAssess/query', { assessDate: day }))
        .filter(({ taskStatus }) => taskStatus)
        .map(row => ({ ...row, score: 90 })),
    )
    expect(msg).toBe('')
    expect((await get('C1001', 'GET /DailyAssess/dailyAssessNum', { assessDate: day })).noDailyPerson).toBe(0)
    for (const userId of members) {
      // Who was away does not have the task among his work, but he does have the message, since
      // the task was issued before attendance was recorded.
      expect((await workOf(userId, day)).includes(name), `${userId} ${day}`).toBe(isThere(userId, day))
      expect(await newsOf(userId, name)).toEqual([expect.stringMatching(/^任务下发 .*由负责人.*提交/)])
    }
  }
  const { 'user-A1004': whole, 'user-A1002': less } = Object.fromEntries(
    (await get('C1001', 'GET /MonthlyAssess/query', { assessDate: '2027-01' })).map(row => [row.membersId, row]),
  )
  // Three days of the week lie in January, so 3 * 90 = 270. user-A1002 was away on 29 December,
  // which counts for the month before, so his January is complete too.
  expect([whole!.sumScore, less!.sumScore]).toEqual([270, 270])
  // members[2] is user-A1004, and week[3] is 31 December, the day of the fourth task. The report
  // of user-A1001 counts for him too, so his flag is 0.
  const day = await get('C1001', 'GET /DailyAssess/dailyAssessDetail', { membersId: members[2]!, assessDate: week[3]! })
  expect(day.dailyTask).toContainEqual(expect.objectContaining({ taskName: '扩修第4段', exceptionFlag: 0 }))
})

test('who joins or leaves a group during its day is told, and only he', async () => {
  // The clock still stands on the last day of the week, where the test before left it.
  await issue('扩修绞车房', { memberList: [{ membersId: 'user-A1002' }, { membersId: 'user-A1003' }] })
  const [task] = await daily('扩修绞车房')
  const subTask = await get('C1001', 'GET /SubTask/findById', { id: task!.subTaskId })
  const memberList = [{ membersId: 'user-A1003' }, { membersId: 'user-A1004' }]
  // The whole task is sent back with a new list: user-A1002 leaves, user-A1003 stays and
  // user-A1004 joins.
  await get('C1001', 'POST /SubTask/add', [{ ...subTask, memberList }])
  const titles = async (userId: string) => (await newsOf(userId, '扩修绞车房')).map(text => text.slice(0, 4))
  // The newest message comes first, so user-A1002 has the change before the original task.
  // user-A1003 hears nothing new.
  expect(await Promise.all(['user-A1001', 'user-A1002', 'user-A1003', 'user-A1004'].map(titles))).toEqual([
    ['任务下发'],
    ['任务变更', '任务下发'],
    ['任务下发'],
    ['任务下发'],
  ])
  await get('C1001', 'POST /DailyTask/updateType', { planId: task!.id, planStatus: 5 })
  expect((await titles('user-A1004'))[0]).toBe('任务变更')
  expect(await workOf('user-A1004', week.at(-1)!)).not.toContain('扩修绞车房')
})

/**
 * Handing on and stopping act on the subtask, closing on the task of the day, so the test below
 * sends the ids of both.
 */
const endings: [string, (task: { id: string; subTaskId: string }) => Promise<unknown>][] = [
  [
    'given to a colleague',
    async ({ subTaskId: id }) => {
      const subTask = await get('C1001', 'GET /SubTask/findById', { id })
      return get('C1001', 'POST /SubTask/add', [{ ...subTask, directorId: 'user-A1009' }])
    },
  ],
  ['closed', ({ id }) => get('C1001', 'POST /DailyTask/updateType', { planId: id, planStatus: 5 })],
  ['stopped', ({ subTaskId }) => get('C1001', 'POST /SubTask/updateType', { planId: subTaskId, planStatus: 5 })],
]

test.each(endings)('work that is %s on the next morning stays the work of its day, not reported', async (how, end) => {
  const [day, next] = ['2027-01-05', '2027-01-06']
  const name = `清理水仓 ${how}`
  moveTo(`${day}T00:10`)
  await issue(name, { endTime: next })
  const attendanceId = typeId('出勤')
  const missing = { userId: 'user-A1008', date: day, attendanceId: typeId('旷工') }
  // One was present and the other absent, so the same task must stay the work of user-A1001 and
  // not become that of user-A1008.
  await get('C1001', 'POST /AttendanceDetail/add', [{ userId: director, date: day, attendanceId }, missing])
  moveTo(`${next}T08:00`)
  const [task] = await daily(name)
  await end(task!)

  const { dailyTask } = await get('C1001', 'GET /DailyAssess/dailyAssessDetail', {
    ...{ membersId: director!, assessDate: day },
  })
  // Nobody reported the task, so the flag is 1, unlike the 0 in the group that did report.
  expect(dailyTask!.find(({ taskName }) => taskName === name)).toMatchObject({ exceptionFlag: 1 })
  expect(await workOf('user-A1008', day)).not.toContain(name)
  expect(await workOf(director!, next)).not.toContain(name)
  expect((await rowOf(director!, day)).taskStatus).toBe(true)
  // The work stays in the record of its day, but is gone from the list of what he still has to
  // report.
  const toReport = await get('A1001', 'GET /DailyTask/queryApp', { directorId: director!, status: 1 })
  expect(toReport.map(({ taskName }) => taskName)).not.toContain(name)
  // Only handing on gives user-A1009 the work, and comparing whole lists shows that he has it just
  // once.
  const taken = how === 'given to a colleague' ? [name] : []
  expect((await workOf('user-A1009', next)).filter(found => found === name)).toEqual(taken)
})

// In all three cases the task is closed at 05:00 on the next day. Only work given out at 10:00,
// during the shift, remains work of the 11th.
test.each([
  ['on a day off', { '2027-01-11': '休', '2027-01-12': '早班' }, '08:00', false],
  ['after his last shift', { '2027-01-11': '早班', '2027-01-12': '早班' }, '20:00', false],
  ['during his shift', { '2027-01-11': '早班', '2027-01-12': '早班' }, '10:00', true],
])('work that was given out %s and closed before the next shift', async (_, shifts, time, isWork) => {
  planShifts('team-1-1', shifts, ['A1001'])
  moveTo(`2027-01-11T${time}`)
  const name = `检修风门 ${time}`
  await issue(name, { endTime: '2027-01-12' })
  moveTo('2027-01-12T05:00')
  await get('C1001', 'POST /DailyTask/updateType', { planId: (await daily(name))[0]!.id, planStatus: 5 })
  expect((await workOf(director!, '2027-01-11')).includes(name)).toBe(isWork)
})

test('a score without work can be seen and corrected', async () => {
  const day = '2027-01-04'
  // A score alone makes taskStatus true, so this finds somebody with neither begun work nor a
  // score.
  const row = (await get('C1001', 'GET /DailyAssess/query', { assessDate: day })).find(row => !row.taskStatus)!
  const save = () => call('C1001', 'POST /DailyAssess/addAndSave', [{ ...row, score: 80 }])
  expect((await save()).msg).toBe(`${row.membersName}当天没有需要考核的任务`)
  // Inserted directly, because the endpoint has just refused to do it. With this row taskStatus is
  // true although taskNum stays 0, and the same save now turns 100 into 80.
  client
    .prepare("insert into daily_score (id, members_id, assess_date, score) values ('old', ?, ?, 100)")
    .run([row.membersId, day])
  expect((await save()).code).toBe(0)
  expect(await rowOf(row.membersId, day)).toMatchObject({ taskStatus: true, taskNum: 0, score: 80 })
})
