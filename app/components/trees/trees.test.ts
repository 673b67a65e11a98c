// @vitest-environment happy-dom
import { beforeAll, expect, test, vi } from 'vitest'
import { settled, top } from '../../testing'
import { said, seen, show, startPlaces, tap } from '../testing'
import KtTree from './KtTree.vue'
import PeTree from './PeTree.vue'
import VopTree from './VopTree.vue'

beforeAll(() => startPlaces())

/** Taps the name of a branch, not its circle. */
async function unfold(name: string): Promise<void> {
  // The name is a button directly in its row. Comparing the whole trimmed text keeps '1号' from
  // finding '11号'.
  const names = [...top().querySelectorAll<HTMLElement>('li > button')]
  names.find(({ textContent }) => textContent!.trim() === name)!.click()
  await settled()
}

/**
 * The checked 一队 makes its parent open from the start, so a test can tap it without unfolding 综采
 * first.
 */
const tree = [
  { value: 'a', label: '综采', children: [{ value: 'b', label: '一队', checked: true }] },
  { value: 'c', label: '掘进' },
]

test('one record of a tree is told with its depth', async () => {
  const { told } = await show(KtTree, { tree })
  expect(seen()).toBe('综采 综采 一队 一队 掘进 掘进')
  await tap('掘进', '一队')
  // An entry holds the event, the value and the record, whose `rank` counts from 0 at the root.
  expect(told).toEqual([
    [
      'change',
      'c',
      {
        label: '掘进',
        rank: 0,
        value: 'c',
      },
    ],
    [
      'change',
      'b',
      {
        checked: true,
        label: '一队',
        rank: 1,
        value: 'b',
      },
    ],
  ])
})

test('a single tick moves, and what is disabled takes none', async () => {
  const range = [
    { id: '1', label: '甲', checked: true, children: [{ id: '3', label: '丙', disabled: true }] },
    { id: '2', label: '乙' },
  ]
  const { own, told, props } = await show(VopTree, { range, selectParent: true })
  await tap('乙')
  expect(seen()).toBe('甲 甲 ✓乙 乙')
  // Confirming hands over a list even for a single tick, and a record at the root has empty
  // `parents`.
  own.value._confirm()
  expect(told).toEqual([['confirm', [{ id: '2', label: '乙', parents: [] }]]])
  props.multiple = true
  await tap('乙')
  expect(seen()).toBe('✓甲 甲 乙 乙')
  await show(VopTree, { range })
  expect(seen()).toBe('甲 乙 乙')
})

test('branches are loaded when they open, down to the third level', async () => {
  // Answers with two children whose ids add one digit to the parent's: 1 gives 11 and 12, and 11
  // gives 111 and 112. The length of an id is thus its level.
  const load = vi.fn(async (parent?: { id: string }) =>
    ['1', '2'].map(name => ({ id: `${parent?.id ?? ''}${name}`, name: `${parent?.id ?? ''}${name}号` })),
  )
  const { told } = await show(PeTree, { load, defaultExpandedKeys: ['1'], defaultCheckedKeys: ['12'] })
  expect(seen()).toBe('1号 1号 11号 11号 ✓12号 12号 2号 2号')
  await unfold('11号')
  await tap('111号')
  // One call for the roots, one for the branch that is expanded by default and one for 11.
  // Choosing 111 on the third level asks for nothing more.
  expect(load.mock.calls.map(([parent]) => parent?.id)).toEqual([undefined, '1', '11'])
  expect(told).toEqual([['check', { id: '111', name: '111号' }]])
  // Folding 1号 and opening it again uses the children that are there: still three calls, and 11号
  // comes back open.
  await unfold('1号')
  await unfold('1号')
  expect([load.mock.calls.length, seen()]).toEqual([3, '1号 1号 11号 11号 ✓111号 111号 112号 112号 12号 12号 2号 2号'])
})

test('a branch is loaded once, and one that turns out to be empty is chosen by its name', async () => {
  const load = vi.fn(async (parent?: object) => (parent ? [] : [{ id: '1', name: '综采' }]))
  const { told } = await show(PeTree, { load })
  const name = top().querySelector<HTMLElement>('li > button')!
  // The second click comes while the children are still on their way. It must neither load again
  // nor choose the branch: the two calls are for the roots and for this branch.
  name.click()
  name.click()
  await settled()
  expect([load.mock.calls.length, told]).toEqual([2, []])
  await unfold('综采')
  expect([load.mock.calls.length, told]).toEqual([2, [['check', { id: '1', name: '综采' }]]])
})

test('a tree that could not be loaded is asked for again; a branch only says why', async () => {
  let hasSignal = false
  const load = async (parent?: object) => {
    if (parent || !hasSignal) throw { msg: '没有信号' }
    return [{ id: '1', name: '综采' }]
  }
  await show(PeTree, { load })
  expect(seen()).toBe('没有信号 重试')
  hasSignal = true
  await tap('重试')
  expect(seen()).toBe('综采 综采')
  // `load` fails for a parent even with a signal. The message is then told apart from the tree,
  // whose row stays as it was.
  await unfold('综采')
  expect([said(), seen()]).toEqual(['没有信号', '综采 综采'])
})
