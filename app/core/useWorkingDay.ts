import { computed, reactive } from 'vue'
import { $api } from './api'
import { getOrgId } from './session'
import { mapped, useAnswer } from './useAnswer'
import { useToday } from './useToday'

/** Which days the server takes for the current ones: to whoever works at night, today is not the calendar's. */
export const workingDay = (orgId = getOrgId()) => $api.get('/PersonSchedulingDetail/findWorkingDay', { orgId })

/** The same for a page, asked again each time it shows. What was answered on another day is forgotten. */
export function useWorkingDay(orgId = getOrgId) {
  const today = useToday()
  const answer = useAnswer(() => mapped(workingDay(orgId()), days => ({ ...days, askedOn: today.value })), {
    reloadOnShow: true,
  })
  const data = computed(() => (answer.data?.askedOn === today.value ? answer.data : undefined))
  return reactive({ data, isUnknown: computed(() => !data.value && answer.status === 'loading') })
}
