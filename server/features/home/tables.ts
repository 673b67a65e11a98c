import { integer, sqliteTable, text } from 'drizzle-orm/sqlite-core'

export const banners = sqliteTable('banner', {
  id: text().primaryKey(),
  banner: text().notNull(),
  link: text().notNull().default(''),
  /** 0: hidden. */
  isDisable: integer().notNull().default(1),
  sort: integer().notNull().default(0),
})
