/*
 * Tells who received, opened and studied learning that was issued together. The id that callers
 * send is that of the whole package, while studies are kept under the id of a single issued item,
 * so the readers translate the one into the other first. That step also checks that the asker is
 * the issuer or a receiver, and it throws before names or visits are read.
 */
import { and, eq, inArray, ne, sum } from 'drizzle-orm'
import { db } from '../../core/database'
import { groupBy } from '../../core/groups'
import { must } from '../../core/refusal'
import { findRow } from '../../core/rows'
import { contains } from '../../core/search'
import type { Me } from '../../core/session'
import { users } from '../directory/tables'
import { isCounted, type Distribution } from '../issuedLearning/service'
import { distributions, distributionUsers, studies } from '../issuedLearning/tables'
import { libraryChapters } from './tables'

const UNKNOWN = '该学习内容不存在'

/** The items that were issued together, for whoever issued them and for those who got them. */
export function issuedTogether(distributionId: string, me: Me): Distribution[] {
  const issues = db
    .select()
    .from(distributions)
    .where(and(eq(distributions.packageId, distributionId), ne(distributions.kind, 'course')))
    .all()
  // An unknown package gives no rows and is refused here. The first item's receivers then stand
  // for the whole package, which holds because issueItems gives its items to the same people.
  const { id, issuedBy } = must(issues[0], UNKNOWN)
  const isReceiver = and(eq(distributionUsers.distributionId, id), eq(distributionUsers.userId, me.id))
  must(issuedBy === me.id || db.select().from(distributionUsers).where(isReceiver).get(), '您没有此操作的权限')
  return issues
}

const issueOf = (distributionId: string, itemId: string, me: Me) =>
  must(
    issuedTogether(distributionId, me).find(issue => issue.itemId === itemId),
    UNKNOWN,
  )

/** Who has opened which chapter of an issued series. */
export function learnedChapters(distributionId: string, expertiseId: string, me: Me): Map<string, string[]> {
  // Somebody who opened a chapter three times has three studies, but must be listed for it once.
  const visits = db
    .selectDistinct({ chapterId: studies.chapterId, userId: studies.userId })
    .from(studies)
    .where(eq(studies.distributionId, issueOf(distributionId, expertiseId, me).id))
    .all()
  return new Map(
    [...groupBy(visits, ({ chapterId }) => chapterId)].map(([id, rows]) => [id, rows.map(({ userId }) => userId)]),
  )
}

interface Wanted {
  distributionId: string
  /** The item, or a chapter of a series. */
  fileId: string
  blurry?: string
}

const person = { id: users.id, userId: users.id, jobNumber: users.jobNumber, name: users.name }
const named = (blurry?: string) => contains(blurry, users.name, users.jobNumber)

export function learnersOf({ distributionId, fileId, blurry }: Wanted, me: Me) {
  // A chapter id leads to its series, which is what was issued, and narrows the sum to that
  // chapter. For an item id the chapter condition is undefined and drops out, so a series adds up
  // its chapters.
  const chapter = findRow(libraryChapters, fileId)
  const { id } = issueOf(distributionId, chapter?.expertiseId ?? fileId, me)
  return db
    .select({ ...person, studyDuration: sum(studies.studyDuration).mapWith(Number) })
    .from(studies)
    .innerJoin(users, eq(users.id, studies.userId))
    .where(and(eq(studies.distributionId, id), chapter && eq(studies.chapterId, fileId), named(blurry)))
    .groupBy(users.id)
    .orderBy(users.jobNumber)
    .all()
}

/**
 * A receiver has a row for each item of the package, so three items would list him three times
 * without the distinct selection.
 */
export const receiversOf = ({ distributionId, blurry }: Wanted, me: Me) =>
  db
    .selectDistinct(person)
    .from(distributionUsers)
    .innerJoin(distributions, eq(distributions.id, distributionUsers.distributionId))
    .innerJoin(users, eq(users.id, distributionUsers.userId))
    .where(
      and(
        inArray(
          distributionUsers.distributionId,
          issuedTogether(distributionId, me).map(({ id }) => id),
        ),
        isCounted(),
        named(blurry),
      ),
    )
    .orderBy(users.jobNumber)
    .all()
