import { and, eq, gte, inArray, lte } from 'drizzle-orm'
import { DailyTaskStatus } from '../../../contract/core/taskModel'
import { waitsForConfirmation } from '../../../contract/handover/status'
import { db } from '../../core/database'
import type { Me } from '../../core/session'
import { dailyTasks, subTasks, teamTasks } from '../tasks/tables'
import { scopeOf } from '../directory/service'

interface Question {
  userIds: string[]
  planId: string
  date: string
}

/** The sub-tasks under a plan whose time covers the day and that one of these people leads or helps with. */
export function progressOf({ userIds, planId, date }: Question, me: Pick<Me, 'orgId'>) {
  const rows = db
    .select({ subTask: subTasks })
    .from(subTasks)
    .innerJoin(teamTasks, eq(teamTasks.id, subTasks.teamTaskId))
    .where(
      and(
        eq(teamTasks.planId, planId),
        inArray(subTasks.orgId, scopeOf(me.orgId)),
        eq(subTasks.isDeleted, 0),
        lte(subTasks.beginTime, date),
        gte(subTasks.endTime, date),
      ),
    )
    .orderBy(subTasks.id)
    .all()
    .map(({ subTask }) => subTask)
    .filter(({ directorId, memberIds }) => [directorId, ...memberIds].some(id => userIds.includes(id)))
  const reported = db
    .select({ id: dailyTasks.subTaskId })
    .from(dailyTasks)
    .where(
      and(
        inArray(
          dailyTasks.subTaskId,
          rows.map(({ id }) => id),
        ),
        eq(dailyTasks.status, DailyTaskStatus.WAIT_CONFIRM.value),
      ),
    )
    .all()
  return rows.map(row => ({
    ...row,
    status: reported.some(({ id }) => id === row.id) ? waitsForConfirmation : row.status,
  }))
}
