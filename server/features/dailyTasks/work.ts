import { and, asc, between, eq, inArray, isNotNull, lte, ne, or } from 'drizzle-orm'
import { hundredths, sum } from '../../../contract/core/amounts'
import { DailyTaskStatus } from '../../../contract/core/taskModel'
import { db } from '../../core/database'
import { groupBy } from '../../core/groups'
import { dailyTasks } from '../tasks/tables'
import { describeDailyTasks } from './records'

/** What was closed before anything had been reported was no work. */
export const wasWork = or(ne(dailyTasks.status, DailyTaskStatus.CLOSED.value), isNotNull(dailyTasks.completedNum))

/** What these people were given to do on these days. */
export const workOf = (userIds: string[], first: string, last = first) =>
  db
    .select({ userId: dailyTasks.directorId, date: dailyTasks.dailyTime, taskName: dailyTasks.taskName })
    .from(dailyTasks)
    .where(and(inArray(dailyTasks.directorId, userIds), between(dailyTasks.dailyTime, first, last), wasWork))
    .all()

const [REPORTED, NOT_REPORTED, UNFINISHED] = [0, 1, 2]

/** The daily tasks of somebody on a day, with everything that had been reported of them by then. */
export function workOn(userId: string, date: string) {
  const tasks = db
    .select()
    .from(dailyTasks)
    .where(and(eq(dailyTasks.directorId, userId), eq(dailyTasks.dailyTime, date), wasWork))
    .orderBy(asc(dailyTasks.id))
    .all()
  const ofSameWork = inArray(
    dailyTasks.subTaskId,
    tasks.map(({ subTaskId }) => subTaskId),
  )
  const reports = groupBy(
    db
      .select()
      .from(dailyTasks)
      .where(and(ofSameWork, lte(dailyTasks.dailyTime, date), isNotNull(dailyTasks.completedNum)))
      .orderBy(asc(dailyTasks.dailyTime))
      .all(),
    ({ subTaskId }) => subTaskId,
  )
  return describeDailyTasks(tasks).map(task => {
    const taskVos = reports.get(task.subTaskId) ?? []
    const done = sum(taskVos.map(({ completedNum, verifyCompletedNum }) => verifyCompletedNum ?? completedNum))
    const isUnfinished = hundredths(done) < hundredths(task.taskNum) && task.status !== DailyTaskStatus.CLOSED.value
    return {
      ...task,
      taskVos,
      verifyCompletedNum: sum(taskVos.map(({ verifyCompletedNum }) => verifyCompletedNum)),
      exceptionFlag:
        task.status === DailyTaskStatus.IN_PROGRESS.value ? NOT_REPORTED : isUnfinished ? UNFINISHED : REPORTED,
    }
  })
}
