import { addressOf, ENTRY_PAGE, entryFor, stack, type Entry } from './stack'

/** What the browser's ways back and forward do with the pages. */
interface Moves {
  /** The page on top is not left yet. */
  isRefused: () => boolean
  back: (levels: number) => void
  change: (closing: number, opening: Entry[]) => void
}
let moves: Moves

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

/** The pages that are open, from the lowest, with those from before a reload. */
export const openPaths = () => pathsUpTo(stack.length)

export const forgetBelow = () => void ([base, below] = [0, []])

/** After a reload the pages beneath are gone, but the browser still knows their addresses. */
export function backBelow(levels: number): boolean {
  if (base <= 0) return false
  isLeaving = true
  const top = base + stack.length - 1
  history.go(Math.max(0, top - levels) - (mark()?.index ?? top))
  return true
}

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
export function writeHistory(): void {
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
    if (!isDecided && moves.isRefused()) return writeHistory()
    if (at >= base) return moves.back(target - at)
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
    moves.change(stack.length, [entry])
  } else moves.change(0, [entry])
}

/** Opens the page of the address. From then on the browser's history follows the stack, and the stack its ways. */
export function startHistory(given: Moves): void {
  moves = given
  base = mark()?.index ?? 0
  below = mark()?.below ?? []
  written = history.length
  stack.push(entryFor(location.hash.slice(1) || ENTRY_PAGE, {}, mark()?.payload) ?? entryFor(ENTRY_PAGE)!)
  writeHistory()
  addEventListener('popstate', onHistory)
}
