import { sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { words } from '../../core/columns'

/** What a unit stands for. */
export const teamCultures = sqliteTable('team_culture', {
  orgId: text().primaryKey(),
  teamEmblem: words(),
  teamIdea: words(),
  teamGoal: words(),
})
