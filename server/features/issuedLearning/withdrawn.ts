/*
 * Moves receivers of a series from learning to learned once no published chapter is left for them
 * to sign or open. The conditions are nested subqueries that refer to the `distributionUsers` row
 * being updated, so they only work inside the update in `settle`, which has to run before states
 * are read.
 */
import { and, eq, exists, inArray, notExists, or, type SQL } from 'drizzle-orm'
import { LearnedState } from '../../../contract/issuedLearning/kinds'
import { db } from '../../core/database'
import { now } from '../../core/dates'
import { chapters } from '../learning/tables'
import { libraryChapters } from '../library/tables'
import { distributions, distributionUsers, learningSignatures, studies } from './tables'

const { distributionId, userId, state } = distributionUsers

/** Of a series there are chapters to read, and none that is not `done`. */
function nothingLeft(table: typeof chapters | typeof libraryChapters, series: SQL, done: SQL) {
  const published = and(series, eq(table.isPublish, 1))
  const chaptersThat = (isWanted?: SQL) => db.select({ id: table.id }).from(table).where(and(published, isWanted))
  // Without `exists`, a series with no published chapter would count as learned, as nothing in it
  // is left. With three chapters, two of them done, withdrawing the third makes both conditions
  // true.
  return and(exists(chaptersThat()), notExists(chaptersThat(done)))
}

const unsigned = notExists(
  db
    .select({ partId: learningSignatures.partId })
    .from(learningSignatures)
    .where(
      and(
        eq(learningSignatures.distributionId, distributionId),
        eq(learningSignatures.userId, userId),
        eq(learningSignatures.partId, chapters.id),
      ),
    ),
)
/**
 * A library chapter needs a visit under this very issue, not a signature.
 */
const unopened = notExists(
  db
    .select({ id: studies.id })
    .from(studies)
    .where(
      and(
        eq(studies.distributionId, distributionId),
        eq(studies.userId, userId),
        eq(studies.chapterId, libraryChapters.id),
      ),
    ),
)
/**
 * The kind is not asked: a table without chapters of the item fails on `exists`.
 */
const finished = db
  .select({ id: distributions.id })
  .from(distributions)
  .where(
    and(
      eq(distributions.id, distributionId),
      or(
        nothingLeft(chapters, eq(chapters.knowledgeBaseId, distributions.itemId), unsigned),
        nothingLeft(libraryChapters, eq(libraryChapters.expertiseId, distributions.itemId), unopened),
      ),
    ),
  )

/**
 * Nobody tells when a chapter is withdrawn. Who had no other left has learned the series: that is found out
 * for these receivers, before they are read.
 */
function settle(receivers: SQL | undefined): void {
  // Only rows in learning are touched, so an earlier `learnedTime` is kept. The time written is
  // that of this call, not of the withdrawal.
  db.update(distributionUsers)
    .set({ state: LearnedState.learned, learnedTime: now() })
    .where(and(receivers, eq(state, LearnedState.learning), exists(finished)))
    .run()
}

export const settleFor = (id: string) => settle(eq(userId, id))
export const settleIssues = (where: SQL | undefined) =>
  settle(inArray(distributionId, db.select({ id: distributions.id }).from(distributions).where(where)))
