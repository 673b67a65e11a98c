import { inject, onMounted, onScopeDispose, type InjectionKey } from 'vue'
import { answerRefusal, refuseTap } from './feedback'
import { back, moveOn, push } from './navigator'
import { isShown, showAgain } from './shown'
import { fire, stack, type Entry, type PageEvent } from './stack'
import { roleOf, routeFor } from './tree'

export const ENTRY: InjectionKey<Entry> = Symbol('page')

/** The page that a component stands on. */
export function usePage<Payload = unknown, Answer = unknown>() {
  const entry = inject(ENTRY)!
  const role = roleOf(entry.page.path)
  const isOnTop = () => stack.at(-1) === entry
  /** This page and those beneath it: they may still be open when this one has been left. */
  const pages = stack.slice(0, stack.indexOf(entry) + 1)
  /** Closes this page, and with more levels those beneath. What the user has opened over them in the meantime stays. */
  function close(levels = 1): void {
    if (isOnTop()) return back(levels)
    end(levels)
    if (stack.at(-1)?.isDone) back()
    // Where the user is now may still show how it was before.
    else showAgain()
  }
  /** Nobody comes back to this page, and with more levels to those beneath. */
  const end = (levels = 1) => pages.slice(-levels).forEach(done => (done.isDone = true))
  return {
    path: entry.page.path,
    role,
    /** The copy of a page in the same tree, named as the members' tree names it. */
    inTree: (page: string) => routeFor(role, page),
    query: entry.query,
    payload: entry.payload as Payload,
    setTitle: (title: string) => void (entry.look.title = title),
    isOnTop,
    /** Opens a page above this one once something has arrived, unless the user has gone elsewhere in the meantime. */
    goOn: (...next: Parameters<typeof push>) => void (isOnTop() && push(...next)),
    close,
    end,
    /**
     * Once something is done: on to the next page in place of this one, unless the user has gone elsewhere in the
     * meantime.
     */
    giveWay: (page: string, payload?: unknown) => (isOnTop() ? moveOn(page, payload) : close()),
    /** Hands the answer to whoever opened this page, and closes it. */
    answer(value: Answer) {
      entry.answer?.(value)
      entry.answer = undefined
      close()
    },
    /** Reads everything on the page anew. */
    reload: () => Promise.all(fire(entry, 'reload')),
    scrollToTop: () => entry.body?.scrollTo({ top: 0 }),
    /** Where the seen part of the page begins and ends, from 0 to 1. */
    seenPart(): [number, number] {
      const { scrollTop, clientHeight, scrollHeight } = entry.body!
      return [scrollTop, scrollTop + clientHeight].map(place => place / (scrollHeight || 1)) as [number, number]
    },
    /** Nothing to scroll yet: the next rows have to come by themselves. */
    isShort: () => !!entry.body && entry.body.scrollHeight <= entry.body.clientHeight + 50,
  }
}

/** For a page that people look through before they enter anything: it is begun when this is called, not by any tap. */
export function useBegin(): () => void {
  const entry = inject(ENTRY)!
  entry.isBegun = false
  return () => void (entry.isBegun = true)
}

/** While `work` sends what is on the page, nothing there can be changed: it would be lost without a word. */
export function useStill() {
  const entry = inject(ENTRY, undefined)
  return async <T>(work: () => Promise<T>): Promise<T> => {
    const page = entry?.body
    // A bar of the page's own leads back at any time.
    const parts = [...(page?.children ?? [])].filter(part => !part.matches('.bar')) as HTMLElement[]
    // What cannot be touched leaves the tap to the page around it.
    const refuse = ({ target }: Event) => target === page && refuseTap()
    parts.forEach(part => part.toggleAttribute('inert', true))
    page?.addEventListener('click', refuse)
    try {
      const result = await work()
      answerRefusal()
      return result
    } finally {
      parts.forEach(part => part.removeAttribute('inert'))
      page?.removeEventListener('click', refuse)
    }
  }
}

function on(event: PageEvent, listener: () => unknown): void {
  const { listeners } = inject(ENTRY)!
  const set = listeners.get(event) ?? new Set()
  listeners.set(event, set.add(listener))
  onScopeDispose(() => set.delete(listener))
}

/** On opening, on coming back to the page, and when the app returns to the foreground. */
export function onShow(listener: () => unknown): void {
  on('show', listener)
  // What is added to a page that is already seen has missed the event.
  if (isShown(inject(ENTRY)!)) onMounted(() => void listener())
}
export const onHide = (listener: () => unknown) => on('hide', listener)
/** The server has refused what was sent from the page. What is typed there stays. */
export const onRefusal = (listener: () => unknown) => on('refused', listener)
export const onReachBottom = (listener: () => unknown) => on('reachBottom', listener)
/** The user has pulled the page down. */
export const onReload = (listener: () => Promise<unknown>) => on('reload', listener)
/** The bar stands there before the page does: a tap on its button counts as soon as somebody listens. */
export function onTitleButton(listener: () => unknown): void {
  on('titleButton', listener)
  const entry = inject(ENTRY)!
  onMounted(() => {
    if (entry.isTapped && stack.at(-1) === entry) fire(entry, 'titleButton')
    entry.isTapped = false
  })
}

/**
 * A page knows its questions: those that failed are asked again when the signal returns, when the user comes back, and
 * when one of them is. That one calls what is answered here.
 */
export function useRetry(hasFailed: () => boolean, ask: () => unknown): () => void {
  const entry = inject(ENTRY)!
  on('retry', () => hasFailed() && ask())
  return () => void fire(entry, 'retry')
}

/** `true` means that the page has dealt with it and stays. */
export const onBackPress = (listener: () => boolean) => on('backPress', listener)

/** Something that runs only while the page is seen: timers, a turned screen, a playing sound. */
export function whileShown(start: () => () => void): void {
  let stop: (() => void) | undefined
  const end = () => {
    stop?.()
    stop = undefined
  }
  onShow(() => (stop ??= start()))
  onHide(end)
  onScopeDispose(end)
}

/** A timer that ends with its page. */
export function useTimers() {
  const timers = new Set<ReturnType<typeof setTimeout>>()
  onScopeDispose(() => timers.forEach(clearTimeout))

  function after(ms: number, work: () => void): void {
    const timer = setTimeout(() => {
      timers.delete(timer)
      work()
    }, ms)
    timers.add(timer)
  }

  return {
    after,
    /** Time to read a message. What follows it does not happen once the page has closed. */
    pause: (ms: number) => new Promise<void>(resolve => after(ms, resolve)),
    every(ms: number, work: () => void) {
      const timer = setInterval(work, ms)
      timers.add(timer)
      return () => clearInterval(timer)
    },
  }
}
