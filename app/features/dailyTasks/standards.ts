import type { OperationStandard } from '../../../contract/operations/endpoints'
import { $api } from '../../core/api'

type Found = Promise<OperationStandard | undefined>

async function first(sourceId: string): Found {
  const { code, data } = await $api.get('/PlanOperation/findBySourceId', { sourceId })
  return code === 0 ? data[0] : undefined
}

/** A standard by what the query names. Districts mean an operation of the catalogue by `id`, teams one of their task. */
export const standards = {
  'id': async (id: string): Found => {
    const { code, data } = await $api.get('/PlanOperation/findById', { id })
    return code === 0 ? data : undefined
  },
  'id of an operation': async (operationId: string): Found => {
    const { code, data } = await $api.get('/OperationStandard/findByOperationId', { operationId })
    return code === 0 ? data : undefined
  },
  'sourceId': first,
  'taskId': async (id: string): Found => {
    const { code, data } = await $api.get('/DailyTask/findById', { id })
    return code === 0 ? data.subTaskVo : undefined
  },
}
