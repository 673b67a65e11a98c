import { and, eq, gt, lt, max, ne, notInArray, or, sql } from 'drizzle-orm'
import { LearnedState } from '../../../contract/issuedLearning/kinds'
import { db } from '../../core/database'
import { now } from '../../core/dates'
import { isGone } from '../directory/service'
import { stays } from '../directory/tables'
import { distributions, distributionUsers } from './tables'

const { endTime } = distributions
const lastDay = db
  .select({ day: max(stays.lastDay) })
  .from(stays)
  .where(and(eq(stays.userId, distributionUsers.userId), ne(stays.orgId, '')))

/**
 * The receivers whom an issue counts: all but those who left before they had learned it, while others still could. What
 * was over by then keeps its people.
 */
export const isCounted = () =>
  or(
    eq(distributionUsers.state, LearnedState.learned),
    notInArray(distributionUsers.userId, isGone),
    and(gt(endTime, ''), lt(endTime, now()), sql`substr(${endTime}, 1, 10) <= coalesce((${lastDay}), '9999')`),
  )!
