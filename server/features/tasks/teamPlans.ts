import { and, eq, exists, inArray } from 'drizzle-orm'
import { db } from '../../core/database'
import { isOneOf } from '../../core/search'
import type { Me } from '../../core/session'
import { teamsOf } from '../directory/service'
import { plansInOrder, ownPlans, type Plan } from '../plans/service'
import { plans } from '../plans/tables'
import { taskTeams, teamTasks } from './tables'

/** The plans of which the user's team, or a team of his district, has got something to do. */
export function givenPlans(me: Me, statusList?: number[]): Plan[] {
  const teams = teamsOf(me.orgId).map(({ id }) => id)
  // Asked plan by plan: few are wanted, and the teams have had thousands of tasks.
  const isTheirs = and(eq(taskTeams.taskId, teamTasks.id), inArray(taskTeams.orgId, teams))
  const given = db
    .select({ id: teamTasks.id })
    .from(teamTasks)
    .where(and(eq(teamTasks.planId, plans.id), exists(db.select().from(taskTeams).where(isTheirs))))
  return db
    .select()
    .from(plans)
    .where(and(ownPlans(me), isOneOf(plans.planStatus, statusList), exists(given)))
    .orderBy(...plansInOrder)
    .all()
}
