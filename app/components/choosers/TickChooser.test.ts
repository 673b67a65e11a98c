// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { createApp, h, nextTick, reactive } from 'vue'
import TickChooser from './TickChooser.vue'

test.each([
  [false, ['a', 'b']],
  [true, ['b']],
])('rows that a search hides are forgotten: %s', async (forgets, expected) => {
  const [a, b] = [{ id: 'a' }, { id: 'b' }]
  const list = reactive({ rows: [a], status: 'noMore', answered: true, more: async () => undefined })
  let chosen: string[] = []
  const root = document.createElement('div')
  createApp(() =>
    h(TickChooser<{ id: string }>, {
      list,
      forgets,
      columns: [{ label: '名称', key: 'id' }],
      label: '已选',
      onChoose: (rows: { id: string }[]) => (chosen = rows.map(({ id }) => id)),
    }),
  ).mount(root)
  const tick = async () => {
    root.querySelector<HTMLElement>('tbody tr')!.click()
    await nextTick()
  }
  await tick()
  // A search that got no answer hides nothing.
  Object.assign(list, { rows: [], answered: false })
  await nextTick()
  expect(root.querySelector('footer')!.textContent).toContain('已选：1')
  Object.assign(list, { answered: true })
  list.rows = [b]
  await nextTick()
  await tick()
  root.querySelector<HTMLElement>('footer button')!.click()
  expect(chosen).toEqual(expected)
})
