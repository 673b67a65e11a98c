// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createApp, h, nextTick, ref } from 'vue'
import CountDown from './CountDown.vue'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

function counting(start: number) {
  // Remaining seconds and the end go into one list, so that their order is checked as well.
  const [seconds, told] = [ref(start), [] as (number | 'end')[]]
  const root = document.createElement('div')
  const app = createApp(() =>
    h(CountDown, {
      seconds: seconds.value,
      onChange: (left: number) => told.push(left),
      onEnd: () => told.push('end'),
    }),
  )
  app.mount(root)
  return { app, seconds, told, text: async () => (await nextTick(), root.textContent) }
}

// Zero shows no figures and ends nothing, whereas a time already past ends at once. Otherwise the
// first second is told straight away: 3661 shows 1 hour, 1 minute and 1 second and tells 3660.
// Hours go beyond 24, as 90,000 seconds are 25 of them.
test.each([
  [0, '时分秒', []],
  [-5, '00时00分00秒', ['end']],
  [3661, '01时01分01秒', [3660]],
  [90_000, '25时00分00秒', [89_999]],
])('%i seconds begin as %s', async (seconds, text, expected) => {
  const { told, text: shown } = counting(seconds)
  expect([await shown(), told]).toEqual([text, expected])
})

test('counts to its end once, begins anew with another time, and is silent after it is gone', async () => {
  const { app, seconds, told, text } = counting(100)
  vi.advanceTimersByTime(1000)
  seconds.value = 2
  await nextTick()
  vi.advanceTimersByTime(60_000)
  // From 100 come 99 at the start and 98 a second later. The new time of 2 gives 1, 0 and the end,
  // and the rest of the minute adds nothing.
  expect([await text(), told]).toEqual(['00时00分00秒', [99, 98, 1, 0, 'end']])
  seconds.value = 5
  await nextTick()
  app.unmount()
  vi.advanceTimersByTime(60_000)
  expect(told.slice(5)).toEqual([4])
})

test('a phone that slept for a while shows the right time when it wakes', async () => {
  const { told, text } = counting(120)
  // Moves the clock without running timers, like a phone asleep. With the next second 90.5 of 120
  // are gone, and the 29.5 left are shown as 30. Counting ticks alone would still show almost two
  // minutes.
  vi.setSystemTime(Date.now() + 89_500)
  vi.advanceTimersByTime(1000)
  expect(await text()).toBe('00时00分30秒')
  vi.setSystemTime(Date.now() + 600_000)
  vi.advanceTimersByTime(1000)
  expect(told.at(-1)).toBe('end')
})
