import { readonly, ref } from 'vue'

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

/** One at a time: further taps do nothing until the first has ended, however it ends. */
export function once<Arguments extends unknown[]>(work: (...args: Arguments) => Promise<unknown>) {
  const busy = ref(false)
  const run = async (...args: Arguments): Promise<void> => {
    if (busy.value) return
    busy.value = true
    try {
      await work(...args)
    } finally {
      busy.value = false
    }
  }
  return Object.assign(run, { busy: readonly(busy) })
}
