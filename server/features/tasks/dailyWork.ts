import { and, asc, desc, eq, gt, inArray, sql } from 'drizzle-orm'
import { minus, sum } from '../../../contract/core/amounts'
import { DailyTaskStatus, SubTaskStatus } from '../../../contract/core/taskModel'
import { db } from '../../core/database'
import { now, today } from '../../core/dates'
import { newId } from '../../core/ids'
import { must, refuse } from '../../core/refusal'
import type { Me } from '../../core/session'
import { findUser } from '../directory/service'
import { hasWorkedSince } from '../scheduling/service'
import { dutiesOf, givenDay, isReporting, shiftDay } from '../workDays/service'
import { announce, announceEnd, peopleOf } from './news'
import { start } from './progress'
import { canGoOn, isEnded, logChange, subTaskOf, taskOf, type SubTask } from './records'
import { staffOf, withoutLeavers } from './staff'
import { dailyTasks } from './tables'
import { openStates, workInHand } from './workInHand'

export type DailyTask = typeof dailyTasks.$inferSelect

const { IN_PROGRESS, WAIT_CONFIRM, CONFIRM, CLOSED } = DailyTaskStatus

const isReported = eq(dailyTasks.status, WAIT_CONFIRM.value)

/**
 * How many daily tasks came of a sub-task, how many of them are not finished or wait for confirmation, and what those
 * report.
 */
export const countDailyTasks = (subTaskId: string) =>
  db
    .select({
      all: sql<number>`count(*)`,
      open: sql<number>`count(case when ${inArray(dailyTasks.status, openStates)} then 1 end)`,
      reported: sql<number>`count(case when ${isReported} then 1 end)`,
      reportedNum: sql<number>`round(coalesce(sum(case when ${isReported} then ${dailyTasks.completedNum} end), 0), 2)`,
    })
    .from(dailyTasks)
    .where(eq(dailyTasks.subTaskId, subTaskId))
    .get()!

/**
 * What was done of a sub-task besides this daily task. Reports that wait to be confirmed count, too: the next shift cannot
 * do the same once more.
 */
export function doneBesides({ subTaskId, status, completedNum }: DailyTask): number {
  const own = status === WAIT_CONFIRM.value ? (completedNum ?? 0) : 0
  return minus(sum([subTaskOf(subTaskId)!.completedNum, countDailyTasks(subTaskId).reportedNum]), own)
}

type Given = Pick<
  SubTask,
  'taskName' | 'beginTime' | 'endTime' | 'directorId' | 'memberIds' | 'taskNum' | 'unit' | 'weight'
>

/** What a daily task takes over from its sub-task, and then keeps. */
export const givenOut = ({ taskName, beginTime, endTime, directorId, memberIds, taskNum, unit, weight }: Given) => ({
  ...{ taskName, beginTime, endTime, directorId, memberIds, taskNum, unit, weight },
})

/** A sub-task of the own team that is not in work, and not over. */
function toIssue(id: string, me: Me): SubTask {
  const found = subTaskOf(id)
  const subTask = must(found?.orgId === me.orgId && !found.isDeleted && found, '任务不存在')
  if (!canGoOn(subTask) || isEnded(taskOf(subTask.teamTaskId)!)) refuse(`“${subTask.taskName}”已结束，不能下发`)
  return subTask
}

/** Hands sub-tasks to their directors as a day's work, all or none. */
export function issueDailyTasks(subTaskIds: string[], me: Me): void {
  const rows = withoutLeavers([...new Set(subTaskIds)].map(id => toIssue(id, me)))
  const isStaff = staffOf(rows)
  const { nextOf } = workInHand(rows)
  for (const row of rows) if (!nextOf(row).isFree) refuse(`“${row.taskName}”已下发，请勿重复下发`)
  const left = rows.filter(row => !isStaff(row, row.directorId)).map(({ taskName }) => `“${taskName}”`)
  if (left.length) refuse(`${left.join('、')}的负责人员已离开本班组，请先修改`)

  for (const subTask of rows) {
    giveOut(subTask, nextOf(subTask).day, me)
    start(subTask)
  }
}

function giveOut(subTask: SubTask, dailyTime: string, me: Me): void {
  const issued = db
    .insert(dailyTasks)
    .values({
      id: newId(),
      subTaskId: subTask.id,
      orgId: subTask.orgId,
      type: subTask.type,
      status: IN_PROGRESS.value,
      dailyTime,
      ...givenOut(subTask),
      assignId: me.id,
      createdTime: now(),
    })
    .returning()
    .get()
  announce(issued, me)
}

const inWork = (subTaskId: string) => and(eq(dailyTasks.subTaskId, subTaskId), eq(dailyTasks.status, IN_PROGRESS.value))

const findInWork = (subTaskId: string): DailyTask[] =>
  db.select().from(dailyTasks).where(inWork(subTaskId)).orderBy(asc(dailyTasks.dailyTime), asc(dailyTasks.id)).all()

const change = ({ id }: DailyTask, values: Partial<DailyTask>) =>
  db.update(dailyTasks).set(values).where(eq(dailyTasks.id, id)).run()

const dutyOf = ({ directorId, dailyTime }: DailyTask) => dutiesOf([directorId], dailyTime)(directorId, dailyTime)

/**
 * Whether the day that a task counts for is over: what is open then stays the work of those who had it. Work of a day off
 * still waits for the next shift.
 */
const isOver = (task: DailyTask) => task.dailyTime < shiftDay(task.directorId) && !dutyOf(task).isOff

/** The day of a task whose work was changed. What has begun stays with its day, unless it is put off. */
const dayAfterChange = (task: DailyTask, subTask: SubTask) =>
  task.dailyTime <= today() &&
  subTask.beginTime <= today() &&
  subTask.directorId === task.directorId &&
  !dutyOf(task).isOff
    ? task.dailyTime
    : givenDay(subTask)

/**
 * What is in work follows its sub-task. Reports and what was closed stay as they are, and so do the people of a shift that
 * is over, or whose next one has been given out: whoever joins them, or takes over, has the work from his first day on.
 */
export function followChanges(before: SubTask, me: Me): void {
  const subTask = subTaskOf(before.id)!
  const tasks = findInWork(before.id)
  const isStaff = staffOf(tasks)
  const isHandedOver = (task: DailyTask) => subTask.directorId !== task.directorId
  /** Whoever comes off his shift still reports it, although the next one is somebody else's. */
  const isToReport = (task: DailyTask) => isStaff(task, task.directorId) && isReporting(task)
  const past = tasks.filter(task => isOver(task) || task !== tasks.at(-1) || (isHandedOver(task) && isToReport(task)))
  const current = tasks.filter(task => !past.includes(task))
  const tellOthers = (task: DailyTask) =>
    announceEnd(
      task,
      me,
      isHandedOver(task) ? `交给${findUser(subTask.directorId)!.name}` : '重新安排',
      peopleOf(subTask),
    )

  for (const task of past) {
    if (isHandedOver(task) && !isToReport(task)) {
      close(task, me)
      tellOthers(task)
    } else change(task, { ...givenOut(subTask), directorId: task.directorId, memberIds: task.memberIds })
  }
  for (const task of current) {
    const given = { ...givenOut(subTask), dailyTime: dayAfterChange(task, subTask) }
    change(task, given)
    announce(given, me, isHandedOver(task) ? [] : peopleOf(task))
    tellOthers(task)
  }
  const isNew = (id: string) => !peopleOf(before).includes(id)
  if (past.length && !current.length && (subTask.directorId !== before.directorId || subTask.memberIds.some(isNew)))
    giveOut(subTask, givenDay(subTask), me)
}

/** Closes what is in work of a sub-task; what was reported still waits for its confirmation. */
export function closeDailyTasks(subTaskId: string, me: Me): void {
  findInWork(subTaskId).forEach(task => closeDailyTask(task, me))
}

/** Once all of a sub-task is done, nobody can report more of it. */
export function closeWhatIsDone(subTaskId: string, me: Me): void {
  if (subTaskOf(subTaskId)!.status !== SubTaskStatus.COMPLETED.value) return
  const open = findInWork(subTaskId)
  const hadWork = open.length ? shiftsWithWork(subTaskId) : () => false
  for (const task of open) closeDailyTask(task, me, hadWork(task))
}

/** Whose shift began after the one that finished a sub-task had nothing left to do, however late that was reported. */
function shiftsWithWork(subTaskId: string): (task: DailyTask) => boolean {
  const { dailyTime, reportTime, status, verifyCompletedNum } = dailyTasks
  const last = db
    .select()
    .from(dailyTasks)
    .where(and(eq(dailyTasks.subTaskId, subTaskId), eq(status, CONFIRM.value), gt(verifyCompletedNum, 0)))
    .orderBy(desc(dailyTime), desc(reportTime))
    .get()!
  const finished = dutyOf(last).begin
  return task => {
    const { begin, isOff } = dutyOf(task)
    return !isOff && begin <= finished
  }
}

export function closeDailyTask(task: DailyTask, me: Me, hadWork?: boolean): void {
  if (task.status !== IN_PROGRESS.value) refuse('只能关闭进行中的任务')
  close(task, me, hadWork)
  announceEnd(task, me, '关闭')
}

function close(
  task: DailyTask,
  me: Me,
  hadWork = isOver(task) && hasWorkedSince(task.directorId, task.createdTime),
): void {
  change(task, { status: CLOSED.value, isLeftOpen: Number(hadWork) })
  logChange(task, CLOSED.value, me)
}
