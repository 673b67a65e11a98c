import { and, asc, count, countDistinct, desc, eq, inArray, sql, type SQL } from 'drizzle-orm'
import type { SQLiteColumn } from 'drizzle-orm/sqlite-core'
import type { Issued } from '../../../contract/learning/records'
import { db } from '../../core/database'
import { groupBy } from '../../core/groups'
import { rowsById } from '../../core/rows'
import { contains } from '../../core/search'
import { namesOf } from '../directory/service'
import { isCounted } from '../issuedLearning/service'
import { distributions, distributionUsers } from '../issuedLearning/tables'
import { described } from './courses'
import { courses } from './tables'

/** The ids of issued courses that are one row of a list: one, or those of a package. */
type Together = [string, ...string[]]

/** What was issued together, in the order of issue also within a second. */
const issueOf = sql`coalesce(nullif(${distributions.packageId}, ''), ${distributions.id})`

/** The issued courses that match, newest first. `joined`: a package is one row, found by any of its courses. */
export function issuedWhere(where: SQL | undefined, blurry?: string, joined = true): Together[] {
  const found = db
    .select({ id: distributions.id, packageId: distributions.packageId })
    .from(distributions)
    .innerJoin(courses, eq(courses.id, distributions.itemId))
    .where(and(where, contains(blurry, courses.name, distributions.title)))
    .orderBy(desc(distributions.createdTime), desc(issueOf), asc(distributions.id))
    .all()
  const rows = groupBy(found, ({ id, packageId }) => (joined && packageId) || id)
  return [...rows.values()].map(rows => rows.map(({ id }) => id) as Together)
}

const isStarted = sql`case when ${distributionUsers.state} <> 0 then ${distributionUsers.userId} end`

/**
 * How many people each of them counts, and how many of those have started. One course names
 * everybody once; with a package each of them counts once for all its courses.
 */
function peopleOf(key: SQLiteColumn, ids: string[], counted: typeof countDistinct = count) {
  const rows = db
    .select({
      key: sql<string>`${key}`,
      userNum: counted(distributionUsers.userId),
      userLearnedNum: counted(isStarted),
    })
    .from(distributions)
    .innerJoin(distributionUsers, eq(distributionUsers.distributionId, distributions.id))
    .where(and(inArray(key, ids), isCounted()))
    .groupBy(key)
    .all()
  return new Map(rows.map(({ key, ...people }) => [key, people]))
}

/** Rows of such a list as they travel, but for courses that were deleted since. */
export function describedIssues(rows: Together[], userId: string, joined = true): Issued[] {
  const heads = rowsById(
    distributions,
    rows.map(([id]) => id),
  )
  const packages = [...heads.values()].map(({ packageId }) => packageId).filter(Boolean)
  const files = groupBy(
    db
      .select({ packageId: distributions.packageId })
      .from(distributions)
      .where(inArray(distributions.packageId, packages))
      .all(),
    ({ packageId }) => packageId,
  )
  const single = peopleOf(distributions.id, [...heads.keys()])
  const together = joined ? peopleOf(distributions.packageId, packages, countDistinct) : undefined
  const courseRows = rowsById(
    courses,
    [...heads.values()].map(({ itemId }) => itemId),
  )
  const course = new Map(described([...courseRows.values()], userId).map(row => [row.id, row]))
  const nameOf = namesOf([...heads.values()].map(({ issuedBy }) => issuedBy))

  return rows.flatMap(([id]) => {
    const issue = heads.get(id)!
    const knowledgeBaseBo = course.get(issue.itemId)
    if (!knowledgeBaseBo) return []
    return {
      ...issue,
      ...(together?.get(issue.packageId) ?? single.get(id) ?? { userNum: 0, userLearnedNum: 0 }),
      knowledgeBaseId: issue.itemId,
      isPackage: Number(!!issue.packageId),
      title: issue.title || knowledgeBaseBo.name,
      fileNum: files.get(issue.packageId)?.length ?? 1,
      issuedByName: nameOf(issue.issuedBy),
      knowledgeBaseBo,
    }
  })
}
