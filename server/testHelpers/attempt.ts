import { sql } from 'drizzle-orm'
import { endpoints, type Endpoints } from '../../contract/endpoints'
import { db, transaction } from '../core/database'
import { reader } from '../core/reading'
import type { Visitor } from '../core/session'
import { handlers } from '../features'
import { findUser } from '../features/directory/service'
import { messages } from '../features/messages/tables'

/** Somebody of the demo enterprise, and others who ask for what is his or his team's, or try to change it. */
export const roles = Object.entries({
  himself: 'A1001',
  colleague: 'A1002',
  leader: 'C1001',
  'other team': 'C1002',
  district: 'B1001',
  'other districts': 'C1004',
  'their district': 'B1003',
})

interface Attempt {
  answer?: unknown
  refusal?: string
  /** The ids of those who have got a message. */
  told?: string[]
}

/** For tests: what an endpoint answers this person, or why it refuses. Whatever it has changed is undone. */
export async function attempt(who: string, name: keyof Endpoints, sent: object): Promise<Attempt> {
  const visitor: Visitor = { address: '', token: '', addNote: () => {} }
  const undo = new Error('undo')
  const tried: Attempt = {}
  try {
    transaction(() => {
      const known = db.select({ row: sql<number>`max(rowid)` }).from(messages)
      const { row } = known.get()!
      const input = reader(endpoints[name].in, name.startsWith('GET'))(sent)
      tried.answer = (handlers[name] as (...sent: unknown[]) => unknown)(input, findUser(`user-${who}`), visitor)
      const news = db
        .select({ id: messages.receiverId })
        .from(messages)
        .where(sql`rowid > ${row}`)
      tried.told = news.all().map(({ id }) => id)
      throw undo
    })
  } catch (error) {
    if (error !== undo) return { refusal: (error as Error).message }
  }
  return { ...tried, answer: await tried.answer }
}
