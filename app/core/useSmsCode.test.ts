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
  await send()
  expect([request.mock.calls.length, isWaiting.value]).toEqual([2, true])
})
