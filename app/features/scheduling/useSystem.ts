import type { Scheduling } from '../../../contract/scheduling/endpoints'
import { $api } from '../../core/api'
import { getOrgId } from '../../core/session'
import { error } from '../../platform/feedback'

/** The shift system that a team works in, if it takes part in scheduling. */
export async function readSystem(orgId = getOrgId()): Promise<string | undefined> {
  const reply = await $api.get('/Org/findById', { id: orgId }).catch(error)
  return (reply?.data?.isSchedule === 1 && reply.data.scheduleId) || undefined
}

/** The shifts of a team; none without a system that can be used. */
export async function readShifts(orgId = getOrgId()): Promise<Scheduling[]> {
  const schedulingTypeId = await readSystem(orgId)
  const reply = schedulingTypeId && (await $api.get('/Scheduling/schedulingTypeId', { schedulingTypeId }).catch(error))
  return (reply && reply.data) || []
}
