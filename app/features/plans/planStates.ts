import { PlanStatus } from '../../../contract/core/taskModel'

const { NotStart, Processing, Delay, Pause, Finish, DelayFinish, Cancel } = PlanStatus

/** The states of a plan in the order of the filters, with their colour and what their count is called. */
export const planStates = [
  { ...NotStart, color: '#2fc28c', count: 'quantityNotStarted' },
  { ...Processing, color: '#377dff', count: 'inProgressQuantity' },
  { ...Pause, color: '#592af6', count: 'suspendedQuantity' },
  { ...Delay, color: '#eeac13', count: 'quantityInDelay' },
  { ...Finish, color: '#36eca9', count: 'quantityCompletedOnTime' },
  { ...DelayFinish, color: '#ec2424', count: 'overdueCompletionQuantity' },
  { ...Cancel, color: '#928e86', count: 'cancelledQuantity' },
] as const

export const allStates = planStates.map(({ value }) => value)
