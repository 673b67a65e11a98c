import { shallowRef } from 'vue'
import { onSignal } from './signal'
import { fire, stack, type Entry } from './stack'

/** The page that the user sees, and what it is told of that. */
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

export function watchShown(): void {
  onSignal(() => fire(shown.value, 'retry'))
  document.addEventListener('visibilitychange', () => {
    if (!isPicking) document.hidden ? fire(stack.at(-1), 'hide') : show(stack.at(-1))
  })
}
