/*
 * Opens each page of the app's own list by its address and expects content without faults. The
 * list is split by tree and then into halves, each run concurrently on a phone of its own with the
 * account that belongs to the tree. A second test covers an address that is not in the list.
 */
import { expect, test } from 'vitest'
import { pages } from '../app/pages'
import { address, logIn, openBrowsers, top, trees } from './browser'

/** Two phones for each tree share its pages. */
const halves = trees.flatMap(([who, tree]) => {
  const paths = pages.map(({ path }) => path).filter(path => path.startsWith(tree))
  // Takes every other path: of five, half 0 gets places 0, 2 and 4, and half 1 gets 1 and 3.
  return [0, 1].map(half => [who, tree, half, paths.filter((_, place) => place % 2 === half)] as const)
})

await openBrowsers(3)

test.concurrent.each(halves)('every page opens by its address: %s in %s, half %i', async (who, _tree, _half, paths) => {
  const { page, faults, settled } = await logIn(who)
  await page.emulateMedia({ reducedMotion: 'reduce' })
  await page.goto(`${address}/#/pages/info/settings`)
  for (const path of paths) {
    await page.evaluate(path => void (location.hash = path), path)
    await page.locator(`.page:not(.covered)[data-path="${path}"] .body > *`).first().waitFor({ state: 'attached' })
    await settled()
    // The faults add up over the loop, so checking after each page lets the message name the one
    // that caused them.
    expect(faults, path).toEqual([])
    await page.goBack()
    // Some lead further back than one page, which takes the browser a moment.
    await settled()
  }
})

test('an address that is no page opens nothing', async () => {
  const { page } = await logIn('A1001')
  await page.goto(`${address}/#/pages/info/settings`)
  await top(page).getByText('退出登录').waitFor()
  await page.evaluate(() => void (location.hash = '/pagesA/nowhere'))
  await page.waitForURL(/settings/)
  await top(page).getByText('退出登录').waitFor()
})
