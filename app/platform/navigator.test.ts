// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createApp } from 'vue'
import type { PageRecord } from './pages'

type Navigator = typeof import('./navigator') & typeof import('./shown') & typeof import('./stack')

/** A browser's history: it moves in its own time, and outlives the app that writes it. */
let entries: { state: unknown; hash: string }[]
/**
 * Index in `entries` of the page the browser shows. Tests compare it with the app's stack, where
 * the bottom page has index 0.
 */
let at: number
let arrive: () => void
/** Journeys that are under way. */
let travelling = 0
let app: Navigator

const here = () => entries[at]!
// Getters, so that the app reads the entry that is current at that moment and not a copy from the
// time of stubbing.
vi.stubGlobal('location', {
  get hash() {
    return here().hash
  },
})
vi.stubGlobal('history', {
  get state() {
    return here().state
  },
  // Writing drops whatever lay ahead, as in a browser: with three entries and `at` 0, a push
  // leaves two and `at` 1.
  pushState: (state: unknown, _: string, hash: string) => entries.splice(++at, Infinity, { state, hash }),
  replaceState: (state: unknown, _: string, hash = here().hash) => (entries[at] = { state, hash }),
  // The target is worked out on arrival, so two quick steps back from 2 end at 0. Steps beyond
  // either end move nothing and tell nobody.
  go(steps: number) {
    travelling++
    setTimeout(() => {
      travelling--
      if (!entries[at + steps]) return
      at += steps
      arrive()
    })
  },
  back: () => history.go(-1),
})
// Only the listener registered last is kept, whatever its event. After a second `start` the app
// from before the reload therefore hears nothing more.
vi.stubGlobal('addEventListener', (_: string, listener: () => void) => (arrive = listener))

/**
 * Waits at least once, and on while journeys are under way: `arrive` may send the app on another
 * one, which raises the count again.
 */
async function rest(): Promise<void> {
  do await new Promise(resolve => setTimeout(resolve, 2))
  while (travelling)
}

const emptyPage = (path: string): PageRecord => ({ path, title: '', screen: async () => ({ default: () => null }) })

/** What a first visit does, and each reload. */
async function start(): Promise<void> {
  // Fresh modules begin with an empty stack, while `entries` and `at` stay as they were. That is
  // what makes a second call a reload.
  vi.resetModules()
  // The copied `stack` stays current because the navigator changes that array in place.
  app = { ...(await import('./navigator')), ...(await import('./shown')), ...(await import('./stack')) }
  app.startNavigator(['/home', '/a', '/b', '/c'].map(emptyPage), () => '/home')
}

const browser = {
  back: () => history.back(),
  forward: () => history.go(1),
  // Unlike `go`, this arrives at once, and with a null state, as the app has not written this
  // entry.
  type(hash: string) {
    entries.splice(++at, Infinity, { state: null, hash })
    arrive()
  },
}

// The history has to be reset before `start`, which reads it.
beforeEach(async () => {
  entries = [{ state: null, hash: '#/home' }]
  at = 0
  await start()
})

// What is still on its way in the history arrives within its own test.
afterEach(rest)

const pages = () => app.stack.map(entry => entry.page.path.slice(1)).join(' ')

// Each row gives the steps and the pages then open, lowest first; the last one must also be the
// address. Calls within one step run without a rest between them: a, b, two back, c, then a in
// place of c leaves `home a`. After a `start` the stack no longer holds the pages beneath, so
// going back from b gives `a` and not `home a`.
test.each<[string, (() => unknown)[], string]>([
  [
    'the same page three times',
    [() => app.push('/a'), () => app.push('/a'), () => app.push('/a'), browser.back],
    'home a a',
  ],
  ['in one go', [() => (app.push('/a'), app.push('/b'), app.back(2), app.push('/c'), app.replace('/a'))], 'home a'],
  ['back further than there are pages', [() => app.push('/a'), () => app.back(3)], 'home'],
  [
    'two quick taps on the back key',
    [() => app.push('/a'), () => app.push('/b'), () => (browser.back(), browser.back())],
    'home',
  ],
  [
    'forward again',
    [() => app.push('/a'), () => app.push('/b'), browser.back, browser.back, browser.forward],
    'home a',
  ],
  [
    'a typed address, and one that is no page',
    [() => app.push('/a'), () => browser.type('#/b'), () => browser.type('#/x')],
    'home a b',
  ],
  ['a new start', [() => app.push('/a'), () => app.push('/b'), () => app.relaunch('/c')], 'c'],
  ['a new start after a reload', [() => app.push('/a'), () => app.push('/b'), start, () => app.relaunch('/c')], 'c'],
  ['back after a reload', [() => app.push('/a'), () => app.push('/b'), start, browser.back], 'a'],
  [
    'back over a reload',
    [() => app.push('/a'), () => app.push('/b'), start, () => app.push('/c'), () => app.back(2)],
    'a',
  ],
  [
    'on to a page that lies open beneath',
    [() => app.push('/a'), () => app.push('/b'), () => app.push('/c'), () => app.moveOn('/a')],
    'home a',
  ],
  [
    'on to one from before a reload',
    [() => app.push('/a'), () => app.push('/b'), start, () => app.moveOn('/home'), () => app.push('/c')],
    'home c',
  ],
  ['on to one that is not open', [() => app.push('/a'), start, () => app.push('/b'), () => app.moveOn('/c')], 'a c'],
  [
    'back over a page that was done after a reload',
    [
      () => app.push('/a'),
      () => app.push('/b'),
      start,
      () => app.push('/c'),
      () => (app.stack[0]!.isDone = true),
      browser.back,
    ],
    'a',
  ],
])('%s', async (_, steps, expected) => {
  for (const step of steps) {
    await step()
    await rest()
  }
  expect(pages()).toBe(expected)
  expect(here().hash).toBe(`#/${expected.split(' ').at(-1)}`)
  // Nothing lies beneath that has been closed.
  if (steps.every(step => step !== start)) expect(at).toBe(app.stack.length - 1)
})

test('a page that refuses to be left goes when it decides so itself, also after a reload', async () => {
  const refuse = vi.fn(() => true)
  // Looks up the top entry on each call, since a reload brings a new stack without the listener.
  const guard = () => app.stack.at(-1)!.listeners.set('backPress', new Set([refuse]))
  app.push('/a')
  app.push('/b')
  for (const reload of [() => undefined, start]) {
    await reload()
    guard()
    browser.back()
    await rest()
    expect(here().hash).toBe('#/b')
  }
  expect(refuse).toHaveBeenCalledTimes(2)
  // `back` does not ask the page, unlike the browser's way back, so the count of refusals stays at
  // two.
  app.back()
  await rest()
  expect(pages()).toBe('a')
  expect(refuse).toHaveBeenCalledTimes(2)
})

test('an answer reaches its opener only, a page that is left gives none', async () => {
  const outer = app.open('/a')
  const inner = app.open('/b')
  app.stack.at(-1)!.answer!('chosen')
  // Closing answers both pages with undefined. For the inner one this comes too late, as its
  // promise already holds `chosen`.
  app.back(2)
  expect(await Promise.all([outer, inner])).toEqual([undefined, 'chosen'])
})

test('a page closes itself, and no other one that the user has gone to', async () => {
  // Imported after `start`, so that it shares its modules with the running `app`.
  const { ENTRY, usePage } = await import('./page')
  const openForm = () => {
    app.push('/a')
    app.push('/b')
    // `runWithContext` lets `usePage` inject the entry without a component being mounted.
    return createApp({})
      .provide(ENTRY, app.stack.at(-1)!)
      .runWithContext(() => usePage())
  }
  openForm().close()
  expect(pages()).toBe('home a')
  openForm().close(2)
  expect(pages()).toBe('home a')
  const left = openForm()
  app.back()
  left.close()
  expect(pages()).toBe('home a a')
})

test.each([
  ['back', () => app.back()],
  ["the browser's way back", browser.back],
])('%s passes the pages that were done meanwhile', async (_, goBack) => {
  const { ENTRY, usePage } = await import('./page')
  app.push('/a')
  app.push('/b')
  const form = createApp({})
    .provide(ENTRY, app.stack.at(-1)!)
    .runWithContext(() => usePage())
  app.push('/c')
  await rest()
  // The form is no longer on top, so the stack stays as it is for now; one step back then lands on
  // a, not b.
  form.giveWay('/a')
  expect(pages()).toBe('home a b c')
  goBack()
  await rest()
  expect(pages()).toBe('home a')
  expect([here().hash, at]).toEqual(['#/a', 1])
})

test('after a refusal the page is told once, and those beneath it when the user comes back to them', async () => {
  const told: string[] = []
  for (const name of ['/a', '/b']) {
    app.push(name)
    const entry = app.stack.at(-1)!
    // No screen is mounted here that could report itself ready.
    entry.ready = true
    entry.listeners.set('refused', new Set([() => told.push(name)]))
  }
  app.settleSoon()
  await rest()
  app.showWhatHolds()
  app.showAgain()
  expect(told).toEqual(['/b'])
  app.back()
  await rest()
  app.showAgain()
  expect(told).toEqual(['/b', '/a'])
})
