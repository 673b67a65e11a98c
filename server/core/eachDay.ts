import { setImmediate } from 'node:timers/promises'
import { transaction } from './database'
import { today } from './dates'

/**
 * Answers a function to wait for before anything is asked of the server. On the first call of a day it
 * carries out what the day brings, so that nothing depends on the server being up at midnight. It does
 * so piece by piece, each in a transaction of its own, and whatever else goes on meanwhile goes on.
 */
export function eachDay(works: (() => Iterable<unknown> | undefined)[]): () => Promise<void> {
  let done = ''
  let opening: Promise<void> | undefined

  async function open(day: string) {
    for (const work of works) {
      const pieces = (work() ?? [])[Symbol.iterator]()
      while (!transaction(() => pieces.next()).done) await setImmediate()
    }
    done = day
  }
  return async () => {
    const day = today()
    if (day !== done) await (opening ??= open(day).finally(() => (opening = undefined)))
  }
}
