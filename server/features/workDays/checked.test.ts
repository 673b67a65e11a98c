/*
 * Checks which working day a check counts for when it is made around midnight or at the end of a
 * shift. The two tables plan shifts, move the clock and ask checkedDay directly; the last test
 * follows a whole night through the server. Plans and clock are shared state, so each case sets
 * both before it looks.
 */
import { afterAll, expect, test, vi } from 'vitest'

// Must run before the modules below are loaded, which is why they are imported dynamically: plain
// imports would be run first and see the real date. Only Date is replaced, so timers keep working.
vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-05-13T12:00:00+08:00') })
afterAll(() => void vi.useRealTimers())
const { moveTo, planShifts, testServer } = await import('../../testing')
const { checkedDay } = await import('./service')
const { call, get } = await testServer()

const userId = 'user-A1001'
const [first, second] = ['2027-05-13', '2027-05-14']
const until = (day: string) => `${day} 23:59:59`

// With day shifts, the day before still counts until 08:00, but only for what was begun on that
// day. A start further back or in the future gives the current day. The last case crosses a year.
test.each([
  [`${first}T23:50`, until(first), first],
  [`${second}T00:30`, until(first), first],
  [`${second}T07:59`, until(first), first],
  [`${second}T08:00`, until(first), second],
  [`${second}T00:30`, until('2027-05-12'), second],
  // A phone whose clock is ahead.
  [`${second}T00:30`, until('2027-05-15'), second],
  ['2028-01-01T00:30', until('2027-12-31'), '2027-12-31'],
])('by day: at %s, what was begun at %s counts for %s', (time, begun, day) => {
  planShifts('team-1-1', { [first]: '早班', [second]: '早班' }, ['A1001'])
  moveTo(time)
  expect(checkedDay(userId, begun)).toBe(day)
})

// After a night shift, what was begun before 08:00 may still be handed in for that night until
// noon. At 12:00 it counts for the new day, and so does anything begun from 08:05 on.
test.each([
  [`${second}T02:00`, until(second), first],
  [`${second}T07:59`, `${second} 07:50:00`, first],
  // Up again, with what he has seen below.
  [`${second}T08:10`, `${second} 07:50:00`, first],
  [`${second}T11:59`, until(first), first],
  [`${second}T12:00`, until(first), second],
  [`${second}T08:10`, `${second} 08:05:00`, second],
])('by night: at %s, what was begun at %s counts for %s', (time, begun, day) => {
  planShifts('team-1-1', { [first]: '晚班' }, ['A1001'])
  moveTo(time)
  expect(checkedDay(userId, begun)).toBe(day)
})

test('the checks of a night stay until it ends, and the next ones come after it', async () => {
  planShifts('team-1-1', { [first]: '晚班', [second]: '休' }, ['A1001'])
  const open = async () => {
    const tasks = await get('A1001', 'GET /DeviceCheckRecord/deviceTask/query', { isHandle: 0, liableId: userId })
    return tasks.filter(({ taskType, checkCycle }) => taskType === '1' && checkCycle === '每天')
  }
  const days = async () => [...new Set((await open()).map(({ checkDate }) => checkDate))]
  moveTo(`${first}T21:00`)
  const evening = await open()
  expect(evening.length).toBeGreaterThan(0)
  moveTo(`${second}T02:00`)
  // Past midnight the list must be the very same, not a new one for the new date.
  expect(await open()).toEqual(evening)
  const [task] = evening
  const items = await get('A1001', 'GET /DeviceCheckRecord/deviceTask/query', { sourceId: task!.sourceId })
  const ofDay = async (day: string) =>
    (await get('C1001', 'GET /DailyAssess/dailyAssessDetail', { membersId: userId, assessDate: day })).deviceCheckRecord
  const before = (await ofDay(first))!.actualCheckNum
  const details = items.map(({ checkBody, checkStandard }) => ({
    checkBody,
    checkStandard,
    checkResult: '0',
    description: '',
    imgList: [],
  }))
  // The time is 01:50 on 14 May in China, in the middle of the night shift.
  const sent = { id: task!.id, checkTime: '2027-05-13T17:50:00.000Z', details }

  // The shift is over and the list shows the next day, yet the check made at 01:50 is accepted
  // late and counts for the night, not for the 14th.
  moveTo(`${second}T08:05`)
  expect(await days()).toEqual([second])
  expect(await call('A1001', 'POST /DeviceTask/handleCheck', sent)).toMatchObject({ code: 0, msg: '' })
  expect((await ofDay(first))!.actualCheckNum).toBe(before + 1)
  expect((await ofDay(second))!.actualCheckNum).toBe(0)
})
