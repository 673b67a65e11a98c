/*
 * Pins down how typed days, periods and words are corrected or refused. The tests about days
 * freeze the clock on a leap day, because the result depends on today, and hand the real clock
 * back at the end. The remaining tests need no clock.
 */
import { expect, test, vi } from 'vitest'
import { dayOfRepair, filled, pastDay, period } from './forms'
import { must } from './refusal'

test('a day on which something was done has been, and a phone that is a day ahead means today', () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2024-02-29T08:10:00+08:00') })
  const days = ['2024-02-28', '2024-02-29', '2024-02-29 23:00:00', '2024-03-01', '2024-03-01 07:00:00']
  // Tomorrow becomes the present moment, cut to the length typed: 10 characters give 2024-02-29,
  // 19 give 2024-02-29 08:10:00 and not the 07:00 that was typed.
  expect(days.map(day => pastDay(day, '不能晚于今天'))).toEqual([
    ...days.slice(0, 3),
    '2024-02-29',
    '2024-02-29 08:10:00',
  ])
  expect(() => pastDay('2024-03-02', '不能晚于今天')).toThrow('不能晚于今天')
  vi.useRealTimers()
})

// Whole days are compared, so 07:00 on the 26th is kept although the find was at 15:00.
test.each([
  ['2024-02-24', '早'],
  ['2024-02-25', '2024-02-26'],
  ['2024-02-25 23:00:00', '2024-02-26 15:00:00'],
  ['2024-02-26 07:00:00', '2024-02-26 07:00:00'],
  ['2024-02-27', '2024-02-27'],
  ['2024-03-01', '2024-02-29'],
  ['2024-03-02', '晚'],
])('what was found on the 26th and is said to be put right on %s: %s', (typed, kept) => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2024-02-29T08:10:00+08:00') })
  const read = () => dayOfRepair(typed, '2024-02-26 15:00:00', { early: '早', late: '晚' })
  // A single character is the message of a refusal, anything longer the day that is kept.
  if (kept.length > 1) expect(read()).toBe(kept)
  else expect(read).toThrow(kept)
  vi.useRealTimers()
})

test('a period may be one day, and does not end before it begins', () => {
  const day = { beginTime: '2024-03-05', endTime: '2024-03-05' }
  expect(period(day)).toEqual(day)
  expect(() => period({ ...day, endTime: '2024-03-04' })).toThrow('开始时间不能大于结束时间')
})

test('blanks are no words', () => {
  expect(filled(' 补网 ', '必填')).toBe('补网')
  for (const text of ['  ', '', undefined]) expect(() => filled(text, '必填')).toThrow('必填')
})

test('what has to be there may be 0 or empty, but not missing', () => {
  expect([must(0, '没有'), must('', '没有')]).toEqual([0, ''])
  for (const missing of [undefined, null, false]) expect(() => must(missing, '没有')).toThrow('没有')
})
