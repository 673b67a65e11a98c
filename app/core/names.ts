import { readonly, ref } from 'vue'

/** One go of a button or a form: what it has asked so far, how much of that is done, and whether an answer got lost. */
interface Try {
  names: Map<string, string>
  asked: string[]
  done: number
  isLost: boolean
}

/** Those under way. Pages are held still while they send, so the last one is what the user has just tapped. */
const tries: Try[] = []

export const freshName = () => crypto.getRandomValues(new Uint32Array(4)).join('-')

/**
 * The names under which a button or a form sends. Once an answer got lost they stay until all that is sent in one go
 * has been done, whatever is corrected in the meantime: what was stored although no answer came is not stored twice. A
 * go that sends nothing, or is refused, says nothing about the one before.
 */
export function useNames() {
  const kept = new Map<string, Map<string, string>>()
  const isUnsure = ref(false)
  /** A button that stands in many rows has names for each of them. */
  async function named<T>(about: unknown, work: () => Promise<T>): Promise<T> {
    const subject = subjectOf(about)
    const names = kept.get(subject) ?? new Map<string, string>()
    const mine: Try = { names, asked: [], done: 0, isLost: false }
    tries.push(mine)
    try {
      return await work()
    } finally {
      tries.splice(tries.indexOf(mine), 1)
      if (mine.isLost) kept.set(subject, names)
      else if (mine.done && mine.done === mine.asked.length) kept.delete(subject)
      if (mine.asked.length) isUnsure.value = mine.isLost
    }
  }
  return Object.assign(named, { isUnsure: readonly(isUnsure) })
}

/** A record that was read again is the same one, and a tap is about nothing. */
function subjectOf(about: unknown): string {
  if (about instanceof Event) return ''
  return JSON.stringify(about, (_, value: unknown) => (value as { id?: string } | null)?.id || value) ?? ''
}

interface Named {
  name: string
  /** What to do once it is done, and when its answer got lost. */
  finish: () => void
  lose: () => void
  /** Whether a form or a button has sent it. */
  isMeant: boolean
}

/** The name for a request. What waits in the outbox has its own. */
export function nameFor(request: string, given?: string): Named {
  const current = tries.at(-1)
  if (given || !current) return { name: given ?? freshName(), finish() {}, lose() {}, isMeant: !!current }
  // Several alike in one go are several.
  const place = `${request} ${current.asked.filter(other => other === request).length}`
  current.asked.push(request)
  const name = current.names.get(place) ?? freshName()
  current.names.set(place, name)
  return { name, finish: () => current.done++, lose: () => (current.isLost = true), isMeant: true }
}
