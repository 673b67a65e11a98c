import type { StatusChange } from '../../../contract/tasks/endpoints'

/** Ends a task, a sub-task or a daily task before it is done, and says so in words for whoever looks back. */
export const ending = (record: { id: string, taskName: string }, planStatus: number, from: string, to: string): StatusChange =>
  ({ planId: record.id, planLabel: record.taskName, planStatus, changeContent: `任务状态:${from}->${to}` })
