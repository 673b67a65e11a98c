import { and, desc, eq, gte, inArray, ne, type SQL } from 'drizzle-orm'
import type { learning } from '../../../contract/learning/endpoints'
import { db } from '../../core/database'
import { now } from '../../core/dates'
import type { Handlers } from '../../core/session'
import { usersById } from '../directory/service'
import { distributions, distributionUsers } from './tables'

function issuedWhere(where: SQL | undefined, blurry = '') {
  const rows = db.select().from(distributions).where(where).orderBy(desc(distributions.id)).all().filter(({ title }) => title.includes(blurry))
  const people = usersById(rows.map(({ issuedBy }) => issuedBy))
  return rows.map((row) => {
    const learners = db.select().from(distributionUsers).where(eq(distributionUsers.distributionId, row.id)).all()
    return {
      ...row, userNum: learners.length, userLearnedNum: learners.filter(({ state }) => state !== 0).length,
      issuedByName: people.get(row.issuedBy)?.name ?? '', knowledgeBaseBo: { name: row.title, type: row.courseType },
    }
  })
}

const isOpen = () => gte(distributions.endTime, now())

export const learningHandlers: Handlers<typeof learning> = {
  'GET /LearningDistribution/forMeList'({ blurry }, me) {
    const mine = db.select({ id: distributionUsers.distributionId }).from(distributionUsers).where(and(eq(distributionUsers.userId, me.id), ne(distributionUsers.state, 1)))
    return issuedWhere(and(isOpen(), inArray(distributions.id, mine)), blurry)
  },
  'GET /LearningDistribution/myIssuedList': ({ blurry, isExpired }, me) =>
    issuedWhere(and(eq(distributions.issuedBy, me.id), isExpired === 0 ? isOpen() : undefined), blurry),
}
