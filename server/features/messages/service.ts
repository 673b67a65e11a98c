import type { MessageType } from '../../../contract/messages/types'
import { db } from '../../core/database'
import { now } from '../../core/dates'
import { idAt } from '../../core/demo'
import { pushTo } from './push'
import { ringsLater } from './reminders'
import { messages, reminders } from './tables'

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
