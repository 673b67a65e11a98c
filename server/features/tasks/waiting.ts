import { and, asc, eq, gte, inArray, isNotNull, not, or } from 'drizzle-orm'
import type { WaitingTask } from '../../../contract/tasks/endpoints'
import { DailyTaskStatus } from '../../../contract/core/taskModel'
import { db } from '../../core/database'
import { addDays, today } from '../../core/dates'
import type { Me } from '../../core/session'
import { givenDays, openStates, staffOf } from './dailyWork'
import { dailyTasks, subTasks } from './tables'
import { isUnfinished, ofEndedTask, teamsFor } from './records'
import { describeSubTasks } from './subTasks'

/**
 * Unfinished sub-tasks that are not issued for the day for which their directors are given work now, or a later one.
 * `isToday`: those to be issued now, because that day is within their period and no work of it has been confirmed yet.
 * Otherwise all the others, also those whose daily task of an earlier day is still open.
 */
export function waitingSubTasks(me: Me, orgId: string | undefined, isToday: boolean): WaitingTask[] {
  const { id, status, dailyTime } = dailyTasks
  const found = db
    .select({ subTask: subTasks, openTask: { id, status, dailyTime } })
    .from(subTasks)
    .leftJoin(dailyTasks, and(eq(dailyTasks.subTaskId, subTasks.id), inArray(status, openStates)))
    .where(and(inArray(subTasks.orgId, teamsFor(me, orgId)), isUnfinished, or(not(ofEndedTask), isNotNull(id))))
    .orderBy(asc(subTasks.endTime), asc(subTasks.id))
    .all()
  const dayFor = givenDays(found.map(({ subTask }) => subTask.directorId))
  const confirmed = new Set(
    db
      .select({ id: dailyTasks.subTaskId, day: dailyTime })
      .from(dailyTasks)
      .where(
        and(
          inArray(
            dailyTasks.subTaskId,
            found.map(({ subTask }) => subTask.id),
          ),
          eq(status, DailyTaskStatus.CONFIRM.value),
          gte(dailyTime, addDays(today(), -1)),
        ),
      )
      .all()
      .map(({ id, day }) => `${id} ${day}`),
  )
  const isStaff = staffOf(found.map(({ subTask }) => subTask))
  const shown = found
    .filter(({ subTask: { id, beginTime, endTime, directorId }, openTask }) => {
      const day = dayFor(directorId)
      if (openTask) return !isToday && openTask.dailyTime < day
      // What ends today can still be given out this evening, also for the shift that follows.
      const due = endTime === today() && endTime < day ? endTime : day
      return (beginTime <= due && due <= endTime && !confirmed.has(`${id} ${due}`)) === isToday
    })
    .map(({ subTask, openTask }) => ({ subTask, openTask, hasLeft: !isStaff(subTask, subTask.directorId) }))
    // What has to be settled comes first.
    .sort((a, b) => Number(!a.openTask && !a.hasLeft) - Number(!b.openTask && !b.hasLeft))
  return describeSubTasks(shown.map(({ subTask }) => subTask)).map((subTask, index) => {
    const { openTask, hasLeft } = shown[index]!
    return { ...subTask, openTask: openTask ?? undefined, hasLeft }
  })
}
