import { index, integer, sqliteTable, text, uniqueIndex } from 'drizzle-orm/sqlite-core'
import type { MentalityItem } from '../../../contract/attendance/mentality'
import { words } from '../../core/columns'

/** What a roll call recorded of somebody. A day has one shift, and so one record. */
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
    /** 0: fit for work. 1: not. Empty while nobody has asked. */
    mentalityIsNormal: integer(),
    attendanceMentalityList: text({ mode: 'json' }).notNull().$type<MentalityItem[]>().default([]),
    mentalityRemark: words(),
    createdBy: words(),
    createdTime: text().notNull(),
    updatedBy: words(),
    updatedTime: words(),
  },
  row => [index('attendance_day').on(row.orgId, row.date), uniqueIndex('attendance_person').on(row.userId, row.date)],
)

/** What somebody is asked before a shift. `state` is the answer that is in order. */
export const mentalities = sqliteTable('mentality', {
  id: text().primaryKey(),
  name: text().notNull(),
  state: integer().notNull(),
  sort: integer().notNull(),
})
