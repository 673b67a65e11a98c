import { createHash } from 'node:crypto'
import { and, asc, eq, inArray, lt } from 'drizzle-orm'
import { afterCommit, db, transaction } from './database'
import { answers } from './tables'

/** For as long as a phone may send something again. */
const KEPT = 7 * 86_400_000

const CHANGED = '之前提交的内容已保存，本次修改未生效'

interface Answer {
  data: unknown
  msg: string
}

/** Stands behind the digest of what a correction can take the place of. */
const REPLACEABLE = '+'

const digest = (text: string) => createHash('sha256').update(text).digest('base64url').slice(0, 22)

/** Each new answer takes the place of old ones, so that there is never much to clear at once. */
function keep(name: string, words: string, answer: unknown): void {
  const time = Date.now()
  const oldest = db.select({ id: answers.id }).from(answers).orderBy(asc(answers.id)).limit(2)
  db.delete(answers)
    .where(and(inArray(answers.id, oldest), lt(answers.time, time - KEPT)))
    .run()
  db.insert(answers)
    .values({ name, words, answer, time })
    .onConflictDoUpdate({ target: answers.name, set: { words, answer, time } })
    .run()
}

/** What goes on after its transaction, such as a new password, by its name. */
const underway = new Map<string, Promise<unknown>>()

/**
 * Carries out what was sent under a name once, and keeps the answer together with what it has changed.
 * When the answer got lost on the way, the phone sends it again under the same name, and hears what it
 * would have heard. If people have changed their form meanwhile, they are told that the first one holds, unless both are
 * of those that `replace` each other.
 * Whatever was refused has changed nothing, and may go well the next time.
 */
export async function answerOnce(
  sentAs: string,
  input: unknown,
  work: () => unknown,
  replaces = false,
): Promise<Answer> {
  const name = digest(sentAs)
  // What the sender knows grows with each try. The same change made to another state is another one.
  const words = digest(
    JSON.stringify(input, (key, value: unknown) => (key === 'loaded' ? replaces && (value as unknown[])[0] : value)),
  )
  const kept = replaces ? words + REPLACEABLE : words
  while (underway.has(name)) await underway.get(name)

  const { data, msg } = transaction((): Answer => {
    const first = db.select().from(answers).where(eq(answers.name, name)).get()
    const isSame = first?.words.replace(REPLACEABLE, '') === words
    const isReplaced = replaces && first?.words.endsWith(REPLACEABLE)
    if (first && (isSame || !isReplaced)) return { data: first.answer, msg: isSame ? '' : CHANGED }
    const data = work()
    if (!(data instanceof Promise)) keep(name, kept, data)
    return { data, msg: '' }
  })
  if (!(data instanceof Promise)) return { data, msg }

  const stored = data.then(answer => afterCommit(() => transaction(() => keep(name, kept, answer))))
  const settled = stored.catch(() => {}).finally(() => underway.delete(name))
  underway.set(name, settled)
  await settled
  return { data: await data, msg }
}
