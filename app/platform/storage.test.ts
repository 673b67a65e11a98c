// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { storage } from './storage'

// `forgetPerson` walks the keys that are really in `localStorage`, so a key that `Stored` does not
// know goes as well. The outbox comes back as an equal list because it is kept as JSON.
test('what somebody has not sent yet outlasts the login of the next one, and what is known of him does not', () => {
  const waiting = [{ userId: 'li', name: 'a', path: '/Comment/add', body: {}, from: 0 }]
  storage.set('outbox', waiting)
  storage.set('endedToken', 'old')
  storage.set('signatureUrl', '/files/li.png')
  localStorage.setItem('left by an older version', '1')
  storage.forgetPerson()
  expect([storage.get('outbox'), storage.get('endedToken'), storage.get('signatureUrl')]).toEqual([waiting, 'old', ''])
  expect(localStorage.getItem('left by an older version')).toBeNull()
})
