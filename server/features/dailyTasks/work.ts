import { and, asc, between, eq, inArray, isNotNull, lte, ne, or, sql } from 'drizzle-orm'
import { hundredths, sum } from '../../../contract/core/amounts'
import { DailyTaskStatus } from '../../../contract/core/taskModel'
import { db } from '../../core/database'
import { groupBy } from '../../core/groups'
import { isAmong } from '../../core/search'
import { daysOf, isOff } from '../attendance/service'
import { everyUnitOf, usersById } from '../directory/service'
import type { DailyTask } from '../tasks/service'
import { dailyTasks } from '../tasks/tables'
import { describeDailyTasks } from './records'

/** What was closed before its day was over, and before anything had been reported, was no work. */
export const wasWork = or(
  ne(dailyTasks.status, DailyTaskStatus.CLOSED.value),
  isNotNull(dailyTasks.completedNum),
  eq(dailyTasks.isLeftOpen, 1),
)

interface Work {
  userId: string
  date: string
  task: DailyTask
}

const ownedBy = (ids: string[]) =>
  or(
    isAmong(dailyTasks.directorId, ids),
    and(
      eq(dailyTasks.isShared, 1),
      sql`exists (
        select 1 from json_each(${dailyTasks.memberIds}) where value in (select value from json_each(${JSON.stringify(ids)}))
      )`,
    ),
  )

/**
 * Whose work it was on which day: that of the director, and of those who carried it out with him. What was left open
 * until it was closed, and what somebody else is responsible for, is no work of a day on which he was away.
 */
export function workOf(userIds: string[], first: string, last = first): Work[] {
  const ids = new Set(userIds)
  const work = db
    .select()
    .from(dailyTasks)
    .where(
      and(
        inArray(dailyTasks.orgId, everyUnitOf(userIds)),
        between(dailyTasks.dailyTime, first, last),
        ownedBy(userIds),
        wasWork,
      ),
    )
    .orderBy(asc(dailyTasks.dailyTime), asc(dailyTasks.id))
    .all()
    .flatMap(task =>
      [task.directorId, ...(task.isShared ? task.memberIds : [])]
        .filter(id => ids.has(id))
        .map(userId => ({ userId, date: task.dailyTime, task })),
    )
  const isDoubtful = ({ userId, task }: Work) => userId !== task.directorId || task.isLeftOpen === 1
  const wasAway = absences(work.filter(isDoubtful))
  return work.filter(row => !isDoubtful(row) || !wasAway(row))
}

/** Which of these people were away on the day of their work. */
function absences(work: Work[]): (work: Work) => boolean {
  if (!work.length) return () => false
  const people = [...usersById(work.map(({ userId }) => userId)).values()]
  const away = new Set(
    daysOf(people, work[0]!.date, work.at(-1)!.date)
      .filter(isOff)
      .map(({ user, date }) => `${user.id} ${date}`),
  )
  return ({ userId, date }) => away.has(`${userId} ${date}`)
}

const [REPORTED, NOT_REPORTED, UNFINISHED] = [0, 1, 2]

/** The daily tasks of somebody on a day, with everything that had been reported of them by then. */
export function workOn(userId: string, date: string) {
  const tasks = workOf([userId], date).map(({ task }) => task)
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
      exceptionFlag: task.completedNum === null ? NOT_REPORTED : isUnfinished ? UNFINISHED : REPORTED,
    }
  })
}
