/*
 * Checks how dates are read, written and counted, with results that hold in a zone eight hours
 * ahead of UTC.
 */
import { expect, test, vi } from 'vitest'
import { addDays, instant, mondayOf, monthOf, parseDate, secondsAfter, secondsSince } from './dates'

// 16:30Z is 00:30 on the next day there. 2024-02-30 would roll over into March, so its month no
// longer matches and it is refused. 20240305 has 8 digits, too few to be taken for milliseconds,
// which need 11 to 14.
test.each([
  ['2024-03-05', '2024-03-05 00:00:00'],
  ['2024-3-5 8:07', '2024-03-05 08:07:00'],
  ['2024/03/05 08:07:09', '2024-03-05 08:07:09'],
  ['2024.3.5T23:59:59.999', '2024-03-05 23:59:59'],
  ['2024-02', '2024-02-01 00:00:00'],
  ['2024-03-05T16:30:00Z', '2024-03-06 00:30:00'],
  ['2024-03-05T08:30:00+08:00', '2024-03-05 08:30:00'],
  [1_709_656_200_000, '2024-03-06 00:30:00'],
  [' 1709656200000 ', '2024-03-06 00:30:00'],
  ['2024-02-30', undefined],
  ['2024-13-01', undefined],
  ['20240305', undefined],
  ['2024-03-05T99:00:00Z', undefined],
  ['', undefined],
  [null, undefined],
])('%j is %s', (sent, expected) => {
  const read = parseDate(sent)
  expect(read && instant(read)).toBe(expected)
})

test('weeks begin on Monday, months end with their last day, and days go on over both', () => {
  const days = ['2024-03-03', '2024-03-04', '2024-03-10', '2024-03-11']
  // 3 March 2024 is a Sunday, day 0: (0 + 6) % 7 goes back six days, to 26 February.
  expect(days.map(mondayOf)).toEqual(['2024-02-26', '2024-03-04', '2024-03-04', '2024-03-11'])
  expect(['2024-02', '2023-02-14', '2024-12-31'].map(monthOf)).toEqual([
    { first: '2024-02-01', last: '2024-02-29' },
    { first: '2023-02-01', last: '2023-02-28' },
    { first: '2024-12-01', last: '2024-12-31' },
  ])
  expect([addDays('2024-02-28', 2), addDays('2024-01-01', -1)]).toEqual(['2024-03-01', '2023-12-31'])
})

test('seconds are counted from what is stored', () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2024-03-05T00:01:30+08:00') })
  // The second case crosses midnight: 23:59:30 and 45 seconds give 00:00:15 on the next day.
  expect([secondsSince('2024-03-05 00:00:00'), secondsAfter('2024-03-04 23:59:30', 45)]).toEqual([
    90,
    '2024-03-05 00:00:15',
  ])
  vi.useRealTimers()
})
