import { refuse } from './refusal'

/** Slows guessing down: after `most` failures within the time, a key has to wait. */
export function attempts(most: number, minutes: number) {
  const begun = new Map<string, { count: number; until: number }>()
  return {
    /** Counts before the outcome is known, so that many guesses at once gain nothing. */
    begin(key: string) {
      const last = begun.get(key)
      const count = last && last.until > Date.now() ? last.count : 0
      if (count >= most) refuse(`尝试次数过多，请${minutes}分钟后再试`)
      begun.set(key, { count: count + 1, until: Date.now() + minutes * 60_000 })
    },
    succeeded: (...keys: string[]) => keys.forEach(key => begun.delete(key)),
  }
}
