/*
 * Checks that the date filters write the same text for a date string, for milliseconds and for
 * milliseconds as text, and that fdict tells a missing map from a missing label.
 */
import { expect, test } from 'vitest'
import { fdate, fdateym, fdatetime, fdict } from './filters'

/**
 * Built from local parts, where month 2 is March, so the expected texts do not depend on the time
 * zone.
 */
const milliseconds = new Date(2024, 2, 5, 8, 7, 9).getTime()

test.each(['2024-03-05 08:07:09', milliseconds, String(milliseconds)])('dates from %s', value => {
  expect([fdate(value), fdateym(value), fdatetime(value), fdatetime(value, 'yyyy/mm/dd hh:MM')]).toEqual([
    '2024-03-05',
    '2024-03',
    '2024-03-05 08:07',
    '2024/03/05 08:07',
  ])
})

test('a bare day stays the same day, and what is no date shows nothing', () => {
  expect(fdate('2024-03-05')).toBe('2024-03-05')
  expect(['', null, undefined, 0, '待定'].map(fdate)).toEqual(['', '', '', '', ''])
})

// {} inherits a function under 'constructor'. As it is not a string, it gives '' like a code that
// the map lacks.
test.each([
  [1, { 1: '进行中' }, '进行中'],
  [1, {}, ''],
  [1, undefined, '1'],
  ['constructor', {}, ''],
])('the label of %s in %o', (code, labels, label) => {
  expect(fdict(code, labels)).toBe(label)
})
