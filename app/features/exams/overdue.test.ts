/*
 * Moves a fake clock around midnight to check that a paper stays open through its last day and is
 * overdue once the next begins.
 */
import { afterAll, expect, test, vi } from 'vitest'
import { isOverdue } from './overdue'

vi.useFakeTimers({ toFake: ['Date'] })
afterAll(() => void vi.useRealTimers())

test.each([
  ['2026-12-30T12:00:00', false],
  ['2026-12-31T23:59:00', false],
  ['2027-01-01T00:00:00', true],
])('at %s a paper that is due on 2026-12-31 is overdue: %s', (now, expected) => {
  vi.setSystemTime(new Date(now))
  expect(isOverdue({ validityTimeEnd: '2026-12-31 00:00:00' })).toBe(expected)
})
