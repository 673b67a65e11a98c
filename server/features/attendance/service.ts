import { and, asc, between, eq, inArray, isNotNull, ne } from 'drizzle-orm'
import { isShift, REST, UNSCHEDULED, VOID } from '../../../contract/scheduling/shifts'
import { db } from '../../core/database'
import { addDays, parseDate } from '../../core/dates'
import { groupBy } from '../../core/groups'
import { isAmong } from '../../core/search'
import { membersOf, unitLookup, type User } from '../directory/service'
import {
  ABSENT,
  approvedLeave,
  attendanceTypesById,
  LEAVE,
  ON_DUTY,
  REST_DAY,
  type ApprovedLeave,
  type AttendanceType,
} from '../leave/service'
import { HOUR, scheduledOf, shiftsOf, systemOf, timesOf, type PersonShift } from '../scheduling/service'
import { dailyTasks } from '../tasks/tables'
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

const isAway = (type?: AttendanceType) => type?.name === ABSENT || type?.isDefault === LEAVE

const hasReported = (userId: string, date: string): boolean =>
  !!db
    .select({ id: dailyTasks.id })
    .from(dailyTasks)
    .where(and(eq(dailyTasks.directorId, userId), eq(dailyTasks.dailyTime, date), isNotNull(dailyTasks.completedNum)))
    .get()

/**
 * Whether somebody asked for the days to come when he had done his work: the form proposes today as the first of them. In
 * the last hour of their shift people are up again, and report.
 */
function hasAskedAfterWork({ askedTime, last }: ApprovedLeave, date: string, shift?: PersonShift): boolean {
  if (!askedTime.startsWith(date) || last === date) return false
  return !shift || !isShift(shift.shiftType) || timesOf(shift).end - HOUR <= parseDate(askedTime)!.getTime()
}

/**
 * Whether approved leave takes the place of what was recorded. Whoever gets it afterwards was not absent without it, nor
 * for another reason. Whoever asks for it afterwards was signed in by mistake, unless he has worked; but one who came
 * although he had asked before was there. What is recorded later corrects it.
 */
function isExcused(record: Attendance, type: AttendanceType | undefined, leaves: ApprovedLeave[], shift?: PersonShift) {
  const { userId, date, createdTime, updatedTime } = record
  const leave = leaves[0]!
  const time = updatedTime || createdTime
  if (isAway(type)) return time <= leave.decidedTime
  if (type?.name !== ON_DUTY || time >= leave.submittedTime) return false
  // Who corrects the kind of his leave later was there all the same.
  const wasThere = leaves.some(leave => leave.keepsDuty || hasAskedAfterWork(leave, date, shift))
  return !wasThere && !hasReported(userId, date)
}

/** The state of these people on every day from the first to the last. All figures of attendance come from it. */
export function daysOf(people: User[], first: string, last = first): PersonDay[] {
  const ids = people.map(({ id }) => id)
  const unitOf = unitLookup(ids, first)
  const types = attendanceTypesById()
  const planned = new Map(scheduledOf(ids, first, last).map(shift => [`${shift.userId} ${shift.date}`, shift]))
  const records = new Map(
    db
      .select()
      .from(attendances)
      .where(and(isAmong(attendances.userId, ids), between(attendances.date, first, last)))
      .all()
      .map(record => [`${record.userId} ${record.date}`, record]),
  )
  const away = groupBy(approvedLeave(ids, first, last), ({ userId }) => userId)
  const days: PersonDay[] = []
  for (let date = first; date <= last; date = addDays(date, 1)) {
    for (const user of people) {
      const orgId = unitOf(user.id, date)
      const shift = planned.get(`${user.id} ${date}`)
      const granted = away.get(user.id)?.filter(leave => leave.first <= date && date <= leave.last) ?? []
      const leave = granted[0]?.type
      const stored = records.get(`${user.id} ${date}`)
      const record =
        stored && leave && isExcused(stored, types.get(stored.attendanceId), granted, shift)
          ? { ...stored, attendanceId: leave.id }
          : stored
      days.push({
        user,
        orgId,
        date,
        planned: shift,
        shiftType: shift && shift.shiftType !== VOID ? shift.shiftType : '',
        leave,
        record,
        type: record ? types.get(record.attendanceId) : leave,
      })
    }
  }
  return days
}

/** The state of teams on a day: of everybody who belonged to them then. */
export const teamDay = (orgIds: string[], date: string): PersonDay[] => daysOf(membersOf(orgIds, date), date)

export const isAtWork = ({ type }: PersonDay) => type?.atWork === 1

export const countsOf = (days: PersonDay[]) => {
  const [all, atWork] = [days.length, days.filter(isAtWork).length]
  return {
    sumNumber: all,
    requiredNumber: atWork,
    noAttendanceNumber: all - atWork,
    leaveNumber: days.filter(({ type }) => type?.isDefault === LEAVE).length,
  }
}

/** The one group of a team that works without schedules. */
const EVERYBODY = '全员'
const OTHERS = '其他'

/** The people of a team in the groups in which they are called: by shift, then those without one. */
export function rollCall(orgId: string, date: string): { label: string; days: PersonDay[] }[] {
  const systemId = systemOf(orgId)
  const groups = groupBy(teamDay([orgId], date), ({ planned, shiftType }) =>
    systemId ? shiftType || (planned ? OTHERS : UNSCHEDULED) : EVERYBODY,
  )
  const last = [REST, UNSCHEDULED, OTHERS]
  const shifts = shiftsOf(systemId ?? '').map(({ name }) => name)
  // A shift that the system no longer has may still be in the schedule.
  const old = [...groups.keys()].filter(label => !shifts.includes(label) && !last.includes(label))
  return [...shifts, ...old, ...last].flatMap(label => {
    const days = groups.get(label)
    return days ? [{ label, days }] : []
  })
}

/** The days on which a roll call of one of these teams has begun. */
export const calledDays = (orgIds: string[], first: string, last: string): string[] =>
  db
    .selectDistinct({ date: attendances.date })
    .from(attendances)
    .where(and(inArray(attendances.orgId, orgIds), between(attendances.date, first, last)))
    .orderBy(asc(attendances.date))
    .all()
    .map(({ date }) => date)

/** In which shifts people of a team have been signed in. */
export const signedShifts = (orgId: string, first: string, last: string) =>
  db
    .select({ whoId: attendances.userId, date: attendances.date, shiftType: attendances.shiftType })
    .from(attendances)
    .where(and(eq(attendances.orgId, orgId), between(attendances.date, first, last), ne(attendances.shiftType, '')))
    .all()

/**
 * Whether what was recorded of somebody can be true in this shift. Nobody rests in a shift, and a day off is no
 * absence.
 */
const fits = ({ name, isDefault }: AttendanceType, shiftType: string) =>
  shiftType === REST ? name === REST_DAY || isDefault === LEAVE : name !== REST_DAY

/**
 * Somebody works another shift that day: what has been recorded of him goes with him, unless it was about a rest day,
 * or he gets one.
 */
export function moveRecord(userId: string, date: string, shiftType: string): void {
  const his = and(eq(attendances.userId, userId), eq(attendances.date, date))
  const record = db.select().from(attendances).where(his).get()
  if (!record) return
  if (fits(attendanceTypesById().get(record.attendanceId)!, shiftType))
    db.update(attendances).set({ shiftType }).where(his).run()
  else db.delete(attendances).where(his).run()
}
