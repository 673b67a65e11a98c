import { and, desc, eq, gt, gte, inArray, lt } from 'drizzle-orm'
import { AuditStatus } from '../../../contract/core/recordModel'
import { db } from '../../core/database'
import { addDays } from '../../core/dates'
import { applications } from '../approvals/tables'
import { users } from '../directory/tables'
import { overtimes } from './tables'

const { Unaudit, Auditing, Pass } = AuditStatus

/** Overtime that somebody has applied for and that shares some of this time. */
export const overtimeWithin = (userId: string, beginTime: string, endTime: string) =>
  db
    .select({ id: overtimes.id, beginTime: overtimes.beginTime, endTime: overtimes.endTime })
    .from(overtimes)
    .innerJoin(applications, eq(applications.sourceId, overtimes.id))
    .where(
      and(
        eq(overtimes.userId, userId),
        lt(overtimes.beginTime, endTime),
        gt(overtimes.endTime, beginTime),
        inArray(applications.applyState, [Unaudit.value, Auditing.value, Pass.value]),
      ),
    )
    .get()

/** The approved overtime of these people that began from the first to the last of these days, newest first. */
export const approvedOvertime = (userIds: string[], first: string, last = first) =>
  db
    .select({ overtime: overtimes, name: users.name, createdTime: applications.createdTime })
    .from(overtimes)
    .innerJoin(users, eq(users.id, overtimes.userId))
    .innerJoin(applications, eq(applications.sourceId, overtimes.id))
    .where(
      and(
        inArray(overtimes.userId, userIds),
        gte(overtimes.beginTime, first),
        lt(overtimes.beginTime, addDays(last, 1)),
        eq(applications.applyState, Pass.value),
      ),
    )
    .orderBy(desc(overtimes.beginTime), desc(overtimes.id))
    .all()
