import type { StatusChange } from '../../../contract/tasks/endpoints'
import { $api, waitFor } from '../../core/api'
import { latest } from '../../core/guards'
import { usePage } from '../../platform/page'

/** The request that ends a task, sub-task or daily task early, with a text for its history. */
export const ending = (
  record: { id: string; taskName: string },
  planStatus: number,
  from: string,
  to: string,
): StatusChange => ({
  planId: record.id,
  planLabel: record.taskName,
  planStatus,
  changeContent: `任务状态:${from}->${to}`,
})

/** Opens a sub-task for editing as it is now: somebody may have changed it since it was shown. */
export function useSubTaskEdit() {
  const { inTree, goOn } = usePage()
  const newest = latest()
  return async (id: string) => {
    const now = await newest(waitFor(() => $api.get('/SubTask/findById', { id })))
    if (now) goOn(inTree('vpageA/task/wait/edit'), {}, now)
  }
}
