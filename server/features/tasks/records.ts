/*
 * Holds the lookups and status rules for tasks and sub-tasks that progress and shares build on.
 * The rules on status exist in two forms, as conditions for queries and as checks on rows already
 * loaded, and both draw on the same lists of status values. It also writes the log of status
 * changes.
 */
import { and, eq, exists, inArray } from 'drizzle-orm'
import { SubTaskStatus, TaskStatus } from '../../../contract/core/taskModel'
import { db } from '../../core/database'
import { now } from '../../core/dates'
import { newId } from '../../core/ids'
import { findRow } from '../../core/rows'
import type { Me } from '../../core/session'
import { teamsOf } from '../directory/service'
import { statusChanges, subTasks, teamTasks } from './tables'

export type TeamTask = typeof teamTasks.$inferSelect
export type SubTask = typeof subTasks.$inferSelect

export const taskOf = (id: string): TeamTask | undefined => findRow(teamTasks, id)
export const subTaskOf = (id: string): SubTask | undefined => findRow(subTasks, id)

/** The teams of a unit, by default the user's own, that he may see. */
export function teamsFor(me: Me, orgId = me.orgId): string[] {
  // For another unit only the teams that are also among his own remain, so one with none in common
  // gives an empty list.
  const own = teamsOf(me.orgId).map(({ id }) => id)
  return orgId === me.orgId
    ? own
    : teamsOf(orgId)
        .map(({ id }) => id)
        .filter(id => own.includes(id))
}

const unfinished: number[] = [SubTaskStatus.NOT_STARTED.value, SubTaskStatus.IN_PROGRESS.value]
/**
 * The same rule as canGoOn, for use in a query; change both together. A deleted sub-task fails it
 * whatever its status.
 */
export const isUnfinished = and(eq(subTasks.isDeleted, 0), inArray(subTasks.status, unfinished))
export const canGoOn = ({ isDeleted, status }: Pick<SubTask, 'isDeleted' | 'status'>) =>
  !isDeleted && unfinished.includes(status)

/** Stopped, or done: nothing more is given out of it. */
const ended: number[] = [TaskStatus.COMPLETED.value, TaskStatus.STOP.value]
export const isEnded = ({ status }: TeamTask) => ended.includes(status)
/**
 * Refers to the sub-task row of the surrounding query, so it only works in a query that reads
 * subTasks.
 */
export const ofEndedTask = exists(
  db
    .select({ id: teamTasks.id })
    .from(teamTasks)
    .where(and(eq(teamTasks.id, subTasks.teamTaskId), inArray(teamTasks.status, ended))),
)

/** Logs who ended a task, a sub-task or a daily task. */
export function logChange(from: { id: string; status: number }, toStatus: number, me: Me, remark?: string): void {
  // Only adds a log row and leaves the status itself alone. The old status comes from the record
  // passed in, so that must be the one read before the update.
  db.insert(statusChanges)
    .values({
      id: newId(),
      sourceId: from.id,
      fromStatus: from.status,
      toStatus,
      remark,
      userId: me.id,
      createdTime: now(),
    })
    .run()
}
