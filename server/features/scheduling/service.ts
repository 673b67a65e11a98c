import { and, asc, between, eq, inArray } from 'drizzle-orm'
import { db } from '../../core/database'
import { findOrg } from '../directory/service'
import { personShifts, shifts } from './tables'

export type Shift = typeof shifts.$inferSelect
export type PersonShift = typeof personShifts.$inferSelect

/** The shifts of a shift system, in the order in which they are offered. */
export const shiftsOf = (systemId: string): Shift[] =>
  db.select().from(shifts).where(eq(shifts.systemId, systemId)).orderBy(asc(shifts.sort)).all()

/** The shift system that a team works in, if it works with schedules. */
export function systemOf(orgId: string): string | undefined {
  const org = findOrg(orgId)
  return (org?.isSchedule === 1 && org.scheduleId) || undefined
}

/** What the published schedules say of these people, from the first to the last day. Rest days and void entries are among it. */
export const scheduledOf = (userIds: string[], first: string, last = first): PersonShift[] =>
  db
    .select()
    .from(personShifts)
    .where(and(inArray(personShifts.userId, userIds), between(personShifts.date, first, last)))
    .orderBy(asc(personShifts.date))
    .all()

/** Who works when in a team that day: a row for each person in its schedule. */
export const scheduleOn = (orgId: string, date: string): PersonShift[] =>
  db
    .select()
    .from(personShifts)
    .where(and(eq(personShifts.orgId, orgId), eq(personShifts.date, date)))
    .all()
