/*
 * Checks for which day work counts, from the moment a leader gives it out until the worker reports
 * it. A row of the table plans the shifts of one worker, sets the clock to the time of giving out,
 * adds a task over the API, sets the clock to the time of reporting and then compares the task's
 * `dailyTime`. Attendance, overtime or leave can come in before the task is given out, or leave
 * between the two. The rows share one database, so traces of the row before are cleared first.
 */
import { afterAll, beforeEach, expect, test, vi } from 'vitest'

/**
 * Three days in a row across the end of a year, so that stepping a day back or ahead also changes
 * the year.
 */
const [before, date, next] = ['2026-12-30', '2026-12-31', '2027-01-01']
// Only `Date` is faked: real timers keep running, so awaited server work can finish. The clock is
// set before the dynamic imports below, whereas static ones would be loaded ahead of this line.
vi.useFakeTimers({ toFake: ['Date'], now: new Date(`${before}T06:00:00+08:00`) })
afterAll(() => void vi.useRealTimers())
const { client } = await import('../../core/database')
const { everyDay, moveTo, planShifts, testServer } = await import('../../testing')
const { decide, get } = await testServer()

const who = 'A1001'
const userId = `user-${who}`
const period = { beginTime: before, endTime: '2027-01-10', taskNum: 1000, unit: '米' }
await get('C1001', 'POST /Task/selfBuidPlan', { ...period, taskName: '巷道扩修' })
const [{ id: teamTaskId } = { id: '' }] = (await get('C1001', 'GET /Task/pageQuery', { blurry: '巷道扩修' })).content
const typeNamed = (name: string) =>
  (client.prepare('select id from attendance_type where name = ?').get([name]) as { id: string }).id

/** An application of his, approved by his leader. */
async function grant(flowClass: string) {
  const { content } = await get(who, 'GET /Apply/pageQuery', { flowClass })
  await decide('C1001', content.find(({ applyState }) => applyState === 1)!.sourceId)
}
const happens = {
  signedIn: () => get('C1001', 'POST /AttendanceDetail/add', [{ userId, date }]),
  async overtime() {
    const times = { beginTime: `${date} 08:00`, endTime: `${date} 16:00` }
    await get(who, 'POST /OvertimeDetai/addAudit', { ...times, overtimeReason: '抢修', fliePath: [] })
    await grant('加班申请')
  },
  async leave() {
    const leave = { leaveTypeId: typeNamed('病假'), beginTime: date, endTime: date, leaveReason: '发烧', fliePath: [] }
    await get(who, 'POST /LeaveDetail/addAudit', leave)
    await grant('请假申请')
  },
}

let name = ''
beforeEach(() => {
  // A day off on which he signed in or worked overtime is judged differently from a plain one, so
  // what one row has entered must not reach the next.
  client.exec(`delete from attendance where date = '${date}'; delete from leave; delete from overtime`)
  // `planShifts` runs before the row sets its own time. Without this it would run at the time when
  // the previous row reported.
  moveTo(`${before}T06:00`)
  // The task is found again by this name, so it has to differ from row to row.
  name = `扩修${Math.random()}`
})
const task = async () => (await get('C1001', 'GET /DailyTask/pageQuery', { blurry: name })).content[0]!

const [night, day] = [everyDay('晚班'), everyDay('白班')]
const [early, late, midnight] = [everyDay('早班'), everyDay('中班'), everyDay('夜班')]
const resting = { ...early, [date]: '休' }

// Take the second row: at 07:30 the night shift that ends at 08:00 has less than an hour left, so
// the work is for the shift of that evening. In the third row it is 00:30, the running shift still
// has hours to go, and the work counts for the day before.
test.each<
  [
    shifts: Record<string, string>,
    given: string,
    reported: string,
    day: string,
    first?: keyof typeof happens,
    later?: keyof typeof happens,
  ]
>([
  [night, `${date}T07:45`, `${next}T07:50`, date],
  [night, `${date}T07:30`, `${next}T07:50`, date],
  [night, `${date}T00:30`, `${date}T08:15`, before],
  [night, `${date}T02:00`, `${date}T08:15`, before],
  [day, `${date}T06:00`, `${date}T19:45`, date],
  [day, `${date}T19:45`, `${next}T19:30`, next],
  [midnight, `${date}T07:45`, `${next}T07:50`, next],
  [midnight, `${date}T09:00`, `${next}T07:50`, next],
  [early, `${date}T15:30`, `${next}T15:50`, next],
  [early, `${date}T17:00`, `${next}T15:50`, next],
  [late, `${date}T20:30`, `${next}T00:20`, date],
  [{ ...late, [next]: '休' }, `${date}T15:30`, `${next}T00:25`, date],
  [resting, `${date}T08:05`, `${next}T15:50`, next],
  [resting, `${date}T08:05`, `${next}T07:30`, date, 'signedIn'],
  [resting, `${date}T08:05`, `${next}T07:30`, date, 'overtime'],
  [early, `${date}T07:45`, `${next}T15:50`, next, 'leave'],
  [early, `${date}T07:45`, `${next}T15:50`, next, undefined, 'leave'],
  // Overtime on his day off is over, and his next shift begins at midnight.
  [{ ...midnight, [date]: '休' }, `${date}T23:20`, `${next}T07:50`, next, 'overtime'],
  // Forgotten in the evening.
  [early, `${date}T07:45`, `${next}T07:30`, date],
  // Done before its day.
  [resting, `${date}T08:05`, `${date}T15:50`, date],
  // He comes off the night shift, and is on leave for the one that follows at once.
  [{ ...day, [before]: '晚班' }, `${date}T07:45`, `${date}T08:35`, before, 'leave'],
])('%o: given out at %s, reported at %s, work counts for %s', async (shifts, given, reported, day, first, later) => {
  planShifts('team-1-1', shifts, [who])
  moveTo(given)
  if (first) await happens[first]()
  const row = { ...period, teamTaskId, type: 1, taskName: name, directorId: userId, memberList: [], weight: 1 }
  await get('C1001', 'POST /SubTask/addFromApp', [{ ...row, taskNum: 5 }])
  const { id } = await task()
  if (later) {
    // The leave is granted after the work was given out and before it is reported, so the day
    // given at first has become a day off by then.
    moveTo(`${date}T10:00`)
    await happens[later]()
  }
  moveTo(reported)
  await get(who, 'POST /DailyTask/submitDailyTask', { id, completedNum: 5, completedHours: 8 })
  expect((await task()).dailyTime).toBe(day)
})
