import { isShift } from '../../../contract/scheduling/shifts'
import { addDays, day, parseDate, today } from '../../core/dates'
import { groupBy } from '../../core/groups'
import { scheduledOf, type PersonShift, type PlannedShift } from './service'

export const HOUR = 3_600_000

function momentOf(date: string, time: string): number {
  const [hours = 0, minutes = 0] = time.split(':').map(Number)
  return parseDate(date)!.setHours(hours, minutes)
}

type Times = Pick<PlannedShift, 'date' | 'beginTime' | 'endTime'>

/** When a shift of a schedule begins and ends. One that does not end after it has begun ends on the next day. */
export function timesOf({ date, beginTime, endTime }: Times) {
  const [begin, end] = [momentOf(date, beginTime), momentOf(date, endTime)]
  return { begin, end: end > begin ? end : momentOf(addDays(date, 1), endTime) }
}

/** So long before a shift begins, what its people do counts for it. */
const HOURS_AHEAD = 4

/** Whether a shift has not ended, and is on or begins within these hours. */
export function isNear(shift: Times, hoursAhead = HOURS_AHEAD, at = Date.now()): boolean {
  const { begin, end } = timesOf(shift)
  return at < end && begin <= at + hoursAhead * HOUR
}

/** The published shifts of these people. */
const shiftsOfPeople = (userIds: string[], first: string, last: string): PersonShift[] =>
  scheduledOf(userIds, first, last).filter(({ shiftType }) => isShift(shiftType))

/**
 * The day that work of these people belongs to, now or at another time: that of the published shift that somebody is
 * on, else of one that begins soon, else the day of the calendar.
 */
export function workingDays(userIds: string[], hoursAhead = HOURS_AHEAD, at = Date.now()): (userId: string) => string {
  const date = day(new Date(at))
  const near = groupBy(
    shiftsOfPeople(userIds, addDays(date, -1), addDays(date, 1)).filter(shift => isNear(shift, hoursAhead, at)),
    ({ userId }) => userId,
  )
  return userId => near.get(userId)?.[0]?.date ?? date
}

export const workingDay = (userId: string, hoursAhead?: number, at?: number): string =>
  workingDays([userId], hoursAhead, at)(userId)

/** When somebody's work of a day ends: with his shift, and without one at midnight. */
export function workEnds(userIds: string[], first: string, last = first): (userId: string, date: string) => number {
  const ends = new Map(
    shiftsOfPeople(userIds, first, last).map(shift => [`${shift.userId} ${shift.date}`, timesOf(shift).end]),
  )
  return (userId, date) => ends.get(`${userId} ${date}`) ?? momentOf(date, '24:00')
}

/** Whether somebody has had a shift since a moment on a day that is over. Without a schedule he may have had one. */
export function hasWorkedSince(userId: string, time: string): boolean {
  const day = time.slice(0, 10)
  const planned = scheduledOf([userId], addDays(day, -1), today())
  if (day < today() && !planned.some(({ date }) => date === day)) return true
  const since = parseDate(time)!.getTime()
  return planned
    .filter(({ shiftType }) => isShift(shiftType))
    .map(timesOf)
    .some(({ begin, end }) => end > since && begin < Date.now())
}
