// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { markOf, turnMark } from './marks'

test('a star shows at once, goes back when it could not be set, and is what was read since', async () => {
  const record = { id: 'a' }
  // markOf dates a record by the identity of its object, not by its id. The default is therefore
  // the same reading each time, and another object with the same id counts as read anew.
  const shown = (read = record) => markOf('a', read, false, 3)
  // This first showing must come before the switch, which outweighs the record only with a higher
  // moment.
  expect(shown()).toEqual({ isOn: false, count: 3 })
  const lost = turnMark('a', true, () => Promise.reject({ msg: '' }))
  // The count follows the switch: 3 + 1 - 0 = 4, and 3 + 0 - 0 = 3 once it has gone back.
  expect(shown()).toEqual({ isOn: true, count: 4 })
  expect(await lost).toBe(false)
  expect(shown()).toEqual({ isOn: false, count: 3 })

  expect(await turnMark('a', true, async () => ({ code: 0, msg: '', data: null }))).toBe(true)
  expect(shown()).toEqual({ isOn: true, count: 4 })
  // On another phone it may have been taken back.
  expect(shown({ id: 'a' })).toEqual({ isOn: false, count: 3 })
})

test('a second tap on a star waits for the first, and somebody else has his own', async () => {
  localStorage.setItem('userId', 'li')
  const record = { id: 'b' }
  const isOn = () => markOf('b', record, false).isOn
  expect(isOn()).toBe(false)
  const sent: boolean[] = []
  const send = async ({ isOn }: { isOn: boolean }) => {
    sent.push(isOn)
    return { code: 0, msg: '', data: null }
  }
  const first = turnMark('b', true, send)
  // The key is still under way, so this answers false without sending or changing what is shown.
  expect(await turnMark('b', false, send)).toBe(false)
  expect([await first, sent, isOn()]).toEqual([true, [true], true])
  // The key of a switch contains the user, so this one has none and the record's own false is
  // shown.
  localStorage.setItem('userId', 'wang')
  expect(isOn()).toBe(false)
})
