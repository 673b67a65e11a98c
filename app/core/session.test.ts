// @vitest-environment happy-dom
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { defineComponent } from 'vue'
import { relaunch } from '../platform/navigator'
import { stack } from '../platform/stack'
import { onShow } from '../platform/page'
import { storage } from '../platform/storage'
import { answerDialog, pageWith, settled, soon, startApp } from '../testing'
import { $api } from './api'
import { toLoginOut } from './logout'
import { endSession, isLogin, LOGIN_PAGE, roleHome, toLogin } from './session'
import { followUser, keepUser } from './user'

const li = { id: 'li', name: '李明', orgId: 'team-1', orgName: '采煤一班', orgIds: ['team-1'], companyId: 'mine' }
/**
 * What the server says about the user. A test changes it before `followUser` to play a change made
 * elsewhere; `clientId` decides the role.
 */
let known: { sysUser: typeof li; clientId: number }
let sent: Record<string, string>[]
let shown = 0
/** What happens while the answer is on its way. */
let meanwhile = () => {}
/**
 * Counts how often the home page is shown, which tells a page that was opened anew from one that
 * was left standing.
 */
const home = pageWith(
  '/pagesA/vpage/index/index',
  defineComponent(() => (onShow(() => shown++), () => null)),
)
const path = () => stack.at(-1)!.page.path

beforeAll(() => {
  // `meanwhile` runs after the request has left and before its answer is made, so a test can
  // change the session in between.
  vi.stubGlobal('fetch', async (address: string, { headers }: { headers: Record<string, string> }) => {
    sent.push(headers)
    meanwhile()
    return Response.json({ code: 0, msg: '', data: address.includes('getLoginUser') ? known : null })
  })
  startApp([
    home,
    pageWith('/pagesC/vpage/index/index'),
    pageWith(LOGIN_PAGE),
    { ...pageWith('/pages/index/index'), isPublic: true },
  ])
})
// The user must be kept before `relaunch`, as the pages depend on his role. The counters are
// cleared last, once the page has settled, or this first showing would count as one caused by the
// test.
beforeEach(async () => {
  known = { sysUser: li, clientId: 1 }
  storage.set('token', 'of li')
  storage.set('LOGIN_USER', true)
  storage.set('ptoken', 'proof')
  keepUser(known)
  relaunch(home.path)
  await settled()
  sent = []
  shown = 0
  meanwhile = () => {}
})

// Each row gives the changed fields, the role, the page expected on top, and whether the home page
// is shown anew. With another role the user lands on a different home, so the old one is not shown
// again.
test.each<[string, Partial<typeof li>, number, string, boolean]>([
  ['nothing', {}, 1, home.path, false],
  ['his name', { name: '李大明' }, 1, home.path, true],
  ['his team', { orgId: 'team-2', orgIds: ['team-2'] }, 1, home.path, true],
  ['his role', {}, 2, '/pagesC/vpage/index/index', false],
])('when %s has changed, his pages follow', async (_, changes, clientId, expected, isAnew) => {
  known = { sysUser: { ...li, ...changes }, clientId }
  await followUser()
  await settled()
  expect([path(), shown > 0]).toEqual([expected, isAnew])
  expect([storage.get('userName'), storage.get('orgIDs')]).toEqual([known.sysUser.name, known.sysUser.orgId])
})

test('the first page leads to the home of a new role by itself', async () => {
  relaunch('/pages/index/index')
  known = { sysUser: li, clientId: 2 }
  await followUser()
  // The page for everybody stays where it is, but `roleHome` already answers the new role, so
  // whatever leads on from there finds the right home.
  expect([path(), roleHome()]).toEqual(['/pages/index/index', '/pagesC/vpage/index/index'])
})

test('what was asked for somebody who has logged out meanwhile does not count for the next one', async () => {
  known = { sysUser: { ...li, name: '别人' }, clientId: 2 }
  // Somebody else's token is in the storage by the time the answer arrives, so neither the name
  // nor the role in it may be taken over.
  meanwhile = () => storage.set('token', 'of the next one')
  await followUser()
  expect([path(), storage.get('userName')]).toEqual([home.path, '李明'])
})

test('whoever logs out is asked for his password, and no request speaks of him any more', async () => {
  await $api.payload('/logout', {})
  expect(sent[0]).toMatchObject({ token: 'of li', userId: 'li', orgId: 'team-1', companyId: 'mine' })
  // A header cannot carry Chinese characters as they are, so the name travels percent-encoded.
  expect(decodeURIComponent(sent[0]!.userName!)).toBe('李明')
  // Does nothing as long as there is a session; only `endSession` leads away.
  toLogin()
  expect(path()).toBe(home.path)
  endSession()
  // `endSession` leaves 'authType' in the storage, so `roleHome` answers the login page because
  // `isLogin` fails, not because the role is gone.
  expect([path(), isLogin(), roleHome()]).toEqual([LOGIN_PAGE, false, LOGIN_PAGE])
  await $api.payload('/logout', {})
  expect(sent[1]).toMatchObject({ token: '', userId: '', orgId: '', userName: '', companyId: '' })
  expect([storage.get('ptoken'), storage.get('orgName'), storage.get('orgIdList')]).toEqual(['', '', ''])
  sent = []
  // Without a session there is nobody to ask about, so no request may leave.
  await followUser()
  expect(sent).toEqual([])
})

test('whoever wants to log out is asked first, and then the server hears of it', async () => {
  // Not awaited here: it waits for the dialog, which is answered in the next line.
  const kept = toLoginOut()
  await answerDialog('cancel')
  await kept
  expect([path(), isLogin(), sent]).toEqual([home.path, true, []])
  await settled()
  const left = toLoginOut()
  await answerDialog('confirm')
  await left
  expect([path(), isLogin()]).toEqual([LOGIN_PAGE, false])
  // The ended token is kept until the server has heard of it, and then emptied. The request still
  // carries 'of li', although the session is already over on the phone.
  await soon(() => expect(storage.get('endedToken')).toBe(''))
  expect(sent.map(({ token }) => token)).toEqual(['of li'])
})

test('a session that has ended leads to the login, but not away from a page for everybody', async () => {
  const terms = '/pages/index/index'
  const ended = () => Response.json({ code: 401, msg: '登录状态已过期', data: null })
  // Makes a new response for each call, because the body of one can be read only once.
  const answers = vi.spyOn(globalThis, 'fetch').mockImplementation(async () => ended())
  for (const [page, expected] of [
    [terms, terms],
    [home.path, LOGIN_PAGE],
  ] as const) {
    // Needed in each round, since the 401 of the round before has emptied the token.
    storage.set('token', 'of li')
    relaunch(page)
    await $api.payload('/logout', {})
    expect([path(), storage.get('token'), isLogin()]).toEqual([expected, '', false])
  }
  // Gives back the `fetch` from `beforeAll`, which the next tests rely on.
  answers.mockRestore()
})

test('a session without a role opens nothing', () => {
  expect([isLogin(), roleHome()]).toEqual([true, home.path])
  // There is no tree for role 9, so `isLogin` is false although the user and his token are still
  // stored. That is also why `toLogin` leads away here.
  storage.set('authType', 9)
  expect([isLogin(), roleHome()]).toEqual([false, LOGIN_PAGE])
  toLogin()
  expect(path()).toBe(LOGIN_PAGE)
})
