import { and, asc, inArray, not, or, exists, eq } from 'drizzle-orm'
import type { WaitingTask } from '../../../contract/tasks/endpoints'
import { db } from '../../core/database'
import { today } from '../../core/dates'
import { rowsById } from '../../core/rows'
import type { Me } from '../../core/session'
import { offeredDays } from '../workDays/service'
import { isEnded, isUnfinished, ofEndedTask, teamsFor, type SubTask } from './records'
import { staffOf, withoutLeavers } from './staff'
import { describeSubTasks } from './subTasks'
import { dailyTasks, subTasks, teamTasks } from './tables'
import { openStates, workInHand } from './workInHand'

const isInHand = exists(
  db
    .select({ id: dailyTasks.id })
    .from(dailyTasks)
    .where(and(eq(dailyTasks.subTaskId, subTasks.id), inArray(dailyTasks.status, openStates))),
)

/**
 * Unfinished sub-tasks that wait to be given out. `isToday`: those that are due for the next shift of their directors,
 * and have not been given out or done for it. Otherwise all the others, and what was left open of earlier days.
 */
export function waitingSubTasks(me: Me, orgId: string | undefined, isToday: boolean): WaitingTask[] {
  const found = db
    .select()
    .from(subTasks)
    .where(and(inArray(subTasks.orgId, teamsFor(me, orgId)), isUnfinished, or(not(ofEndedTask), isInHand)))
    .orderBy(asc(subTasks.endTime), asc(subTasks.id))
    .all()
  const { openOf, leftOverOf, nextOf } = workInHand(found)
  const offeredDay = offeredDays(found.map(({ directorId }) => directorId))
  const isStaff = staffOf(found)
  const tasks = rowsById(
    teamTasks,
    found.map(({ teamTaskId }) => teamTaskId),
  )

  const isDue = (row: SubTask) => {
    if (row.beginTime > offeredDay(row.directorId)) return false
    const { day, isFree, isDone } = nextOf(row)
    if (!isFree || isDone || (row.endTime < today() && row.endTime < day)) return false
    return !openOf(row).length || !isEnded(tasks.get(row.teamTaskId)!)
  }
  const shown = found
    .flatMap(subTask => {
      const hasLeft = !isStaff(subTask, subTask.directorId)
      if (isToday) return isDue(subTask) ? { subTask, openTask: undefined, hasLeft } : []
      // Whoever has left can no longer report what he was given, not even ahead.
      const [openTask] = hasLeft ? openOf(subTask) : leftOverOf(subTask)
      return openTask || (!openOf(subTask).length && !isDue(subTask)) ? { subTask, openTask, hasLeft } : []
    })
    // What has to be settled comes first.
    .sort((a, b) => Number(!a.openTask && !a.hasLeft) - Number(!b.openTask && !b.hasLeft))
  return describeSubTasks(withoutLeavers(shown.map(({ subTask }) => subTask))).map((subTask, index) => {
    const { openTask, hasLeft } = shown[index]!
    return { ...subTask, openTask, hasLeft }
  })
}
