import { and, eq, min, ne, sql, type SQL } from 'drizzle-orm'
import { db } from '../../core/database'
import { now } from '../../core/dates'
import { groupBy } from '../../core/groups'
import { partsOf } from './parts'
import { owedAt, standingAt } from './standing'
import { distributions, distributionUsers, learningSignatures, studies } from './tables'

const { distributionId, userId, state, learnedTime } = distributionUsers
const isIssue = eq(distributions.id, distributionId)

/** When these receivers were done with which parts: a course is done when it is signed for, the rest when it was opened. */
function doneBy(receivers: SQL | undefined) {
  const visited = sql<string>`coalesce(nullif(${studies.chapterId}, ''), ${studies.itemId})`
  const signatures = db
    .select({ distributionId, userId, part: learningSignatures.partId, time: learningSignatures.createdTime })
    .from(distributionUsers)
    .innerJoin(distributions, isIssue)
    .innerJoin(
      learningSignatures,
      and(eq(learningSignatures.distributionId, distributionId), eq(learningSignatures.userId, userId)),
    )
    .where(receivers)
    .all()
  const visits = db
    .select({ distributionId, userId, part: visited, time: min(studies.createdTime) })
    .from(distributionUsers)
    .innerJoin(distributions, isIssue)
    .innerJoin(studies, and(eq(studies.distributionId, distributionId), eq(studies.userId, userId)))
    .where(and(ne(distributions.kind, 'course'), eq(studies.itemId, distributions.itemId), receivers))
    .groupBy(distributionId, userId, visited)
    .all()
  return groupBy([...signatures, ...visits], row => `${row.distributionId} ${row.userId}`)
}

/** How far these receivers are with what was issued to them, or were at an earlier moment. */
export function standings(receivers: SQL | undefined, moment = now()) {
  const rows = db
    .select({ issue: distributions, userId, state, learnedTime })
    .from(distributionUsers)
    .innerJoin(distributions, isIssue)
    .where(receivers)
    .all()
  const parts = partsOf(rows.map(({ issue }) => issue.itemId))
  const doneOf = doneBy(receivers)
  return rows.map(({ issue, userId, ...last }) => {
    const done = new Map(doneOf.get(`${issue.id} ${userId}`)?.map(({ part, time }) => [part, time!]))
    return { issue, userId, ...standingAt(moment, { endTime: issue.endTime, parts: parts(issue.itemId), done, last }) }
  })
}

/** Those of which something can be learned: the others have been withdrawn. */
export function stillLeft(issues: (typeof distributions.$inferSelect)[]) {
  const parts = partsOf(issues.map(({ itemId }) => itemId))
  return issues.filter(({ itemId, endTime }) => owedAt(now(), endTime, parts(itemId)).length)
}
