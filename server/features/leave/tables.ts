import { index, integer, sqliteTable, text } from 'drizzle-orm/sqlite-core'

/** The kinds of attendance and of leave, in the order in which they are offered. */
export const attendanceTypes = sqliteTable('attendance_type', {
  id: text().primaryKey(),
  name: text().notNull(),
  /** 0: as it should be. 1: anything else. */
  state: integer().notNull(),
  /** 0: a kind of leave. */
  isDefault: integer().notNull(),
  /** 1: whoever has it is at work. */
  atWork: integer().notNull().default(0),
  sort: integer().notNull(),
})

/** Leave that somebody applied for. The state of the application is kept with its approval. */
export const leaves = sqliteTable(
  'leave',
  {
    id: text().primaryKey(),
    userId: text().notNull(),
    leaveTypeId: text().notNull(),
    /** The first and the last day. */
    beginTime: text().notNull(),
    endTime: text().notNull(),
    leaveDays: integer().notNull(),
    leaveReason: text().notNull(),
    fliePath: text({ mode: 'json' }).notNull().$type<{ name?: string; url: string }[]>(),
    /** 1: it was decided when whoever had been signed in was there, whatever he asked for afterwards. */
    keepsDuty: integer().notNull().default(0),
  },
  // Most leave is over: what lasts is found by its end.
  leave => [index('leave_user').on(leave.userId, leave.endTime, leave.beginTime)],
)
