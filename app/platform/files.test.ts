// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { soon } from '../testing'
import { load, loadAhead } from './files'

let asked: string[]
/** What the server has, and how it can be reached. */
let answer: (file: string) => Response
/**
 * Only the last part is compared, so the base address of the build does not matter.
 */
const name = (address: unknown) => String(address).split('/').at(-1)!
beforeEach(() => {
  asked = []
  answer = () => new Response('')
  vi.stubGlobal('fetch', async (address: string, { priority = '' } = {}) => {
    // The list of pages is asked for without a priority, which leaves its bare name here.
    asked.push(`${name(address)} ${priority}`.trim())
    return answer(name(address))
  })
})
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllEnvs()
})

test('a page runs once its files are there, each brought once, and can be opened again after a failure', async () => {
  const links: HTMLLinkElement[] = []
  // The links never reach the document, so nothing loads them and no selector finds them: the test
  // itself says when a stylesheet has arrived.
  vi.spyOn(document.head, 'append').mockImplementation(link => void links.push(link as HTMLLinkElement))
  const run = vi.fn(async () => 'page')
  answer = () => new Response('', { status: 503 })
  // The failed files are forgotten again, so the next `load` asks for both once more.
  await expect(load(run, ['a.js', 'a.css'])).rejects.toThrow('503')
  answer = () => new Response('')
  const page = load(run, ['a.js', 'a.css'])
  await soon(() => expect(links).toHaveLength(1))
  expect([run.mock.calls.length, links[0]!.rel, name(links[0]!.href)]).toEqual([0, 'stylesheet', 'a.css'])
  // Until this event `run` has not been called: a page must not appear without its styles.
  links[0]!.onload!(new Event('load'))
  expect(await page).toBe('page')
  // Both known files come from the maps; only `b.js` is fetched, and no second link is made.
  expect(await load(run, ['a.js', 'a.css', 'b.js'])).toBe('page')
  expect(asked).toEqual(['a.js auto', 'a.css auto', 'a.js auto', 'a.css auto', 'b.js auto'])
  expect(links).toHaveLength(1)
})

test('all pages are brought ahead while nobody waits for anything else', async () => {
  // `loadAhead` does nothing in development.
  vi.stubEnv('DEV', false)
  vi.useFakeTimers()
  let isFree = false
  let isOnline = true
  const files = ['1.js', '2.js', '3.js', '4.js', 'gone.js', '6.js']
  answer = file => {
    if (!isOnline) throw new TypeError('lost')
    return file === 'pages.json' ? Response.json(files) : new Response('', { status: file === 'gone.js' ? 404 : 200 })
  }
  const done = vi.fn()
  void loadAhead(() => isFree).then(done)
  await vi.advanceTimersByTimeAsync(60_000)
  isFree = true
  // Five free seconds in a row are needed, and the busy minute before counts for none.
  await vi.advanceTimersByTimeAsync(3000)
  expect(asked).toEqual([])
  isOnline = false
  await vi.advanceTimersByTimeAsync(3000)
  expect(asked).toEqual(['pages.json'])
  isOnline = true
  // The list failed with a `TypeError` and is asked for again after ten seconds. The 404 of
  // `gone.js` is no lost connection, so it is given up and the next file follows.
  await vi.advanceTimersByTimeAsync(10_000)
  expect(done).toHaveBeenCalledOnce()
  expect(asked.slice(2)).toEqual(files.map(file => `${file} low`))
})
