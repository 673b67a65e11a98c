import { $api } from './api'
import { getOrgId } from './session'
import { useAnswer } from './useAnswer'

/** Which days the server takes for the current ones: to whoever works at night, today is not the calendar's. */
export const workingDay = (orgId = getOrgId()) => $api.get('/PersonSchedulingDetail/findWorkingDay', { orgId })

/** The same for a page, asked again each time it shows. */
export const useWorkingDay = (orgId = getOrgId) => useAnswer(() => workingDay(orgId()), { reloadOnShow: true })
