/*
 * Tries each whole second up to an hour: sixty times the minutes, floored, must return it.
 */
import { expect, test } from 'vitest'
import { minutesOf } from './rankings'

test('whoever cuts the minutes to whole seconds gets those that were studied', () => {
  const seconds = Array.from({ length: 3600 }, (_, index) => index + 1)
  expect(seconds.filter(value => Math.floor(minutesOf(value) * 60) !== value)).toEqual([])
})
