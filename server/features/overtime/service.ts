import { and, desc, eq, exists, gt, gte, inArray, lt, not, or } from 'drizzle-orm'
import { alias } from 'drizzle-orm/sqlite-core'
import { AuditStatus } from '../../../contract/core/recordModel'
import { db } from '../../core/database'
import { addDays } from '../../core/dates'
import { applications } from '../approvals/tables'
import { users } from '../directory/tables'
import { overtimes } from './tables'

const { Unaudit, Auditing, Pass } = AuditStatus

const [later, laterApplication] = [alias(overtimes, 'later'), alias(applications, 'later_application')]
/** Something else was approved for some of the same hours, and sent later: that is how people correct it. */
const isReplaced = () =>
  exists(
    db
      .select({ id: later.id })
      .from(later)
      .innerJoin(laterApplication, eq(laterApplication.sourceId, later.id))
      .where(
        and(
          eq(later.userId, overtimes.userId),
          lt(later.beginTime, overtimes.endTime),
          gt(later.endTime, overtimes.beginTime),
          eq(laterApplication.applyState, Pass.value),
          or(
            gt(laterApplication.submittedTime, applications.submittedTime),
            and(eq(laterApplication.submittedTime, applications.submittedTime), gt(later.id, overtimes.id)),
          ),
        ),
      ),
  )

/** Overtime that somebody has applied for, that counts or may count, and that shares some of this time. */
export const overtimeWithin = (userId: string, beginTime: string, endTime: string) =>
  db
    .select({ overtime: overtimes, state: applications.applyState })
    .from(overtimes)
    .innerJoin(applications, eq(applications.sourceId, overtimes.id))
    .where(
      and(
        eq(overtimes.userId, userId),
        lt(overtimes.beginTime, endTime),
        gt(overtimes.endTime, beginTime),
        inArray(applications.applyState, [Unaudit.value, Auditing.value, Pass.value]),
        not(isReplaced()),
      ),
    )
    .orderBy(overtimes.beginTime)
    .all()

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
        not(isReplaced()),
      ),
    )
    .orderBy(desc(overtimes.beginTime), desc(overtimes.id))
    .all()
