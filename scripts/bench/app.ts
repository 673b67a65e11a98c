import type { Page } from 'playwright-core'
import { openBrowser } from '../browser'
import { median, type Figure } from './measure'

/** Taps a link of the login page over so many others, and tells how long it takes until the new page stands. */
async function timeToOpen(page: Page, address: string, beneath: number): Promise<number> {
  await page.goto('about:blank')
  await page.goto(`${address}/#/pages/info/loginform`)
  await page.locator('.page nav button').first().waitFor()
  return median(
    await page.evaluate(async beneath => {
      const pages = () => document.querySelectorAll('.page').length
      const grown = async (open: () => void) => {
        const before = pages()
        const start = performance.now()
        open()
        while (pages() === before || !document.querySelector('.page:last-child nav button'))
          await new Promise(resolve => setTimeout(resolve))
        void document.body.offsetHeight
        return performance.now() - start
      }
      while (pages() < beneath) await grown(() => (location.hash = `#/pages/info/loginform?n=${pages()}`))
      const times: number[] = []
      for (let run = 0; run < 25; run++) {
        times.push(await grown(() => document.querySelector<HTMLElement>('.page:last-child nav button')!.click()))
        history.back()
        await new Promise(resolve => setTimeout(resolve, 60))
      }
      return times
    }, beneath),
  )
}

export async function measureApp(address: string): Promise<Figure[]> {
  const browser = await openBrowser()
  try {
    const page = await browser.newPage()
    const network = await page.context().newCDPSession(page)
    await network.send('Network.enable')
    let bytes = 0
    network.on('Network.loadingFinished', ({ encodedDataLength }) => void (bytes += encodedDataLength))
    // The compiler marks functions with their names, also those that run in the page.
    await page.addInitScript('globalThis.__name = made => made')
    await page.addInitScript(() => localStorage.setItem('launchFlag', 'true'))
    await page.goto(address)
    await page.getByRole('button', { name: '立即登录' }).waitFor()
    await page.waitForLoadState('networkidle')
    const loaded = bytes

    const few = await timeToOpen(page, address, 3)
    const many = await timeToOpen(page, address, 100)
    return [
      { name: 'Loaded until the login page can be used', value: loaded / 1024, unit: 'KB', most: 100 },
      {
        name: `Opening a page over 100 others (${many.toFixed(1)} ms) against 3 (${few.toFixed(1)} ms)`,
        value: many / few,
        unit: 'times',
        most: 1.5,
      },
    ]
  } finally {
    await browser.close()
  }
}
