import { and, asc, between, eq, inArray, isNotNull, lte, ne, or, sql } from 'drizzle-orm'
import { hundredths, sum } from '../../../contract/core/amounts'
import { DailyTaskStatus } from '../../../contract/core/taskModel'
import { db } from '../../core/database'
import { groupBy } from '../../core/groups'
import { isAmong } from '../../core/search'
import { everyUnitOf } from '../directory/service'
import type { DailyTask } from '../tasks/service'
import { dailyTasks } from '../tasks/tables'
import { dutiesOf } from '../workDays/service'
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
  /** It was reported, or his shift has begun: he can be scored for it. */
  hasBegun: boolean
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
 * Whose work it was on which day: that of the director, and of those who carried it out with him. What was not reported,
 * and what somebody else is responsible for, is no work of a day on which he was away.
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
        .map(userId => ({ userId, date: task.dailyTime, task, hasBegun: true })),
    )
  const isReported = ({ task }: Work) => task.completedNum !== null
  const isDirector = ({ userId, task }: Work) => userId === task.directorId
  const doubtful = work.filter(row => !isReported(row) || !isDirector(row))
  if (!doubtful.length) return work
  const dutyOf = dutiesOf(
    doubtful.map(({ userId }) => userId),
    doubtful[0]!.date,
    doubtful.at(-1)!.date,
  )
  return work.flatMap(row => {
    if (isReported(row) && isDirector(row)) return row
    const { isOff, isMissing, begin } = dutyOf(row.userId, row.date)
    // Whoever was missing without leave answers for what he was to report.
    if (isOff || (isMissing && !isDirector(row))) return []
    return { ...row, hasBegun: isReported(row) || begin <= Date.now() }
  })
}

const [NOTHING_WRONG, NOT_REPORTED, UNFINISHED] = [0, 1, 2]

/** The daily tasks of somebody on a day, with everything that had been reported of them by then. */
export function workOn(userId: string, date: string) {
  const work = workOf([userId], date)
  const tasks = work.map(({ task }) => task)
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
  return describeDailyTasks(tasks).map((task, index) => {
    const taskVos = reports.get(task.subTaskId) ?? []
    const done = sum(taskVos.map(({ completedNum, verifyCompletedNum }) => verifyCompletedNum ?? completedNum))
    const isUnfinished = hundredths(done) < hundredths(task.taskNum) && task.status !== DailyTaskStatus.CLOSED.value
    return {
      ...task,
      taskVos,
      verifyCompletedNum: sum(taskVos.map(({ verifyCompletedNum }) => verifyCompletedNum)),
      exceptionFlag: !work[index]!.hasBegun
        ? NOTHING_WRONG
        : task.completedNum === null
          ? NOT_REPORTED
          : isUnfinished
            ? UNFINISHED
            : NOTHING_WRONG,
    }
  })
}
