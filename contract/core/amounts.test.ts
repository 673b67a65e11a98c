/*
 * Pins the rounding of the hundredths arithmetic.
 */
import { expect, test } from 'vitest'
import { costOf, hundredths, minus, sum } from './amounts'

test('amounts are exact to the hundredth, and what is no number counts nothing', () => {
  expect([sum([0.1, '0.2', null, undefined, '', '一']), sum([1.15, 2.3])]).toEqual([0.3, 3.45])
  expect([minus(1, 0.9), minus('0.3', 0.1, '0.2'), minus(1, 1.1)]).toEqual([0.1, 0, -0.1])
  expect([1.005, '1.15', 1.999, Infinity].map(hundredths)).toEqual([100, 115, 200, 0])
  // 0.05 times 0.1 is 5 * 10 / 100 = 0.5 hundredths, which rounds up to 0.01; with 0.09 it is 0.45
  // and drops to 0.
  expect([costOf('1.15', 3), costOf(0.05, 0.1), costOf(0.05, '0.09')]).toEqual([3.45, 0.01, 0])
})
