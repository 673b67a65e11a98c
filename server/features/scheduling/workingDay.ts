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

/** When a shift of a schedule begins and ends. One that does not end after it has begun ends on the next day. */
export function timesOf({ date, beginTime, endTime }: Pick<PlannedShift, 'date' | 'beginTime' | 'endTime'>) {
  const [begin, end] = [momentOf(date, beginTime), momentOf(date, endTime)]
  return { begin, end: end > begin ? end : momentOf(addDays(date, 1), endTime) }
}

/** So long before a shift begins, what its people do counts for it. */
const HOURS_AHEAD = 4

/**
 * The day that work of these people belongs to now: that of the published shift that somebody is on, else of one that
 * begins soon, else today.
 */
export function workingDays(userIds: string[], hoursAhead = HOURS_AHEAD): (userId: string) => string {
  const [yesterday, date, tomorrow] = [addDays(today(), -1), today(), addDays(today(), 1)]
  const unitOf = unitLookup(userIds, yesterday)
  const shifts = scheduledOf(userIds, yesterday, tomorrow)
    .filter(({ userId, date, orgId, shiftType }) => isShift(shiftType) && unitOf(userId, date) === orgId)
    .map(shift => ({ ...shift, ...timesOf(shift) }))
    .filter(({ end }) => end > Date.now())
  const next = groupBy(shifts, ({ userId }) => userId)
  const latest = Date.now() + hoursAhead * HOUR
  return userId => {
    const shift = next.get(userId)?.[0]
    return shift && shift.begin <= latest ? shift.date : date
  }
}

export const workingDay = (userId: string, hoursAhead?: number): string => workingDays([userId], hoursAhead)(userId)
