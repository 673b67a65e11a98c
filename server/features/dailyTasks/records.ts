import { asc, inArray } from 'drizzle-orm'
import type { DailyTask as DailyTaskRecord, DailyTaskGoods, DailyTaskRow } from '../../../contract/dailyTasks/endpoints'
import { db } from '../../core/database'
import { groupBy } from '../../core/groups'
import { must } from '../../core/refusal'
import { findRow, rowsById } from '../../core/rows'
import type { Me } from '../../core/session'
import { isWithin, personText, usersById } from '../directory/service'
import { standardBySource } from '../operations/service'
import { textsOf } from '../plans/service'
import { type DailyTask, describeSubTasks, subTaskOf } from '../tasks/service'
import { dailyTaskGoods, dailyTasks, subTasks } from '../tasks/tables'

/** A daily task of the user's own team, or of a team of his district. */
export function findDailyTask(id: string, me: Me): DailyTask {
  const task = findRow(dailyTasks, id)
  return must(task && isWithin(task.orgId, me.orgId) && task, '任务不存在')
}

/** Daily tasks together with their sub-tasks. Who did it stays, also when the sub-task has gone to somebody else. */
export function describeDailyTasks(rows: DailyTask[]): DailyTaskRow[] {
  const found = rowsById(
    subTasks,
    rows.map(({ subTaskId }) => subTaskId),
  )
  const described = new Map(describeSubTasks([...found.values()]).map(subTask => [subTask.id, subTask]))
  const people = usersById(rows.flatMap(({ directorId, verifyBy }) => [directorId, verifyBy]))
  return rows.map(row => {
    const director = people.get(row.directorId)
    return {
      ...described.get(row.subTaskId)!,
      ...row,
      directorName: director ? personText(director) : '',
      verifyName: people.get(row.verifyBy ?? '')?.name ?? '',
    }
  })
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
  const [subTask] = describeSubTasks([subTaskOf(task.subTaskId)!])
  const standard = standardBySource(task.subTaskId) ?? { ...subTask!, ...noStandard }
  const texts = textsOf(standard)
  const { goodsList, timeQuota, fileList } = standard
  const { directorId, directorName, ...row } = describeDailyTasks([task])[0]!
  return {
    ...row,
    ...texts,
    dailyTaskGoodsList: goodsOf([task.id])(task.id),
    subTaskVo: { ...subTask!, directorId, directorName, ...texts, goodsList, timeQuota, fileList },
  }
}
