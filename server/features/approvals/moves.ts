import { and, eq, inArray, isNull, ne } from 'drizzle-orm'
import { db } from '../../core/database'
import { chainOf, findOrg, unitLookup } from '../directory/service'
import { stays, users } from '../directory/tables'
import { hooksOf, kindsWithDays } from './engine'
import { applications, openedSteps } from './tables'

/**
 * What waits for a decision on somebody's own days goes with him: whoever leads him on the last of them decides. People
 * change teams in the database itself, so this is called before open steps are read.
 */
export function followMoves(): void {
  const movers = db.select({ id: stays.userId }).from(stays).where(ne(stays.orgId, ''))
  const waiting = db
    .select({ taskId: openedSteps.taskId, orgId: openedSteps.orgId, application: applications })
    .from(openedSteps)
    .innerJoin(applications, eq(applications.id, openedSteps.applicationId))
    .innerJoin(users, eq(users.id, applications.createdBy))
    .where(
      and(
        eq(openedSteps.isOpen, 1),
        isNull(openedSteps.userId),
        inArray(applications.flowClass, kindsWithDays()),
        eq(users.isDisabled, 0),
        inArray(users.id, movers),
      ),
    )
    .all()
  const unitOf = unitLookup(
    waiting.map(({ application }) => application.createdBy),
    '',
  )
  for (const { taskId, orgId, application } of waiting) {
    const lastDay = hooksOf(application.flowClass).lastDay!(application.sourceId)
    const chain = chainOf(unitOf(application.createdBy, lastDay))
    const level = findOrg(orgId)?.organizationLevel
    const unit = chain.find(({ organizationLevel }) => organizationLevel === level) ?? chain.at(-1)
    if (unit && unit.id !== orgId)
      db.update(openedSteps).set({ orgId: unit.id }).where(eq(openedSteps.taskId, taskId)).run()
  }
}
