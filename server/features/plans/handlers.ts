/*
 * Answers the requests about plans, limited to those that the user's district may see. Lists go
 * through `ownPlans`, while a single plan goes through `find`, which refuses one of another
 * district. Full plans pass through `described`, which adds the names of people and of the
 * organisation to the stored ids.
 */
import { and, sql } from 'drizzle-orm'
import type { Plan as PlanRecord, plans as endpoints } from '../../../contract/plans/endpoints'
import { Role } from '../../../contract/core/roles'
import { db } from '../../core/database'
import { today } from '../../core/dates'
import { count, mapPage, pageOf } from '../../core/paging'
import { must } from '../../core/refusal'
import { contains, isInYear, isOneOf, notAfter, notBefore } from '../../core/search'
import { onlyFor, type Handlers, type Me } from '../../core/session'
import { districtOf, findOrg, usersById } from '../directory/service'
import { addPlan } from './creation'
import { itemsOf, plansInOrder, noteDelays, ownPlans, planOf, type Plan } from './service'
import { plans } from './tables'

/**
 * All people of all rows are fetched at once rather than per plan. Somebody who can't be found is
 * left out of `directorList` but stays in `directorId`; a missing creator or organisation becomes
 * an empty name.
 */
function described(rows: Plan[]): PlanRecord[] {
  const people = usersById(rows.flatMap(({ directorIds, createdBy }) => [...directorIds, createdBy]))
  return rows.map(plan => ({
    ...plan,
    directorId: plan.directorIds.join(','),
    directorList: plan.directorIds.flatMap(id => people.get(id) ?? []),
    orgName: findOrg(plan.orgId)?.label ?? '',
    createdByName: people.get(plan.createdBy)?.name ?? '',
  }))
}

/** A plan of the user's own district. */
function find(id: string, me: Me): Plan {
  // Delays are recorded before the plan is read, so that the state returned already takes them
  // into account.
  noteDelays()
  const plan = planOf(id)
  // An unknown id gives `undefined`, which equals no district, so it is refused with the same
  // words as a plan of another district.
  return must(plan?.orgId === districtOf(me.orgId).id && plan, '计划不存在')
}

/**
 * Serves both requests for a choice of plans: without pages, without added names, and searching
 * code and name but not the people in charge.
 */
const choices = ({ planStatusList, blurry }: { planStatusList?: number[]; blurry?: string }, me: Me) =>
  db
    .select()
    .from(plans)
    .where(
      and(ownPlans(me), isOneOf(plans.planStatus, planStatusList), contains(blurry, plans.planCode, plans.planName)),
    )
    .orderBy(...plansInOrder)
    .all()

export const plansHandlers: Handlers<typeof endpoints> = {
  'GET /Plan/pageQuery': ({ blurry, beginTimeStartTime: from, beginTimeEndTime: to, planStatus, ...paging }, me) =>
    mapPage(
      pageOf(
        plans,
        and(
          ownPlans(me),
          isOneOf(plans.planStatus, planStatus),
          contains(blurry, plans.planCode, plans.planName, plans.directorName),
          notBefore(plans.beginTime, from),
          notAfter(plans.beginTime, to),
        ),
        paging,
        plansInOrder,
      ),
      described,
    ),

  'GET /Plan/findById': ({ id }, me) => described([find(id, me)])[0]!,

  'GET /Plan/findStatusStatistics'({ year = Number(today().slice(0, 4)) }, me) {
    // A state without plans has no row in the grouped result, so `of` must supply the 0. The
    // numbers passed to it below are the stored values of `planStatus`.
    const found = db
      .select({ status: plans.planStatus, num: sql<number>`count(*)` })
      .from(plans)
      .where(and(ownPlans(me), isInYear(plans.beginTime, year)))
      .groupBy(plans.planStatus)
      .all()
    const of = (status: number) => found.find(row => row.status === status)?.num ?? 0
    return {
      quantityNotStarted: of(0),
      inProgressQuantity: of(1),
      quantityInDelay: of(2),
      suspendedQuantity: of(3),
      quantityCompletedOnTime: of(4),
      overdueCompletionQuantity: of(5),
      cancelledQuantity: of(6),
    }
  },

  'GET /Plan/countYear': (_, me) => ({
    yearNum: count(plans, and(ownPlans(me), isInYear(plans.beginTime, today().slice(0, 4)))),
  }),

  'GET /Plan/query': choices,
  'GET /Plan/teamQueryPlan': choices,

  'POST /Plan/add': onlyFor(Role.district, addPlan),

  'GET /PlanList/query'({ planId, blurry }, me) {
    // `find` comes first because it is what keeps the items of another district's plan from being
    // read.
    const plan = find(planId, me)
    // An absent or blank search becomes an empty string, which every label includes, so all items
    // are returned.
    return itemsOf(plan.id)
      .filter(({ operationLabel }) => operationLabel.includes(blurry?.trim() ?? ''))
      .map(item => ({ ...item, planLabel: plan.planName }))
  },
}
