import { and, eq } from 'drizzle-orm'
import { db, transaction } from '../../core/database'
import type { MessageType } from '../../../contract/messages/types'
import { comesWithDay } from '../../core/eachDay'
import { groupBy } from '../../core/groups'
import { pushTo } from './push'
import { messages, reminders } from './tables'

const MORNING = 7
const isNight = () => new Date().getHours() < MORNING

/** Nobody is woken by what a day brings, only because a colleague was the first to open the app. */
export const ringsLater = () => comesWithDay() && isNight()

type Waits = (receiverId: string, keyExtend: string) => boolean
const asked = new Map<number, Waits>()

/** Says whether what messages of a type ask for still waits in the morning. Otherwise they do not ring. */
export const ringsIf = (type: MessageType, waits: Waits) => void asked.set(type, waits)

const renewed = new Map<string, () => ReadonlyMap<string, string>>()

/** Says, by their ids, whom a reminder with this title still concerns in the morning, and what it tells each of them. */
export const ringsAnew = (title: string, texts: () => ReadonlyMap<string, string>) => void renewed.set(title, texts)

/** Once it is morning: one ring for whoever has not read yet what the night has brought. */
export function ringReminders(): void {
  if (isNight()) return
  transaction(() => {
    const waiting = db
      .select({
        receiverId: messages.receiverId,
        type: messages.type,
        title: messages.title,
        context: messages.context,
        keyExtend: messages.keyExtend,
      })
      .from(reminders)
      // Keeps this order: the database would read all messages to find those of a few reminders, and mostly of none.
      .crossJoin(messages)
      .where(and(eq(messages.id, reminders.messageId), eq(messages.isRead, 0)))
      .all()
      .filter(({ type, receiverId, keyExtend }) => !keyExtend || (asked.get(type)?.(receiverId, keyExtend) ?? true))
    const titles = new Set(waiting.map(({ title }) => title))
    const texts = new Map([...titles].map(title => [title, renewed.get(title)?.()]))
    const ringing = waiting.flatMap(row => {
      const text = texts.get(row.title)
      const context = text ? text.get(row.receiverId) : row.context
      return context ? { ...row, context } : []
    })
    for (const rows of groupBy(ringing, ({ receiverId, title }) => receiverId + title).values()) {
      const [{ receiverId, title }] = rows as [(typeof rows)[0]]
      pushTo([receiverId], { title, text: [...new Set(rows.map(({ context }) => context))].join('\n') })
    }
    db.delete(reminders).run()
  })
}
