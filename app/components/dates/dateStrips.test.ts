/*
 * Checks the ends of both strips where months and years change.
 */
import { expect, test } from 'vitest'
import { lastSevenDays, lastSevenMonths } from './dateStrips'

const ends = (items: { value: string; week?: string }[]) =>
  [items[0], items.at(-1)].map(item => item!.value + (item!.week ?? ''))

// The hour must not shift a day: at 00:30 on 1 March 2023 yesterday is still 28 February.
test.each([
  ['2023-03-01T00:30', false, ['2023-02-22三', '2023-02-28二']],
  ['2024-03-01T23:59', false, ['2024-02-23五', '2024-02-29四']],
  ['2024-01-03T08:00', true, ['2023-12-28四', '2024-01-03三']],
])('seven days seen from %s', (now, withToday, expected) => {
  const days = lastSevenDays(withToday, new Date(now))
  expect([days.length, ends(days)]).toEqual([7, expected])
})

// The 31st is the hard case: one month before 31 March there is no such day.
test.each([
  ['2024-01-31', ['2023-06', '2023-12']],
  ['2024-03-31', ['2023-08', '2024-02']],
  ['2024-12-31', ['2024-05', '2024-11']],
])('seven months before %s', (now, expected) => {
  expect(ends(lastSevenMonths(new Date(now)))).toEqual(expected)
})
