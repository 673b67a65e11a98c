import { markRaw, shallowReactive, shallowRef } from 'vue'
import { ask, endMask, toast } from './feedback'
import type { PageRecord } from './pages'
import { closePopup } from './popups'
import { onSignal } from './signal'

export type Query = Record<string, string | number | boolean | null | undefined>
export type PageEvent = 'show' | 'hide' | 'reachBottom' | 'titleButton' | 'backPress' | 'retry' | 'reload' | 'refused'

/** One opened page. The same route can stand on the stack several times. */
export interface Entry {
  key: number
  page: PageRecord
  query: Record<string, string>
  /** Whole records, which would not fit into an address. */
  payload: unknown
  /** What the page says of itself while it is open. */
  look: { title: string; turned: boolean }
  listeners: Map<PageEvent, Set<() => unknown>>
  /** The element that scrolls. */
  body?: HTMLElement
  ready: boolean
  /** The button in the title bar was tapped before anything on the page could answer to it. */
  isTapped?: boolean
  /** How much of what the user has entered is on its way. */
  sending?: number
  /** He has been told so, and wanted to go back all the same. */
  isImpatient?: boolean
  /** Something was refused since it has loaded what it loads only once. */
  isDoubtful?: boolean
  /** Whether something has been done on a page on which taps alone are no work. */
  isBegun?: boolean
  /** Its work ended while another page lay over it. */
  isDone?: boolean
  /** It has come on top of another page, not in its place. */
  isForward?: boolean
  answer?: (value: unknown) => void
}

export const ENTRY_PAGE = '/pages/index/index'

export const stack = shallowReactive<Entry[]>([])

let registered = new Map<string, PageRecord>()
let home = () => ENTRY_PAGE
let keys = 0

const encode = (query: Query) =>
  new URLSearchParams(
    Object.entries(query).flatMap(([name, value]) =>
      value === null || value === undefined || value === '' ? [] : [[name, String(value)]],
    ),
  ).toString()

const addressOf = ({ page, query }: Entry) => `#${page.path}${Object.keys(query).length ? `?${encode(query)}` : ''}`

function entryFor(route: string, query: Query = {}, payload?: unknown): Entry | undefined {
  const [path = '', search = ''] = (route.startsWith('/') ? route : `/${route}`).split('?')
  const page = registered.get(path)
  return (
    page && {
      key: ++keys,
      page,
      query: Object.fromEntries(new URLSearchParams([search, encode(query)].filter(Boolean).join('&'))),
      payload,
      look: shallowReactive({ title: page.title, turned: false }),
      listeners: markRaw(new Map()),
      ready: false,
    }
  )
}

/** Replaces the top pages by new ones. Who waits for the answer of a page that goes gets none. */
function change(closing: number, opening: Entry[]): void {
  if (!closing) opening.forEach(entry => (entry.isForward = true))
  const closed = stack.splice(stack.length - closing, closing, ...opening)
  endMask()
  closed.reverse().forEach(entry => entry.answer?.(undefined))
  writeHistory()
  settleSoon()
}

/** Opens a page above this one. An unregistered path opens nothing, and the page stays. */
export function push(path: string, query?: Query, payload?: unknown): void {
  const entry = entryFor(path, query, payload)
  if (entry) change(0, [entry])
}

export function replace(path: string, query?: Query, payload?: unknown): void {
  const entry = entryFor(path, query, payload)
  if (entry) change(Math.min(1, stack.length), [entry])
}

/**
 * On to a page that may lie open beneath: the user comes back to it, and the back key does not lead through copies of
 * it.
 */
export function moveOn(path: string, payload?: unknown): void {
  const open = pathsUpTo(stack.length)
  const place = open.lastIndexOf(path)
  if (place < 0) replace(path, {}, payload)
  else if (place < open.length - 1) back(open.length - 1 - place)
}

export function relaunch(path: string, query?: Query): void {
  const entry = entryFor(path, query)
  if (!entry) return
  // A question over the pages closes with them, and so do the pages from before a reload.
  closePopup()
  ;[base, below] = [0, []]
  change(stack.length, [entry])
}

/** Opens a page and waits for its answer: nothing when the user goes back without one. */
export function open<Answer>(path: string, query?: Query, payload?: unknown): Promise<Answer | undefined> {
  return new Promise(resolve => {
    const entry = entryFor(path, query, payload)
    if (!entry) return resolve(undefined)
    entry.answer = resolve as Entry['answer']
    change(0, [entry])
  })
}

export function back(levels = 1): void {
  // Nobody comes back to a form that has been sent.
  while (stack.at(-levels - 1)?.isDone) levels++
  if (stack.length > levels) change(levels, [])
  // After a reload the pages beneath are gone, but the browser still knows their addresses.
  else if (base > 0) {
    isLeaving = true
    const top = base + stack.length - 1
    history.go(Math.max(0, top - levels) - (mark()?.index ?? top))
  } else relaunch(home())
}

/** The arrow of a bar and the phone's back key. The page may have something to say. */
export function pressBack(): void {
  if (!isBackRefused()) back()
}

function isBackRefused(): boolean {
  const top = stack.at(-1)
  if (!top?.sending) return fire(top, 'backPress').includes(true)
  if (top.isImpatient) void askToLeave(top)
  else toast('正在提交，请稍候')
  top.isImpatient = true
  return true
}

let isAskedToLeave = false
/** A line that carries nothing is given up late, and nobody has to wait for that. */
async function askToLeave(entry: Entry): Promise<void> {
  isAskedToLeave = true
  const leaves = await ask('提交尚未完成，现在离开可能丢失已填写的内容', { confirm: '离开', cancel: '继续等待' })
  isAskedToLeave = false
  if (leaves && entry.sending && entry === stack.at(-1)) back()
}

/** Nobody goes back from the page on top while `work` sends what he has entered there: it may have to be sent again. */
export async function staying<T>(work: () => Promise<T>): Promise<T> {
  const entry = stack.at(-1)
  if (!entry) return work()
  entry.sending = (entry.sending ?? 0) + 1
  try {
    return await work()
  } finally {
    entry.sending--
    entry.isImpatient = false
    if (isAskedToLeave) closePopup()
  }
}

export function fire(entry: Entry | undefined, event: PageEvent): unknown[] {
  return [...(entry?.listeners.get(event) ?? [])].map(listener => listener())
}

// --- Which page is shown -------------------------------------------------------------------

const shown = shallowRef<Entry>()
let settling = 0

export const isShown = (entry: Entry) => shown.value === entry

/** Told late, so that a chain of pages that closes in one go shows only the last one. */
export function settleSoon(): void {
  clearTimeout(settling)
  settling = setTimeout(() => {
    const top = stack.at(-1)
    if (top === shown.value || !top?.ready) return
    if (shown.value && stack.includes(shown.value)) fire(shown.value, 'hide')
    shown.value = top
    show(top)
  }) as unknown as number
}

function show(entry: Entry | undefined): void {
  fire(entry, 'show')
  fire(entry, 'retry')
  if (!entry?.isDoubtful) return
  entry.isDoubtful = false
  fire(entry, 'refused')
}

/** What a page loads when it shows, it loads anew. */
export const showAgain = () => show(shown.value)

/**
 * What the user was refused rests on something that has changed. The page reads anew also what it loads only once, and so
 * do those that have led to it when he comes back to them.
 */
export function showWhatHolds(): void {
  stack.forEach(entry => (entry.isDoubtful = true))
  showAgain()
}

let isPicking = false

/** A camera or file picker covers the window too, but what is under it has not been left. */
export async function whilePicking<T>(work: () => Promise<T>): Promise<T> {
  isPicking = true
  try {
    return await work()
  } finally {
    setTimeout(() => (isPicking = false), 500)
  }
}

// --- The browser's history -----------------------------------------------------------------

/** The place of the lowest page in the browser's history. */
let base = 0
/** The pages from before a reload that lie beneath it. */
let below: string[] = []
let isTravelling = false
/** How long the history was when the last page was written to it. */
let written = 0
let waiting = 0
/** On the way to a page from before a reload: that has been decided, and no page is asked again. */
let isLeaving = false

interface Mark {
  index: number
  payload?: unknown
  below?: string[]
}
const mark = () => history.state as Mark | null
const pathsUpTo = (place: number) => [...below, ...stack.slice(0, place).map(({ page }) => page.path)]

function write(index: number, how: 'pushState' | 'replaceState'): void {
  const entry = stack[index - base]!
  const place = { index, below: pathsUpTo(index - base) }
  const payload = entry.payload === undefined ? undefined : JSON.parse(JSON.stringify(entry.payload))
  try {
    history[how]({ ...place, payload }, '', addressOf(entry))
  } catch {
    // too large to be kept: after a reload the page opens without it
    history[how](place, '', addressOf(entry))
  }
  if (how === 'pushState') written = history.length
}

/**
 * Moves in the history until one arrives. A website that was shown within a page has left steps of its own
 * there, and nobody hears of those.
 */
function travel(steps: number): void {
  isTravelling = true
  history.go(steps)
  if (history.length > written) waiting = setTimeout(travel, 200, -1) as unknown as number
}

/** Brings the browser's history to the stack. It moves in its own time, so one journey at a time. */
function writeHistory(): void {
  const target = base + stack.length - 1
  const at = mark()?.index ?? target
  if (isTravelling) return
  if (at > target) return travel(target - at)
  for (let index = at + 1; index <= target; index++) write(index, 'pushState')
  if (at === target || !mark()) write(target, 'replaceState')
}

function onHistory(): void {
  clearTimeout(waiting)
  if (isTravelling) {
    isTravelling = false
    return writeHistory()
  }
  const isDecided = isLeaving
  isLeaving = false
  const target = base + stack.length - 1
  const at = mark()?.index
  if (at !== undefined && at < target) {
    if (!isDecided && (closePopup() || isBackRefused())) return writeHistory()
    if (at >= base) return back(target - at)
  }
  // An address that was typed, the browser's way forward, or a page from before a reload.
  const entry = entryFor(location.hash.slice(1), {}, mark()?.payload)
  if (!entry) return travel(-1)
  if (at === undefined) {
    history.replaceState({ index: target + 1 }, '')
    written = history.length
  }
  if (at !== undefined && at < base) {
    ;[base, below] = [at, mark()?.below ?? []]
    change(stack.length, [entry])
  } else change(0, [entry])
}

export function startNavigator(pages: PageRecord[], homeOfUser: () => string): void {
  registered = new Map(pages.map(page => [page.path, page]))
  home = homeOfUser
  base = mark()?.index ?? 0
  below = mark()?.below ?? []
  written = history.length
  stack.push(entryFor(location.hash.slice(1) || ENTRY_PAGE, {}, mark()?.payload) ?? entryFor(ENTRY_PAGE)!)
  writeHistory()
  addEventListener('popstate', onHistory)
  onSignal(() => fire(shown.value, 'retry'))
  document.addEventListener('visibilitychange', () => {
    if (!isPicking) document.hidden ? fire(stack.at(-1), 'hide') : show(stack.at(-1))
  })
}
