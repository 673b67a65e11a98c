// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { inPage, soon } from '../testing'
import { insistOn } from './insist'
import { useSend } from './useSend'

const reply = (code: number) => async () => ({ code, msg: '', data: null })

// The list of what followed has to hold exactly one entry, so `then` and `otherwise` exclude each
// other. A rejected request is caught inside `send` and ends like a refusal, which is why `send`
// itself does not throw.
test.each([
  ['done', reply(0), 'then'],
  ['refused', reply(1), 'otherwise'],
  ['lost', () => Promise.reject({ msg: '' }), 'otherwise'],
])('what was %s is followed by what belongs to it', async (_, request, expected) => {
  const followed: string[] = []
  const way = { then: () => followed.push('then'), otherwise: () => followed.push('otherwise') }
  const send = await inPage(() => useSend()(request, way))
  await send()
  expect(followed).toEqual([expected])
})

test('a change that has to be made counts as made only when it was not refused', async () => {
  expect([await insistOn(reply(0), ''), await insistOn(reply(1), '')]).toEqual([true, false])
})

test('what cannot be undone is asked first, and what was done is said', async () => {
  // Read at the moment of each question, so the same `send` is first declined and then confirmed.
  // Declining must also release the guard of `once`, or the second call would not reach the
  // request.
  let isSure = false
  const request = vi.fn(reply(0))
  const send = await inPage(() => useSend()(request, { ask: async () => isSure, done: '删除成功' }))
  await send()
  expect(request).not.toHaveBeenCalled()
  isSure = true
  await send()
  expect(request).toHaveBeenCalledOnce()
  await soon(() => expect(document.querySelector('.van-toast')?.textContent).toBe('删除成功'))
})
