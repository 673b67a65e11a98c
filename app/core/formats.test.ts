/*
 * Pins the texts that the number, duration and text helpers give, mostly at their edges: blank
 * input, fractions that floating point cannot hold exactly, and amounts right at the limit of a
 * unit.
 */
import { expect, test } from 'vitest'
import { counted, described, fmt, gradientMinuteFormat, isBlank, isEmpty, sDigit, toFmtMoney } from './formats'

// 1.15 * 100 is 114.99999999999999, which the tiny addition and seven decimals lift to 115 before
// the cut. 2.675 becomes 2.6750000 and is still cut to 2.67. The sign comes from the number
// itself, so -0.001 keeps its minus.
test.each([
  [0, '0.00'],
  [null, '0.00'],
  ['', '0.00'],
  [undefined, ''],
  ['abc', ''],
  [1234, '1,234.00'],
  [1234567.891, '1,234,567.89'],
  [123.4, '123.40'],
  ['1234.5', '1,234.50'],
  [-234.5, '-234.50'],
  [-123456.5, '-123,456.50'],
  [-0.001, '-0.00'],
  [2.675, '2.67'],
  [1.999, '1.99'],
  [0.005, '0.00'],
  [1.15 * 100, '115.00'],
])('money: %s', (value, text) => {
  expect(toFmtMoney(value)).toBe(text)
})

test.each([
  [1234567, '#', '1234567'],
  [1234.5, '#,##0.##', '1,234.5'],
  [7, '0,000.#', '0,007'],
  [-7, '000', '-007'],
])('%s by the pattern %s', (value, pattern, text) => {
  expect(fmt(value, pattern)).toBe(text)
})

// 1.5 minutes are 90 seconds: 90 % 60 leaves 30秒 and carries 1分钟. One minute is 60 seconds, not
// above the limit, so it stays 60秒. 0.01 is cut to 0 seconds and gives no text, unlike a given 0.
test.each([
  [0, '0秒'],
  ['', '0秒'],
  [undefined, '0秒'],
  ['abc', ''],
  [0.01, ''],
  [0.5, '30秒'],
  [1, '60秒'],
  [1.5, '1分钟30秒'],
  ['2', '2分钟'],
  [60, '60分钟'],
  [61, '1小时1分钟'],
  [1440, '24小时'],
  [1500, '1天1小时'],
])('%s minutes', (minutes, text) => {
  expect(gradientMinuteFormat(minutes)).toBe(text)
})

test('what is empty, and which numbers have no needless zero', () => {
  expect([undefined, null, '', 0, false, []].every(isEmpty)).toBe(true)
  expect(['0', ' ', [0], {}].some(isEmpty)).toBe(false)
  expect(['7', '12', '1.05'].every(sDigit)).toBe(true)
  expect(['07', '0', '1.50', '1.'].some(sDigit)).toBe(false)
})

test('what can be read, what is counted, and what a description may consist of', () => {
  expect([undefined, null, '', ' \n'].every(isBlank)).toBe(true)
  expect([0, 'a', ' a ', false].some(isBlank)).toBe(false)
  expect([counted(), counted(0), counted(12)]).toEqual(['', '(0)', '(12)'])
  // The space, '#', line break, double quotes and emoji are dropped, while <b> survives because
  // '<', '>' and '/' are in the permitted set.
  expect(described('顶板 淋水#1，<b>已处理</b>。\n"好"👷')).toBe('顶板淋水1，<b>已处理</b>。好')
})
