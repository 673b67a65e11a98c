import { primaryKey, real, sqliteTable, text, uniqueIndex } from 'drizzle-orm/sqlite-core'
import { words } from '../../core/columns'

/** The score that a leader gave somebody for a day. */
export const dailyScores = sqliteTable(
  'daily_score',
  {
    id: text().primaryKey(),
    membersId: text().notNull(),
    assessDate: text().notNull(),
    score: real().notNull(),
    description: words(),
  },
  row => [uniqueIndex('daily_score_member').on(row.membersId, row.assessDate)],
)

/** The score that a leader has confirmed for a month (yyyy-MM). */
export const monthlyScores = sqliteTable(
  'monthly_score',
  {
    membersId: text().notNull(),
    month: text().notNull(),
    actualScore: real().notNull(),
    description: words(),
  },
  row => [primaryKey({ columns: [row.membersId, row.month] })],
)
