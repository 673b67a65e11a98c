/** One go of a button or a form: what it has asked so far, and whether an answer got lost. */
interface Try {
  names: Map<string, string>
  asked: string[]
  isLost: boolean
}

/** Those under way. Pages are held still while they send, so the last one is what the user has just tapped. */
const tries: Try[] = []

export const freshName = () => crypto.getRandomValues(new Uint32Array(4)).join('-')

/**
 * The names under which a button or a form sends. They stay until all that was sent in one go has been answered,
 * whatever is corrected in the meantime: what was stored although no answer came is not stored twice.
 */
export function useNames() {
  const kept = new Map<string, Map<string, string>>()
  /** A button that stands in many rows has names for each of them. */
  return async <T>(about: unknown, work: () => Promise<T>): Promise<T> => {
    const subject = subjectOf(about)
    const names = kept.get(subject) ?? new Map<string, string>()
    const mine: Try = { names, asked: [], isLost: false }
    tries.push(mine)
    try {
      return await work()
    } finally {
      tries.splice(tries.indexOf(mine), 1)
      if (mine.isLost) kept.set(subject, names)
      else kept.delete(subject)
    }
  }
}

/** A record that was read again is the same one, and a tap is about nothing. */
function subjectOf(about: unknown): string {
  if (about instanceof Event) return ''
  return JSON.stringify(about, (_, value: unknown) => (value as { id?: string } | null)?.id || value) ?? ''
}

/**
 * The name for a request, what to do when its answer got lost, and whether a form or a button has sent it. What waits
 * in the outbox has its own.
 */
export function nameFor(request: string, given?: string): { name: string; lose: () => void; isMeant: boolean } {
  const current = tries.at(-1)
  if (given || !current) return { name: given ?? freshName(), lose() {}, isMeant: !!current }
  // Several alike in one go are several.
  const place = `${request} ${current.asked.filter(other => other === request).length}`
  current.asked.push(request)
  const name = current.names.get(place) ?? freshName()
  current.names.set(place, name)
  return { name, lose: () => (current.isLost = true), isMeant: true }
}
