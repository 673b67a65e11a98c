// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { createApp, h, nextTick, ref } from 'vue'
import KtTree from './KtTree.vue'
import VopTree from './VopTree.vue'

/** a(p(x y) q(z)) b */
const tree = () => [
  {
    id: 'a',
    label: 'a',
    children: [
      {
        id: 'p',
        label: 'p',
        children: [
          { id: 'x', label: 'x' },
          { id: 'y', label: 'y', children: [] },
        ],
      },
      { id: 'q', label: 'q', children: [{ id: 'z', label: 'z' }] },
    ],
  },
  { id: 'b', label: 'b' },
]

/**
 * Mounts a component in an element of its own and drives it by taps on rows named with one letter.
 * `own` holds the mounted instance, through which a test reaches `_confirm`.
 */
function mounted(component: object, props: object) {
  const root = document.createElement('div')
  const own = ref()
  createApp({ render: () => h(component, { ...props, ref: own }) }).mount(root)
  // Matches a row by the text of its first button. A folded row stays in the document while its
  // leave transition runs, so it has to be passed over.
  const row = (name: string) =>
    [...root.querySelectorAll('li')].find(
      item => item.querySelector('button')!.textContent.trim() === name && !item.className.includes('leave'),
    )
  // Each letter is one tap: 'apq' taps a, p and q in turn. Waiting after each lets Vue draw the
  // rows that the next letter may need.
  const tap = async (names: string, target: string) => {
    for (const name of names) {
      row(name)!.querySelector<HTMLElement>(target)!.click()
      await nextTick()
    }
  }
  return {
    own,
    fold: (names: string) => tap(names, 'button'),
    mark: (names: string) => tap(names, '[role=checkbox], [role=radio]'),
    names: (filter = 'li') =>
      [...root.querySelectorAll(`${filter}:not(.fold-leave-active)`)]
        .map(item => item.querySelector('button')!.textContent.trim())
        .join(''),
    disabled: () =>
      [...root.querySelectorAll('li')]
        .filter(item => item.querySelector('[aria-disabled=true], .van-checkbox--disabled'))
        .map(item => item.textContent.trim())
        .join(''),
  }
}

test('nothing is ticked together with what is above or below it, until the last of them is unticked', async () => {
  const answers: { id: string; parents: object[]; children?: object[] }[][] = []
  const { own, fold, mark, disabled } = mounted(VopTree, {
    range: tree(),
    multiple: true,
    selectParent: true,
    onConfirm: (items: never) => answers.push(items),
  })
  await fold('apq')
  await mark('xyz')
  expect(disabled()).toBe('apq')
  // The tap on p does nothing, since p is disabled. With x and z unticked, y still holds p and a,
  // while q is free again.
  await mark('pxz')
  expect(disabled()).toBe('ap')
  own.value._confirm()
  expect(answers).toEqual([
    [
      {
        id: 'y',
        label: 'y',
        parents: [
          { id: 'a', label: 'a' },
          { id: 'p', label: 'p' },
        ],
      },
    ],
  ])
  // Once y is unticked a can be ticked, and that disables all five rows below it.
  await mark('ya')
  expect(disabled()).toBe('pxyqz')
  await mark('ab')
  own.value._confirm()
  expect(answers[1]).toEqual([{ id: 'b', label: 'b', parents: [] }])
})

test.each([
  ['with what was open below it', false, 'apxyqb'],
  ['with its children only', true, 'apqb'],
])('a branch opens again %s', async (_what, foldAll, names) => {
  const list = mounted(KtTree, { tree: tree(), idKey: 'id', foldAll })
  // Opens a and p, then folds a. With `foldAll` that last tap also closes p, so x and y are
  // missing when a opens again.
  await list.fold('apa')
  expect(list.names()).toBe('ab')
  await list.fold('a')
  expect(list.names()).toBe(names)
})
