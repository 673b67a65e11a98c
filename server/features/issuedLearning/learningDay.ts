/*
 * Sums up one person's learning on one day, for issued items and for those of his own choice. The
 * query picks what was issued by that day and not yet over when it began, `standings` adds how far
 * he was, and the result is counted as a whole and by package.
 */
import { and, countDistinct, eq, gte, like, lte, or } from 'drizzle-orm'
import { LearnedState } from '../../../contract/issuedLearning/kinds'
import { db } from '../../core/database'
import { groupBy } from '../../core/groups'
import { rowsById } from '../../core/rows'
import { courses } from '../learning/tables'
import { standings } from './standings'
import { distributions, distributionUsers, studies } from './tables'

/**
 * What somebody still had to learn when a day began, how far he was by its end, and what he learned by his own choice.
 */
export function learningOn(userId: string, day: string) {
  // Times are compared as text. A deadline of `2027-01-01 23:59:59` sorts after the bare
  // `2027-01-01`, so what ends on the day itself is still due.
  const isDue = and(
    eq(distributionUsers.userId, userId),
    lte(distributions.createdTime, `${day} 23:59:59`),
    or(eq(distributions.endTime, ''), gte(distributions.endTime, day)),
  )
  // What was learned before the day began drops out, and so does unlearned work that is no longer
  // left to do.
  const issued = standings(isDue, `${day} 23:59:59`)
    .map(row => ({ ...row, isLearned: row.state === LearnedState.learned }))
    .filter(({ isLearned, learnedTime, isLeft }) => (isLearned ? learnedTime >= day : isLeft))
  // Only courses are looked up, so a library item issued without a title gets the general name
  // below.
  const names = rowsById(
    courses,
    issued.map(({ issue }) => issue.itemId),
  )
  const counted = (rows: typeof issued) => {
    const alreadyLearnNum = rows.filter(({ isLearned }) => isLearned).length
    return { alreadyLearnNum, toLearnNum: rows.length - alreadyLearnNum }
  }
  // Studies outside issued learning have an empty `distributionId`.
  const ownChoice = and(
    eq(studies.userId, userId),
    eq(studies.distributionId, ''),
    like(studies.createdTime, `${day}%`),
  )
  return {
    totalLearnNum: issued.length,
    ...counted(issued),
    learnMyselfNum: db
      .select({ items: countDistinct(studies.itemId) })
      .from(studies)
      .where(ownChoice)
      .get()!.items,
    exceptionFlag: issued.filter(({ issue, isLearned }) => !isLearned && issue.endTime.startsWith(day)).length,
    learningList: [...groupBy(issued, ({ issue }) => issue.packageId || issue.id).values()].map(rows => ({
      title: rows[0]!.issue.title || names.get(rows[0]!.issue.itemId)?.name || '学习资料',
      endTime: rows[0]!.issue.endTime,
      fileNum: rows.length,
      ...counted(rows),
    })),
  }
}
