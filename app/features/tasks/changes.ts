import type { StatusChange } from '../../../contract/tasks/endpoints'

/** The request that ends a task, sub-task or daily task early, with a text for its history. */
export const ending = (record: { id: string, taskName: string }, planStatus: number, from: string, to: string): StatusChange =>
  ({ planId: record.id, planLabel: record.taskName, planStatus, changeContent: `任务状态:${from}->${to}` })
