/*
 * Keeps the messages sent to people and the ids of those that have yet to ring.
 */
import { index, integer, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { words } from '../../core/columns'

/**
 * News for three people is three rows that differ in `id` and `receiverId`, so each of them has an
 * `isRead` of their own.
 */
export const messages = sqliteTable(
  'message',
  {
    id: text().primaryKey(),
    receiverId: text().notNull(),
    type: integer().notNull(),
    title: text().notNull(),
    context: text().notNull(),
    keyExtend: words(),
    sendTime: text().notNull(),
    isRead: integer().notNull().default(0),
  },
  message => [
    index('message_receiver').on(message.receiverId, message.type, message.id),
    index('message_unread').on(message.receiverId, message.isRead),
  ],
)

/** Messages that have come at night, and ring in the morning. */
export const reminders = sqliteTable('reminder', { messageId: text().primaryKey() })
