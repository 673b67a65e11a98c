import type { Plan, PlanItem } from '../../../contract/plans/endpoints'

/** The payload of the pages about one task of a plan. */
export interface ChosenItem {
  item: PlanItem
  plan: Pick<Plan, 'planCode' | 'planName'>
}

export const nameOf = ({ operationCode, operationLabel }: PlanItem) =>
  [operationCode, operationLabel].filter(Boolean).join('-')
