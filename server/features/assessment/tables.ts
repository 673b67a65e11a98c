import { index, primaryKey, real, sqliteTable, text } from 'drizzle-orm/sqlite-core'

/** The score that a leader gave somebody for a day. */
export const dailyScores = sqliteTable(
  'daily_score',
  {
    id: text().primaryKey(),
    membersId: text().notNull(),
    orgId: text().notNull(),
    assessDate: text().notNull(),
    score: real().notNull(),
  },
  row => [
    index('daily_score_day').on(row.orgId, row.assessDate),
    index('daily_score_member').on(row.membersId, row.assessDate),
  ],
)

/** The score that a leader has confirmed for a month (yyyy-MM). */
export const monthlyScores = sqliteTable(
  'monthly_score',
  {
    membersId: text().notNull(),
    orgId: text().notNull(),
    month: text().notNull(),
    actualScore: real().notNull(),
  },
  row => [primaryKey({ columns: [row.membersId, row.month] }), index('monthly_score_month').on(row.orgId, row.month)],
)
