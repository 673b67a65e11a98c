import { computed, readonly, ref } from 'vue'
import { useNames } from './names'

/** Of several answers to the same question only the newest counts. */
export function latest() {
  let newest = 0
  return async <T>(work: Promise<T>): Promise<T | undefined> => {
    const mine = ++newest
    try {
      const result = await work
      return mine === newest ? result : undefined
    } catch (error) {
      if (mine === newest) throw error
      return undefined
    }
  }
}

/**
 * One at a time: further taps do nothing until the first has ended, however it ends. What it sends keeps its name until
 * it is answered. The first argument is what it is about.
 */
export function once<Arguments extends unknown[]>(work: (...args: Arguments) => Promise<unknown>) {
  const busy = ref(false)
  const named = useNames()
  const run = async (...args: Arguments): Promise<void> => {
    if (busy.value) return
    busy.value = true
    try {
      await named(args[0], () => work(...args))
    } finally {
      busy.value = false
    }
  }
  return Object.assign(run, {
    busy: readonly(busy),
    /** Whether what was sent last may have been done, although no answer came. */
    isUnsure: named.isUnsure,
  })
}

/**
 * What a page has loaded, as it was before a try of its form that got no answer. Whatever is loaded since may contain
 * that try, and holds nothing back that is sent again: the server decides.
 */
export const beforeTry = <T>(isUnsure: () => boolean, loaded: () => T) =>
  computed<T>(before => (before !== undefined && isUnsure() ? before : loaded()))
