import { and, desc, eq, exists, gte, inArray, isNotNull, lte, max, sql, type SQL } from 'drizzle-orm'
import type { SubTask as SubTaskRecord } from '../../../contract/tasks/endpoints'
import { hundredths, minus, sum } from '../../../contract/core/amounts'
import { DailyTaskStatus, SubTaskStatus, TaskStatus } from '../../../contract/core/taskModel'
import { db } from '../../core/database'
import { now, today } from '../../core/dates'
import { newId } from '../../core/ids'
import { must } from '../../core/refusal'
import { findRow, rowsById } from '../../core/rows'
import type { Me } from '../../core/session'
import { dailyTasks, statusChanges, subTasks, teamTasks } from './tables'
import { isWithin, orgNames, personText, teamsOf, usersById } from '../directory/service'
import { operations } from '../operations/tables'
import { recordProgress, scheduleOf } from '../plans/service'
import { planItems, plans } from '../plans/tables'

export { closeDailyTask, issueDailyTasks, openStates, type DailyTask } from './dailyWork'
export { passOnShares } from './ending'

export type TeamTask = typeof teamTasks.$inferSelect
export type SubTask = typeof subTasks.$inferSelect

export const taskOf = (id: string): TeamTask | undefined => findRow(teamTasks, id)
export const subTaskOf = (id: string): SubTask | undefined => findRow(subTasks, id)

/** The teams of a unit, by default the user's own, that he may see. */
export function teamsFor(me: Me, orgId = me.orgId): string[] {
  const own = teamsOf(me.orgId).map(({ id }) => id)
  return orgId === me.orgId
    ? own
    : teamsOf(orgId)
        .map(({ id }) => id)
        .filter(id => own.includes(id))
}

/** A sub-task of the user's own team, or of a team of his district. */
export function findSubTask(id: string, me: Me): SubTask {
  const subTask = subTaskOf(id)
  return must(subTask && isWithin(subTask.orgId, me.orgId) && subTask, '任务不存在')
}

const { NOT_STARTED, IN_PROGRESS, COMPLETED } = SubTaskStatus
const unfinished: number[] = [NOT_STARTED.value, IN_PROGRESS.value]
export const isUnfinished = and(eq(subTasks.isDeleted, 0), inArray(subTasks.status, unfinished))
export const canGoOn = ({ isDeleted, status }: SubTask) => !isDeleted && unfinished.includes(status)

/** Stopped, or done: nothing more is given out of it. */
const ended: number[] = [TaskStatus.COMPLETED.value, TaskStatus.STOP.value]
export const isEnded = ({ status }: TeamTask) => ended.includes(status)
export const ofEndedTask = exists(
  db
    .select({ id: teamTasks.id })
    .from(teamTasks)
    .where(and(eq(teamTasks.id, subTasks.teamTaskId), inArray(teamTasks.status, ended))),
)

/** A sub-task of the user's own team, to change it. */
export function ownSubTask(id: string, me: Me): SubTask {
  const subTask = subTaskOf(id)
  return must(subTask?.orgId === me.orgId && !subTask.isDeleted && subTask, '任务不存在')
}

/**
 * The percentage of its task that a sub-task has done: of the quantity if the task has one,
 * and never more than its weight. Rounded down: rounded up, some shares together would leave none for the last of the quantity.
 */
const shareDone = sql`cast(100 * (case when ${teamTasks.taskNum} is null then ${subTasks.weight} * min(1, ${subTasks.completedNum} / ${subTasks.taskNum})
  when ${teamTasks.unit} in ('', ${subTasks.unit}) then min(${subTasks.weight}, 100 * ${subTasks.completedNum} / ${teamTasks.taskNum}) else 0 end) + 1e-6 as integer) / 100.0`

const sharesOf = (taskIds: string[], share: SQL) =>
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

/** Code and names of the plan and item behind some tasks. */
export function planFieldsOf(tasks: TeamTask[]) {
  const plansOfTasks = rowsById(
    plans,
    tasks.map(({ planId }) => planId),
  )
  const items = rowsById(
    planItems,
    tasks.map(({ planListId }) => planListId),
  )
  return ({ planId, planListId }: TeamTask) => {
    const plan = plansOfTasks.get(planId ?? '')
    const item = items.get(planListId ?? '')
    return {
      planId: planId ?? '',
      planCode: plan?.planCode ?? '',
      planLabel: plan?.planName ?? '',
      planListId: planListId ?? '',
      planListLabel: item?.operationLabel ?? '',
    }
  }
}

/** Sub-tasks with everything that pages show of them and of the task that they belong to. */
export function describeSubTasks(rows: SubTask[]): SubTaskRecord[] {
  const tasks = rowsById(
    teamTasks,
    rows.map(({ teamTaskId }) => teamTaskId),
  )
  const planFields = planFieldsOf([...tasks.values()])
  const remaining = remainingWeights([...tasks.keys()])
  const people = usersById(rows.flatMap(({ directorId, memberIds }) => [directorId, ...memberIds]))
  const units = orgNames()
  const operationsById = rowsById(
    operations,
    rows.map(({ operationId }) => operationId),
  )

  return rows.map(row => {
    const task = tasks.get(row.teamTaskId)!
    const director = people.get(row.directorId)
    const members = row.memberIds.flatMap(id => people.get(id) ?? [])
    const operation = operationsById.get(row.operationId ?? '')
    return {
      ...row,
      ...planFields(task),
      directorName: director ? personText(director) : '',
      memberList: members.map(({ id, name, jobNumber }) => ({ membersId: id, membersName: name, id, name, jobNumber })),
      subTaskMembers: members.map(({ name }) => name).join(','),
      surplusWeight: minus(remaining(task.id), canGoOn(row) ? -row.weight : 0),
      teamTaskLabel: task.taskName,
      taskSource: task.type,
      orgName: units.get(row.orgId) ?? '',
      operationId: row.operationId ?? '',
      operation: operation
        ? {
            id: operation.id,
            operationId: operation.id,
            operationCode: operation.operationCode,
            label: operation.label,
          }
        : {},
    }
  })
}

/** Logs who ended a task, a sub-task or a daily task. */
export function logChange(from: { id: string; status: number }, toStatus: number, me: Me, remark?: string): void {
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
 * Updates the progress of a task and of its plan item. A task with a quantity adds up what was done in
 * its own unit; one without takes the weighted progress of its sub-tasks. The item gets no more than was
 * allocated: the rest is for other teams.
 */
export function rollUpTask(taskId: string): void {
  const task = taskOf(taskId)!
  const completedNum = db
    .select({ num: sql<number>`round(coalesce(sum(${subTasks.completedNum}), 0), 2)` })
    .from(subTasks)
    .where(and(eq(subTasks.teamTaskId, taskId), task.unit ? eq(subTasks.unit, task.unit) : undefined))
    .get()!.num
  const schedule =
    task.taskNum === null
      ? Math.min(100, sum([sharesOf([taskId], shareDone).get(taskId)]))
      : scheduleOf([{ weight: 100, completedNum, taskNum: task.taskNum }])
  const isDone =
    task.status === TaskStatus.IN_PROGRESS.value &&
    (task.taskNum === null ? schedule >= 100 : hundredths(completedNum) >= hundredths(task.taskNum))
  db.update(teamTasks)
    .set({ completedNum, schedule, ...(isDone && { status: TaskStatus.COMPLETED.value, finishTime: now() }) })
    .where(eq(teamTasks.id, taskId))
    .run()

  if (!task.planListId) return
  recordProgress(
    task.planListId,
    db
      .select({ num: sql<number>`round(sum(min(${teamTasks.completedNum}, ${teamTasks.taskNum})), 2)` })
      .from(teamTasks)
      .where(eq(teamTasks.planListId, task.planListId))
      .get()!.num,
    lastDayOf,
  )
}

/** Work of the last evening is often confirmed on the morning after: what counts is the day of the work. */
const lastDayOf = (planId: string) =>
  db
    .select({ day: max(dailyTasks.dailyTime) })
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

/**
 * The sub-tasks of a plan that these people direct or help with on a day. While a daily task waits for
 * confirmation, its status stands for that of the sub-task.
 */
export function workOfPeople(userIds: string[], planId: string, day: string) {
  const reported = db
    .select({ id: dailyTasks.subTaskId })
    .from(dailyTasks)
    .where(and(eq(dailyTasks.subTaskId, subTasks.id), eq(dailyTasks.status, DailyTaskStatus.WAIT_CONFIRM.value)))
  return db
    .select({ subTask: subTasks, isReported: exists(reported) })
    .from(subTasks)
    .innerJoin(teamTasks, eq(teamTasks.id, subTasks.teamTaskId))
    .where(
      and(
        eq(teamTasks.planId, planId),
        eq(subTasks.isDeleted, 0),
        lte(subTasks.beginTime, day),
        gte(subTasks.endTime, day),
      ),
    )
    .orderBy(desc(subTasks.createdTime), desc(subTasks.id))
    .all()
    .filter(({ subTask }) => [subTask.directorId, ...subTask.memberIds].some(id => userIds.includes(id)))
    .map(({ subTask: { taskName, unit, taskNum, completedNum, status }, isReported }) => ({
      taskName,
      unit,
      taskNum,
      completedNum,
      status: isReported ? DailyTaskStatus.WAIT_CONFIRM.value : status,
    }))
}
