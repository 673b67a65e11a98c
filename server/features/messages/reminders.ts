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
      .innerJoin(messages, and(eq(messages.id, reminders.messageId), eq(messages.isRead, 0)))
      .all()
      .filter(({ type, receiverId, keyExtend }) => !keyExtend || (asked.get(type)?.(receiverId, keyExtend) ?? true))
    for (const rows of groupBy(waiting, ({ receiverId, title }) => receiverId + title).values()) {
      const [{ receiverId, title }] = rows as [(typeof rows)[0]]
      pushTo([receiverId], { title, text: [...new Set(rows.map(({ context }) => context))].join('\n') })
    }
    db.delete(reminders).run()
  })
}
