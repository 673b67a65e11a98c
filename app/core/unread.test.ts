// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { showUnread } from './unread'

test('the app comes forward with the number of messages that were not read', async () => {
  const setAppBadge = vi.fn(async () => undefined)
  Object.assign(navigator, { setAppBadge })
  Object.assign(localStorage, { userId: 'li', LOGIN_USER: 'true', authType: '1' })
  vi.stubGlobal('fetch', async (address: string) => {
    // Tells the two questions apart by their query: with `isRead=0` the answer is 3, with anything
    // else 100, so the 3 expected below proves that the filter was sent.
    const isUnread = new URL(address, location.origin).searchParams.get('isRead') === '0'
    return Response.json({ code: 0, msg: '', data: isUnread ? 3 : 100 })
  })
  // A hidden document makes `showUnread` return before it asks.
  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true)
  await showUnread()
  expect(setAppBadge).not.toHaveBeenCalled()
  hidden.mockReturnValue(false)
  await showUnread()
  expect(setAppBadge).toHaveBeenCalledWith(3)
})
