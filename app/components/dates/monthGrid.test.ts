import { expect, test } from 'vitest'
import { addDays, addMonths, longDate, monthGrid, weekOf } from './monthGrid'

/**
 * The first and last date are enough to place a run of days.
 */
const ends = (days: { date: string }[]) => [days[0]!.date, days.at(-1)!.date]

// June 2024 begins on a Saturday: the 6 days before it and its own 30 make 36, more than five
// weeks hold. So there are six rows, and 42 - 30 = 12 days lie outside.
test.each([
  ['2024-06-15', 6, 12, ['2024-05-26', '2024-07-06']],
  ['2015-02-28', 5, 7, ['2015-02-01', '2015-03-07']],
  ['2024-02-29', 5, 6, ['2024-01-28', '2024-03-02']],
  ['2100-02-01', 5, 7, ['2100-01-31', '2100-03-06']],
])('the month of %s', (date, rows, outside, expected) => {
  const grid = monthGrid(date)
  expect([grid.length, grid.flat().filter(day => day.isOutside).length, ends(grid.flat())]).toEqual([
    rows,
    outside,
    expected,
  ])
})

test.each([
  [addMonths('2024-01-31', 1), '2024-02-29'],
  [addMonths('2024-03-31', -1), '2024-02-29'],
  [addMonths('2023-12-31', 2), '2024-02-29'],
  [addMonths('2024-01-15', -1), '2023-12-15'],
  [addDays('2024-05-29', 7), '2024-06-05'],
  [addDays('2024-01-01', -1), '2023-12-31'],
  [longDate('2024-3-7'), '2024-03-07'],
])('%s', (date, expected) => expect(date).toBe(expected))

// A week is looked up in the grid of the date's own month, which is filled up with days of its
// neighbours, so it is whole there.
test('weeks go on across the ends of months', () => {
  expect(ends(weekOf('2023-10-01'))).toEqual(['2023-10-01', '2023-10-07'])
  expect(ends(weekOf(addDays('2023-10-01', -7)))).toEqual(['2023-09-24', '2023-09-30'])
  expect(ends(weekOf('2024-05-31'))).toEqual(['2024-05-26', '2024-06-01'])
})
