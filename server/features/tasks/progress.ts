import { and, eq, isNotNull, max, ne, not, or, sql } from 'drizzle-orm'
import { hundredths, sum } from '../../../contract/core/amounts'
import { DailyTaskStatus, SubTaskStatus, TaskStatus } from '../../../contract/core/taskModel'
import { weightKept } from '../../../contract/tasks/progress'
import { db } from '../../core/database'
import { now, today } from '../../core/dates'
import { recordProgress } from '../plans/service'
import { finishedDay } from '../workDays/service'
import { isUnfinished, subTaskOf, taskOf, type SubTask, type TeamTask } from './records'
import { progressOfTasks } from './shares'
import { dailyTasks, subTasks, teamTasks } from './tables'

const { IN_PROGRESS, COMPLETED } = SubTaskStatus

/** The first daily task of a sub-task starts it and its task. */
export function start(subTask: SubTask): void {
  db.update(subTasks).set({ status: IN_PROGRESS.value }).where(eq(subTasks.id, subTask.id)).run()
  db.update(teamTasks)
    .set({ status: TaskStatus.IN_PROGRESS.value })
    .where(and(eq(teamTasks.id, subTask.teamTaskId), eq(teamTasks.status, TaskStatus.NOT_STARTED.value)))
    .run()
}

/** Updates a sub-task from its confirmed daily tasks, then its task, the plan item and the plan. */
export function rollUp(subTaskId: string): void {
  const subTask = subTaskOf(subTaskId)!
  const completedNum = db
    .select({ num: sql<number>`round(coalesce(sum(${dailyTasks.verifyCompletedNum}), 0), 2)` })
    .from(dailyTasks)
    .where(and(eq(dailyTasks.subTaskId, subTaskId), eq(dailyTasks.status, DailyTaskStatus.CONFIRM.value)))
    .get()!.num
  const isDone = subTask.status === IN_PROGRESS.value && hundredths(completedNum) >= hundredths(subTask.taskNum)
  db.update(subTasks)
    .set({ completedNum, ...(isDone && { status: COMPLETED.value }) })
    .where(eq(subTasks.id, subTaskId))
    .run()
  rollUpTask(subTask.teamTaskId)
}

/**
 * Updates the progress of a task and of its plan item, which gets no more than was allocated: the rest is for other
 * teams.
 */
export function rollUpTask(taskId: string): void {
  const task = taskOf(taskId)!
  const { completedNum, schedule, isDone, surplusNum } = progressOfTasks([task])(task)
  db.update(teamTasks)
    .set({
      completedNum,
      schedule,
      ...(isDone &&
        task.status === TaskStatus.IN_PROGRESS.value && { status: TaskStatus.COMPLETED.value, finishTime: now() }),
    })
    .where(eq(teamTasks.id, taskId))
    .run()
  if (surplusNum !== null) freeWeights(task)

  if (!task.planListId) return
  recordProgress(
    task.planListId,
    db
      .select({ num: sql<number>`round(sum(min(${teamTasks.completedNum}, ${teamTasks.taskNum})), 2)` })
      .from(teamTasks)
      .where(eq(teamTasks.planListId, task.planListId))
      .get()!.num,
    { doneOf, lastDay: lastDayOf },
  )
}

/** How much of each item of a plan counts as done: where its work has different units, the shares decide. */
function doneOf(planId: string): (itemId: string) => number {
  const tasks = db.select().from(teamTasks).where(eq(teamTasks.planId, planId)).all()
  const progress = progressOfTasks(tasks)
  return itemId => sum(tasks.filter(({ planListId }) => planListId === itemId).map(task => progress(task).doneNum))
}

/**
 * Where work adds up, what has ended leaves the weight that it had beyond its part of the quantity. So does what other
 * teams have in work, before one of them gives out more: from a part in another unit on, all weights count.
 */
export function freeWeights({ id, taskNum }: TeamTask, teamId?: string): void {
  for (const subTask of db
    .select()
    .from(subTasks)
    .where(and(eq(subTasks.teamTaskId, id), or(not(isUnfinished!), teamId ? ne(subTasks.orgId, teamId) : undefined)))
    .all()) {
    const weight = weightKept(taskNum!, subTask)
    if (weight < subTask.weight) db.update(subTasks).set({ weight }).where(eq(subTasks.id, subTask.id)).run()
  }
}

const lastDayOf = (planId: string) =>
  db
    .select({ day: max(finishedDay(dailyTasks.reportTime, dailyTasks.dailyTime)) })
    .from(dailyTasks)
    .innerJoin(subTasks, eq(subTasks.id, dailyTasks.subTaskId))
    .innerJoin(teamTasks, eq(teamTasks.id, subTasks.teamTaskId))
    .where(
      and(
        eq(teamTasks.planId, planId),
        isNotNull(teamTasks.planListId),
        eq(dailyTasks.status, DailyTaskStatus.CONFIRM.value),
      ),
    )
    .get()?.day ?? today()
