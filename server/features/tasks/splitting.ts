/*
 * Splits a team task into sub-tasks, saving a leader's rows in one go. The task comes from the
 * first row, and each row then updates a stored sub-task or inserts a new one with the same
 * checked values. The task's free weight and quantity are read before and after the writes, so the
 * rows are judged together and not one by one. The final refusals come after the writes, so the
 * code relies on a refusal undoing what the request has written, as the tests expect.
 */
import { eq } from 'drizzle-orm'
import { hundredths, isQuantity, sum } from '../../../contract/core/amounts'
import { SubTaskStatus, TaskStatus } from '../../../contract/core/taskModel'
import type { SplitRow } from '../../../contract/tasks/endpoints'
import { tooMuchWeight, tooMuchWork } from '../../../contract/tasks/progress'
import { ProcessType } from '../../../contract/tasks/types'
import { db } from '../../core/database'
import { now } from '../../core/dates'
import { filled, period, QUANTITY } from '../../core/forms'
import { newId } from '../../core/ids'
import { must, refuse } from '../../core/refusal'
import type { Me } from '../../core/session'
import { usersById } from '../directory/service'
import { inheritStandards, operationTreeOf } from '../operations/service'
import { textsOf } from '../plans/service'
import { closeDailyTasks, countDailyTasks, followChanges } from './dailyWork'
import { editedSubTask, type SubTaskForm } from './forms'
import { freeWeights, rollUp, rollUpTask } from './progress'
import { canGoOn, isEnded, subTaskOf, type TeamTask } from './records'
import { isTooMuch, progressOfTasks } from './shares'
import { withoutLeavers } from './staff'
import { ownSubTask } from './subTasks'
import { subTasks } from './tables'
import { findTask } from './teamTasks'

/**
 * Saves sub-tasks: a row with an id changes one, the others are new. All belong to the task of the
 * first row, because rows may have been copied from other tasks. Returns their ids.
 */
export function saveSubTasks(rows: SplitRow[], me: Me): string[] {
  const first = must(rows[0], '请添加任务')
  const taskId = first.id ? ownSubTask(first.id, me).teamTaskId : must(first.teamTaskId, '任务不存在')
  const task = findTask(taskId, me)
  if (isEnded(task)) refuse(task.status === TaskStatus.STOP.value ? '该任务已终止' : '该任务已完成')
  // Has to be read before anything is written. Comparing with it lets a task that is already
  // overdrawn be corrected: from -3.7 free to -1.7 passes, from -1.7 to -2.7 does not.
  const before = progressOfTasks([task])(task, me.orgId)
  // Makes room among weights that were given out before, as in the joint task of the tests, where
  // 100 becomes 25 so that 75 fits. Rows that take no more weight than they had leave the others
  // alone.
  if (before.surplusNum !== null && takesMore(rows)) freeWeights(task, me.orgId)
  const ids = rows.map((row, index) => saveRow(row, `任务${index + 1}`, task, me))
  // Work in another unit changes how the whole task is counted.
  rollUpTask(taskId)
  const after = progressOfTasks([task])(task, me.orgId)
  // The rows are already deducted here, so the message adds them back to show what was free: -0.01
  // left after two rows of 0.01 reads as 0.01.
  if (isTooMuch(after.weight, before.weight))
    refuse(tooMuchWeight(sum([after.weight, ...rows.map(({ weight }) => weight)])))
  if (isTooMuch(after.surplusNum, before.surplusNum))
    refuse(tooMuchWork(sum([after.surplusNum, ...rows.map(({ taskNum }) => taskNum)]), task.unit))
  return ids
}

/** Whether more of the task is given out than before. */
const takesMore = (rows: SplitRow[]) =>
  rows.some(({ id, weight }) => hundredths(weight) > hundredths(id ? subTaskOf(id)?.weight : 0))

function saveRow(row: SplitRow, name: string, task: TeamTask, me: Me): string {
  if (row.id) {
    // Checked again for each row, since only the first one's owner is known by now.
    const subTask = ownSubTask(row.id, me)
    const values = written(editedSubTask(row, withoutLeavers([subTask])[0]!), name, me)
    // A stored sub-task of another task is refused too: only new rows can join the task of the
    // first.
    if (subTask.teamTaskId !== task.id || !canGoOn(subTask)) refuse(`${name}已结束，不能修改`)
    // What waits for confirmation counts as done, or it could no longer be confirmed.
    const done = sum([subTask.completedNum, countDailyTasks(subTask.id).reportedNum])
    if (done && values.unit !== subTask.unit) refuse(`${name}已有完成数量，不能修改计量单位`)
    if (hundredths(values.taskNum) < hundredths(done)) refuse(`${name}数量不能小于已完成数量${done}`)
    db.update(subTasks).set(values).where(eq(subTasks.id, subTask.id)).run()
    followChanges(subTask.id, me)
    // This can change the status, which is why the next line reads the sub-task again. Lowering 4
    // to 3 when 3 are done completes it, and a daily task still open is closed.
    if (subTask.status === SubTaskStatus.IN_PROGRESS.value) rollUp(subTask.id)
    if (subTaskOf(subTask.id)!.status === SubTaskStatus.COMPLETED.value) closeDailyTasks(subTask.id, me)
    return subTask.id
  }

  const values = written(row, name, me)
  const isCustom = row.type === ProcessType.CUSTOM.value
  // The operation may be named by the task's own record of it or by its id in the library; the
  // library's id is what gets stored.
  const operation = isCustom
    ? undefined
    : must(
        operationTreeOf(task.id).find(
          ({ id, operationId }) => row.operationId === id || row.operationId === operationId,
        ),
        '请先选择工序',
      )
  const id = newId()
  db.insert(subTasks)
    .values({
      id,
      teamTaskId: task.id,
      orgId: me.orgId,
      type: isCustom ? ProcessType.CUSTOM.value : ProcessType.STANDARD.value,
      operationId: operation?.operationId,
      ...values,
      createdTime: now(),
      ...(isCustom && textsOf(row)),
    })
    .run()
  if (operation) inheritStandards(id, task.id, operation.operationId)
  return id
}

/** What a leader fills in, the same for new and changed ones. */
function written(row: SubTaskForm, name: string, me: Me) {
  // Drops duplicates and the director, so nobody is counted twice on a sub-task.
  const memberIds = [...new Set(row.memberList.map(({ membersId }) => membersId))].filter(id => id !== row.directorId)
  const people = usersById([row.directorId, ...memberIds])
  for (const id of [row.directorId, ...memberIds]) {
    const person = people.get(id)
    if (!person) return refuse(`${name}请选择本班组的人员`)
    if (person.orgId !== me.orgId) refuse(`${name}的${person.name}不在本班组，请重新选择人员`)
    if (person.isDisabled) refuse(`${name}的${person.name}已注销，请重新选择人员`)
  }
  if (!isQuantity(row.taskNum)) refuse(`${name}${QUANTITY}`)
  // Compared in whole hundredths, without rounding errors: 0.01 is 1, 100 is 10000, and 100.01 is
  // refused as 10001.
  if (hundredths(row.weight) < 1 || hundredths(row.weight) > 10_000) refuse(`${name}任务占比必须为0.01~100`)
  return {
    taskName: filled(row.taskName, `${name}请输入任务内容`),
    ...period(row, `${name}开始时间不能大于结束时间`),
    directorId: row.directorId,
    memberIds,
    taskNum: Number(row.taskNum),
    unit: filled(row.unit, `${name}请选择计量单位`),
    weight: Number(row.weight),
  }
}
