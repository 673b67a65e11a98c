import { and, eq, gte, inArray, lt, ne } from 'drizzle-orm'
import type { learning } from '../../../contract/learning/endpoints'
import { db } from '../../core/database'
import { now } from '../../core/dates'
import { equals } from '../../core/search'
import type { Handlers } from '../../core/session'
import { issuedWhere } from './issued'
import { distributions, distributionUsers } from './tables'

const LEARNED = 1
const isOpen = () => gte(distributions.endTime, now())

export const learningHandlers: Handlers<typeof learning> = {
  'GET /LearningDistribution/forMeList'({ blurry }, me) {
    const mine = db
      .select({ id: distributionUsers.distributionId })
      .from(distributionUsers)
      .where(and(eq(distributionUsers.userId, me.id), ne(distributionUsers.state, LEARNED)))
    return issuedWhere(and(isOpen(), inArray(distributions.id, mine)), blurry)
  },

  'GET /LearningDistribution/myIssuedList': ({ id, packageId, blurry, groupPackage, isExpired }, me) =>
    issuedWhere(
      and(
        eq(distributions.issuedBy, me.id),
        equals(distributions.id, id),
        equals(distributions.packageId, packageId),
        isExpired === undefined ? undefined : isExpired ? lt(distributions.endTime, now()) : isOpen(),
      ),
      blurry,
      groupPackage === 1,
    ),
}
