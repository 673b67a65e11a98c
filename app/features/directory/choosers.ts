import type { Envelope } from '../../../contract/core/endpoint'
import { begunPlans, PlanStatus } from '../../../contract/core/taskModel'
import type { PlanChoice } from '../../../contract/plans/endpoints'
import { $api } from '../../core/api'
import { getOrgId } from '../../core/session'
import { mapped } from '../../core/useAnswer'

/** The payload of a chooser. */
export interface Wish {
  checked?: string[]
  /** What is behind `checked`: answered as long as it stays ticked, also if no list that was loaded has it. */
  chosen?: { id: string; name: string }[]
  multiple?: boolean
  excludeId?: string
  excludeIds?: string[]
  orgId?: string
  /** Beside those of the unit, people of all others are found by their names. */
  anywhere?: boolean
  /** Further fields for the request. */
  params?: object
}

/** One row of a chooser: what it shows, and what is answered when it is chosen. */
export interface Candidate {
  id: string
  text: string
  code?: string
  /** Where somebody works, if that is not the same for all. */
  place?: string | false
  answer: object
}

export interface Chooser {
  load: (wish: Wish, blurry: string) => Promise<Envelope<Candidate[]>>
  empty?: string
  confirm: string
  /** The unit of the number of chosen rows. */
  counted?: string
  /** Answers a list, which may be empty. Otherwise one record or null. */
  answersList?: true
  /** Shows short words side by side. */
  asTags?: true
}

const plansOf = (plans: PlanChoice[]): Candidate[] =>
  plans.map(plan => ({ id: plan.id, text: `${plan.planCode}、${plan.planName}`, answer: plan }))
/** Teams can only choose plans that have begun. */
const begunPlansOf = (plans: PlanChoice[]) =>
  plansOf(plans.filter(({ planStatus }) => planStatus !== PlanStatus.NotStart.value))

export const choosers = {
  people: {
    load: ({ orgId = getOrgId(), anywhere }, blurry) =>
      mapped($api.get('/User/query', { blurry, orgId, ...(anywhere && { anywhere: 1 }) }), people =>
        people.map(({ id, name, jobNumber, orgShortNames }) => ({
          id,
          code: jobNumber,
          text: name,
          place: anywhere && orgShortNames,
          answer: { id, name, jobNumber },
        })),
      ),
    empty: '用户没搜索到',
    confirm: '确认',
    counted: '人',
    answersList: true,
  },
  teams: {
    load: (_, blurry) =>
      mapped($api.get('/Org/query', { parentId: getOrgId(), organizationLevel: '', blurry }), teams =>
        teams.map(({ id, label }) => ({ id, text: label, answer: { id, name: label } })),
      ),
    empty: '班组没搜索到',
    confirm: '确认',
    counted: '组',
    answersList: true,
  },
  units: {
    load: (_, blurry) =>
      mapped($api.get('/Unit/query', { blurry }), units =>
        units.map(unit => ({ id: unit.id, text: unit.unit, answer: unit })),
      ),
    empty: '计量单位没搜索到',
    confirm: '确定',
    asTags: true,
  },
  plans: {
    load: () => mapped($api.get('/Plan/query', { orgId: getOrgId(), planStatusList: begunPlans }), plansOf),
    empty: '您还没有计划',
    confirm: '确定',
  },
  teamPlans: {
    load: ({ params }) =>
      mapped(
        $api.get('/Plan/teamQueryPlan', { orgId: getOrgId(), planStatusList: begunPlans, ...params }),
        begunPlansOf,
      ),
    empty: '您还没有计划',
    confirm: '确定',
  },
  memberPlans: {
    load: () => mapped($api.get('/Plan/teamQueryPlan', { orgId: getOrgId() }), begunPlansOf),
    empty: '您还没有计划',
    confirm: '确定',
  },
} satisfies Record<string, Chooser>
