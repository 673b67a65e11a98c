import { afterAll, vi } from 'vitest'
import { createApp, defineComponent, nextTick, type Component } from 'vue'
import { PATIENCE } from '../scripts/patience'
import App from './App.vue'
import { startNavigator } from './platform/navigator'
import type { PageRecord } from './platform/pages'

/** A page with this component on it, or with nothing. */
export const pageWith = (path: string, screen: Component = () => null): PageRecord => ({
  path,
  title: '',
  screen: async () => ({ __esModule: true, default: screen }),
})

/** The app with these pages, the first of them open. For tests of what several pages do together. */
export function startApp(pages: PageRecord[]): HTMLElement {
  location.hash = pages[0]!.path
  startNavigator(pages, () => pages[0]!.path)
  const root = document.body.appendChild(document.createElement('div'))
  createApp(App).mount(root)
  return root
}

/** The page that is seen. Those beneath it stay alive. */
export const top = () => document.querySelector<HTMLElement>('.page[data-path]:not(.covered)')!

/** Until something holds. Screens are read from disk when they first open, which takes its time on a busy machine. */
export const soon = <T>(check: () => T) => vi.waitFor(check, PATIENCE)

/** Answers the question that the user is asked. */
export const answerDialog = (answer: 'confirm' | 'cancel') =>
  soon(() => document.querySelector<HTMLElement>(`.van-dialog:not([style*=none]) .van-dialog__${answer}`)!.click())

/** What a composable gives a page that uses it. */
export async function inPage<Given>(use: () => Given): Promise<Given> {
  let given!: Given
  const Page = defineComponent(() => {
    given = use()
    return () => null
  })
  startApp([pageWith('/page', Page)])
  await settled()
  return given
}

let loading = 0
/** What `settled` waits for, however long it takes on a busy machine. */
export async function awaited<T>(load: () => Promise<T>): Promise<T> {
  loading++
  try {
    return await load()
  } finally {
    loading--
  }
}

/** Until timers, requests and screens that were under way have come to rest. */
export async function settled(): Promise<void> {
  for (let turn = 0; turn < 5; turn++) {
    await new Promise(resolve => setTimeout(resolve, 5)).then(() => nextTick())
    if (loading) turn = -1
  }
}

/** What fades when the last test ends would look for its next frame after the window has gone. */
afterAll(async () => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
  await new Promise(resolve => requestAnimationFrame(() => requestAnimationFrame(resolve)))
  await settled()
})
