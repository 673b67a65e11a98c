import type { SubTask } from '../../../contract/tasks/endpoints'
import { ProcessType } from '../../../contract/tasks/types'
import { push } from '../../platform/navigator'

/** How a piece of work is done: in its own words, or by the standard that the query names. */
export function showStandard(work: Pick<SubTask, 'type' | 'operationStandard' | 'safetyStandard' | 'note' | 'description'>, query: { sourceId: string } | { taskId: string }): void {
  if (work.type === ProcessType.CUSTOM.value) push('/pagesC/vpagesA/task/customTaskDetail', {}, work)
  else push('/pagesC/vpagesB/task/standard/detail', query)
}
