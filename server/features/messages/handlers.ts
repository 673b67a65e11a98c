/*
 * Answers the message endpoints from one table. Each query and update is narrowed to the receiver
 * who is logged in, and ids sent by the client are not used. Reading a list leaves its messages
 * unread; marking them is a separate call, for one type or for all.
 */
import { and, desc, eq, sql } from 'drizzle-orm'
import type { messages as endpoints } from '../../../contract/messages/endpoints'
import { db } from '../../core/database'
import { count, pageOf } from '../../core/paging'
import { findRow } from '../../core/rows'
import { equals } from '../../core/search'
import type { Handlers, Me } from '../../core/session'
import { messages } from './tables'

const of = (me: Me) => eq(messages.receiverId, me.id)
const unread = eq(messages.isRead, 0)

/** Everybody reads, counts and marks his own messages, whatever id came along. */
export const messagesHandlers: Handlers<typeof endpoints> = {
  'GET /StationMessage/sortQuery'(_, me) {
    // The greatest id of a type stands for its newest message, as in the paging order below. Flags
    // 0, 1, 0 add up to 1 + 0 + 1 = 2 unread.
    const newest = db
      .select({ id: sql<string>`max(${messages.id})`, notreadNum: sql<number>`sum(1 - ${messages.isRead})` })
      .from(messages)
      .where(of(me))
      .groupBy(messages.type)
      .all()
    // A type without messages has no group, so its key is absent from the answer.
    return Object.fromEntries(
      newest.map(({ id, notreadNum }) => {
        const message = findRow(messages, id)!
        return [message.type, { ...message, notreadNum }]
      }),
    )
  },

  'GET /StationMessage/pageQuery': ({ type, ...paging }, me) =>
    pageOf(messages, and(of(me), eq(messages.type, type)), paging, [desc(messages.id)]),

  'GET /StationMessage/queryCount': ({ isRead }, me) => count(messages, and(of(me), equals(messages.isRead, isRead))),

  'GET /StationMessage/isRead'({ type }, me) {
    db.update(messages)
      .set({ isRead: 1 })
      .where(and(of(me), eq(messages.type, type), unread))
      .run()
  },

  'GET /StationMessage/isReadByUserId'(_, me) {
    db.update(messages)
      .set({ isRead: 1 })
      .where(and(of(me), unread))
      .run()
  },
}
