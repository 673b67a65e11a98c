import { expiring } from './expiring'
import { refuse } from './refusal'

/** Limits how often something is tried within a time, which begins with the first try. */
export function attempts(minutes: number, refusal = `尝试次数过多，请${minutes}分钟后再试`) {
  const counts = expiring<{ count: number }>(minutes * 60_000)
  const countOf = (key: string) => counts.get(key)?.count ?? 0
  return {
    countOf,
    /**
     * Takes the most that each key may have. Counts before the outcome is known, so that many guesses
     * at once gain nothing, and answers what takes it back when all went well.
     */
    begin(most: Record<string, number>): () => void {
      const keys = Object.keys(most)
      if (keys.some(key => countOf(key) >= most[key]!)) refuse(refusal)
      const counted = keys.map(key => {
        const known = counts.get(key) ?? { count: 0 }
        if (!known.count++) counts.set(key, known)
        return known
      })
      return () => counted.forEach(known => known.count--)
    },
  }
}
