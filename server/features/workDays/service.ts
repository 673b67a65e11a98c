import { sql, type Column } from 'drizzle-orm'
import { Role } from '../../../contract/core/roles'
import { isShift } from '../../../contract/scheduling/shifts'
import { addDays, day, now, parseDate, today } from '../../core/dates'
import { groupBy } from '../../core/groups'
import type { Me } from '../../core/session'
import { daysOf, teamDay, type PersonDay } from '../attendance/service'
import { HOUR, HOURS_AHEAD, isNear, peoplePlannedIn, shiftsOfPeople, timesOf } from '../scheduling/service'
import { dutiesOnAnyDay, dutiesOf } from './duties'

export { dutiesOnAnyDay, dutiesOf } from './duties'

// Which day something belongs to. The people of a team work and rest on different days, and a night shift is one day:
// each answer is about one person, and depends on what is asked.

const yesterday = () => addDays(today(), -1)
const tomorrow = () => addDays(today(), 1)

// At work: the day of the shift that somebody is on.

function nearDays(userIds: string[], hoursAhead: number, at = Date.now(), ending = 0): (userId: string) => string {
  const date = day(new Date(at))
  const near = groupBy(
    shiftsOfPeople(userIds, addDays(date, -1), addDays(date, 1)).filter(
      shift => isNear(shift, hoursAhead, at) && timesOf(shift).end > at + ending,
    ),
    ({ userId }) => userId,
  )
  return userId => near.get(userId)?.[0]?.date ?? date
}

/** The day of the shift that each of these people is on, else that of the calendar. */
export const shiftDays = (userIds: string[]) => nearDays(userIds, 0)
export const shiftDay = (userId: string, at?: number): string => nearDays([userId], 0, at)(userId)

/** The same, but a shift that begins soon counts already. */
export const workingDay = (userId: string): string => nearDays([userId], HOURS_AHEAD)(userId)

// Called: whoever comes to sign in the next shift is not to sign it in for his own.

/** So long before a shift its people are called. */
const HOURS_CALLED = 1

/** The day on which a leader's roll call opens: that of a shift of his team that is about to begin, else his own. */
export function calledDay({ id, orgId }: Pick<Me, 'id' | 'orgId'>): string {
  const next = peoplePlannedIn(orgId, today(), tomorrow()).find(
    shift => isShift(shift.shiftType) && isNear(shift, HOURS_CALLED) && timesOf(shift).begin > Date.now(),
  )
  return next?.date ?? workingDay(id)
}

// Shown: figures of today are those of now, also in the night.

/**
 * The state of teams on a day, for figures. Today everybody counts by the day of the shift that he is on. A leader signs
 * people in before their shift begins, and sees them come.
 */
export function shownDay(orgIds: string[], date: string, me: Me): PersonDay[] {
  const days = teamDay(orgIds, date)
  if (date !== today()) return days
  const people = days.map(({ user }) => user)
  const dayOf = nearDays(
    people.map(({ id }) => id),
    me.role === Role.leader ? HOURS_CALLED : 0,
  )
  const byDay = groupBy(people, ({ id }) => dayOf(id))
  byDay.delete(date)
  const others = new Map([...byDay].flatMap(([day, some]) => daysOf(some, day)).map(row => [row.user.id, row]))
  // Whoever has changed teams since his shift began counts where he is now.
  return days.map(day => ({ ...day, ...others.get(day.user.id), orgId: day.orgId }))
}

// Given out: work is for the next shift of whoever is responsible for it.

interface Given {
  directorId: string
  beginTime: string
}

/** A shift that ends within the hour is over for what is given out. */
const ENDING = HOUR
/** So many days ahead the next shift is looked for. */
const DAYS_AHEAD = 14
/** Without a schedule for today, work is given out for a shift that begins in these hours. */
const HOURS_GIVEN = 12

/** So early work can be given out: from the day before a shift that begins in the coming night. */
export const offeredDays = (userIds: string[]) => nearDays(userIds, HOURS_GIVEN, Date.now(), ENDING)

/** The day of work that is given out now: of the next shift of whoever is responsible, from its first day on. */
export function givenDay({ directorId, beginTime }: Given, dutyOf = dutiesOnAnyDay([directorId])): string {
  const first = beginTime > today() ? beginTime : today()
  const on = (date: string) => dutyOf(directorId, date)
  const last = addDays(first, DAYS_AHEAD)
  const nextFrom = (date: string): string | undefined => {
    if (date > last) return undefined
    const { hasShift, end } = on(date)
    return hasShift && end > Date.now() + ENDING ? date : nextFrom(addDays(date, 1))
  }
  const next = nextFrom(first === today() ? yesterday() : first)
  // The shift that he is on began yesterday.
  if (next && next < first) return next
  if (on(first).isCalledIn && on(first).end > Date.now() + ENDING) return first
  const isKnown = on(first).isScheduled || (next && on(next).begin <= Date.now() + HOURS_GIVEN * HOUR)
  return (isKnown && next) || first
}

// Reported: what was open at the end of a shift stays work of that shift, and nobody works while he is off.

/** So long after a shift it is still reported, signed off and brought up to the day. */
const AFTER_SHIFT = 4 * HOUR

/** The day on which somebody is who reports now. */
export function reportingDay(userId: string, dutyOf = dutiesOnAnyDay([userId])): string {
  const at = Date.now()
  const shifts = [yesterday(), today(), tomorrow()]
    .map(date => ({ date, ...dutyOf(userId, date) }))
    .filter(({ hasShift }) => hasShift)
  const found =
    shifts.find(({ begin, end }) => begin <= at && at < end) ??
    shifts.findLast(({ end }) => end <= at && at < end + AFTER_SHIFT) ??
    shifts.find(({ begin }) => at < begin && begin <= at + HOURS_AHEAD * HOUR)
  return found?.date ?? today()
}

/** The day on which somebody does what is open of another one: he takes it along over days off. */
export const carriedDay = (userId: string, date: string, dutyOf = dutiesOnAnyDay([userId])): string =>
  date <= today() && dutyOf(userId, date).isOff ? carriedDay(userId, addDays(date, 1), dutyOf) : date

/** Whether somebody comes off his shift of a day, or is about to: he reports it now. */
export function isReporting({ directorId, dailyTime }: { directorId: string; dailyTime: string }): boolean {
  const { hasShift, end } = dutiesOf([directorId], dailyTime)(directorId, dailyTime)
  return hasShift && end - ENDING <= Date.now() && Date.now() < end + AFTER_SHIFT
}

interface Reported {
  directorId: string
  /** The day for which it was given out, and when that was. */
  dailyTime: string
  createdTime: string
}

/** The day of work that is reported now. */
export function reportedDay({ directorId, dailyTime, createdTime }: Reported): string {
  const current = reportingDay(directorId)
  const { hasShift, isOff, end } = dutiesOf([directorId], dailyTime)(directorId, dailyTime)
  const wasOver = hasShift && end <= parseDate(createdTime)!.getTime() + ENDING
  return dailyTime > current || isOff || wasOver ? current : dailyTime
}

/**
 * The day on which reported work was finished, for queries. What was done in the last evening or the night after it is
 * often reported on the next morning: until noon that counts for the day before.
 */
export const finishedDay = (reportTime: Column, dailyTime: Column) =>
  sql<string>`coalesce(date(${reportTime}, '-12 hours', '-1 second'), ${dailyTime})`

// Checked: a phone sends what was seen below when it is up again.

/** So long after midnight the checks of the day before may still arrive, and those of a night after its shift. */
const AFTER_MIDNIGHT = 8 * HOUR

/** The first day whose checks these people can still hand in. What ended before it without being done was missed. */
export function firstOpenDays(userIds: string[]): (userId: string) => string {
  const midnight = parseDate(today())!.getTime()
  const ends = new Map(shiftsOfPeople(userIds, yesterday()).map(shift => [shift.userId, timesOf(shift).end]))
  return userId => {
    const end = ends.get(userId) ?? midnight
    const isOpen = Date.now() < Math.max(midnight + AFTER_MIDNIGHT, end > midnight ? end + AFTER_SHIFT : 0)
    return isOpen ? yesterday() : today()
  }
}
export const firstOpenDay = (userId: string): string => firstOpenDays([userId])(userId)

/** The day of a check that somebody began then, and which arrives now. */
export function checkedDay(userId: string, begun = now()): string {
  const date = shiftDay(userId, Math.min(parseDate(begun)!.getTime(), Date.now()))
  return date < firstOpenDay(userId) ? shiftDay(userId) : date
}
