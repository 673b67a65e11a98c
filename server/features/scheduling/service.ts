import { and, asc, between, eq } from 'drizzle-orm'
import { isShift } from '../../../contract/scheduling/shifts'
import { db } from '../../core/database'
import { addDays, today } from '../../core/dates'
import { isAmong } from '../../core/search'
import { findOrg, unitLookup } from '../directory/service'
import { plannedShifts, shifts } from './tables'
import { isNear } from './shiftTimes'

export { HOUR, HOURS_AHEAD, hasWorkedSince, isNear, momentOf, shiftsOfPeople, timesOf } from './shiftTimes'
export type Shift = typeof shifts.$inferSelect
export type PlannedShift = typeof plannedShifts.$inferSelect
/** An entry in the schedule of a team. */
export type PersonShift = PlannedShift & { userId: string }
const ofPerson = (row: PlannedShift): PersonShift => ({ ...row, userId: row.whoId })

/** The shifts of a shift system, in the order in which they are offered. */
export const shiftsOf = (systemId: string): Shift[] =>
  db.select().from(shifts).where(eq(shifts.systemId, systemId)).orderBy(asc(shifts.sort)).all()

/** The shift system that a team works in, if it works with schedules. */
export function systemOf(orgId: string): string | undefined {
  const org = findOrg(orgId)
  return (org?.isSchedule === 1 && org.scheduleId) || undefined
}

/**
 * Whether people can be called and moved on a day: today, tomorrow as soon as the first of its shifts is near, and
 * yesterday until the last of its shifts has ended.
 */
export const isBeingCalled = (orgId: string, date: string): boolean =>
  date === today() || shiftsOf(systemOf(orgId) ?? '').some(shift => isNear({ ...shift, date }))

/** The last day on which people of one of these teams can be called by now. */
export function lastCalledDay(teams: { id: string }[]): string {
  const tomorrow = addDays(today(), 1)
  return teams.some(({ id }) => isBeingCalled(id, tomorrow)) ? tomorrow : today()
}

/**
 * What the published schedules say of these people, from the first to the last day. Rest days and void entries are
 * among it, but nothing from a team that somebody had left by then.
 */
export function scheduledOf(userIds: string[], first: string, last = first): PersonShift[] {
  const unitOf = unitLookup(userIds, first)
  return db
    .select()
    .from(plannedShifts)
    .where(and(isAmong(plannedShifts.whoId, userIds), between(plannedShifts.date, first, last)))
    .orderBy(asc(plannedShifts.date))
    .all()
    .filter(({ whoId, date, orgId }) => unitOf(whoId, date) === orgId)
    .map(ofPerson)
}

/** What the schedules of a unit say on these days: of people for a team, of groups for a district. */
export const plannedIn = (orgId: string, first: string, last = first): PlannedShift[] =>
  db
    .select()
    .from(plannedShifts)
    .where(and(eq(plannedShifts.orgId, orgId), between(plannedShifts.date, first, last)))
    .orderBy(asc(plannedShifts.date))
    .all()

/**
 * What the schedule of a team says of its people on these days. Whoever has left the team keeps his past in it, and has
 * no future.
 */
export function peoplePlannedIn(teamId: string, first: string, last = first): PersonShift[] {
  const rows = plannedIn(teamId, first, last)
  const unitOf = unitLookup(
    rows.map(({ whoId }) => whoId),
    first,
  )
  return rows.filter(({ whoId, date }) => unitOf(whoId, date) === teamId).map(ofPerson)
}

/** Who works when in a team that day, shift by shift: a row for each person in its schedule. */
export function scheduleOn(teamId: string, date: string): PersonShift[] {
  const order = shiftsOf(systemOf(teamId) ?? '').map(({ name }) => name)
  const placeOf = ({ shiftType }: PlannedShift) => order.indexOf(shiftType)
  return peoplePlannedIn(teamId, date).sort((a, b) => placeOf(a) - placeOf(b))
}

/** The shift that somebody works on a day, for records that name both. Empty on a day without one. */
export function shiftLookup(records: { userId: string; date: string }[]): (userId: string, date: string) => string {
  const days = records.map(({ date }) => date).sort()
  if (!days.length) return () => ''
  const people = [...new Set(records.map(({ userId }) => userId))]
  const planned = new Map(
    scheduledOf(people, days[0]!, days.at(-1)).map(({ userId, date, shiftType }) => [`${userId} ${date}`, shiftType]),
  )
  return (userId, date) => {
    const shift = planned.get(`${userId} ${date}`) ?? ''
    return isShift(shift) ? shift : ''
  }
}
