/*
 * Ends work early, by stopping or deleting tasks and sub-tasks. Each operation first checks that
 * the caller may act and that the state allows it, and only then writes. Stopping keeps the rows,
 * logs the change and closes daily tasks, while deleting also drops the attached standards. Where
 * a single sub-task ends, its parent task is rolled up last, so that it reflects the new state.
 */
import { and, eq, ne } from 'drizzle-orm'
import { SubTaskStatus, TaskStatus } from '../../../contract/core/taskModel'
import type { StatusChange } from '../../../contract/tasks/endpoints'
import { db } from '../../core/database'
import { must, refuse } from '../../core/refusal'
import type { Me } from '../../core/session'
import { leadersOf } from '../directory/service'
import { dropStandards } from '../operations/service'
import { closeDailyTasks, countDailyTasks } from './dailyWork'
import { rollUpTask } from './progress'
import { canGoOn, isUnfinished, logChange, type SubTask } from './records'
import { ownSubTask } from './subTasks'
import { subTasks, taskTeams, teamTasks } from './tables'
import { ownTask } from './teamTasks'

/**
 * Does not roll up the parent task: callers that end single sub-tasks do so afterwards, while
 * stopTask sets the task's status itself.
 */
function stop(subTask: SubTask, me: Me, remark?: string): void {
  db.update(subTasks).set({ status: SubTaskStatus.STOP.value }).where(eq(subTasks.id, subTask.id)).run()
  logChange(subTask, SubTaskStatus.STOP.value, me, remark)
  closeDailyTasks(subTask.id, me)
}

/** What a team without a leader has not done yet of a task becomes free for the other teams that work on it. */
export function passOnShares(me: Me): void {
  // Nothing is passed on while the team still has a leader.
  if (leadersOf(me.orgId).length) return
  for (const subTask of db
    .select()
    .from(subTasks)
    .where(and(eq(subTasks.orgId, me.orgId), isUnfinished))
    .all()) {
    const others = db
      .select()
      .from(taskTeams)
      .where(and(eq(taskTeams.taskId, subTask.teamTaskId), ne(taskTeams.orgId, me.orgId)))
      .all()
    // Without another team that has a leader nobody could take the work over, so the sub-task
    // stays as it is.
    if (!others.some(({ orgId }) => leadersOf(orgId).length)) continue
    stop(subTask, me)
    rollUpTask(subTask.teamTaskId)
  }
}

/**
 * Stops one of the team's own tasks with its unfinished sub-tasks. Daily tasks that were reported can still be
 * confirmed.
 */
export function stopTask({ planId: id, planStatus, remark }: StatusChange, me: Me): void {
  if (planStatus !== TaskStatus.STOP.value) refuse('不支持该状态变更')
  const task = ownTask(id, me, TaskStatus.IN_PROGRESS.value, '只能终止班组创建的进行中任务')
  db.update(teamTasks).set({ status: TaskStatus.STOP.value }).where(eq(teamTasks.id, id)).run()
  logChange(task, TaskStatus.STOP.value, me, remark)
  // Sub-tasks that have already ended keep their status and get no log entry.
  db.select()
    .from(subTasks)
    .where(and(eq(subTasks.teamTaskId, id), isUnfinished))
    .all()
    .forEach(subTask => stop(subTask, me, remark))
}

export function deleteTask(id: string, me: Me): void {
  ownTask(id, me, TaskStatus.NOT_STARTED.value, '只能删除班组创建的未开始任务')
  // Standards hang on the ids of the sub-tasks, so these are read before their rows are deleted.
  for (const subTask of db.select().from(subTasks).where(eq(subTasks.teamTaskId, id)).all()) dropStandards(subTask.id)
  dropStandards(id)
  db.delete(subTasks).where(eq(subTasks.teamTaskId, id)).run()
  db.delete(taskTeams).where(eq(taskTeams.taskId, id)).run()
  db.delete(teamTasks).where(eq(teamTasks.id, id)).run()
}

function ownUnfinished(id: string, me: Me): SubTask {
  const subTask = ownSubTask(id, me)
  // An ended sub-task turns the expression into false, which is refused with this message.
  return must(canGoOn(subTask) && subTask, '该任务已结束')
}

export function stopSubTask({ planId: id, planStatus, remark }: StatusChange, me: Me): void {
  if (planStatus !== SubTaskStatus.STOP.value) refuse('不支持该状态变更')
  const subTask = ownUnfinished(id, me)
  // Its share would be given out again, and then counted twice.
  if (countDailyTasks(id).reported) refuse('该任务有待确认的日常任务，请先确认')
  stop(subTask, me, remark)
  rollUpTask(subTask.teamTaskId)
}

/** A sub-task that has daily tasks is only hidden, because they refer to it. */
export function deleteSubTask(id: string, me: Me): void {
  const subTask = ownUnfinished(id, me)
  // Any open daily task blocks the deletion. With three daily tasks and none open the row is
  // hidden and keeps its standards; with none at all, row and standards are removed.
  const { all, open } = countDailyTasks(id)
  if (open) refuse('该任务已下发，请先关闭或确认日常任务')
  if (all) {
    db.update(subTasks).set({ isDeleted: 1 }).where(eq(subTasks.id, id)).run()
  } else {
    dropStandards(id)
    db.delete(subTasks).where(eq(subTasks.id, id)).run()
  }
  rollUpTask(subTask.teamTaskId)
}
