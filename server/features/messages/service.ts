import { and, eq, gte } from 'drizzle-orm'
import { MessageType } from '../../../contract/messages/types'
import { db } from '../../core/database'
import { now, today } from '../../core/dates'
import { idAt } from '../../core/demo'
import { groupBy } from '../../core/groups'
import { isAmong } from '../../core/search'
import { pushTo } from './push'
import { ringsAnew, ringsLater } from './reminders'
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

/**
 * Reminds people of what is due tomorrow: each of them once, however much it is and however often the server starts.
 * What they have done by the morning is left out when it rings.
 */
export function reminder<Row extends Due>(
  title: string,
  find: () => Row[],
  words: (what: string, first: Row) => string,
): () => void {
  const texts = () =>
    new Map(
      [...groupBy(find(), ({ userId }) => userId)].map(([userId, all]) => {
        const what = `“${all[0]!.name}”${all.length > 1 ? `等${all.length}项` : ''}`
        return [userId, words(what, all[0]!)]
      }),
    )
  ringsAnew(title, texts)
  return () => remind(title, texts())
}

function remind(title: string, texts: Map<string, string>): void {
  const { receiverId, type, sendTime } = messages
  const told = db
    .select({ id: receiverId })
    .from(messages)
    .where(
      and(
        isAmong(receiverId, [...texts.keys()]),
        eq(type, MessageType.deadline),
        eq(messages.title, title),
        gte(sendTime, today()),
      ),
    )
    .all()
  for (const { id } of told) texts.delete(id)
  for (const [userId, context] of texts)
    sendMessage({ type: MessageType.deadline, title, context, receiveIds: [userId] })
}
