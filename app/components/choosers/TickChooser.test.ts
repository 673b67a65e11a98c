// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { createApp, h, nextTick, reactive, ref } from 'vue'
import TickChooser from './TickChooser.vue'

test('what is ticked stays on top of the list while others are searched for', async () => {
  const [a, b] = [{ id: 'a' }, { id: 'b' }]
  // Reactive, because the test plays the part of the search: it changes rows and flags in place
  // and the chooser has to follow.
  const list = reactive({ rows: [a], status: 'noMore', answered: true, isOld: false, more: async () => undefined })
  let chosen: string[] = []
  const root = document.createElement('div')
  createApp(() =>
    h(TickChooser<{ id: string }>, {
      list,
      columns: [{ label: '名称', key: 'id' }],
      label: '已选',
      onChoose: (rows: { id: string }[]) => (chosen = rows.map(({ id }) => id)),
    }),
  ).mount(root)
  const lines = () => [...root.querySelectorAll<HTMLElement>('tbody tr')]
  const shown = () => lines().map(line => line.textContent + (line.getAttribute('aria-selected') === 'true' ? '✓' : ''))
  // Clicks a row by its place on the screen, which includes ticked rows kept on top, then waits
  // until Vue has redrawn.
  const tick = async (place: number) => {
    lines()[place]!.click()
    await nextTick()
  }
  await tick(0)
  // A search that got no answer hides nothing.
  Object.assign(list, { rows: [], answered: false })
  await nextTick()
  expect(root.querySelector('footer')!.textContent).toContain('已选：1')
  // The new search runs first with `isOld` set, then its answer brings only b. Since a is kept
  // above it, b is at place 1.
  Object.assign(list, { answered: true, isOld: true })
  await nextTick()
  Object.assign(list, { rows: [b], isOld: false })
  await nextTick()
  await tick(1)
  expect(shown()).toEqual(['a✓', 'b✓'])
  // A later page has it, too.
  list.rows = [b, a]
  await nextTick()
  expect(shown()).toEqual(['a✓', 'b✓'])
  root.querySelector<HTMLElement>('footer button')!.click()
  // The answer holds a, too, although it was ticked before the search that no longer found it.
  expect(chosen).toEqual(['a', 'b'])
  // A slip can be put right.
  await tick(0)
  // The unticked row keeps its place and loses only its mark, so it does not jump away under the
  // finger.
  expect(shown()).toEqual(['a', 'b✓'])
})

test.each([
  ['more', 2],
  ['noMore', 1],
])(
  'a row that is not there when a list is read again stays ticked until it has surely gone: %s',
  async (status, left) => {
    const [a, b] = [{ id: 'a' }, { id: 'b' }]
    const list = reactive({ rows: [a, b], status, answered: true, isOld: false, more: async () => undefined })
    const ticked = ref(['a', 'b'])
    // `ticked` and its update event are wired by hand as `v-model` would do it: the chooser
    // reports new ids, and the next rendering hands them back.
    const props = {
      list,
      columns: [],
      label: '已选',
      'onUpdate:ticked': (ids: string[]) => (ticked.value = ids),
    }
    createApp(() => h(TickChooser<{ id: string }>, { ...props, ticked: ticked.value })).mount(
      document.createElement('div'),
    )
    // The list now lacks b. With status `more` a later page may still bring it, so both ticks
    // stay. With `noMore` it is surely gone and one is left.
    list.rows = [a]
    await nextTick()
    expect(ticked.value).toHaveLength(left)
  },
)
