/*
 * Turns the planned days of a demonstration sub-task into daily tasks with results, goods used
 * and, where still open, a message. Days are first moved around absences by workedDays, then
 * addDailyTasks writes them and returns the confirmed total to its caller. Daily tasks are
 * inserted before their goods, and goods before the stock is locked for reports that wait.
 */
import { eq } from 'drizzle-orm'
import { fromHundredths, hundredths, minus, sum } from '../../../contract/core/amounts'
import { db } from '../../core/database'
import { daysAgo, idAt, pick, timeAgo } from '../../core/demo'
import { newId } from '../../core/ids'
import type { User } from '../directory/service'
import { findStock, lockStock } from '../stock/service'
import { stockGoods } from '../stock/tables'
import { givenOut } from './dailyWork'
import { confirmed, open, reported, type Day } from './demoScenes'
import { announce } from './news'
import type { SubTask } from './records'
import { dailyTaskGoods, dailyTasks } from './tables'

const notes = ['', '顶板完好，正常作业', '中途停机40分钟更换截齿', '已与下一班交接清楚', '']

interface Work {
  subTask: SubTask
  leader: User
}

/**
 * Goods by team, read once and kept as long as the module is loaded, so a later lock does not
 * change what is picked from.
 */
const stock = new Map<string, ReturnType<typeof findStock>>()

/** The same days, put back to earlier ones while the director was away. Those before the work began are left out. */
export function workedDays(days: Day[], begun: number, isAway: (age: number) => boolean): Day[] {
  let last = -1
  return days
    .toSorted(([a], [b]) => a - b)
    .map(([age, ...work]): Day => {
      // Works from the newest day back, each day at least one older than the one before. If the
      // director was away at ages 3 and 4, the days 3 and 4 become 5 and 6, and with a beginning
      // at 5 the 6 is dropped.
      last = Math.max(age, last + 1)
      while (isAway(last)) last++
      return [last, ...work]
    })
    .filter(([age]) => age <= begun)
    .toReversed()
}

/** Adds the daily tasks of a sub-task, and returns the quantity that was confirmed. */
export function addDailyTasks(
  { subTask: { id: subTaskId, orgId, type, ...subTask }, leader }: Work,
  days: Day[],
): number {
  // An insert without rows would fail.
  if (!days.length) return 0
  const { taskNum } = subTask
  if (!stock.has(orgId))
    stock.set(
      orgId,
      findStock(eq(stockGoods.orgId, orgId)).filter(({ num }) => num > 50),
    )

  let left = taskNum
  const rows = days.map(([age, status, done = 0], index) => {
    const createdTime = timeAgo(age, pick(['07:20', '07:35', '07:50'], age))
    // Capped by what is left, so the parts never exceed the whole: 15 with shares 0.33, 0.33 and 1
    // gives 4.95, 4.95 and 5.1.
    const completedNum = Math.min(left, fromHundredths(Math.round(hundredths(taskNum) * done)))
    left = minus(left, completedNum)
    const completedHours = 6 + ((age + index) % 5) * 0.5
    return {
      id: idAt(createdTime),
      subTaskId,
      orgId,
      type,
      status,
      dailyTime: daysAgo(age),
      ...givenOut(subTask),
      assignId: leader.id,
      createdTime,
      ...(done && { completedNum, completedHours, precautions: pick(notes, age) }),
      ...(status === confirmed && {
        verifyCompletedNum: completedNum,
        verifyCompletedHours: completedHours,
        verifyBy: leader.id,
        verifyTime: timeAgo(age, '16:40'),
      }),
    }
  })
  db.insert(dailyTasks).values(rows).run()

  // Every waiting report uses goods, but each third confirmed row has none. Rows with goods take
  // one and two kinds in turn.
  const used = rows
    .filter(({ status }, index) => status === reported || (status === confirmed && index % 3 < 2))
    .flatMap(({ id, status, completedHours }, index) =>
      [0, 3].slice(0, 1 + (index % 2)).map((next, place) => {
        const { id: goodsId, ...goods } = pick(stock.get(orgId)!, index * 5 + Math.floor(taskNum) + next)
        // Hours run from 6 to 8, so this is 1.5 to 3.5.
        const num = completedHours! - 4.5
        return {
          ...goods,
          id: newId(),
          dailyTaskId: id,
          place,
          goodsId,
          num,
          verifyNum: status === confirmed ? num : null,
        }
      }),
    )
  if (used.length) db.insert(dailyTaskGoods).values(used).run()

  for (const row of rows) {
    const { id, status, createdTime } = row
    if (status === reported) {
      lockStock(
        id,
        used
          .filter(({ dailyTaskId }) => dailyTaskId === id)
          .map(({ goodsId, num }) => ({ stockGoodsId: goodsId, num })),
        orgId,
      )
    }
    if (status === open) announce(row, leader, [], createdTime)
  }
  // Rows that are not confirmed have no verified number and add nothing.
  return sum(rows.map(row => row.verifyCompletedNum))
}
