import { and, desc, eq, gte, lte, sql } from 'drizzle-orm'
import { AuditStatus } from '../../../contract/core/recordModel'
import { db } from '../../core/database'
import { isAmong } from '../../core/search'
import { applications, events } from '../approvals/tables'
import { attendanceTypes, leaves } from './tables'

/** What a roll call records when nothing else is chosen, by name. */
export const ON_DUTY = '出勤'
export const REST_DAY = '休息'
/** Missing without leave. */
export const ABSENT = '旷工'
/** What `isDefault` is of a kind of leave. */
export const LEAVE = 0

export type AttendanceType = typeof attendanceTypes.$inferSelect

/** The kinds of attendance and leave by their ids, in the order in which they are offered. */
export const attendanceTypesById = (): Map<string, AttendanceType> =>
  new Map(
    db
      .select()
      .from(attendanceTypes)
      .orderBy(attendanceTypes.sort)
      .all()
      .map(type => [type.id, type]),
  )

/** When the last decision on an application was taken. */
const decidedTime = sql<string>`(select max(${events.time}) from ${events} where ${events.applicationId} = ${applications.id})`

/**
 * The approved leave of these people that touches these days, each with the kind of it. Of two for one day the first
 * here counts, which was sent last: that is how people correct the kind.
 */
export const approvedLeave = (userIds: string[], first: string, last = first) =>
  db
    .select({
      userId: leaves.userId,
      first: leaves.beginTime,
      last: leaves.endTime,
      type: attendanceTypes,
      keepsDuty: leaves.keepsDuty,
      /** When he asked for it first, and last. */
      askedTime: applications.createdTime,
      submittedTime: applications.submittedTime,
      decidedTime,
    })
    .from(leaves)
    .innerJoin(applications, eq(applications.sourceId, leaves.id))
    .innerJoin(attendanceTypes, eq(attendanceTypes.id, leaves.leaveTypeId))
    .where(
      and(
        isAmong(leaves.userId, userIds),
        lte(leaves.beginTime, last),
        gte(leaves.endTime, first),
        eq(applications.applyState, AuditStatus.Pass.value),
      ),
    )
    .orderBy(desc(applications.submittedTime), desc(leaves.id))
    .all()

export type ApprovedLeave = ReturnType<typeof approvedLeave>[number]

/** Who of these people is on approved leave that day, each with the kind of it. */
export const onLeave = (userIds: string[], day: string) =>
  new Map(
    approvedLeave(userIds, day)
      .reverse()
      .map(({ userId, type }) => [userId, type]),
  )
