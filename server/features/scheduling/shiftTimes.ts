import { isShift } from '../../../contract/scheduling/shifts'
import { addDays, parseDate, today } from '../../core/dates'
import { scheduledOf, type PersonShift, type PlannedShift } from './service'

export const HOUR = 3_600_000

export function momentOf(date: string, time: string): number {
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
export const HOURS_AHEAD = 4

/** Whether a shift has not ended, and is on or begins within these hours. */
export function isNear(shift: Times, hoursAhead = HOURS_AHEAD, at = Date.now()): boolean {
  const { begin, end } = timesOf(shift)
  return at < end && begin <= at + hoursAhead * HOUR
}

/** The published shifts of these people. */
export const shiftsOfPeople = (userIds: string[], first: string, last = first): PersonShift[] =>
  scheduledOf(userIds, first, last).filter(({ shiftType }) => isShift(shiftType))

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
