import { endpoint } from '../core/endpoint'
import {
  Amount,
  Code,
  Day,
  Id,
  Instant,
  Maybe,
  Nothing,
  paged,
  PickedDay,
  Plus,
  Several,
  Some,
  Text,
  Type,
  TypedAmount,
  Until,
  Words,
  type Static,
} from '../core/schema'
import { Person } from '../directory/endpoints'

/** What a custom piece of work says of itself. It may hold markup. */
export const workTexts = { operationStandard: Text, safetyStandard: Text, note: Text, description: Text }
export type WorkTexts = Record<keyof typeof workTexts, string>
export const typedTexts = {
  operationStandard: Words(1000),
  safetyStandard: Words(1000),
  note: Words(1000),
  description: Words(1000),
}

export const PlanChoice = Type.Object({
  id: Id,
  planCode: Text,
  planName: Text,
  /** A code of `PlanStatus`. */
  planStatus: Code,
})
export type PlanChoice = Static<typeof PlanChoice>

/** A district's plan. */
export const Plan = Plus(PlanChoice, {
  /** The persons in charge: their ids joined by commas, as one text, and one by one. */
  directorId: Text,
  directorName: Text,
  directorList: Type.Array(Person),
  planNum: Maybe(Amount),
  unit: Text,
  beginTime: Day,
  endTime: Day,
  description: Text,
  /** The district. */
  orgId: Id,
  orgName: Text,
  /** Percent done, each item counting with its weight. */
  planSchedule: Amount,
  createdTime: Instant,
  createdByName: Text,
})
export type Plan = Static<typeof Plan>

/** One piece of work of a plan. */
export const PlanItem = Type.Object({
  id: Id,
  planId: Id,
  planLabel: Text,
  /** 1: a standard operation, 0: described in its own words. */
  isStandard: Code,
  /** Empty unless it is a standard operation. */
  operationId: Text,
  operationCode: Text,
  operationLabel: Text,
  /** A code of `PlanListStatus`. */
  operationStatus: Code,
  taskNum: Amount,
  /** What teams have been given of it, and what they have done. */
  allocatedNum: Amount,
  completedNum: Amount,
  unit: Text,
  /** Its share of the plan in percent. */
  weight: Amount,
  beginTime: Day,
  endTime: Day,
  ...workTexts,
})
export type PlanItem = Static<typeof PlanItem>

const NewItem = Type.Object({
  isStandard: Code,
  beginTime: PickedDay,
  endTime: PickedDay,
  taskNum: TypedAmount,
  unit: Words(50),
  weight: TypedAmount,
  operationLabel: Words(200),
  operationId: Type.Optional(Id),
  ...Some(typedTexts).properties,
})

const NewPlan = Type.Object({
  planCode: Words(20),
  planName: Words(100),
  directorList: Type.Array(Type.Object({ id: Id })),
  planNum: Type.Optional(TypedAmount),
  unit: Type.Optional(Words(50)),
  beginTime: PickedDay,
  endTime: PickedDay,
  description: Type.Optional(Words(500)),
  planListList: Type.Array(NewItem),
})
export type NewPlan = Static<typeof NewPlan>

const Statistics = Type.Object({
  quantityNotStarted: Code,
  inProgressQuantity: Code,
  quantityInDelay: Code,
  suspendedQuantity: Code,
  quantityCompletedOnTime: Code,
  overdueCompletionQuantity: Code,
  cancelledQuantity: Code,
})

/** With a team's id it is about the plans of that team's district. */
const Choice = Some({ orgId: Id, planStatusList: Several(Code), blurry: Text })

export const plans = {
  'GET /Plan/pageQuery': paged(
    Some({ orgId: Id, blurry: Text, beginTimeStartTime: Day, beginTimeEndTime: Until, planStatus: Several(Code) }),
    Plan,
  ),
  'GET /Plan/findById': endpoint(Type.Object({ id: Id }), Plan),
  'GET /Plan/findStatusStatistics': endpoint(Some({ orgId: Id, year: Code }), Statistics),
  'GET /Plan/countYear': endpoint(Type.Object({}), Type.Object({ yearNum: Code })),
  'GET /Plan/query': endpoint(Choice, Type.Array(PlanChoice)),
  'GET /Plan/teamQueryPlan': endpoint(Choice, Type.Array(PlanChoice)),
  'POST /Plan/add': endpoint(NewPlan, Nothing),

  'GET /PlanList/query': endpoint(Type.Object({ planId: Id, blurry: Type.Optional(Text) }), Type.Array(PlanItem)),
}
