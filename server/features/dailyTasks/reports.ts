import { and, eq, ne } from 'drizzle-orm'
import type { Confirmation, Report } from '../../../contract/dailyTasks/endpoints'
import { hundredths } from '../../../contract/core/amounts'
import { DailyTaskStatus } from '../../../contract/core/taskModel'
import { tooMuchDone } from '../../../contract/tasks/progress'
import { db } from '../../core/database'
import { now } from '../../core/dates'
import { mustStillBe } from '../../core/edited'
import { refuse } from '../../core/refusal'
import type { Me } from '../../core/session'
import { lockStock, takeStock } from '../stock/service'
import { closeWhatIsDone, type DailyTask, doneBesides, rollUp, subTaskOf } from '../tasks/service'
import { dailyTasks } from '../tasks/tables'
import { carriedDay, reportedDay } from '../workDays/service'
import { confirmGoods, reportGoods } from './goods'

/** Checks the quantity and hours of one day. 0 is allowed, more than is left of the sub-task is not. */
function figures(task: DailyTask, { completedNum, completedHours }: Report) {
  const subTask = { ...subTaskOf(task.subTaskId)!, completedNum: doneBesides(task) }
  if (hundredths(completedNum) < 0) refuse('完成数量不能小于0')
  const fault = tooMuchDone(completedNum, subTask)
  if (fault) refuse(fault)
  if (hundredths(completedHours) < 0) refuse('实际工时不能小于0')
  return [Number(completedNum), Number(completedHours)] as const
}

/**
 * At the end of a shift the work of the next one may be in the same list. Whichever of the two is reported, the other
 * one is still to be done.
 */
function changePlaces({ id, subTaskId, directorId, dailyTime }: DailyTask, day: string): void {
  const others = db
    .select()
    .from(dailyTasks)
    .where(
      and(
        eq(dailyTasks.subTaskId, subTaskId),
        eq(dailyTasks.directorId, directorId),
        ne(dailyTasks.id, id),
        eq(dailyTasks.status, DailyTaskStatus.IN_PROGRESS.value),
      ),
    )
    .all()
    .filter(other => carriedDay(directorId, other.dailyTime) === day)
  for (const other of others) db.update(dailyTasks).set({ dailyTime }).where(eq(dailyTasks.id, other.id)).run()
}

/** The director reports his work. The goods that he used are locked until his leader confirms them. */
export function submitReport(task: DailyTask, sent: Report, me: Me): void {
  if (task.directorId !== me.id) refuse('只有任务负责人可以提交')
  if (task.status !== DailyTaskStatus.IN_PROGRESS.value) refuse('该任务已提交或已关闭')
  const { taskNum, unit } = task
  mustStillBe(sent.given, { taskNum, unit }, { 派发数量: ['taskNum', 'unit'] })
  const [completedNum, completedHours] = figures(task, sent)
  const goods = sent.goodsList.map(({ goodsId, num }) => ({ goodsId, num: Number(num) }))
  reportGoods(task.id, goods)
  lockStock(
    task.id,
    goods.map(({ goodsId, num }) => ({ stockGoodsId: goodsId, num })),
    task.orgId,
  )
  const dailyTime = reportedDay(task)
  if (dailyTime !== task.dailyTime) changePlaces(task, dailyTime)
  db.update(dailyTasks)
    .set({
      completedNum,
      completedHours,
      precautions: sent.precautions ?? '',
      dailyTime,
      status: DailyTaskStatus.WAIT_CONFIRM.value,
      reportTime: now(),
    })
    .where(eq(dailyTasks.id, task.id))
    .run()
}

/**
 * The leader confirms a report with his corrections, stored beside it. The goods leave the stock, and sub-task, task
 * and plan progress.
 */
export function confirmReport(task: DailyTask, sent: Confirmation, me: Me): void {
  if (task.orgId !== me.orgId) refuse('只能确认本班组的任务')
  if (task.status !== DailyTaskStatus.WAIT_CONFIRM.value) refuse('该任务不在待确认状态')
  const [verifyCompletedNum, verifyCompletedHours] = figures(task, sent)
  const goods = sent.goodsList.map(({ id, goodsId, num, verifyNum = num }) => ({
    id,
    goodsId,
    verifyNum: Number(verifyNum),
  }))
  confirmGoods(task.id, goods)
  takeStock(
    task.id,
    goods.map(({ goodsId, verifyNum }) => ({ stockGoodsId: goodsId, num: verifyNum })),
    task.orgId,
  )
  db.update(dailyTasks)
    .set({
      verifyCompletedNum,
      verifyCompletedHours,
      verifyPrecautions: sent.precautions ?? task.precautions,
      verifyBy: me.id,
      verifyTime: now(),
      status: DailyTaskStatus.CONFIRM.value,
    })
    .where(eq(dailyTasks.id, task.id))
    .run()
  rollUp(task.subTaskId)
  closeWhatIsDone(task.subTaskId, me)
}
