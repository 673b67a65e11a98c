import { asc, inArray } from 'drizzle-orm'
import type { DailyTask as DailyTaskRecord, DailyTaskGoods, DailyTaskRow } from '../../../contract/dailyTasks/endpoints'
import { db } from '../../core/database'
import { groupBy } from '../../core/groups'
import { must } from '../../core/refusal'
import { findRow, rowsById } from '../../core/rows'
import type { Me } from '../../core/session'
import { isWithin, namesOf } from '../directory/service'
import { standardBySource } from '../operations/service'
import { textsOf } from '../plans/service'
import { type DailyTask, describeSubTasks, doneBesides, givenOut } from '../tasks/service'
import { dailyTaskGoods, dailyTasks, subTasks } from '../tasks/tables'

/** A daily task of the user's own team, or of a team of his district. */
export function findDailyTask(id: string, me: Me): DailyTask {
  const task = findRow(dailyTasks, id)
  return must(task && isWithin(task.orgId, me.orgId) && task, '任务不存在')
}

/** The same for reading: who had the task keeps it, wherever he is now. */
export function readDailyTask(id: string, me: Me): DailyTask {
  const task = findRow(dailyTasks, id)
  return task && [task.directorId, ...task.memberIds].includes(me.id) ? task : findDailyTask(id, me)
}

/** The sub-tasks behind some daily tasks, one for each, as they were given out on those days. */
function workBehind(rows: DailyTask[]) {
  const found = rowsById(
    subTasks,
    rows.map(({ subTaskId }) => subTaskId),
  )
  return describeSubTasks(rows.map(row => ({ ...found.get(row.subTaskId)!, ...givenOut(row) })))
}

/** Daily tasks together with their sub-tasks. */
export function describeDailyTasks(rows: DailyTask[]): DailyTaskRow[] {
  const work = workBehind(rows)
  const nameOf = namesOf(rows.map(({ verifyBy }) => verifyBy))
  return rows.map((row, index) => ({ ...work[index]!, ...row, verifyName: nameOf(row.verifyBy) }))
}

export function goodsOf(taskIds: string[]): (taskId: string) => DailyTaskGoods[] {
  const rows = db
    .select()
    .from(dailyTaskGoods)
    .where(inArray(dailyTaskGoods.dailyTaskId, taskIds))
    .orderBy(asc(dailyTaskGoods.place))
    .all()
  const byTask = groupBy(rows, ({ dailyTaskId }) => dailyTaskId)
  return taskId => byTask.get(taskId) ?? []
}

const noStandard = { goodsList: [], timeQuota: 0, fileList: [] }

/** One daily task with the goods used, and with the standard that its sub-task follows. */
export function describeDailyTask(task: DailyTask): DailyTaskRecord {
  const [subTask] = workBehind([task])
  const standard = standardBySource(task.subTaskId) ?? { ...subTask!, ...noStandard }
  const texts = textsOf(standard)
  const { goodsList, timeQuota, fileList } = standard
  return {
    ...describeDailyTasks([task])[0]!,
    ...texts,
    dailyTaskGoodsList: goodsOf([task.id])(task.id),
    subTaskVo: { ...subTask!, completedNum: doneBesides(task), ...texts, goodsList, timeQuota, fileList },
  }
}
