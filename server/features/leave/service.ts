import { and, eq, gte, inArray, lte } from 'drizzle-orm'
import { AuditStatus } from '../../../contract/core/recordModel'
import { db } from '../../core/database'
import { applications } from '../approvals/tables'
import { attendanceTypes, leaves } from './tables'

/** Who of these people is on approved leave that day, each with the kind of it. */
export const onLeave = (userIds: string[], day: string) =>
  new Map(
    db
      .select({ userId: leaves.userId, type: attendanceTypes })
      .from(leaves)
      .innerJoin(applications, eq(applications.sourceId, leaves.id))
      .innerJoin(attendanceTypes, eq(attendanceTypes.id, leaves.leaveTypeId))
      .where(
        and(
          inArray(leaves.userId, userIds),
          lte(leaves.beginTime, day),
          gte(leaves.endTime, day),
          eq(applications.applyState, AuditStatus.Pass.value),
        ),
      )
      .all()
      .map(({ userId, type }) => [userId, type]),
  )
