/*
 * Checks to which day a person belongs at a given moment, asking the functions of the service
 * directly instead of over the API. Each case plans shifts in the test database, moves the faked
 * clock and compares the answer. The same moment can have several right answers: it depends on
 * whether one asks for the shift that is running, one that begins soon, the one to give out work
 * for, or the one to call people for.
 */
import { afterAll, expect, test, vi } from 'vitest'

vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-12-30T12:00:00+08:00') })
afterAll(() => void vi.useRealTimers())
const { client } = await import('../../core/database')
const { moveTo, planShifts, testServer } = await import('../../testing')
const { calledDay, offeredDays, shiftDay, workingDay } = await import('./service')
await testServer()

const userId = 'user-A1001'
const [before, last, first] = ['2026-12-30', '2026-12-31', '2027-01-01']

// At 20:00 midnight is four hours away, and from then on `workingDay` counts the coming shift; a
// minute earlier it does not. `shiftDay` looks no hours ahead and stays on the old day at 23:30,
// while `offeredDays` looks twelve ahead and finds the shift at noon.
test.each<[time: string, day: string, ask?: typeof shiftDay]>([
  [`${last}T19:59`, last],
  [`${last}T20:00`, first],
  [`${last}T23:30`, first],
  [`${last}T23:30`, last, shiftDay],
  [`${last}T12:00`, first, userId => offeredDays([userId])(userId)],
  [`${first}T00:00`, first],
  [`${first}T08:00`, first],
])('who begins at midnight belongs at %s to %s', (time, day, ask = workingDay) => {
  planShifts('team-1-1', { [first]: '夜班' }, ['A1001'])
  moveTo(time)
  expect(ask(userId)).toBe(day)
})

// The end of a shift is exclusive: at 07:59 it is still that of the evening before, at 08:00 the
// calendar decides.
test.each<[time: string, day: string, ask?: typeof shiftDay]>([
  [`${last}T19:40`, last],
  [`${first}T00:10`, last],
  [`${first}T07:59`, last, shiftDay],
  [`${first}T08:00`, first],
  [`${first}T00:10`, last, userId => offeredDays([userId])(userId)],
  // What begins on this day is for his next shift.
  [`${first}T07:45`, first, userId => offeredDays([userId])(userId)],
])('who works from eight in the evening belongs at %s to %s', (time, day, ask = workingDay) => {
  planShifts('team-1-1', { [last]: '晚班' }, ['A1001'])
  moveTo(time)
  expect(ask(userId)).toBe(day)
})

test('who works by day belongs to the day of the calendar, but for the late evening', () => {
  planShifts('team-1-1', { [before]: '早班', [last]: '早班', [first]: '中班' }, ['A1001'])
  const days = [`${before}T07:00`, `${before}T23:59`, `${last}T00:10`, `${last}T23:59`, `${first}T23:59`].map(time => {
    moveTo(time)
    return workingDay(userId)
  })
  expect(days).toEqual([before, before, last, last, first])
})

// People are called one hour before they begin. With colleagues due at 08:00 the call moves on at
// 07:00, though the leader's own night shift is still running. If they are off, there is no shift
// to call for and his own day stays.
test.each<[own: string, colleagues: string, time: string, day: string]>([
  ['晚班', '白班', `${first}T06:59`, last],
  ['晚班', '白班', `${first}T07:00`, first],
  ['晚班', '白班', `${first}T08:00`, first],
  ['晚班', '休', `${first}T07:45`, last],
  ['中班', '夜班', `${last}T22:59`, last],
  ['中班', '夜班', `${last}T23:00`, first],
  ['白班', '晚班', `${last}T19:45`, last],
])('a leader on %s whose colleagues are on %s calls at %s for %s', (own, colleagues, time, day) => {
  // A call looks at the plans of the whole team, so those left by the tests above, for somebody
  // not planned here, would count too.
  client.exec("delete from planned_shift where org_id = 'team-1-1'")
  const always = (shift: string) => ({ [before]: shift, [last]: shift, [first]: shift })
  planShifts('team-1-1', always(own), ['C1001'])
  planShifts('team-1-1', always(colleagues), ['A1002', 'A1003'])
  moveTo(time)
  expect(calledDay({ id: 'user-C1001', orgId: 'team-1-1' })).toBe(day)
})

test('neither a day off nor the shift of a team that he has left is a shift of his', () => {
  moveTo(`${last}T23:30`)
  planShifts('team-1-1', { [first]: '休' }, ['A1001'])
  expect(workingDay(userId)).toBe(last)
  planShifts('team-1-1', { [first]: '夜班' }, ['A1001'])
  // This moves him for good and nothing puts him back, so a test that needs him in his first team
  // has to stand above this one.
  client.exec(`update user set org_id = 'team-1-2' where id = '${userId}'`)
  expect(workingDay(userId)).toBe(last)
})
