// @vitest-environment happy-dom
import { nextTick, shallowRef } from 'vue'
import { expect, test } from 'vitest'
import { useEntries } from './useEntries'

test('rows that are loaded anew keep what was typed, unless somebody else has settled them', async () => {
  const row = (id: string, text = '', isDone = false) => ({ id, text, isDone })
  const loaded = shallowRef([row('untouched'), row('typed'), row('settled')])
  const rows = useEntries(
    () => loaded.value,
    ({ id }) => id,
    ({ isDone }) => isDone,
  )
  // The watch does not run at once, so the first rows come in only with a change, and a shallowRef
  // sees one only in a new array.
  loaded.value = [...loaded.value]
  await nextTick()
  rows.value[1]!.text = 'mine'
  rows.value[2] = row('settled', 'mine')

  const now = [row('new'), row('untouched', 'theirs'), row('typed', 'theirs'), row('settled', 'theirs', true)]
  // The second round loads the same again: 'mine' must still count as changed, although it is now
  // compared with 'theirs'.
  for (let times = 0; times < 2; times++) {
    loaded.value = [...now]
    await nextTick()
    expect(rows.value.map(({ text }) => text)).toEqual(['', 'theirs', 'mine', 'theirs'])
  }
})
