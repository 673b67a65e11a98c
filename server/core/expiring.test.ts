/*
 * Reads an entry one millisecond before its end, exactly at its end and before its start, then
 * checks that a newer one replaces it.
 */
import { expect, test, vi } from 'vitest'
import { expiring } from './expiring'

test('what was remembered goes after its time, and at once when the clock is set back', () => {
  vi.useFakeTimers({ toFake: ['Date'], now: 10_000_000 })
  const codes = expiring<string>(1000)
  const at = (time: number) => (vi.setSystemTime(time), codes.get('a'))
  codes.set('a', 'code')
  expect([at(10_000_999), at(10_001_000), at(9_000_000)]).toEqual(['code', undefined, undefined])
  codes.set('a', 'newer')
  expect(at(9_000_500)).toBe('newer')
})
