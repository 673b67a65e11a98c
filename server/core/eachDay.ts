import { setImmediate } from 'node:timers/promises'
import { transaction } from './database'
import { today } from './dates'

let isBringing = false

/** Whether what happens now comes with the day, and not from somebody's request. */
export const comesWithDay = () => isBringing

function bring<T>(work: () => T): T {
  isBringing = true
  try {
    return work()
  } finally {
    isBringing = false
  }
}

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
      const pieces = (bring(work) ?? [])[Symbol.iterator]()
      while (!bring(() => transaction(() => pieces.next())).done) await setImmediate()
    }
    done = day
  }
  return async () => {
    const day = today()
    if (day !== done) await (opening ??= open(day).finally(() => (opening = undefined)))
  }
}
