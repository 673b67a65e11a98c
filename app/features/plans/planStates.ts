import { PlanStatus } from '../../../contract/core/taskModel'

const { NotStart, Processing, Delay, Pause, Finish, DelayFinish, Cancel } = PlanStatus

/** The states in the order of the filters, with the colour and the field that holds their count. */
export const planStates = [
  { ...NotStart, color: 'var(--chart-1)', count: 'quantityNotStarted' },
  { ...Processing, color: 'var(--chart-2)', count: 'inProgressQuantity' },
  { ...Pause, color: 'var(--chart-4)', count: 'suspendedQuantity' },
  { ...Delay, color: 'var(--chart-3)', count: 'quantityInDelay' },
  { ...Finish, color: 'var(--chart-5)', count: 'quantityCompletedOnTime' },
  { ...DelayFinish, color: 'var(--chart-6)', count: 'overdueCompletionQuantity' },
  { ...Cancel, color: 'var(--chart-7)', count: 'cancelledQuantity' },
] as const

export const allStates = planStates.map(({ value }) => value)
