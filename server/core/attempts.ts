import { refuse } from './refusal'

/** Slows guessing down: after `most` failures within the time, a key has to wait. */
export function attempts(most: number, minutes: number) {
  const failures = new Map<string, { count: number, until: number }>()
  const current = (key: string) => {
    const entry = failures.get(key)
    if (entry && entry.until > Date.now()) return entry
    failures.delete(key)
    return undefined
  }
  return {
    check(key: string) {
      if ((current(key)?.count ?? 0) >= most) refuse(`尝试次数过多，请${minutes}分钟后再试`)
    },
    failed(key: string) {
      const count = (current(key)?.count ?? 0) + 1
      failures.set(key, { count, until: Date.now() + minutes * 60_000 })
    },
    clear: (key: string) => void failures.delete(key),
  }
}
