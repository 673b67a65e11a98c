import { and, asc, eq, inArray, not, notExists, sql } from 'drizzle-orm'
import type { SubTask as SubTaskRecord } from '../../../contract/tasks/endpoints'
import { DailyTaskStatus } from '../../../contract/core/taskModel'
import { db } from '../../core/database'
import { today } from '../../core/dates'
import type { Me } from '../../core/session'
import { openStates } from './dailyWork'
import { dailyTasks, subTasks } from './tables'
import { isUnfinished, ofEndedTask, teamsFor } from './records'
import { describeSubTasks } from './subTasks'

/**
 * Unfinished sub-tasks without an open daily task. `isToday`: those to be issued today, because today is
 * within their period and no work of today has been confirmed yet. Otherwise all the others.
 */
export function waitingSubTasks(me: Me, orgId: string | undefined, isToday: boolean): SubTaskRecord[] {
  const day = today()
  const ofSubTask = (states: number[]) => and(eq(dailyTasks.subTaskId, subTasks.id), inArray(dailyTasks.status, states))
  const idle = db
    .select()
    .from(subTasks)
    .where(
      and(
        inArray(subTasks.orgId, teamsFor(me, orgId)),
        isUnfinished,
        not(ofEndedTask),
        notExists(
          db
            .select({ one: sql`1` })
            .from(dailyTasks)
            .where(ofSubTask(openStates)),
        ),
      ),
    )
    .orderBy(asc(subTasks.endTime), asc(subTasks.id))
    .all()
  const confirmed = new Set(
    db
      .select({ id: dailyTasks.subTaskId })
      .from(dailyTasks)
      .where(
        and(
          inArray(
            dailyTasks.subTaskId,
            idle.map(({ id }) => id),
          ),
          eq(dailyTasks.status, DailyTaskStatus.CONFIRM.value),
          eq(dailyTasks.dailyTime, day),
        ),
      )
      .all()
      .map(({ id }) => id),
  )
  return describeSubTasks(
    idle.filter(({ id, beginTime, endTime }) => (beginTime <= day && day <= endTime && !confirmed.has(id)) === isToday),
  )
}
