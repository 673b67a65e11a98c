// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { OVERTAKEN } from '../../contract/core/endpoint'
import { storage } from '../platform/storage'
import { $api, isDecided } from './api'
import { once } from './guards'

test('an answer that comes after a new login ends only the session that asked', async () => {
  // The stubbed `fetch` puts its `resolve` here, so the test decides when the answer arrives.
  let answer = (_: Response) => {}
  vi.stubGlobal('fetch', () => new Promise<Response>(resolve => (answer = resolve)))
  const ended = () => Response.json({ code: 401, msg: '登录状态已过期', data: null })

  storage.set('token', 'old')
  const old = $api.payload('/logout', {})
  // The request has noted the token 'old' before it waits for its answer. As that is no longer the
  // stored one, the late 401 leaves the new session alone.
  storage.set('token', 'new')
  answer(ended())
  await old
  expect(storage.get('token')).toBe('new')

  const current = $api.payload('/logout', {})
  answer(ended())
  await current
  expect(storage.get('token')).toBe('')
})

test('what somebody else has changed is read in a dialog, which waits for it', async () => {
  vi.stubGlobal('fetch', async () => Response.json({ code: OVERTAKEN, msg: '数量已改为5', data: {} }))
  await $api.payload('/logout', {})
  // `payload` does not wait for the dialog, so it may return before the text is in the document.
  await vi.waitFor(() => expect(document.querySelector('.van-dialog')?.textContent).toContain('数量已改为5'))
})

test('a button that got no answer sends under the same name until it has one', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => undefined)
  const names: string[] = []
  vi.stubGlobal('fetch', async (_: string, { headers }: { headers: Record<string, string> }) => {
    // `push` returns the new length, so only the first request gets lost.
    if (names.push(headers['Request-Name']!) === 1) throw new TypeError('lost')
    return Response.json({ code: 0, msg: '', data: null })
  })
  const send = once(() => $api.payload('/logout', {}).catch(() => undefined))
  // The lost first try keeps its name for the second, whose code 0 uses the name up. The third tap
  // is therefore a new request with a new name.
  for (let tap = 0; tap < 3; tap++) await send()
  expect(names[1]).toBe(names[0])
  expect(names[2]).not.toBe(names[0])
})

// Codes below 500 decide, refusals such as 409 included. The 401 is below 500 too, but its message
// says that the session has ended, so the request may still be carried out after a login.
test.each([
  [0, '', true],
  [1, '已提交', true],
  [409, '已改为5', true],
  [500, '系统繁忙', false],
  [503, '服务器繁忙', false],
  [401, '登录状态已过期', false],
])('whether an answer %i %s decides on what was sent: %s', (code, msg, expected) => {
  expect(isDecided({ code, msg, data: null })).toBe(expected)
})
