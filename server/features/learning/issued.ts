import { and, asc, desc, eq, inArray, or, type SQL } from 'drizzle-orm'
import { db } from '../../core/database'
import { groupBy } from '../../core/groups'
import { contains } from '../../core/search'
import { usersById } from '../directory/service'
import { courses, distributions, distributionUsers } from './tables'

/** The issued courses that match, newest first. Those of a package are one row as soon as one of them matches. */
export function issuedWhere(where: SQL | undefined, blurry?: string) {
  const matching = db.select({ id: distributions.id, packageId: distributions.packageId }).from(distributions)
    .innerJoin(courses, eq(courses.id, distributions.knowledgeBaseId)).where(and(where, contains(blurry, courses.name, distributions.title))).all()
  const packages = matching.map(({ packageId }) => packageId).filter(Boolean)
  const rows = db.select({ issue: distributions, course: courses }).from(distributions).innerJoin(courses, eq(courses.id, distributions.knowledgeBaseId))
    .where(or(inArray(distributions.id, matching.map(({ id }) => id)), inArray(distributions.packageId, packages)))
    .orderBy(desc(distributions.createdTime), asc(distributions.id)).all()
  const learners = groupBy(
    db.select().from(distributionUsers).where(inArray(distributionUsers.distributionId, rows.map(({ issue }) => issue.id))).all(),
    ({ distributionId }) => distributionId)
  const people = usersById(rows.map(({ issue }) => issue.issuedBy))

  return [...groupBy(rows, ({ issue }) => issue.packageId || issue.id).values()].map((issued) => {
    const { issue, course } = issued[0]!
    const everybody = issued.flatMap(({ issue: { id } }) => learners.get(id) ?? [])
    const countOf = (users: typeof everybody) => new Set(users.map(({ userId }) => userId)).size
    return {
      ...issue, isPackage: Number(!!issue.packageId), title: issue.title || course.name, fileNum: issued.length,
      userNum: countOf(everybody), userLearnedNum: countOf(everybody.filter(({ state }) => state !== 0)),
      issuedByName: people.get(issue.issuedBy)?.name ?? '', knowledgeBaseBo: course,
    }
  })
}
