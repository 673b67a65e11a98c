import { eq, inArray, sql, type SQL } from 'drizzle-orm'
import { minus } from '../../../contract/core/amounts'
import { db } from '../../core/database'
import { isUnfinished, type TeamTask } from './records'
import { subTasks, teamTasks } from './tables'

/**
 * The percentage of its task that a sub-task has done: of the quantity if the task has one,
 * and never more than its weight. Rounded down: rounded up, some shares together would leave none for the last of the quantity.
 */
export const shareDone = sql`cast(100 * (case when ${teamTasks.taskNum} is null then ${subTasks.weight} * min(1, ${subTasks.completedNum} / ${subTasks.taskNum})
  when ${teamTasks.unit} in ('', ${subTasks.unit}) then min(${subTasks.weight}, 100 * ${subTasks.completedNum} / ${teamTasks.taskNum}) else 0 end) + 1e-6 as integer) / 100.0`

/** The sum of some figure over all sub-tasks of each task. */
export const sharesOf = (taskIds: string[], share: SQL) =>
  new Map(
    db
      .select({ id: subTasks.teamTaskId, share: sql<number>`sum(${share})` })
      .from(subTasks)
      .innerJoin(teamTasks, eq(teamTasks.id, subTasks.teamTaskId))
      .where(inArray(subTasks.teamTaskId, taskIds))
      .groupBy(subTasks.teamTaskId)
      .all()
      .map(({ id, share }) => [id, share]),
  )

/**
 * The percentage of each task that is free for new sub-tasks. One that has ended keeps only what it has
 * done: otherwise a task could have quantity left that nobody can be given.
 */
export function remainingWeights(taskIds: string[]): (taskId: string) => number {
  const taken = sharesOf(taskIds, sql`case when ${isUnfinished} then ${subTasks.weight} else ${shareDone} end`)
  return taskId => minus(100, taken.get(taskId))
}

/**
 * The quantity of each task that is free for new sub-tasks, as far as it is counted in the task's own unit.
 * Tasks without a quantity have none.
 */
export function remainingNums(tasks: TeamTask[]): (taskId: string) => number | null {
  const num = sql`case when ${isUnfinished} then ${subTasks.taskNum} else ${subTasks.completedNum} end`
  const taken = sharesOf(
    tasks.map(({ id }) => id),
    sql`case when ${teamTasks.unit} in ('', ${subTasks.unit}) then ${num} else 0 end`,
  )
  const nums = new Map(tasks.map(({ id, taskNum }) => [id, taskNum]))
  return taskId => {
    const whole = nums.get(taskId) ?? null
    return whole === null ? null : minus(whole, taken.get(taskId))
  }
}
