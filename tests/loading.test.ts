import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { pages } from '../app/pages'
import { endpoints } from '../contract/endpoints'
import { today } from '../server/core/dates'
import { readablePaths } from '../server/core/together'
import { address, logIn, openBrowsers, trees } from './browser'
import { playServer, type Looks, type Visit } from './playServer'
import { sampleAnswers } from './sampleAnswers'

/** Whatever a page may call the record that it is opened for. */
const features = join(import.meta.dirname, '../app/features')
const names = readdirSync(features, { recursive: true, encoding: 'utf8' })
  .filter(file => /\.(vue|ts)$/.test(file))
  .flatMap(file => readFileSync(join(features, file), 'utf8').match(/\b[a-z]\w*Id\b/g) ?? [])
const ids = ['id', ...new Set(names)].map(name => `${name}=1`).join('&')

const readable = readablePaths(endpoints).source

/** The line breaks before anything has come, or after the first answer. */
const ways = [0, 1].map(answered => ({
  answered,
  query: `type=${answered}&status=${answered}&date=${today()}&assessDate=${today()}&${ids}`,
  // The phone knows to whom it belongs.
  answers: {
    ...sampleAnswers(answered),
    '/getLoginUser': { code: 1, msg: '', data: null },
    // Work that is still open: its report can be filled in without a signal.
    '/DailyTask/findById': sampleAnswers(1)['/DailyTask/findById']!,
  },
}))

/** Where nothing but a number of rows is missing, such as （6）, nothing wrong is said. */
const uncounted = (text: string) => text.replace(/\s*[(（]\d+[)）]/g, '')
const claimed = (words: string[], known: string[]) => {
  const said = new Set([...known, ...known.map(uncounted)])
  return words.filter(text => !said.has(text))
}
const missingIn = (words: string[], all: string[]) =>
  all.filter(text => !words.includes(text) && !words.includes(uncounted(text)))
const isUnknown = (text: string) => /—|--|加载失败/.test(text)

function faultsOf({ without, returned, otherwise }: Looks): string[] {
  const claims = claimed(without.words, otherwise.words).filter(text => !isUnknown(text))
  const missing = missingIn(without.words, otherwise.words)
  const says = without.drawn.includes('role="alert"') || without.words.some(isUnknown)
  return [
    claims.length && `says without a signal: ${claims.join(' | ')}`,
    missing.length && !says && `does not say that something is missing: ${missing.join(' | ')}`,
    returned.drawn !== otherwise.drawn &&
      `is not as otherwise once the signal has returned: ${missingIn(returned.words, otherwise.words).join(' | ')}`,
  ].filter(fault => typeof fault === 'string')
}

/** Copies of a screen take turns: each of them is opened one way, and a screen that has none both ways. */
function visits(tree: string, way: number): string[] {
  return pages
    .filter(page => {
      const all = pages.filter(({ screen }) => String(screen) === String(page.screen))
      return page.path.startsWith(tree) && (all.length === 1 || all.indexOf(page) % 2 === way)
    })
    .map(({ path }) => path)
}

await openBrowsers(3)

test.concurrent.each(trees.flatMap(([who, tree]) => ways.map((way, place) => [who, tree, place, way] as const)))(
  'no page takes for data what could not be loaded, and all of it comes with the signal: %s in %s, after %i answers',
  async (who, tree, place, { answers, ...visit }) => {
    const { page, settled } = await logIn(who)
    await settled()
    await page.emulateMedia({ reducedMotion: 'reduce' })
    await page.goto(`${address}/#/pages/info/settings`)
    await page.reload()
    await settled()
    await page.evaluate(() =>
      ['userId', 'userName', 'jobNum', 'signature'].forEach(key => localStorage.setItem(key, '1')),
    )
    await page.evaluate(playServer, { answers, readable })
    const found: string[] = []
    for (const path of visits(tree, place)) {
      const looks = await page.evaluate(
        visit => (window as unknown as { visit: (visit: Visit) => Promise<Looks> }).visit(visit),
        { ...visit, path },
      )
      found.push(...faultsOf(looks).map(fault => `${path} ${fault}`))
    }
    expect(found).toEqual([])
  },
)
