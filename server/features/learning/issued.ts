import { and, asc, desc, eq, inArray, or, type SQL } from 'drizzle-orm'
import { db } from '../../core/database'
import { groupBy } from '../../core/groups'
import { contains } from '../../core/search'
import { namesOf } from '../directory/service'
import { courses, distributions, distributionUsers } from './tables'

/** The issued courses that match, newest first. `joined`: a package is one row, found by any of its courses. */
export function issuedWhere(where: SQL | undefined, blurry?: string, joined = true) {
  const matching = db
    .select({ id: distributions.id, packageId: distributions.packageId })
    .from(distributions)
    .innerJoin(courses, eq(courses.id, distributions.knowledgeBaseId))
    .where(and(where, contains(blurry, courses.name, distributions.title)))
    .all()
  const packages = matching.map(({ packageId }) => packageId).filter(Boolean)
  const rows = db
    .select({ issue: distributions, course: courses })
    .from(distributions)
    .innerJoin(courses, eq(courses.id, distributions.knowledgeBaseId))
    .where(
      or(
        inArray(
          distributions.id,
          matching.map(({ id }) => id),
        ),
        inArray(distributions.packageId, packages),
      ),
    )
    .orderBy(desc(distributions.createdTime), asc(distributions.id))
    .all()
  const learners = groupBy(
    db
      .select()
      .from(distributionUsers)
      .where(
        inArray(
          distributionUsers.distributionId,
          rows.map(({ issue }) => issue.id),
        ),
      )
      .all(),
    ({ distributionId }) => distributionId,
  )
  const nameOf = namesOf([
    ...rows.map(({ issue }) => issue.issuedBy),
    ...[...learners.values()].flat().map(({ userId }) => userId),
  ])

  const packageOf = ({ packageId, id }: typeof distributions.$inferSelect) => packageId || id
  const together = groupBy(rows, ({ issue }) => packageOf(issue))
  const found = new Set(matching.map(({ id }) => id))
  return (joined ? [...together.values()] : rows.filter(({ issue }) => found.has(issue.id)).map(row => [row])).map(
    issued => {
      const { issue, course } = issued[0]!
      const everybody = groupBy(
        issued.flatMap(({ issue: { id } }) => learners.get(id) ?? []),
        ({ userId }) => userId,
      )
      return {
        ...issue,
        isPackage: Number(!!issue.packageId),
        title: issue.title || course.name,
        fileNum: together.get(packageOf(issue))!.length,
        distributionUsers: [...everybody.keys()].map(userId => ({ userId, name: nameOf(userId) })),
        userNum: everybody.size,
        userLearnedNum: [...everybody.values()].filter(visits => visits.some(({ state }) => state !== 0)).length,
        issuedByName: nameOf(issue.issuedBy),
        knowledgeBaseBo: course,
      }
    },
  )
}
