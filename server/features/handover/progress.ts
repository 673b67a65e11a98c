import { and, eq, gte, inArray, lte, or } from 'drizzle-orm'
import { DailyTaskStatus } from '../../../contract/core/taskModel'
import { waitsForConfirmation } from '../../../contract/handover/status'
import { db } from '../../core/database'
import { groupBy } from '../../core/groups'
import type { Me } from '../../core/session'
import { dailyTasks, subTasks, teamTasks } from '../tasks/tables'
import { scopeOf } from '../directory/service'
import { shiftLookup } from '../scheduling/service'

interface Question {
  userIds: string[]
  /** One or several. */
  planId: string | string[]
  date: string
}

/**
 * The sub-tasks under these plans whose time covers the day, or that were given out for it, and that one of these
 * people leads or helps with: as they were given out on that day, if they were, and otherwise as they stand. What was
 * given out to somebody who is called in on his day off belongs to no shift, and so to each of them: else nobody would
 * hand it over.
 */
export function workToHandOver({ userIds, planId, date }: Question, me: Pick<Me, 'orgId'>) {
  const units = scopeOf(me.orgId)
  const givenOut = db
    .select({ id: dailyTasks.subTaskId })
    .from(dailyTasks)
    .where(and(inArray(dailyTasks.orgId, units), eq(dailyTasks.dailyTime, date)))
  const rows = db
    .select({ subTask: subTasks, planId: teamTasks.planId })
    .from(subTasks)
    .innerJoin(teamTasks, eq(teamTasks.id, subTasks.teamTaskId))
    .where(
      and(
        inArray(teamTasks.planId, [planId].flat()),
        eq(subTasks.isDeleted, 0),
        or(and(lte(subTasks.beginTime, date), gte(subTasks.endTime, date)), inArray(subTasks.id, givenOut)),
      ),
    )
    .orderBy(subTasks.id)
    .all()
    .map(({ subTask, planId }) => ({ ...subTask, planId }))
    // Asked of the database, it would go through all that these units have ever done.
    .filter(({ orgId }) => units.includes(orgId))
  const { subTaskId, status, dailyTime, directorId, memberIds } = dailyTasks
  const days = groupBy(
    db
      .select({ subTaskId, status, dailyTime, directorId, memberIds })
      .from(dailyTasks)
      .where(
        and(
          inArray(
            subTaskId,
            rows.map(({ id }) => id),
          ),
          or(eq(status, DailyTaskStatus.WAIT_CONFIRM.value), eq(dailyTime, date)),
        ),
      )
      .all(),
    day => day.subTaskId,
  )
  const peopleOf = (work: { directorId: string; memberIds: string[] }[]) =>
    work.flatMap(({ directorId, memberIds }) => [directorId, ...memberIds])
  const shiftOf = shiftLookup(peopleOf([...days.values()].flat()).map(userId => ({ userId, date })))
  return rows.flatMap(row => {
    const daysOfRow = days.get(row.id) ?? []
    const onDay = daysOfRow.filter(day => day.dailyTime === date)
    const people = peopleOf(onDay.length ? onDay : [row])
    const isOfNoShift = onDay.length > 0 && !people.some(id => shiftOf(id, date))
    if (!isOfNoShift && !people.some(id => userIds.includes(id))) return []
    const isReported = (onDay.length ? onDay : daysOfRow).some(day => day.status === DailyTaskStatus.WAIT_CONFIRM.value)
    return { ...row, status: isReported ? waitsForConfirmation : row.status, isGivenOut: onDay.length > 0 }
  })
}
