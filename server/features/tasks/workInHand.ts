import { and, asc, eq, gte, inArray, or } from 'drizzle-orm'
import { hundredths, minus, sum } from '../../../contract/core/amounts'
import { DailyTaskStatus } from '../../../contract/core/taskModel'
import { db } from '../../core/database'
import { addDays, today } from '../../core/dates'
import { groupBy } from '../../core/groups'
import { carriedDay, dutiesOnAnyDay, givenDay, reportingDay, shiftDays } from '../workDays/service'
import type { SubTask } from './records'
import { dailyTasks } from './tables'

const { IN_PROGRESS, WAIT_CONFIRM, CONFIRM } = DailyTaskStatus
export const openStates = [IN_PROGRESS.value, WAIT_CONFIRM.value]

/**
 * What is in hand of sub-tasks, and what becomes of them if they are given out now. While the work of one shift is
 * reported and confirmed, it does not hold up that of the next. What its director has left open does, and what he takes
 * along to that shift because he was off.
 */
export function workInHand(rows: SubTask[]) {
  const { subTaskId, status, dailyTime } = dailyTasks
  const tasks = db
    .select()
    .from(dailyTasks)
    .where(
      and(
        inArray(
          subTaskId,
          rows.map(({ id }) => id),
        ),
        or(inArray(status, openStates), and(eq(status, CONFIRM.value), gte(dailyTime, addDays(today(), -1)))),
      ),
    )
    .orderBy(asc(dailyTime))
    .all()
  const found = groupBy(tasks, task => task.subTaskId)
  const directors = [...new Set([...rows, ...tasks].map(({ directorId }) => directorId))]
  const [shiftDay, dutyOf] = [shiftDays(directors), dutiesOnAnyDay(directors)]
  const tasksOf = ({ id }: SubTask) => found.get(id) ?? []
  const openOf = (row: SubTask) => tasksOf(row).filter(({ status }) => status !== CONFIRM.value)
  const isBefore = ({ status, directorId, dailyTime }: (typeof tasks)[0], due: string) => {
    if (status !== IN_PROGRESS.value) return dailyTime < due
    const day = reportingDay(directorId, dutyOf)
    return day < due && carriedDay(directorId, dailyTime, dutyOf) === day
  }

  return {
    openOf,
    /** What was given out for a day that is over. */
    leftOverOf: (row: SubTask) => openOf(row).filter(task => task.dailyTime < shiftDay(task.directorId)),
    /** The day that work is given out for, and whether nothing of it is in the way, and nothing was done for it yet. */
    nextOf(row: SubTask) {
      const day = givenDay(row, dutyOf)
      // What ends today can still be given out this evening, also for the shift that follows.
      const due = row.endTime === today() && row.endTime < day ? row.endTime : day
      const open = openOf(row)
      const left = minus(row.taskNum, sum([row.completedNum, ...open.map(({ completedNum }) => completedNum)]))
      return {
        day,
        isFree: !open.length || (hundredths(left) > 0 && open.every(task => isBefore(task, due))),
        isDone: tasksOf(row).some(task => task.status === CONFIRM.value && task.dailyTime === due),
      }
    },
  }
}
