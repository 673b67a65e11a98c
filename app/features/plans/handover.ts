import type { Plan, PlanItem } from '../../../contract/plans/endpoints'

/** What the pages about one piece of work of a plan are opened with. */
export interface Handover { item: PlanItem, plan: Pick<Plan, 'planCode' | 'planName'> }

export const nameOf = ({ operationCode, operationLabel }: PlanItem) => [operationCode, operationLabel].filter(Boolean).join('-')
