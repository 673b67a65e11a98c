import { transaction } from './database'
import { today } from './dates'

/**
 * Answers a function to call before anything is asked of the server. On the first call of a day it
 * carries out what the day brings, so that nothing depends on the server being up at midnight.
 */
export function eachDay(works: (() => void)[]): () => void {
  let done = ''
  return () => {
    const day = today()
    if (day === done) return
    transaction(() => works.forEach(work => work()))
    done = day
  }
}
