import { index, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { words } from '../../core/columns'

/** Whether somebody was at work in a shift. */
export const attendances = sqliteTable(
  'attendance',
  {
    id: text().primaryKey(),
    userId: text().notNull(),
    orgId: text().notNull(),
    date: text().notNull(),
    shiftType: words(),
    /** An attendance type. */
    attendanceId: text().notNull(),
    createdTime: text().notNull(),
  },
  row => [index('attendance_day').on(row.orgId, row.date), index('attendance_user').on(row.userId, row.date)],
)
