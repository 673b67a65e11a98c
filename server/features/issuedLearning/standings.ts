import { and, eq, min, ne, sql, type SQL } from 'drizzle-orm'
import { LearnedState } from '../../../contract/issuedLearning/kinds'
import { db } from '../../core/database'
import { now } from '../../core/dates'
import { groupBy } from '../../core/groups'
import { isAmong } from '../../core/search'
import { noticePublications, partsOf } from './parts'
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

/** Puts down how far these receivers are. */
export function advance(receivers: SQL | undefined): void {
  for (const { issue, userId: receiver, state, learnedTime } of standings(receivers))
    db.update(distributionUsers)
      .set(state === LearnedState.learned ? { state, learnedTime } : { state: LearnedState.learning })
      .where(and(eq(distributionId, issue.id), eq(userId, receiver)))
      .run()
}

/** What has been published or withdrawn since takes those further, or back, who have begun with it. */
export function settle(): void {
  const changed = noticePublications()
  if (changed.length) advance(and(isAmong(distributions.itemId, changed), ne(state, LearnedState.open)))
}

/** What there is to learn of courses and library items now. */
export function partsNow(itemIds: string[]): ReturnType<typeof partsOf> {
  settle()
  return partsOf(itemIds)
}

/** How far these receivers are with what was issued to them, or were at an earlier moment. */
export function standings(receivers: SQL | undefined, moment = now()) {
  settle()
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
  const parts = partsNow(issues.map(({ itemId }) => itemId))
  return issues.filter(({ itemId, endTime }) => owedAt(now(), endTime, parts(itemId)).length)
}
