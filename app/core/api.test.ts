// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { storage } from '../platform/storage'
import { $api } from './api'

test('an answer that comes after a new login ends only the session that asked', async () => {
  let answer = (_: Response) => {}
  vi.stubGlobal('fetch', () => new Promise<Response>(resolve => (answer = resolve)))
  const ended = () => Response.json({ code: 401, msg: '登录状态已过期', data: null })

  storage.set('token', 'old')
  const old = $api.payload('/logout', {})
  storage.set('token', 'new')
  answer(ended())
  await old
  expect(storage.get('token')).toBe('new')

  const current = $api.payload('/logout', {})
  answer(ended())
  await current
  expect(storage.get('token')).toBe('')
})
