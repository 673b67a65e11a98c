import { and, asc, eq, gte, inArray, or } from 'drizzle-orm'
import { hundredths, minus, sum } from '../../../contract/core/amounts'
import { DailyTaskStatus } from '../../../contract/core/taskModel'
import { db } from '../../core/database'
import { addDays, today } from '../../core/dates'
import { groupBy } from '../../core/groups'
import { givenDays, reportingDays } from '../workDays/service'
import type { SubTask } from './records'
import { dailyTasks } from './tables'

const { IN_PROGRESS, WAIT_CONFIRM, CONFIRM } = DailyTaskStatus
export const openStates = [IN_PROGRESS.value, WAIT_CONFIRM.value]

/**
 * What becomes of sub-tasks that are given out now, and what is in hand of them. The work of a shift that ends does not
 * hold up that of the next one while it is reported and confirmed. What its director has left open does.
 */
export function workInHand(rows: SubTask[]) {
  const { subTaskId, status, dailyTime } = dailyTasks
  const found = groupBy(
    db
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
      .all(),
    task => task.subTaskId,
  )
  const dayOf = givenDays(rows)
  const reportingDay = reportingDays([...found.values()].flat().map(({ directorId }) => directorId))

  return (row: SubTask) => {
    const day = dayOf(row)
    // What ends today can still be given out this evening, also for the shift that follows.
    const due = row.endTime === today() && row.endTime < day ? row.endTime : day
    const tasks = found.get(row.id) ?? []
    const open = tasks.filter(({ status }) => status !== CONFIRM.value)
    const isReported = (task: (typeof open)[0]) => task.status === WAIT_CONFIRM.value
    const leftOver = open.filter(task => task.dailyTime < reportingDay(task.directorId))
    const left = minus(row.taskNum, sum([row.completedNum, ...open.map(({ completedNum }) => completedNum)]))
    return {
      day,
      /** What was given out of it for a day that is over. */
      leftOver,
      isOpen: open.length > 0,
      /** It was done and confirmed for that day already. */
      isDone: tasks.some(task => task.status === CONFIRM.value && task.dailyTime === due),
      /** Nothing of it stands in the way of that day. */
      isFree:
        !open.length ||
        (hundredths(left) > 0 &&
          open.every(task => task.dailyTime < due && (isReported(task) || !leftOver.includes(task)))),
    }
  }
}
