/*
 * Answers day by day whether a unit has a schedule and whether its teams were called, from two
 * lists that are read once and then searched for each date. Dates are compared as text, so they
 * need a form that sorts by time.
 */
import { and, eq, gte, lte } from 'drizzle-orm'
import type { DayStatus } from '../../../contract/scheduling/endpoints'
import { db } from '../../core/database'
import { addDays } from '../../core/dates'
import { refuse } from '../../core/refusal'
import { calledDays } from '../attendance/service'
import { schedules } from './tables'

const MOST = 400

/** Every day from the first to the last: whether the unit has a schedule for it, and whether it was called. */
export function dayStatuses(orgId: string, teamIds: string[], first: string, last: string): DayStatus[] {
  // The last day may lie up to 400 days after the first, which makes 401 entries at most.
  if (last > addDays(first, MOST)) refuse('时间范围过大')
  const called = calledDays(teamIds, first, last)
  // A schedule that merely overlaps the range counts too, so it need not begin or end inside it.
  const published = db
    .select()
    .from(schedules)
    .where(and(eq(schedules.orgId, orgId), lte(schedules.beginTime, last), gte(schedules.endTime, first)))
    .all()
  const days: DayStatus[] = []
  for (let date = first; date <= last; date = addDays(date, 1)) {
    const schedule = published.find(({ beginTime, endTime }) => beginTime <= date && date <= endTime)
    days.push({
      date,
      isSchedule: !!schedule,
      isAttendance: Number(called.includes(date)),
      schedulingId: schedule?.id ?? '',
    })
  }
  return days
}
