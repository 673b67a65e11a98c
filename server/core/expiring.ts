/** Remembers everything for the same while, from when it was set. */
export function expiring<Value>(milliseconds: number) {
  const entries = new Map<string, { value: Value; until: number }>()
  return {
    get(key: string): Value | undefined {
      const entry = entries.get(key)
      return entry && entry.until > Date.now() ? entry.value : undefined
    },
    set(key: string, value: Value): void {
      for (const [old, { until }] of entries) {
        if (until > Date.now()) break
        entries.delete(old)
      }
      // At the end, so that the oldest stay in front.
      entries.delete(key)
      entries.set(key, { value, until: Date.now() + milliseconds })
    },
  }
}
