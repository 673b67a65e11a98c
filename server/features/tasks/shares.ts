import { inArray } from 'drizzle-orm'
import { progressOf } from '../../../contract/tasks/progress'
import { db } from '../../core/database'
import { groupBy } from '../../core/groups'
import { canGoOn, type TeamTask } from './records'
import { subTasks } from './tables'

/** How far each of these tasks is, and how much of it is free for new sub-tasks. */
export function progressOfTasks(tasks: TeamTask[]): (task: TeamTask) => ReturnType<typeof progressOf> {
  const { teamTaskId, taskNum, completedNum, unit, weight, status, isDeleted } = subTasks
  const rows = db
    .select({ teamTaskId, taskNum, completedNum, unit, weight, status, isDeleted })
    .from(subTasks)
    .where(
      inArray(
        teamTaskId,
        tasks.map(({ id }) => id),
      ),
    )
    .all()
  const parts = groupBy(rows, row => row.teamTaskId)
  return task =>
    progressOf(
      task,
      (parts.get(task.id) ?? []).map(row => ({ ...row, isOver: !canGoOn(row) })),
    )
}
