import { inArray } from 'drizzle-orm'
import { hundredths } from '../../../contract/core/amounts'
import { progressOf } from '../../../contract/tasks/progress'
import { db } from '../../core/database'
import { groupBy } from '../../core/groups'
import { canGoOn, type TeamTask } from './records'
import { subTasks } from './tables'

/**
 * How far each of these tasks is, and how much of it is free for new sub-tasks of a team, by default of the responsible
 * one.
 */
export function progressOfTasks(tasks: TeamTask[]): (task: TeamTask, teamId?: string) => ReturnType<typeof progressOf> {
  const { teamTaskId, orgId, taskNum, completedNum, unit, weight, status, isDeleted } = subTasks
  const rows = db
    .select({ teamTaskId, orgId, taskNum, completedNum, unit, weight, status, isDeleted })
    .from(subTasks)
    .where(
      inArray(
        teamTaskId,
        tasks.map(({ id }) => id),
      ),
    )
    .all()
  const parts = groupBy(rows, row => row.teamTaskId)
  return (task, teamId = task.orgId) =>
    progressOf(
      task,
      (parts.get(task.id) ?? []).map(row => ({ ...row, isOver: !canGoOn(row), isOthers: row.orgId !== teamId })),
    )
}

/** Whether more is given out than there is. What was too much before can still be corrected, step by step. */
export const isTooMuch = (left: number | null, before: number | null) =>
  hundredths(left) < Math.min(0, hundredths(before))
