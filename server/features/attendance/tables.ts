import { index, integer, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { words } from '../../core/columns'

interface SafetyItem { id: string, name: string, state: number, remark?: string }

/** That somebody was, or was not, at work in a shift. */
export const attendances = sqliteTable('attendance', {
  id: text().primaryKey(),
  userId: text().notNull(),
  orgId: text().notNull(),
  date: text().notNull(),
  shiftType: words(),
  /** An attendance type. */
  attendanceId: text().notNull(),
  /** How he feels, item by item, and as a whole: 0 normal, 1 not, nothing as long as nobody has asked. */
  attendanceMentalityList: text({ mode: 'json' }).notNull().$type<SafetyItem[]>().default([]),
  mentalityIsNormal: integer(),
  mentalityRemark: words(),
  createdTime: text().notNull(),
}, row => [index('attendance_day').on(row.orgId, row.date), index('attendance_user').on(row.userId, row.date)])
