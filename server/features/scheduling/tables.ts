import { index, integer, sqliteTable, text, uniqueIndex } from 'drizzle-orm/sqlite-core'
import { words } from '../../core/columns'

/** A shift system (班制): a named set of shifts. */
export const shiftSystems = sqliteTable('shift_system', { id: text().primaryKey(), name: text().notNull() })

export const shifts = sqliteTable(
  'shift',
  {
    id: text().primaryKey(),
    systemId: text().notNull(),
    /** Unique within its system: schedules name a shift by it. */
    name: text().notNull(),
    /** Times of the day: HH:mm */
    beginTime: text().notNull(),
    endTime: text().notNull(),
    sort: integer().notNull(),
  },
  shift => [index('shift_system_shifts').on(shift.systemId, shift.sort)],
)

/** What a district schedules as one: a team, or a part of a team. */
export const scheduleGroups = sqliteTable(
  'schedule_group',
  {
    id: text().primaryKey(),
    orgId: text().notNull(),
    schedulingTeamId: words(),
    schedulingTeamName: words(),
    systemId: text().notNull(),
    sort: integer().notNull().default(0),
  },
  group => [index('schedule_group_org').on(group.orgId, group.sort)],
)

/** Days that a team has published for its people, or a district for its groups. No day is covered twice. */
export const schedules = sqliteTable(
  'schedule',
  {
    id: text().primaryKey(),
    orgId: text().notNull(),
    /** The first and the last day. */
    beginTime: text().notNull(),
    endTime: text().notNull(),
    createdBy: text().notNull(),
    createdTime: text().notNull(),
  },
  schedule => [index('schedule_org').on(schedule.orgId, schedule.beginTime)],
)

/** What a schedule says of one person or group on one day, with the shift as it was when it was set. */
export const plannedShifts = sqliteTable(
  'planned_shift',
  {
    id: text().primaryKey(),
    /** Empty for somebody who was moved on a day that had no schedule. */
    schedulingId: text().notNull(),
    orgId: text().notNull(),
    /** A person in the schedule of a team, a group in that of a district. */
    whoId: text().notNull(),
    date: text().notNull(),
    /** The name of a shift, or what stands in its place. */
    shiftType: text().notNull(),
    beginTime: words(),
    endTime: words(),
    classTypeId: words(),
    createdBy: text().notNull(),
    createdTime: text().notNull(),
  },
  shift => [
    uniqueIndex('planned_shift_day').on(shift.whoId, shift.date),
    index('planned_shift_org').on(shift.orgId, shift.date),
  ],
)
