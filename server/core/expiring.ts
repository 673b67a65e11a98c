/**
 * Remembers everything for the same while, from when it was set. What seems to have been set later than now has
 * expired: the clock was set back.
 */
export function expiring<Value>(milliseconds: number) {
  const entries = new Map<string, { value: Value; time: number }>()
  const holds = ({ time }: { time: number }) => time <= Date.now() && Date.now() < time + milliseconds
  return {
    get(key: string): Value | undefined {
      const entry = entries.get(key)
      return entry && holds(entry) ? entry.value : undefined
    },
    set(key: string, value: Value): void {
      for (const [old, entry] of entries) {
        if (holds(entry)) break
        entries.delete(old)
      }
      // At the end, so that the oldest stay in front.
      entries.delete(key)
      entries.set(key, { value, time: Date.now() })
    },
  }
}
