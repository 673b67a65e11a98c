// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { defineComponent } from 'vue'
import { pageWith, settled, startApp } from '../testing'
import { back, push } from './navigator'
import { stack } from './stack'
import { onShow, usePage } from './page'

let work!: ReturnType<typeof usePage>
let shown = 0
const page = (path: string, setup: () => void) =>
  pageWith(
    path,
    defineComponent(() => (setup(), () => null)),
  )
const top = () => stack.at(-1)!.page.path

test('a page that ends late leaves the user where he has gone meanwhile, and has that read anew', async () => {
  startApp([
    pageWith('/list'),
    page('/work', () => (work = usePage())),
    page('/elsewhere', () => onShow(() => shown++)),
    pageWith('/next'),
  ])
  // Each page has to be set up before the next one covers it, or `work` would still be unassigned
  // below.
  for (const path of ['/work', '/elsewhere']) {
    push(path)
    await settled()
  }
  work.goOn('/next')
  expect([top(), shown]).toEqual(['/elsewhere', 1])
  // `/work` is no longer on top, so closing only marks it as done and shows `/elsewhere` again,
  // which raises the count to 2. Going back then passes over `/work`.
  work.close()
  await settled()
  expect([top(), shown]).toEqual(['/elsewhere', 2])
  back()
  expect(top()).toBe('/list')
})
