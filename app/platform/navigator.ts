import { ask, endMask, toast } from './feedback'
import { backBelow, forgetBelow, openPaths, startHistory, writeHistory } from './history'
import type { PageRecord } from './pages'
import { closePopup } from './popups'
import { settleSoon, watchShown } from './shown'
import { ENTRY_PAGE, entryFor, fire, register, stack, type Entry, type Query } from './stack'

let home = () => ENTRY_PAGE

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
  const open = openPaths()
  const place = open.lastIndexOf(path)
  if (place < 0) replace(path, {}, payload)
  else if (place < open.length - 1) back(open.length - 1 - place)
}

export function relaunch(path: string, query?: Query): void {
  const entry = entryFor(path, query)
  if (!entry) return
  // A question over the pages closes with them, and so do the pages from before a reload.
  closePopup()
  forgetBelow()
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
  else if (!backBelow(levels)) relaunch(home())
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

export function startNavigator(pages: PageRecord[], homeOfUser: () => string): void {
  register(pages)
  home = homeOfUser
  startHistory({ isRefused: () => closePopup() || isBackRefused(), back, change })
  watchShown()
}
