import { createApp, defineComponent, nextTick } from 'vue'
import App from './App.vue'
import { startNavigator } from './platform/navigator'
import type { PageRecord } from './platform/pages'

export const emptyPage = (path: string): PageRecord => ({
  path,
  title: '',
  screen: async () => ({ __esModule: true, default: () => null }),
})

/** The app with these pages, the first of them open. For tests of what several pages do together. */
export function startApp(pages: PageRecord[]): HTMLElement {
  location.hash = pages[0]!.path
  startNavigator(pages, () => pages[0]!.path)
  const root = document.body.appendChild(document.createElement('div'))
  createApp(App).mount(root)
  return root
}

/** What a composable gives a page that uses it. */
export async function inPage<Given>(use: () => Given): Promise<Given> {
  let given!: Given
  const Page = defineComponent(() => {
    given = use()
    return () => null
  })
  startApp([{ path: '/page', title: '', screen: async () => ({ __esModule: true, default: Page }) }])
  await settled()
  return given
}

/** Until timers, requests and screens that were under way have come to rest. */
export async function settled(): Promise<void> {
  for (let turn = 0; turn < 5; turn++) await new Promise(resolve => setTimeout(resolve, 5)).then(() => nextTick())
}
