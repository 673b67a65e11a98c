/*
 * Tests until when the roll call and the schedule of 2026-12-31 stay open, and what becomes of a
 * record when the shift beneath it changes. Both tests use one server and a clock that stands
 * still until it is set. The first sets it row by row and expects signing in and moving to be
 * accepted or refused together. The second stays at 21:00, and its steps must keep their order,
 * because each starts from the record that the one before left.
 */
import { afterAll, expect, test, vi } from 'vitest'
import { moveTo, testServer } from '../../testing'

// Timers other than Date stay real, so whatever the server awaits still completes.
vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-12-31T21:00:00+08:00') })
afterAll(() => void vi.useRealTimers())
const { call, get } = await testServer()

const date = '2026-12-31'
const ON_DUTY = 'attendance-type-1'

const rowsOf = async (orgId: string, day = date) =>
  (await get('B1001', 'GET /PersonSchedulingDetail/querySchedulingGroup', { orgId, date: day })).flatMap(
    ({ personSchedulingDetailList }) => personSchedulingDetailList,
  )

/** A team in a day and a night shift, which ends at eight, and one whose shifts begin and end at midnight. */
test.each([
  ['2027-01-01T07:59:00+08:00', 'team-1-2', true],
  ['2027-01-01T08:00:00+08:00', 'team-1-2', false],
  ['2027-01-01T00:04:00+08:00', 'team-1-1', false],
  ['2027-01-02T00:04:00+08:00', 'team-1-2', false],
  ['2026-12-30T23:59:00+08:00', 'team-1-2', false],
  ['2026-12-30T19:59:00+08:00', 'team-1-1', false],
  ['2026-12-30T20:00:00+08:00', 'team-1-1', true],
])('at %s people of %s are signed in for the last day of the year: %s', async (now, orgId, isOpen) => {
  vi.setSystemTime(new Date(now))
  // Somebody resting or without a shift would not do: the row is sent back below with its own
  // shift, so that an accepted cover changes nothing in the plan.
  const row = (await rowsOf(orgId)).find(({ shiftType }) => !['', '休'].includes(shiftType))!
  expect(row.isOpen).toBe(Number(isOpen))
  const signed = await call('B1001', 'POST /AttendanceDetail/add', [{ ...row, attendanceId: ON_DUTY }])
  const moved = await call('B1001', 'POST /PersonScheduling/cover', {
    ...{ orgId, beginTime: date, endTime: date },
    personSchedulingDetailList: [{ userId: row.userId, date, shiftType: row.shiftType }],
  })
  // The times are written with +08:00, so their first ten characters are the local date that the
  // refusal names: 08:00 on New Year's Day gives 2027-01-01.
  const refusals = ['只能为当天签到', '只能调整当天的班次'].map(refusal => `${refusal}，今天是${now.slice(0, 10)}`)
  expect([signed.msg, moved.msg]).toEqual(isOpen ? ['', ''] : refusals)
})

test('called in on a day off, and sent home again: each time the record is the right one', async () => {
  moveTo(`${date}T21:00`)
  const orgId = 'team-1-1'
  const groups = await get('C1001', 'GET /PersonSchedulingDetail/querySchedulingGroup', { orgId, date })
  const resting = groups.find(({ shiftType }) => shiftType === '休')!
  const { userId } = resting.personSchedulingDetailList.find(({ isAttendance }) => !isAttendance)!
  const now = async () => {
    const { shiftType, isAttendance, attendanceType } = (await rowsOf(orgId)).find(row => row.userId === userId)!
    return [shiftType, isAttendance, attendanceType]
  }
  const move = (shiftType: string) =>
    get('B1001', 'POST /PersonScheduling/cover', {
      ...{ orgId, beginTime: date, endTime: date },
      personSchedulingDetailList: [{ userId, date, shiftType }],
    })
  const sign = () => get('C1001', 'POST /AttendanceDetail/add', [{ userId, date }])

  await get('C1001', 'POST /AttendanceDetail/addAttendanceForRest', [resting])
  expect(await now()).toEqual(['休', 1, '休息'])
  // A recorded rest day cannot be true in a shift, so the record goes and he counts as not called.
  await move('早班')
  expect(await now()).toEqual(['早班', 0, ''])
  await sign()
  // Being on duty is true in either shift, so here the record survives the move.
  await move('中班')
  expect(await now()).toEqual(['中班', 1, '出勤'])
  await move('休')
  expect(await now()).toEqual(['休', 0, ''])

  // Tapped by mistake while he rests.
  await sign()
  // He is at rest in the plan already, yet this move has to clear the mistaken record.
  await move('休')
  expect(await now()).toEqual(['休', 0, ''])
  // Signed in first, and only then moved to the shift for which he has come.
  await sign()
  await move('早班')
  expect(await now()).toEqual(['早班', 1, '出勤'])
})
