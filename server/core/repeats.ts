/** How long an answer can be asked for again. */
const KEPT = 60 * 60_000
/** How much is kept in all, in characters. The oldest makes room. */
export const MOST = 32 << 20
/** What an answer takes besides its name and its text. */
const EACH = 300

interface Kept {
  answer: Promise<unknown>
  time: number
  size: number
}
const answers = new Map<string, Kept>()
let size = 0

function drop(name: string): void {
  size -= answers.get(name)!.size
  answers.delete(name)
}

function makeRoom(): void {
  for (const [name, { time }] of answers) {
    if (size <= MOST && time > Date.now() - KEPT) return
    drop(name)
  }
}

/**
 * Carries out what was sent under a name once. When its answer got lost on the way, the phone sends it
 * again under the same name, and hears what it would have heard.
 */
export function answerOnce(name: string, work: () => Promise<unknown>): Promise<unknown> {
  makeRoom()
  const known = answers.get(name)
  if (known) return known.answer
  const kept: Kept = { answer: work(), time: Date.now(), size: EACH + name.length }
  answers.set(name, kept)
  size += kept.size
  const isKept = () => answers.get(name) === kept
  kept.answer.then(
    answer => {
      if (!isKept()) return
      const length = JSON.stringify(answer)?.length ?? 0
      kept.size += length
      size += length
      makeRoom()
    },
    // Whatever was refused has changed nothing, and may go well the next time.
    () => isKept() && drop(name),
  )
  return kept.answer
}
