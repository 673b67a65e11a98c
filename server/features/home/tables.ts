/*
 * Defines the table of home page banners, which are visible and sorted at 0 by default.
 */
import { integer, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { words } from '../../core/columns'

export const banners = sqliteTable('banner', {
  id: text().primaryKey(),
  banner: text().notNull(),
  link: words(),
  /** 0: hidden. */
  isDisable: integer().notNull().default(1),
  sort: integer().notNull().default(0),
})
