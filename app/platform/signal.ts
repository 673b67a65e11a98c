const PAUSE = 15_000
/** Most of what gets lost is lost for a moment: the first look comes early, unless the last one has just not helped. */
const SOON = 3_000

/** How long a line may carry nothing until what it brings or takes counts as lost. */
export const ANSWER_LIMIT = 60_000

const listeners = new Set<() => void>()
let waiting: ReturnType<typeof setTimeout> | undefined
let foundTime = -Infinity

/** What is to be done each time that the server can be reached again. Answers how to stop it. */
export function onSignal(listener: () => void): () => void {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

/**
 * A request got no answer. Whoever waits for the signal hears of it by the browser, or as soon as `reach` works: a
 * phone may believe in a line that carries nothing.
 */
export function signalLost(reach: () => Promise<unknown>): void {
  if (waiting) return
  function found(): void {
    if (!waiting) return
    clearTimeout(waiting)
    waiting = undefined
    foundTime = performance.now()
    removeEventListener('online', found)
    listeners.forEach(listener => listener())
  }
  function lookIn(pause: number): void {
    waiting = setTimeout(() => {
      lookIn(PAUSE)
      if (!document.hidden) reach().then(found, () => undefined)
    }, pause)
  }
  lookIn(performance.now() - foundTime > PAUSE ? SOON : PAUSE)
  addEventListener('online', found)
}
