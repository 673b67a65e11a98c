/** How long an answer can be asked for again. */
const KEPT = 60 * 60_000

const answers = new Map<string, { answer: Promise<unknown>; time: number }>()

/**
 * Carries out what was sent under a name once. When its answer got lost on the way, the phone sends it
 * again under the same name, and hears what it would have heard.
 */
export function answerOnce(name: string, work: () => Promise<unknown>): Promise<unknown> {
  const now = Date.now()
  for (const [old, { time }] of answers) {
    if (time > now - KEPT) break
    answers.delete(old)
  }
  const known = answers.get(name)
  if (known) return known.answer
  const answer = work()
  answers.set(name, { answer, time: now })
  // Whatever was refused has changed nothing, and may go well the next time.
  answer.catch(() => answers.delete(name))
  return answer
}
