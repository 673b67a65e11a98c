import { addDays, now, parseDate, today } from '../../core/dates'
import { HOUR, workEnds, workingDay } from '../scheduling/service'

/**
 * So long after midnight the checks of the day before may still arrive: the late shift has no signal until it is up. The
 * same goes for a shift over midnight once it has ended.
 */
const [AFTER_MIDNIGHT, AFTER_SHIFT] = [8 * HOUR, 4 * HOUR]

/** The day on whose checks somebody is at work: until a shift over midnight ends, that of the shift. */
export const checkDay = (userId: string): string => workingDay(userId, 0)

/** The first day whose checks these people can still hand in. What ended before it without being done was missed. */
export function firstOpenDays(userIds: string[]): (userId: string) => string {
  const yesterday = addDays(today(), -1)
  const midnight = parseDate(today())!.getTime()
  const endOf = workEnds(userIds, yesterday)
  return userId => {
    const end = endOf(userId, yesterday)
    const isOpen = Date.now() < Math.max(midnight + AFTER_MIDNIGHT, end > midnight ? end + AFTER_SHIFT : 0)
    return isOpen ? yesterday : today()
  }
}
export const firstOpenDay = (userId: string): string => firstOpenDays([userId])(userId)

/** The day that something counts for which somebody began then, and which arrives now. */
export function dayOfWork(userId: string, begun = now()): string {
  const date = workingDay(userId, 0, Math.min(parseDate(begun)!.getTime(), Date.now()))
  return date < firstOpenDay(userId) ? checkDay(userId) : date
}
