import { integer, sqliteTable, text } from 'drizzle-orm/sqlite-core'

/** What was answered to requests that have a name, the oldest first. */
export const answers = sqliteTable('answer', {
  id: integer().primaryKey(),
  /** Digests: names and bodies may be long. */
  name: text().notNull().unique(),
  words: text().notNull(),
  answer: text({ mode: 'json' }),
  time: integer().notNull(),
})

/** Uploaded files whose form has not arrived yet. */
export const uploads = sqliteTable('upload', {
  name: text().primaryKey(),
  time: integer().notNull(),
})
