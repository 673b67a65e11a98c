import type { CDPSession, Locator, Page } from 'playwright-core'

/** How far apart the halves of a double tap come with gloves. */
const HALVES = 0.15

type Place = [x: number, y: number]

/** A finger that touches the glass as a real one does. The time between its touches does not depend on the machine. */
export async function gloveOn(page: Page) {
  const glass: CDPSession = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', timestamp?: number, at?: Place) =>
    glass.send('Input.dispatchTouchEvent', { type, timestamp, touchPoints: at ? [{ x: at[0], y: at[1] }] : [] })

  async function middleOf(target: Locator): Promise<Place> {
    // Once it has come to rest.
    await target.click({ trial: true })
    const { x, y, width, height } = (await target.boundingBox())!
    return [x + width / 2, y + height / 2]
  }
  async function tapAt(place: Place, time = Date.now() / 1000): Promise<void> {
    await touch('touchStart', time, place)
    await touch('touchEnd', time + 0.05)
  }
  return {
    middleOf,
    tapAt,
    tap: async (target: Locator) => tapAt(await middleOf(target)),
    async tapTwice(target: Locator): Promise<void> {
      const [place, time] = [await middleOf(target), Date.now() / 1000]
      await tapAt(place, time)
      await tapAt(place, time + HALVES)
    },
    async draw(...[first, ...others]: Place[]): Promise<void> {
      await touch('touchStart', undefined, first)
      for (const place of others) await touch('touchMove', undefined, place)
      await touch('touchEnd')
    },
  }
}

/** Between two taps no more time passes than the test says, however busy the machine is. */
export function playClock(): void {
  let time = 0
  const draw = requestAnimationFrame
  performance.now = () => time
  window.requestAnimationFrame = drawn => draw(() => drawn(time))
  Object.assign(window, { pass: (ms: number) => (time += ms) })
}
export const passOn = (page: Page) => (ms: number) =>
  page.evaluate(ms => (window as unknown as { pass: (ms: number) => void }).pass(ms), ms)
