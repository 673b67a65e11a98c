// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { ref } from 'vue'
import { beforeTry, latest, once } from './guards'

test('further taps do nothing until the first has ended, also when it fails', async () => {
  const ends: (() => void)[] = []
  // The work ends only when its entry in `ends` is called, so the number of entries also tells how
  // often it was started.
  const tap = once(() => new Promise((_, fail) => ends.push(() => fail(new Error('lost')))))
  const first = tap()
  // busy was set before the first tap began to wait, so this one returns at once without starting
  // the work.
  void tap()
  expect(ends).toHaveLength(1)
  ends[0]!()
  await expect(first).rejects.toThrow('lost')
  void tap().catch(() => undefined)
  expect(ends).toHaveLength(2)
})

test('of several answers the newest question has the last word', async () => {
  const newest = latest()
  const slow = newest(new Promise(resolve => setTimeout(resolve, 10, 'old')))
  // The slow question has number 1 and this one 2. When 'old' arrives after 10 ms the newest is
  // already 2, so it becomes undefined.
  expect([await newest(Promise.resolve('new')), await slow]).toEqual(['new', undefined])
  // Nobody waits any more for what an older one could not have.
  const lost = newest(Promise.reject(new Error('old')))
  const last = newest(Promise.reject(new Error('new')))
  // An overtaken failure is swallowed like an overtaken result; only the newest question may
  // reject.
  expect(await lost).toBe(undefined)
  await expect(last).rejects.toThrow('new')
})

test('what a lost try may have changed is no measure for the next', () => {
  const [isUnsure, loaded] = [ref(false), ref('10 left')]
  const known = beforeTry(
    () => isUnsure.value,
    () => loaded.value,
  )
  // This read matters: the computed holds on to its own previous value, and without one it would
  // take '0 left' even while unsure.
  expect(known.value).toBe('10 left')
  isUnsure.value = true
  loaded.value = '0 left'
  expect(known.value).toBe('10 left')
  isUnsure.value = false
  expect(known.value).toBe('0 left')
})
