/*
 * Pins down where periods begin and end, with leap days, turns of the year and quarters, and that
 * stepping from one to the next leaves no gap.
 */
import { expect, test } from 'vitest'
import { nextPeriod, periodOf, periodsBetween, type Cycle } from './calendar'

test.each<[Cycle, string, string, string]>([
  ['每天', '2028-02-29', '2028-02-29', '2028-02-29'],
  ['每周', '2027-01-03', '2026-12-28', '2027-01-03'],
  ['每周', '2027-01-04', '2027-01-04', '2027-01-10'],
  ['每月', '2028-02-29', '2028-02-01', '2028-02-29'],
  ['每季度', '2027-06-30', '2027-04-01', '2027-06-30'],
  ['每季度', '2027-12-01', '2027-10-01', '2027-12-31'],
  ['每年', '2027-12-31', '2027-01-01', '2027-12-31'],
])('%s: %s lies in the period from %s to %s', (cycle, day, firstDay, lastDay) => {
  expect(periodOf(cycle, day)).toEqual({ firstDay, lastDay })
  expect(periodOf(cycle, nextPeriod(cycle, day)).firstDay > lastDay).toBe(true)
})

test('no period is left out, wherever the days lie in theirs', () => {
  // Starting on the 31st matters: a step of one month from there could jump over February, while
  // the step to the day after 31 January cannot.
  expect(periodsBetween('每月', '2027-01-31', '2027-03-01').map(({ firstDay }) => firstDay)).toEqual([
    '2027-01-01',
    '2027-02-01',
    '2027-03-01',
  ])
  expect(periodsBetween('每天', '2027-03-01', '2027-03-01')).toHaveLength(1)
})
