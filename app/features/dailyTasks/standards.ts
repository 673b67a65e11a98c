import type { Envelope } from '../../../contract/core/endpoint'
import type { OperationStandard } from '../../../contract/operations/endpoints'
import { $api } from '../../core/api'
import { mapped } from '../../core/useAnswer'

interface Source {
  /** The name of its id in the query. */
  name: string
  ask: (id: string) => Promise<Envelope<OperationStandard | undefined>>
}

/** What a standard can be looked up by. */
export const sources = {
  /** An operation of the catalogue. */
  catalogue: { name: 'id', ask: operationId => $api.get('/OperationStandard/findByOperationId', { operationId }) },
  /** An operation of a task. */
  operation: { name: 'id', ask: id => $api.get('/PlanOperation/findById', { id }) },
  work: {
    name: 'sourceId',
    ask: sourceId => mapped($api.get('/PlanOperation/findBySourceId', { sourceId }), ([first]) => first),
  },
  dailyTask: { name: 'taskId', ask: id => mapped($api.get('/DailyTask/findById', { id }), task => task.subTaskVo) },
} satisfies Record<string, Source>
