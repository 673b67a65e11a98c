// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { storage } from '../../platform/storage'
import { enter } from './login'

/**
 * The stub reads this on each request, so it decides who the server says is logged in.
 */
let id = ''
// A path that ends in `/together` gets a list with a single answer, which fits a batch of one
// request.
vi.stubGlobal('fetch', async (url: string) => {
  const sysUser = { id, name: id, orgId: 'team', orgName: '班组', orgIds: ['team'], companyId: 'mine' }
  const answer = { code: 0, msg: '', data: { sysUser, clientId: 0 } }
  return new Response(JSON.stringify(url.endsWith('/together') ? { ...answer, data: [answer] } : answer))
})
const logIn = (who: string) => {
  // Has to be set before `enter` runs, because `enter` asks the server who the token belongs to.
  id = who
  return enter({ code: 0, msg: '', data: { access_token: `token of ${who}` } })
}

test('whoever logs in finds nothing of the person before, who finds what he has not sent yet when he comes back', async () => {
  storage.set('pushAddress', 'phone')
  await logIn('li')
  storage.set('signatureUrl', '/files/li.png')
  storage.set('userLogo', '/files/li.jpg')
  const outbox = [{ userId: 'li', name: 'a', path: '/Exam', body: {}, from: 0 }]
  storage.set('outbox', outbox)

  // The id `wang` differs from the stored `li`, so `enter` forgets the person and then stores the
  // token a second time. The push address and the outbox have to survive that.
  expect(await logIn('wang')).toBe(true)
  expect([storage.get('signatureUrl'), storage.get('userLogo')]).toEqual(['', ''])
  expect([storage.get('pushAddress'), storage.get('token')]).toEqual(['phone', 'token of wang'])
  expect(storage.get('outbox')).toEqual(outbox)
})
