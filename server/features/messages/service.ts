import { and, eq, gte } from 'drizzle-orm'
import { MessageType } from '../../../contract/messages/types'
import { db } from '../../core/database'
import { now, today } from '../../core/dates'
import { idAt } from '../../core/demo'
import { groupBy } from '../../core/groups'
import { isAmong } from '../../core/search'
import { pushTo } from './push'
import { ringsLater } from './reminders'
import { messages, reminders } from './tables'

export { ringsIf } from './reminders'

interface News {
  type: MessageType
  title: string
  context: string
  receiveIds: readonly string[]
  /** The record that it is about. */
  keyExtend?: string
}

/** Tells each of these people once. */
export function sendMessage({ receiveIds, ...news }: News, sendTime = now()): void {
  const receivers = [...new Set(receiveIds)].filter(Boolean)
  if (!receivers.length) return
  const sent = receivers.map(receiverId => ({ id: idAt(sendTime), receiverId, sendTime, ...news }))
  db.insert(messages).values(sent).run()
  if (ringsLater())
    db.insert(reminders)
      .values(sent.map(({ id }) => ({ messageId: id })))
      .run()
  else pushTo(receivers, { title: news.title, text: news.context })
}

/** What somebody has to do by tomorrow. */
export interface Due {
  userId: string
  name: string
}

/** Reminds people of what is due tomorrow: each of them once, however much it is and however often the server starts. */
export function remind(title: string, due: Due[], words: (what: string) => string): void {
  const people = groupBy(due, ({ userId }) => userId)
  const { receiverId, type, sendTime } = messages
  const told = db
    .select({ id: receiverId })
    .from(messages)
    .where(
      and(
        isAmong(receiverId, [...people.keys()]),
        eq(type, MessageType.deadline),
        eq(messages.title, title),
        gte(sendTime, today()),
      ),
    )
    .all()
  for (const { id } of told) people.delete(id)
  for (const [userId, all] of people) {
    const what = `“${all[0]!.name}”${all.length > 1 ? `等${all.length}项` : ''}`
    sendMessage({ type: MessageType.deadline, title, context: words(what), receiveIds: [userId] })
  }
}
