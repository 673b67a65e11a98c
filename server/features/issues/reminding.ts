/*
 * Finds open result tasks whose deadline is tomorrow and names whom to remind: the worker, or the
 * team's leaders if the task has none.
 */
import { and, eq, sql } from 'drizzle-orm'
import { db } from '../../core/database'
import { addDays, today } from '../../core/dates'
import { leadersOf } from '../directory/service'
import { reminder } from '../messages/service'
import { isOpen, isResult } from './steps'
import { issues, issueTasks } from './tables'

/** Tells those who still have to send a result that it is due tomorrow. */
export const remindOfResults = reminder(
  '整改到期提醒',
  dueTomorrow,
  what => `${what}的整改明天到期，请及时提交整改结果。`,
)

/**
 * Has to stay a function declaration: it is hoisted, and the constant above uses it while the
 * module loads.
 */
function dueTomorrow() {
  // The team's deadline outranks the district's: with the 20th and the 30th, the reminder falls on
  // the 19th. Without either, nothing matches.
  const endsTomorrow = eq(sql`coalesce(${issues.teamRectifyPeriod}, ${issues.rectifyPeriod})`, addDays(today(), 1))
  return db
    .select({ workerId: issueTasks.workerId, teamId: issues.teamId, name: issues.description })
    .from(issueTasks)
    .innerJoin(issues, eq(issues.id, issueTasks.problemId))
    .where(and(isOpen, isResult, endsTomorrow))
    .all()
    .flatMap(({ workerId, teamId, name }) =>
      (workerId ? [workerId] : leadersOf(teamId).map(({ id }) => id)).map(userId => ({ userId, name })),
    )
}
