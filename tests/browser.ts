import type { BrowserContext, BrowserContextOptions, Page, Request, Route } from 'playwright-core'
import { afterAll } from 'vitest'
import { openBrowser, passLogin, top } from '../scripts/browser'
import { PATIENCE } from '../scripts/patience'
import { start } from '../server/start'

export { top }

const server = await start()
export const address = await server.listen({ port: 0, host: '127.0.0.1' })
const browsers = [await openBrowser()]
let phones = 0

afterAll(async () => {
  await Promise.all(browsers.map(browser => browser.close()))
  await server.close()
})

/** For many phones at the same time, which take turns: a browser has one thread for what all of its pages ask of it. */
export const openBrowsers = async (count: number) =>
  void browsers.push(...(await Promise.all(Array.from({ length: count }, openBrowser))))

/** The trees of pages, each with somebody who may open them. */
export const trees = [
  ['A1001', '/pagesA/'],
  ['C1001', '/pagesC/'],
  ['B1001', '/pagesB/'],
  ['C1001', '/pagesD/'],
] as const

/** A phone of its own, on which whatever goes wrong in the page is remembered. */
export async function phone(options: BrowserContextOptions = {}): Promise<{
  page: Page
  context: BrowserContext
  faults: string[]
  settled: () => Promise<void>
}> {
  const context = await browsers[phones++ % browsers.length]!.newContext({
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    isMobile: true,
    deviceScaleFactor: 2,
    locale: 'zh-CN',
    ...options,
  })
  // Only some browsers without windows would turn the screen.
  await context.addInitScript(() =>
    Object.assign(ScreenOrientation.prototype, { lock: () => Promise.reject(new Error('not supported')) }),
  )
  const page = await context.newPage()
  page.setDefaultTimeout(PATIENCE)
  const faults: string[] = []
  page.on('pageerror', error => faults.push(String(error)))
  page.on('console', message => message.type() === 'error' && faults.push(message.text()))
  const unanswered = new Set<Request>()
  const isAsked = (request: Request) =>
    ['fetch', 'xhr'].includes(request.resourceType()) && !request.url().includes('/assets/')
  page.on('request', request => isAsked(request) && unanswered.add(request))
  page.on('requestfinished', request => unanswered.delete(request))
  page.on('requestfailed', request => unanswered.delete(request))
  /** Waits until every answer has come and been drawn: one may lead to the next request. */
  const settled = async () => {
    let quiet = 0
    while (quiet < 2) {
      await page.evaluate(() => new Promise(drawn => requestAnimationFrame(() => setTimeout(drawn))))
      quiet = unanswered.size ? 0 : quiet + 1
    }
  }
  return { page, context, faults, settled }
}

export const tap = (page: Page, name: string | RegExp) => top(page).getByRole('button', { name }).first().click()
export const visit = (page: Page, path: string) => page.goto(page.url().replace(/#.*/, `#${path}`))

/** The server gets it, and the phone never hears of it. */
export async function loseAnswer(route: Route): Promise<void> {
  await route.fetch()
  await route.abort()
}

/** Taps a day of a month in the page. */
export async function chooseDay(page: Page, date: string): Promise<void> {
  const day = top(page).locator(`[aria-label^="${date}"]`)
  if (!(await day.count())) await tap(page, '下个月')
  await day.click()
}

/** Takes the first item of a dictionary. */
export async function pick(page: Page, label: string): Promise<void> {
  await top(page).getByText(label, { exact: true }).click()
  await top(page).locator('.van-popup:visible').getByText('确定').click()
}

/** Draws on the pad for signatures. */
export async function sign(page: Page): Promise<void> {
  const pad = (await top(page).locator('canvas').boundingBox())!
  const finger = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...places: [number, number][]) =>
    finger.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: places.map(([x, y]) => ({ x: pad.x + x, y: pad.y + y })),
    })
  await touch('touchStart', [40, 120])
  await touch('touchMove', [120, 60])
  await touch('touchMove', [200, 100])
  await touch('touchEnd')
}

/**
 * Logs in as a person of the demo enterprise; the introduction has been seen. `prepare` runs in the browser before the
 * app.
 */
export async function logIn(
  jobNumber: string,
  prepare?: () => void,
  from = address,
): Promise<Awaited<ReturnType<typeof phone>>> {
  const opened = await phone()
  const { page } = opened
  if (prepare) await page.addInitScript(prepare)
  await page.addInitScript(() => localStorage.setItem('launchFlag', 'true'))
  await page.goto(`${from}/#/pages/info/loginform`)
  await passLogin(page, jobNumber)
  return opened
}
