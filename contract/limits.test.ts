/*
 * Pins the edges of the input rules and the arithmetic of leave and overtime. In the first table
 * each row brings a predicate with values it must accept and values it must refuse; rules that
 * answer with a fault message are negated to fit, so no message counts as taken. The two later
 * tables compare computed days and hours with exact results.
 */
import { expect, test } from 'vitest'
import { PASSWORD, PHONE } from './account/rules'
import { isGiven, isScore } from './assessment/scores'
import { isQuantity } from './core/amounts'
import { isYear } from './core/years'
import { durationFault } from './learning/minDuration'
import { leaveDays } from './leave/days'
import { overtimeHours, refusedHours } from './overtime/hours'
import { faultOfPrice, faultOfQuantity } from './spareParts/rules'

/** What can be typed, up to the first value on either side that cannot. */
test.each<[string, (typed: never) => unknown, taken: unknown[], refused: unknown[]]>([
  [
    'a phone number',
    (text: string) => PHONE.test(text),
    ['13000000000', '19999999999'],
    ['12000000000', '1380000000', '138000000000', '+8613800000000', ' 13800000000'],
  ],
  [
    'a password',
    (text: string) => PASSWORD.test(text),
    ['Abcdefg1', 'Abcdefghijklmn1', 'Aa1!@#$%'],
    ['Abcdef1', 'Abcdefghijklmno1', 'abcdefg1', 'ABCDEFG1', 'Abcdefgh'],
  ],
  [
    'a score',
    isScore,
    ['0', 100, '99.5', '99.25', '0.50000', '999999999.99'],
    ['', '-1', '99.255', '1000000000', '0.505', '1e3'],
  ],
  ['a score that was given', isGiven, ['0', 0, 99.5], ['', null, undefined, -1]],
  ['a quantity', isQuantity, [0.01, '9999999999.99'], [0, '', null, -1, 0.004, 10_000_000_000]],
  ['hours of overtime', (hours: number) => !refusedHours(hours), [1, 8], [0, 0.99, 8.01]],
  [
    'a price',
    (text: string) => !faultOfPrice(text),
    ['', '0', '0.00', '0.5', '0.05', '12.50', '99999999', '99999999.99'],
    ['-1', '1.255', '0.005', '100000000', '01', '一'],
  ],
  [
    'a quantity of spare parts',
    (text: string) => !faultOfQuantity(text),
    ['1', '0.5', '12.50', '9999999999', '99999999.99'],
    ['', '0', '0.00', '-1', '1.255', '100000000.5', '10000000000'],
  ],
  ['seconds of a video', (seconds: number) => !durationFault(0, seconds), [1, 3600], [0, 3601]],
  ['seconds of an article', (seconds: number) => !durationFault(1, seconds), [1, 600], [0, 601]],
  ['seconds of a series', (seconds: number) => !durationFault(undefined, seconds), [1, 86_400], [0]],
  ['a year', isYear, [1900, 2199], [1899, 2200]],
])('%s', (_, isTaken, taken, refused) => {
  // Comparing the leftovers with an empty list makes a failure name the very values that were
  // misjudged. The cast is needed because the rows' predicates take different types, so the
  // compiler does not check that a row's values suit its predicate.
  expect(taken.filter(typed => !isTaken(typed as never))).toEqual([])
  expect(refused.filter(typed => isTaken(typed as never))).toEqual([])
})

// 2024 is a leap year: from 28 February to 1 March is a difference of 2 days, plus 1 makes 3. Two
// days backwards would give -1, which is raised to 0.
test.each([
  ['2024-02-28', '2024-03-01', 3],
  ['2024-03-01', '2024-03-01', 1],
  ['2024-03-02', '2024-03-01', 0],
  ['2024-03-03', '2024-03-01', 0],
])('a leave from %s to %s has %i days', (first, last, days) => expect(leaveDays(first, last)).toBe(days))

// Seconds are cut off before subtracting: 22:00:59 counts as 22:00, so 3 h 20 min give 3.33, where
// keeping them would give 3.32. Unlike days of leave, a reversed span stays negative, and
// `refusedHours` turns it down as less than 1.
test.each([
  ['2024-03-05 18:00', '2024-03-05 20:30', 2.5],
  ['2024-02-29 22:00:59', '2024-03-01 01:20:00', 3.33],
  ['2024-03-05 18:00', '2024-03-05 17:00', -1],
])('from %s to %s are %f hours', (begin, end, hours) => expect(overtimeHours(begin, end)).toBe(hours))
