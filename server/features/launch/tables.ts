import { sqliteTable, text } from 'drizzle-orm/sqlite-core'

/** The released version of each system ("android", "ios"). Empty until somebody releases one. */
export const releases = sqliteTable('release', {
  platform: text().primaryKey(),
  version: text().notNull(),
  /** HTML, shown before the update. */
  note: text().notNull(),
  url: text().notNull(),
})
