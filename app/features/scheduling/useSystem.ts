import type { Envelope } from '../../../contract/core/endpoint'
import type { Scheduling } from '../../../contract/scheduling/endpoints'
import { $api } from '../../core/api'
import { getOrgId } from '../../core/session'
import { mapped } from '../../core/useAnswer'

/** The shift system that a team works in, if it takes part in scheduling. */
export const readSystem = (orgId = getOrgId()): Promise<Envelope<string | undefined>> =>
  mapped($api.get('/Org/findById', { id: orgId }), unit => (unit?.isSchedule === 1 && unit.scheduleId) || undefined)

/** The shifts of a team; none without a system that can be used. */
export async function readShifts(orgId = getOrgId()): Promise<Envelope<Scheduling[]>> {
  const { data: schedulingTypeId, ...reply } = await readSystem(orgId)
  return schedulingTypeId ? $api.get('/Scheduling/schedulingTypeId', { schedulingTypeId }) : { ...reply, data: [] }
}
