import { isShift } from '../../../contract/scheduling/shifts'
import { addDays, parseDate, today } from '../../core/dates'
import { groupBy } from '../../core/groups'
import { unitLookup } from '../directory/service'
import { scheduledOf, type PlannedShift } from './service'

const HOUR = 3_600_000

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
export function isNear(shift: Times, hoursAhead = HOURS_AHEAD): boolean {
  const { begin, end } = timesOf(shift)
  return Date.now() < end && begin <= Date.now() + hoursAhead * HOUR
}

/**
 * The day that work of these people belongs to now: that of the published shift that somebody is on, else of one that
 * begins soon, else today.
 */
export function workingDays(userIds: string[], hoursAhead = HOURS_AHEAD): (userId: string) => string {
  const yesterday = addDays(today(), -1)
  const unitOf = unitLookup(userIds, yesterday)
  const near = groupBy(
    scheduledOf(userIds, yesterday, addDays(today(), 1)).filter(
      shift =>
        isShift(shift.shiftType) && unitOf(shift.userId, shift.date) === shift.orgId && isNear(shift, hoursAhead),
    ),
    ({ userId }) => userId,
  )
  return userId => near.get(userId)?.[0]?.date ?? today()
}

export const workingDay = (userId: string, hoursAhead?: number): string => workingDays([userId], hoursAhead)(userId)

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
