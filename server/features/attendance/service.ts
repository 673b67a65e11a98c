import { and, between, eq, inArray, notInArray } from 'drizzle-orm'
import { REST, UNSCHEDULED, VOID } from '../../../contract/scheduling/shifts'
import { db } from '../../core/database'
import { addDays } from '../../core/dates'
import { usersById, usersOf, type User } from '../directory/service'
import { approvedLeave, attendanceTypesById, type AttendanceType } from '../leave/service'
import { scheduledOf, type PersonShift } from '../scheduling/service'
import { attendances } from './tables'

type Attendance = typeof attendances.$inferSelect

/** Everything that is known of somebody on a day. */
export interface PersonDay {
  user: User
  /** The team that he belongs to on that day. */
  orgId: string
  date: string
  /** The entry in the published schedule. */
  planned?: PersonShift
  /** The shift that he works, or the rest day. Empty without one. */
  shiftType: string
  leave?: AttendanceType
  /** What the roll call recorded. */
  record?: Attendance
  /** The recorded type; until then the approved leave. */
  type?: AttendanceType
}

export const isAtWork = ({ type }: PersonDay) => type?.atWork === 1

/** The state of these people on every day from the first to the last. All figures of attendance come from it. */
export function daysOf(people: User[], first: string, last = first): PersonDay[] {
  const ids = people.map(({ id }) => id)
  const types = attendanceTypesById()
  const key = (row: { userId: string; date: string }) => `${row.userId} ${row.date}`
  const planned = new Map(scheduledOf(ids, first, last).map(shift => [key(shift), shift]))
  const records = new Map(
    db
      .select()
      .from(attendances)
      .where(and(inArray(attendances.userId, ids), between(attendances.date, first, last)))
      .all()
      .map(record => [key(record), record]),
  )
  const away = approvedLeave(ids, first, last)
  const days: PersonDay[] = []
  for (let date = first; date <= last; date = addDays(date, 1)) {
    for (const user of people) {
      const record = records.get(key({ userId: user.id, date }))
      const orgId = record?.orgId ?? user.orgId
      const entry = planned.get(key({ userId: user.id, date }))
      const shift = entry?.orgId === orgId ? entry : undefined
      const leave = away.find(({ userId, ...days }) => userId === user.id && days.first <= date && date <= days.last)
      days.push({
        user,
        orgId,
        date,
        planned: shift,
        shiftType: shift && shift.shiftType !== VOID ? shift.shiftType : '',
        leave: leave?.type,
        record,
        type: record ? types.get(record.attendanceId) : leave?.type,
      })
    }
  }
  return days
}

/** The state of teams on a day: their people, and those who have left since but were there. */
export function teamDay(orgIds: string[], date: string): PersonDay[] {
  const people = usersOf(orgIds)
  const known = people.map(({ id }) => id)
  const others = db
    .select({ userId: attendances.userId })
    .from(attendances)
    .where(and(inArray(attendances.orgId, orgIds), eq(attendances.date, date), notInArray(attendances.userId, known)))
    .all()
  const left = others.length ? [...usersById(others.map(({ userId }) => userId)).values()] : []
  return daysOf([...people, ...left], date).filter(({ orgId }) => orgIds.includes(orgId))
}

export interface DayCounts {
  all: number
  atWork: number
  onLeave: number
}

export const countsOf = (days: PersonDay[]): DayCounts => ({
  all: days.length,
  atWork: days.filter(isAtWork).length,
  onLeave: days.filter(({ type }) => type?.isDefault === 0).length,
})

/** How many people of these teams are at work that day. */
export const countOnDuty = (orgIds: string[], date: string): number => countsOf(teamDay(orgIds, date)).atWork

/** The group of a roll call that somebody is called in. `EVERYBODY` for teams that work without schedules. */
export const EVERYBODY = '全员'
export const OTHERS = '其他'
export function groupOf({ planned, shiftType }: PersonDay, isScheduled: boolean): string {
  if (!isScheduled) return EVERYBODY
  return shiftType || (planned ? OTHERS : UNSCHEDULED)
}
export const lastGroups = [REST, UNSCHEDULED, OTHERS]
