// @vitest-environment happy-dom
import { afterAll, expect, test } from 'vitest'
import { inPage, soon } from '../../testing'
import type { Found, Search, Todo } from './todos'
import { inOrder, orderBy, useTodos } from './useTodos'

/**
 * The cast allows rows with just the fields that ordering and telling rows apart need here.
 */
const todo = (id: string, sortTime: string) => ({ id, sortTime, localType: 'device' }) as Todo
const ids = (todos: readonly Todo[]) => todos.map(row => 'id' in row && row.id).join('')

// Why something failed is told a moment later, and needs a page to look at.
afterAll(() => soon(() => expect(document.body.textContent).toContain('没有权限')))

/** A question whose answer the test gives. */
function question() {
  // Placeholders until `search` is called, which swaps in the functions of its new promise. A
  // question can therefore be asked again, and then answers the latest call.
  let answer = (_found: Found) => {}
  let fail = () => {}
  const search: Search = () =>
    new Promise((resolve, reject) => ([answer, fail] = [resolve, () => reject({ msg: '没有权限' })]))
  // The wrappers look the functions up when called; handing out the variables themselves would
  // pass on the placeholders.
  return { search, answer: (...rows: Todo[]) => answer({ rows, total: rows.length }), fail: () => fail() }
}

test('newest or oldest first; equal times keep their order, and what has no time comes last', () => {
  // b and d share a time and keep their order in both directions, while a, without a time, stays
  // at the end in both.
  const todos = [todo('a', ''), todo('b', '2026-01-02'), todo('c', '2026-01-03'), todo('d', '2026-01-02')]
  expect(ids(orderBy(todos))).toBe('cbda')
  expect(ids(orderBy(todos, 'asc'))).toBe('bdca')
})

test('the list changes when all have answered, and stays as it was when one fails', async () => {
  const { todos, fault, searchAll } = await inPage(() => useTodos(() => undefined))
  const [first, second] = [question(), question()]
  const whole = searchAll([first.search, second.search])
  // The second request answers first and nothing is shown yet. Once all are in, a precedes b: the
  // times are equal, so the order of the requests decides.
  second.answer(todo('b', '1'))
  expect(ids(todos.value)).toBe('')
  first.answer(todo('a', '1'))
  await whole
  expect(ids(todos.value)).toBe('ab')

  const broken = searchAll([first.search, second.search])
  // The new row c is dropped, because the other request of the same refresh fails.
  first.answer(todo('c', '1'))
  second.fail()
  expect([await broken, fault.value]).toEqual([false, '没有权限'])
  expect(ids(todos.value)).toBe('ab')
})

test('a long list is read on, and shows nothing before what may still have to come', async () => {
  const days = (kind: string, ...days: number[]) => days.map(day => todo(`${kind}${day}`, `2026-01-0${day}`))
  // The parts overlap in day 7, which must appear only once. The third part is empty although the
  // total still says 4.
  const long: Search = async (_, { page = 0 } = {}) => ({ rows: days('a', ...[[9, 7], [7, 4], []][page]!), total: 4 })
  const short: Search = async () => ({ rows: days('b', 8, 5, 2), total: 3 })
  const { lists, total, searchAll, more } = await inPage(() => useTodos(() => undefined))
  const shown = () => ids(inOrder(lists.value))
  const searches = [long, short]
  await searchAll(searches)
  // More of the long list may follow after a7, so b5 and b2 are held back. The total is 4 + 3.
  expect([shown(), total.value]).toEqual(['a9b8a7', 7])
  await more()
  // The second part reaches down to a4, which releases b5 but not yet b2.
  expect(shown()).toBe('a9b8a7b5a4')
  // As long as it was left; a row has slipped into the second part, so that there is none left for the third.
  await searchAll(searches)
  expect(shown()).toBe('a9b8a7b5a4')
  await more()
  // The empty part ends the long list: b2 may appear, and the total drops to the 3 + 3 rows really
  // there.
  expect([shown(), total.value]).toEqual(['a9b8a7b5a4b2', 6])
  // Another search text starts again with the first part.
  await searchAll(searches, 'else')
  expect(shown()).toBe('a9b8a7')
})

test('what an older refresh still brings, or how it fails, changes nothing', async () => {
  const { todos, searchAll } = await inPage(() => useTodos(() => undefined))
  const [old, older, young] = [question(), question(), question()]
  // All three overlap, and the youngest is answered first. The older ones then report false,
  // whether they succeed or fail.
  const refreshes = [searchAll([old.search]), searchAll([older.search]), searchAll([young.search])]
  young.answer(todo('y', '1'))
  old.answer(todo('o', '1'))
  older.fail()
  expect(await Promise.all(refreshes)).toEqual([false, false, true])
  expect(ids(todos.value)).toBe('y')
})
