import { and, eq, inArray } from 'drizzle-orm'
import { db } from '../../core/database'
import { isOneOf } from '../../core/search'
import type { Me } from '../../core/session'
import { teamsOf } from '../directory/service'
import { plansInOrder, ownPlans, type Plan } from '../plans/service'
import { plans } from '../plans/tables'
import { taskTeams, teamTasks } from './tables'

/** The plans of which the user's team, or a team of his district, has got something to do. */
export function givenPlans(me: Me, statusList?: number[]): Plan[] {
  const given = db
    .select({ id: teamTasks.planId })
    .from(teamTasks)
    .innerJoin(taskTeams, eq(taskTeams.taskId, teamTasks.id))
    .where(
      inArray(
        taskTeams.orgId,
        teamsOf(me.orgId).map(({ id }) => id),
      ),
    )
  return db
    .select()
    .from(plans)
    .where(and(ownPlans(me), isOneOf(plans.planStatus, statusList), inArray(plans.id, given)))
    .orderBy(...plansInOrder)
    .all()
}
