import { and, eq } from 'drizzle-orm'
import { db, transaction } from '../../core/database'
import { comesWithDay } from '../../core/eachDay'
import { groupBy } from '../../core/groups'
import { pushTo } from './push'
import { messages, reminders } from './tables'

const MORNING = 7
const isNight = () => new Date().getHours() < MORNING

/** Nobody is woken by what a day brings, only because a colleague was the first to open the app. */
export const ringsLater = () => comesWithDay() && isNight()

/** Once it is morning: one ring for whoever has not read yet what the night has brought. */
export function ringReminders(): void {
  if (isNight()) return
  transaction(() => {
    const waiting = db
      .select({ receiverId: messages.receiverId, title: messages.title, context: messages.context })
      .from(reminders)
      .innerJoin(messages, and(eq(messages.id, reminders.messageId), eq(messages.isRead, 0)))
      .all()
    for (const rows of groupBy(waiting, ({ receiverId, title }) => receiverId + title).values()) {
      const [{ receiverId, title }] = rows as [(typeof rows)[0]]
      pushTo([receiverId], { title, text: [...new Set(rows.map(({ context }) => context))].join('\n') })
    }
    db.delete(reminders).run()
  })
}
