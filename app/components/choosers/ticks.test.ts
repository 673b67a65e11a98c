/*
 * Checks that toggling ids keeps an order: added ones go to the end, and those of other rows stay
 * where they were.
 */
import { expect, test } from 'vitest'
import { allToggled, toggled } from './ticks'

test.each([
  [[], ['a', 'b']],
  [['a'], ['a', 'b']],
  [['x', 'b', 'a'], ['x']],
])('with %j ticked, a tap on all of a and b leaves %j', (ticked, expected) => {
  expect(allToggled(ticked, ['a', 'b'])).toEqual(expected)
})

test('a tick comes last, and goes with a second tap', () => {
  expect(toggled(['a'], 'b')).toEqual(['a', 'b'])
  expect(toggled(['a', 'b'], 'a')).toEqual(['b'])
})
