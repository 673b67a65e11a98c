import type { Page } from 'playwright-core'
import { moveTo } from '../server/testing'
import { logIn } from './browser'

// For journeys over several days. The test file itself sets the first day, before the server fills its database.

/** Logged in on a phone whose clock can be moved with that of the server. */
export async function phoneOf(jobNumber: string): Promise<Page> {
  const { page } = await logIn(jobNumber)
  await page.clock.install({ time: new Date() })
  await page.reload()
  return page
}

export async function itIs(time: string, ...phones: Page[]): Promise<void> {
  moveTo(time)
  await Promise.all(phones.map(page => page.clock.setSystemTime(new Date())))
}
