// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { storage } from '../platform/storage'
import { deliver, findLate, keep, late, recordUntilEnd, sendLate } from './outbox'

const reply = { code: 0, msg: '' }
let sent: string[] = []
// Plays the server: it notes the text of each comment and answers with what `reply` holds at that
// moment, so a test changes the answer by assigning into that object.
vi.stubGlobal('fetch', async (_: string, { body }: RequestInit) => {
  sent.push((JSON.parse(String(body)) as { body: string }).body)
  return Response.json({ ...reply, data: null })
})

const logIn = (userId: string) => Object.assign(localStorage, { userId, LOGIN_USER: 'true', authType: '1' })
const comment = (body: string) => late('/Comment/add', { sourceId: '1', sourceType: 1, body })
/**
 * Reads the whole stored outbox, whoever its entries belong to.
 */
const left = () => (storage.get('outbox') || []).map(({ body }) => (body as { body: string }).body)

beforeEach(() => {
  localStorage.clear()
  Object.assign(reply, { code: 0, msg: '' })
  sent = []
  logIn('li')
})

test('what waits goes when it is due, once, and for nobody but whom it belongs to', async () => {
  keep(comment('of li'))
  // 86,400,000 ms is one day, so this entry is not due while the test runs and must still be there
  // at the end.
  keep({ ...comment('due tomorrow'), from: Date.now() + 86_400_000 })
  logIn('wang')
  keep(comment('of wang'))
  // Two deliveries at once must not send the same entry twice, and the entry of 'li' has to wait
  // until he is logged in again.
  await Promise.all([deliver(), deliver()])
  expect(sent).toEqual(['of wang'])
  logIn('li')
  await deliver()
  await deliver()
  expect(sent).toEqual(['of wang', 'of li'])
  expect(left()).toEqual(['due tomorrow'])
})

// A 400 is final and the entry goes. After 503 or 401 the same comment may still be accepted
// later, so it stays.
test.each([
  ['refused', { code: 400, msg: '已截止' }, []],
  ['not possible now', { code: 503, msg: '服务器繁忙' }, ['a']],
  ['asked for a login first', { code: 401, msg: '登录状态已过期' }, ['a']],
])('what was %s is kept only while it may still be taken', async (_, answer, expected) => {
  Object.assign(reply, answer)
  void sendLate(comment('a'))
  await expect.poll(() => sent).toEqual(['a'])
  // The request is noted before its answer is dealt with, so the outbox is looked at only after a
  // short wait.
  await new Promise(resolve => setTimeout(resolve, 20))
  expect(left()).toEqual(expected)
})

test('what is due later goes at its time, and can be found until then', async () => {
  // The clock is replaced before the entry is kept, so that its due time and the advancing below
  // go by the same time.
  vi.useFakeTimers()
  keep({ ...comment('later'), from: Date.now() + 60_000 })
  const found = () => findLate('/Comment/add', ({ body }) => body === 'later')?.userId
  // One second before it is due nothing has been sent, and the entry can be found, though only by
  // the user it belongs to.
  await vi.advanceTimersByTimeAsync(59_000)
  expect([sent, found()]).toEqual([[], 'li'])
  logIn('wang')
  expect(found()).toBe(undefined)
  logIn('li')
  await vi.advanceTimersByTimeAsync(1000)
  vi.useRealTimers()
  await expect.poll(left).toEqual([])
  expect([sent, found()]).toEqual([['later'], undefined])
})

test('what goes on is sent once when it ends, and is not lost with an app that is closed before', async () => {
  let seconds = 10
  // The comment is passed as a function, so its text is made from the seconds that hold when it is
  // called for.
  const end = recordUntilEnd(() => comment(`${seconds} s`))
  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
  const leave = () => document.dispatchEvent(new Event('visibilitychange'))
  leave()
  seconds = 20
  // Hiding the page again replaces the kept state: '20 s' stands in place of '10 s', not beside
  // it.
  leave()
  // What has not ended is kept but not delivered, otherwise it would be sent once now and again at
  // its end.
  await deliver()
  expect([sent, left()]).toEqual([[], ['20 s']])
  hidden.mockReturnValue(false)
  seconds = 30
  leave()
  // Becoming visible keeps nothing new, so the outbox still says '20 s' although 30 have passed.
  expect(left()).toEqual(['20 s'])
  // The end sends the current state and clears the kept one, so '20 s' is never sent.
  await end()
  expect([sent, left()]).toEqual([['30 s'], []])
  hidden.mockReturnValue(true)
  // After the end, hiding the page must not put the finished comment back into the outbox.
  leave()
  expect(left()).toEqual([])
})
