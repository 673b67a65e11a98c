import { index, real, sqliteTable, text } from 'drizzle-orm/sqlite-core'

/** Overtime that somebody applied for. The state of the application is kept with its approval. */
export const overtimes = sqliteTable(
  'overtime',
  {
    id: text().primaryKey(),
    userId: text().notNull(),
    planId: text(),
    /** To the minute: yyyy-MM-dd HH:mm */
    beginTime: text().notNull(),
    endTime: text().notNull(),
    overtimeHours: real().notNull(),
    overtimeReason: text().notNull(),
    fliePath: text({ mode: 'json' }).notNull().$type<{ name?: string; url: string }[]>(),
  },
  overtime => [index('overtime_user').on(overtime.userId, overtime.beginTime)],
)
