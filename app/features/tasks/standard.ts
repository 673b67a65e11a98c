import type { WorkTexts } from '../../../contract/plans/endpoints'
import type { SubTask } from '../../../contract/tasks/endpoints'
import { ProcessType } from '../../../contract/tasks/types'
import { push } from '../../platform/navigator'

/** Opens the standard of a task. Custom tasks contain theirs, others are looked up by `query`. */
export function showStandard(
  work: Pick<SubTask, 'type'> & WorkTexts,
  query: { sourceId: string } | { taskId: string },
): void {
  if (work.type === ProcessType.CUSTOM.value) push('/pagesC/vpagesA/task/customTaskDetail', {}, work)
  else push('/pagesC/vpagesB/task/standard/detail', query)
}
