import { sqliteTable, text } from 'drizzle-orm/sqlite-core'

/** What a unit stands for. */
export const teamCultures = sqliteTable('team_culture', {
  orgId: text().primaryKey(),
  teamEmblem: text().notNull().default(''),
  teamIdea: text().notNull().default(''),
  teamGoal: text().notNull().default(''),
})
