/*
 * Settles what a day says when a sign-in and a leave meet on it. The steps run at set times of a
 * faked clock, because the outcome depends on when somebody asked, signed in or reported, and not
 * simply on which entry came last. The tests share one database and one date, so the later two
 * clear the tables before they plan the shift and sign people in. The result is read back as the
 * attendance type of the day.
 */
import { afterAll, expect, test, vi } from 'vitest'

vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-03-16T07:00:00+08:00') })
afterAll(() => void vi.useRealTimers())
/**
 * Loaded after the clock is set: a static import would run first, and whatever reads the date
 * while loading would see the real one.
 */
const { moveTo, planShifts, testServer } = await import('../../testing')
const { client } = await import('../../core/database')
const { call, decide, get } = await testServer()

const date = '2027-03-16'
client.exec(`delete from attendance where date = '${date}'`)
const [ON_DUTY, LATE] = ['attendance-type-1', 'attendance-type-4']
type Step = 'asks' | 'is granted it' | 'is signed in' | 'is late' | 'is corrected'
// What counts is when the leave was asked for, not when it was granted. Asked for at 11:00 after a
// sign-in at 10:00 it takes the day (A1011); asked for at 10:00 before a sign-in at 11:00 it does
// not, though granted at 12:00 (A1013). 迟到 stands against a later leave, and a leave not yet
// granted changes nothing.
test.each<[who: string, steps: Step[], type: string]>([
  ['A1011', ['is signed in', 'asks', 'is granted it'], '病假'],
  ['A1012', ['is signed in', 'asks', 'is granted it', 'is corrected'], '出勤'],
  ['A1013', ['asks', 'is signed in', 'is granted it'], '出勤'],
  ['A1014', ['asks', 'is granted it', 'is signed in'], '出勤'],
  ['A1015', ['is late', 'asks', 'is granted it'], '迟到'],
  ['A1016', ['is signed in', 'asks'], '出勤'],
])('of %s, who %j in this order, the day says %s', async (who, steps, type) => {
  const userId = `user-${who}`
  planShifts('team-1-2', { [date]: '白班' }, [who])
  const record = async (attendanceId?: string) =>
    expect(await call('C1002', 'POST /AttendanceDetail/add', [{ userId, date, attendanceId }])).toMatchObject({
      code: 0,
    })
  const take: Record<Step, () => Promise<unknown>> = {
    asks: () =>
      get(who, 'POST /LeaveDetail/addAudit', {
        ...{ leaveTypeId: 'attendance-type-7', beginTime: date, endTime: date, leaveReason: '发烧', fliePath: [] },
      }),
    async 'is granted it'() {
      const { content } = await get(who, 'GET /Apply/pageQuery', { flowClass: '请假申请' })
      await decide('C1002', content[0]!.sourceId)
    },
    'is signed in': () => record(),
    'is late': () => record(LATE),
    'is corrected': () => record(ON_DUTY),
  }
  for (const [hour, step] of steps.entries()) {
    // The steps fall on 10:00, 11:00 and so on, so no two share a time.
    moveTo(`${date}T1${hour}:00`)
    await take[step]()
  }
  const day = await get('B1001', 'GET /AttendanceDetail/queryOne', { userId, queryDate: date })
  expect(day.attendanceTypeName).toBe(type)
})

const next = '2027-03-17'
// Leave that runs on to the next day spares the first one if it was asked for in the evening, or
// if work was reported for that day. Asked for at 10:00 without a report it takes the day, and so
// does leave for that single day even at 20:30.
test.each<[who: string, asks: string, from: string, until: string, reports: boolean, type: string]>([
  // His work is done, and the form proposes today.
  ['A1011', '20:30', date, next, false, '出勤'],
  ['A1015', '19:40', date, next, false, '出勤'],
  ['A1012', '10:00', date, next, true, '出勤'],
  ['A1013', '10:00', date, next, false, '事假'],
  ['A1014', '20:30', date, date, false, '事假'],
])('of %s, who is signed in and asks at %s for %s to %s (reported: %s), the day says %s', async (...of) => {
  const [who, asks, beginTime, endTime, reports, type] = of
  const userId = `user-${who}`
  client.exec(`delete from attendance where date = '${date}'; delete from leave; delete from daily_task`)
  planShifts('team-1-2', { [date]: '白班' }, [who])
  moveTo(`${date}T07:50`)
  await get('C1002', 'POST /AttendanceDetail/add', [{ userId, date }])
  const work = { beginTime: date, endTime: next, taskNum: 5, unit: '米' }
  const taskName = `扩修${who}`
  await get('C1002', 'POST /Task/selfBuidPlan', { ...work, taskName })
  const [task] = (await get('C1002', 'GET /Task/pageQuery', { blurry: taskName })).content
  const part = { ...work, teamTaskId: task!.id, type: 1, taskName, directorId: userId, memberList: [], weight: 10 }
  await get('C1002', 'POST /SubTask/addFromApp', [part])
  moveTo(`${date}T${asks}`)
  const leaveTypeId = (client.prepare("select id from attendance_type where name = '事假'").get() as { id: string }).id
  await get(who, 'POST /LeaveDetail/addAudit', {
    leaveTypeId,
    beginTime,
    endTime,
    leaveReason: '家中有事',
    fliePath: [],
  })
  if (reports) {
    moveTo(`${date}T19:50`)
    const [{ id } = { id: '' }] = await get(who, 'GET /DailyTask/queryApp', { directorId: userId, status: 1 })
    await get(who, 'POST /DailyTask/submitDailyTask', { id, completedNum: 2, completedHours: 8 })
  }
  moveTo(`${next}T09:00`)
  const { content } = await get(who, 'GET /Apply/pageQuery', { flowClass: '请假申请' })
  // Picks the application by its state and not by its place, as others of the same person may be
  // listed too.
  await decide('C1002', content.find(({ applyState }) => applyState === 1)!.sourceId)
  const typeOn = async (queryDate: string) =>
    (await get('B1001', 'GET /AttendanceDetail/queryOne', { userId, queryDate })).attendanceTypeName
  expect(await typeOn(date)).toBe(type)
  if (endTime === next) expect(await typeOn(next)).toBe('事假')
})

test('whoever corrects the kind of his leave later still was there before it', async () => {
  const who = 'A1015'
  const userId = `user-${who}`
  client.exec(`delete from attendance where date = '${date}'; delete from leave`)
  planShifts('team-1-2', { [date]: '白班' }, [who])
  moveTo(`${date}T07:50`)
  await get('C1002', 'POST /AttendanceDetail/add', [{ userId, date }])
  // The second leave covers the same days but is asked for the next morning. It must replace the
  // kind of leave on the second day and still leave 出勤 on the first, although it came long after
  // the sign-in.
  for (const [time, leaveTypeId] of [
    [`${date}T20:30`, 'attendance-type-6'],
    [`${next}T09:00`, 'attendance-type-7'],
  ]) {
    moveTo(time!)
    const leave = { leaveTypeId, beginTime: date, endTime: next, leaveReason: '发烧', fliePath: [] }
    await get(who, 'POST /LeaveDetail/addAudit', leave)
    const { content } = await get(who, 'GET /Apply/pageQuery', { flowClass: '请假申请' })
    await decide('C1002', content[0]!.sourceId)
  }
  const typeOn = async (queryDate: string) =>
    (await get('B1001', 'GET /AttendanceDetail/queryOne', { userId, queryDate })).attendanceTypeName
  expect([await typeOn(date), await typeOn(next)]).toEqual(['出勤', '病假'])
})
