import { and, countDistinct, eq, gte, like, lte, or } from 'drizzle-orm'
import { db } from '../../core/database'
import { groupBy } from '../../core/groups'
import { courses } from '../learning/tables'
import { distributions, distributionUsers, studies } from './tables'
import { settleFor } from './withdrawn'

/**
 * What somebody still had to learn when a day began, how far he was by its end, and what he learned by his own choice.
 */
export function learningOn(userId: string, day: string) {
  settleFor(userId)
  const { learnedTime } = distributionUsers
  const issued = db
    .select({ issue: distributions, learnedTime, name: courses.name })
    .from(distributionUsers)
    .innerJoin(distributions, eq(distributions.id, distributionUsers.distributionId))
    .leftJoin(courses, eq(courses.id, distributions.itemId))
    .where(
      and(
        eq(distributionUsers.userId, userId),
        lte(distributions.createdTime, `${day} 23:59:59`),
        or(eq(distributions.endTime, ''), gte(distributions.endTime, day)),
        or(eq(learnedTime, ''), gte(learnedTime, day)),
      ),
    )
    .all()
    .map(row => ({ ...row, isLearned: !!row.learnedTime && row.learnedTime <= `${day} 23:59:59` }))
  const counted = (rows: typeof issued) => {
    const alreadyLearnNum = rows.filter(({ isLearned }) => isLearned).length
    return { alreadyLearnNum, toLearnNum: rows.length - alreadyLearnNum }
  }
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
      title: rows[0]!.issue.title || rows[0]!.name || '学习资料',
      endTime: rows[0]!.issue.endTime,
      fileNum: rows.length,
      ...counted(rows),
    })),
  }
}
