import type { Browser, Page } from 'playwright-core'
import { openBrowser, passLogin } from '../browser'
import { median, type Figures } from './measure'

const LOGIN = '/pages/info/loginform'

/** A phone that has seen the introduction, and how much it has loaded. */
async function newPhone(browser: Browser) {
  const page = await (await browser.newContext({ viewport: { width: 390, height: 844 } })).newPage()
  page.setDefaultTimeout(120_000)
  // The compiler marks functions with their names, also those that run in the page.
  await page.addInitScript('globalThis.__name = made => made')
  await page.addInitScript(() => localStorage.setItem('launchFlag', 'true'))
  const network = await page.context().newCDPSession(page)
  await network.send('Network.enable')
  const loaded = { bytes: 0 }
  network.on('Network.loadingFinished', ({ encodedDataLength }) => void (loaded.bytes += encodedDataLength))
  return { page, network, loaded }
}

const loginButton = (page: Page) => page.getByRole('button', { name: '立即登录' })

/** Every number, the to-dos and all pictures are there. */
const isHomeComplete = () => {
  const home = document.querySelector('.page:not(.covered)')!
  const figures = [...home.querySelectorAll('.figures b')]
  return (
    /我的待办（\d+）/.test(home.textContent!.replace(/\s/g, '')) &&
    figures.every(figure => figure.textContent!.trim()) &&
    [...home.querySelectorAll('img')].every(picture => picture.complete && picture.naturalWidth)
  )
}

/** The first visit underground: two seconds until anything comes, then 50 KB a second. In seconds. */
async function firstVisit(browser: Browser, address: string): Promise<{ login: number; home: number }> {
  const { page, network } = await newPhone(browser)
  await network.send('Network.emulateNetworkConditions', {
    offline: false,
    latency: 2000,
    downloadThroughput: 50_000,
    uploadThroughput: 50_000,
  })
  const start = performance.now()
  await page.goto(address, { waitUntil: 'commit' })
  await loginButton(page).waitFor()
  const login = performance.now()
  await passLogin(page, 'A1001')
  await page.waitForFunction(isHomeComplete)
  const home = performance.now()
  await page.context().close()
  return { login: (login - start) / 1000, home: (home - login) / 1000 }
}

/** Taps something on a page that lies over so many others, and tells how long it takes until the next page stands. */
async function timeToOpen(page: Page, route: string, tapped: string, beneath: number): Promise<number> {
  const address = page.url().replace(/#.*/, '')
  await page.goto('about:blank')
  await page.goto(`${address}#${route}`)
  await page.locator(tapped).first().waitFor()
  return median(
    await page.evaluate(
      async ([route, tapped, beneath]) => {
        // A search through all pages would take longer than what is measured.
        const top = () =>
          [...document.getElementById('app')!.children].filter(part => part.className === 'layer').at(-1)!
            .lastElementChild!
        const find = (selector: string) => top().querySelector<HTMLElement>(selector)
        const pause = (ms = 0) => new Promise(resolve => setTimeout(resolve, ms))
        const opened = async (open: () => void, part: string) => {
          const before = top()
          const start = performance.now()
          open()
          while (top() === before || !find(part)) await pause()
          void document.body.offsetHeight
          return performance.now() - start
        }
        for (let page = 1; page < beneath; page++) await opened(() => (location.hash = `${route}?n=${page}`), tapped)
        await pause(1000)
        const times: number[] = []
        for (let run = 0; run < 25; run++) {
          times.push(await opened(() => find(tapped)!.click(), 'main > *'))
          history.back()
          await pause(150)
          while (!find(tapped)) await pause()
        }
        return times
      },
      [route, tapped, beneath] as const,
    ),
  )
}

export async function* measureApp(address: string): Figures {
  const browser = await openBrowser()
  try {
    const underground = await firstVisit(browser, address)

    const { page, loaded } = await newPhone(browser)
    await page.goto(address)
    await loginButton(page).waitFor()
    await page.waitForLoadState('networkidle')
    const { bytes } = loaded
    await passLogin(page, 'A1001')

    yield { name: 'Loaded until the login page can be used', value: bytes / 1024, unit: 'KB', most: 100 }
    yield { name: 'Login page on a poor signal', value: underground.login, unit: 's', most: 7 }
    yield { name: 'From there to the whole home on a poor signal', value: underground.home, unit: 's', most: 8.5 }
    for (const [name, route, tapped] of [
      ['page', LOGIN, 'nav button'],
      ['list', '/pagesA/vpage/backlog/index', 'article:not(.quiet)'],
    ] as const) {
      const few = await timeToOpen(page, route, tapped, 3)
      // In the middle of a layer, as nine pages of ten are.
      const many = await timeToOpen(page, route, tapped, 105)
      yield {
        name: `Opening a page over 105 others, from a ${name} (${many.toFixed(1)} ms), against 3 (${few.toFixed(1)} ms)`,
        value: many / few,
        unit: 'times',
        most: 1.5,
      }
    }
  } finally {
    await browser.close()
  }
}
