// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { inPage } from '../testing'
import { useSmsCode } from './useSmsCode'

test('a code that was refused can be asked for again at once, one that was sent only later', async () => {
  const request = vi.fn(() => Promise.resolve({ code: 1, msg: '手机号未注册', data: null }))
  const { send, isWaiting } = await inPage(() => useSmsCode(request))
  await send()
  expect(isWaiting.value).toBe(false)
  request.mockResolvedValue({ code: 0, msg: '', data: null })
  await send()
  // Stopped by `isWaiting`, so the count stays at two: the refused request and the one that was
  // sent.
  await send()
  expect([request.mock.calls.length, isWaiting.value]).toEqual([2, true])
})

test('the seconds until the next code are counted by the clock', async () => {
  const request = vi.fn(() => Promise.resolve({ code: 0, msg: '', data: null }))
  const { send, isWaiting, label } = await inPage(() => useSmsCode(request, 1))
  // Before `send`, so that the clock it notes and its interval are both under the test's control.
  vi.useFakeTimers()
  await send()
  // 60 seconds are left, and the label counts only below 60.
  expect(label.value).toBe('重发短信验证码')
  // The user reads the message in another app, where timers stand still.
  vi.setSystemTime(Date.now() + 29_000)
  // 29 seconds by the clock and one tick make 60 - 30 = 30.
  await vi.advanceTimersByTimeAsync(1000)
  expect(label.value).toBe('30秒后可重新获取')
  await vi.advanceTimersByTimeAsync(29_000)
  // 60 - 59 = 1 is not yet below `last`, which is 1 here; the next tick gives 0 and ends the wait.
  expect([label.value, isWaiting.value]).toEqual(['1秒后可重新获取', true])
  await vi.advanceTimersByTimeAsync(1000)
  expect([label.value, isWaiting.value]).toEqual(['重发短信验证码', false])
  vi.useRealTimers()
})
