/*
 * Pins the named ranges and the query times of a range to fixed days.
 */
import { expect, test } from 'vitest'
import { rangeOf, timesOf, types } from './dateRanges'

test.each([
  ['a Sunday that ends a month', '2027-02-28', ['02-22 02-28', '02-01 02-28', '02-21 02-28', '01-29 02-28']],
  ['a Monday', '2027-03-01', ['03-01 03-07', '03-01 03-31', '02-22 03-01', '01-30 03-01']],
])('the named ranges on %s', (_, day, expected) => {
  // A time without a zone is read as local, while a date alone would be UTC and could land on the
  // day before.
  const now = new Date(`${day}T12:00`)
  expect(
    types.map(type =>
      rangeOf(type, now)
        .map(date => date.slice(5))
        .join(' '),
    ),
  ).toEqual(expected)
})

test('a range lasts to the last second of its last day', () => {
  expect(timesOf(['2027-03-01', '2027-03-02'])).toEqual({
    beginTime: '2027-03-01 00:00:00',
    endTime: '2027-03-02 23:59:59',
  })
})
