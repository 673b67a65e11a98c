/*
 * Checks from when a leader can score people for a day, by moving a faked clock across two dates
 * against one shared database. The set-up plans shifts and hands out a task per person. The table
 * of times then compares the day's rows, the day's count and the waiting list, and expects a
 * refusal for whoever is not open yet. The cases build on one another, as records made at 10:00
 * are still there in the later ones and in the last test.
 */
import { afterAll, expect, test, vi } from 'vitest'
import { client } from '../../core/database'
import { everyDay, moveTo, planShifts, testServer } from '../../testing'

const [day, next] = ['2026-12-30', '2026-12-31']
// Faking Date alone leaves the real timers running for whatever is awaited, and the written offset
// fixes the instant whatever zone the machine is in.
vi.useFakeTimers({ toFake: ['Date'], now: new Date(`${day}T07:40:00+08:00`) })
afterAll(() => void vi.useRealTimers())
const { call, get } = await testServer()
client.exec('delete from daily_task; delete from daily_score; delete from attendance; delete from leave')

const typeId = (name: string) =>
  (client.prepare('select id from attendance_type where name = ?').get([name]) as { id: string }).id
const record = (who: string, type: string) =>
  get('C1001', 'POST /AttendanceDetail/add', [{ userId: `user-${who}`, date: day, attendanceId: typeId(type) }])

/**
 * The key doubles as the name of the person's task. A third entry replaces the usual shift on the
 * first date, so A1006 rests that day and has 早班 otherwise.
 */
const team: Record<string, [who: string, shift: string, today?: string]> = {
  白班: ['A1001', '白班'],
  晚班: ['A1002', '晚班'],
  早班: ['A1003', '早班'],
  中班: ['A1004', '中班'],
  夜班: ['A1005', '夜班'],
  休: ['A1006', '早班', '休'],
  病假: ['A1007', '早班'],
  旷工: ['A1008', '早班'],
  'called in': ['A1009', '早班', '休'],
}
const people = Object.entries(team)
for (const [who, shift, today = shift] of Object.values(team))
  planShifts('team-1-1', { ...everyDay(shift), [day]: today }, [who])
await record('A1009', '出勤')

// The leader gives everything out before the day begins.
moveTo(`${day}T07:45`)
const term = { beginTime: day, endTime: '2027-01-10', taskNum: 100, unit: '米' }
await get('C1001', 'POST /Task/selfBuidPlan', { ...term, taskName: '巷道扩修' })
const [{ id: teamTaskId } = { id: '' }] = (await get('C1001', 'GET /Task/pageQuery', { blurry: '巷道扩修' })).content
await get(
  'C1001',
  'POST /SubTask/addFromApp',
  people.map(([taskName, [who]]) => ({
    ...{ ...term, teamTaskId, type: 1, taskName, directorId: `user-${who}`, memberList: [], taskNum: 5, weight: 5 },
  })),
)

const rowsOn = async (assessDate: string) => {
  const rows = await get('C1001', 'GET /DailyAssess/query', { assessDate })
  return people.map(([name, [who]]) => ({ name, ...rows.find(({ membersId }) => membersId === `user-${who}`)! }))
}
const waiting = async () =>
  Object.fromEntries(
    (await get('C1001', 'GET /Assess/query', { status: 0 })).map(row => [row.assessDate, row.unAssessNum]),
  )

const soFar = ['called in', '白班', '早班', '旷工']
const wholeDay = [...soFar, '晚班', '中班']

test.each<[time: string, ofDay: string[], ofNext: string[]]>([
  [`${day}T07:45`, ['called in'], []],
  [`${day}T10:00`, soFar, []],
  [`${day}T20:30`, wholeDay, []],
  [`${next}T00:30`, wholeDay, ['夜班']],
  [`${next}T07:45`, wholeDay, ['夜班']],
  [`${next}T10:00`, wholeDay, ['夜班', '休']],
])('at %s those can be scored whose shift has begun: %j, and of the next day %j', async (time, ofDay, ofNext) => {
  moveTo(time)
  // From here on the records tell the two apart: 旷工 still has to be scored, 病假 does not.
  if (time === `${day}T10:00`) {
    await record('A1007', '病假')
    await record('A1008', '旷工')
  }
  for (const [date, expected] of [
    [day, ofDay],
    [next, ofNext],
  ] as const) {
    const rows = await rowsOn(date)
    const open = rows.filter(({ taskStatus }) => taskStatus).map(({ name }) => name)
    expect(open.sort()).toEqual([...expected].sort())
    expect((await get('C1001', 'GET /DailyAssess/dailyAssessNum', { assessDate: date })).noDailyPerson).toBe(
      expected.length,
    )
    // The list is asked for what is still open, so a date with nobody to score has no entry, which
    // reads as undefined and not as 0.
    expect((await waiting())[date]).toBe(expected.length || undefined)
    for (const row of rows.filter(({ taskStatus }) => !taskStatus))
      expect((await call('C1001', 'POST /DailyAssess/addAndSave', [{ ...row, score: 100 }])).code, row.name).toBe(1)
  }
})

test('whose shift has not begun has work all the same, and has left nothing undone', async () => {
  moveTo(`${day}T10:00`)
  const rows = await rowsOn(day)
  const tasks = Object.fromEntries(rows.map(({ name, taskNum }) => [name, taskNum]))
  expect(tasks).toMatchObject({ 晚班: 1, 中班: 1, 夜班: 0, 休: 0, 病假: 0 })
  const flagOf = async (who: string) =>
    (await get('C1001', 'GET /DailyAssess/dailyAssessDetail', { membersId: `user-${who}`, assessDate: day }))
      .dailyTask!.map(({ exceptionFlag }) => exceptionFlag)
      .join()
  // 白班 has begun by 10:00 without a report and is flagged 1; 晚班 has a task as well but has not
  // begun, so it is 0.
  expect([await flagOf('A1001'), await flagOf('A1002')]).toEqual(['1', '0'])
})
