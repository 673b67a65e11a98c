/*
 * Checks where the wheel comes to stand, which values its columns offer, and how named ranges
 * cross months and years.
 */
import { expect, test } from 'vitest'
import { rangeOf } from './dateRanges'
import { wheelAt } from './dateWheel'

test.each([
  ['a month without a 31st', '2023-02-31', '2023-02-28'],
  ['a leap year', '2024-02-31', '2024-02-29'],
  ['no leap year at the turn of a century', '2100-02-29', '2100-02-28'],
  ['a shorter month, with the time kept', '2024-04-31 08:07', '2024-04-30 08:07'],
  ['before the first', '2020-03-01 08:00', '2020-03-05 12:30'],
  ['on the first day, before its time', '2020-03-05 12:15', '2020-03-05 12:30'],
  ['after the last', '2110-01-01', '2101-06-30'],
])('the wheel stands on the nearest day there is: %s', (_, wanted, shown) => {
  // Dates are compared as texts, so both limits are cut to the length of the wanted one: for ten
  // characters '2020-03-05 12:30' becomes '2020-03-05'.
  const cut = (limit: string) => limit.slice(0, wanted.length)
  expect(wheelAt(wanted, cut('2020-03-05 12:30'), cut('2101-06-30 23:59')).date).toBe(shown)
})

test('only what lies between the limits is offered', () => {
  // A limit narrows a column only while the columns before it stand on that limit, so 2024-03-28
  // offers all 31 days though the first day is a 27th.
  const offered = (date: string) =>
    wheelAt(date, '2024-02-27', '2025-01-02').columns.map(column => `${column[0]!.text}-${column.at(-1)!.text}`)
  expect(offered('2024-02-28')).toEqual(['2024年-2025年', '2月-12月', '27日-29日'])
  expect(offered('2024-03-28')).toEqual(['2024年-2025年', '2月-12月', '1日-31日'])
  expect(offered('2025-01-01')).toEqual(['2024年-2025年', '1月-1月', '1日-2日'])
})

// 近一周 goes back seven days and so covers eight, both ends counted.
test.each([
  ['本周', '2024-03-10', ['2024-03-04', '2024-03-10']], // a Sunday
  ['本周', '2024-12-31', ['2024-12-30', '2025-01-05']],
  ['本月', '2024-02-10', ['2024-02-01', '2024-02-29']],
  ['近一周', '2024-03-01', ['2024-02-23', '2024-03-01']],
  ['近一月', '2024-03-01', ['2024-01-31', '2024-03-01']],
] as const)('%s on %s', (type, day, range) => {
  expect(rangeOf(type, new Date(`${day}T12:00:00`))).toEqual(range)
})
