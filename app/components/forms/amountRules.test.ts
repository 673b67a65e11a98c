/*
 * Runs the rules for amounts on typed text and compares the first message they give, for the usual
 * range and for a limit of its own.
 */
import { expect, test } from 'vitest'
import { amountRules, requiredAmount } from './amountRules'

/**
 * A rule answers false when it has no objection, so undefined means that all of them passed.
 */
const messageFor = (value: string) =>
  amountRules('数量')
    .map(rule => rule(value))
    .find(Boolean)
const [range, decimals] = ['数量必须为0.01~9999999999.99', '数量最多两位小数']

// 1e3 is 1000 and within the range, but is not written as a plain number. 2,5 is no number at all
// and fails the range first.
test.each([
  ['', undefined],
  ['0.01', undefined],
  ['12.3', undefined],
  ['9999999999.99', undefined],
  ['5.10', undefined],
  ['0', range],
  ['-1', range],
  ['10000000000', range],
  ['1.2.3', range],
  ['2,5', range],
  ['1e3', decimals],
  ['1.234', decimals],
  ['0.011', decimals],
])('an amount of "%s"', (value, message) => expect(messageFor(value)).toBe(message))

test('a share has its own limit, and has to be there', () => {
  const [missing, ...rules] = requiredAmount('任务占比', 100)
  expect(missing).toBe('任务占比必须为0.01~100')
  expect(rules.map(rule => typeof rule === 'function' && rule('100.5'))).toEqual(['任务占比必须为0.01~100', false])
})
