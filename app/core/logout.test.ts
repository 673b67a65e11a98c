// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { storage } from '../platform/storage'
import { tellLogout } from './logout'

test('the server is told of a logout until it has heard, and of a later one, too', async () => {
  let reply = { code: 500, msg: '' }
  const sent: string[] = []
  vi.stubGlobal('fetch', async (_: string, { headers }: { headers: Record<string, string> }) => {
    sent.push(headers.token!)
    // Stands for another logout while the second request is under way. The stored token then
    // differs from the one sent, so the success must not remove it.
    if (sent.length === 2) storage.set('endedToken', 'later')
    return Response.json({ ...reply, data: null })
  })
  storage.set('endedToken', 'first')
  await tellLogout()
  // A refusal leaves the token in place for the next try.
  expect(storage.get('endedToken')).toBe('first')
  reply = { code: 0, msg: '' }
  await tellLogout()
  expect(storage.get('endedToken')).toBe('later')
  await tellLogout()
  // The call before has sent 'later' and removed it, so this one finds no token and sends nothing.
  await tellLogout()
  expect([sent, storage.get('endedToken')]).toEqual([['first', 'first', 'later'], ''])
})
