import { index, integer, sqliteTable, text } from 'drizzle-orm/sqlite-core'

export const sessions = sqliteTable(
  'session',
  {
    /** The digest of the token: the token itself is only on the phone. */
    id: text().primaryKey(),
    userId: text().notNull(),
    /** Where push messages reach this phone. */
    pushAddress: text(),
    usedTime: integer().notNull(),
  },
  session => [index('session_user').on(session.userId), index('session_push').on(session.pushAddress)],
)
