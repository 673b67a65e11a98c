import { computed } from 'vue'
import type { LikelyHandover } from '../../../contract/handover/endpoints'
import { $api } from '../../core/api'
import { useAnswer } from '../../core/useAnswer'
import { needed, type Fields } from './form'

const fields = Object.keys(needed) as (keyof typeof needed)[]

/** What goes with the choices so far: the wheels open there, and one tap takes all of it. */
export function useLikely(form: Fields) {
  const chosen = computed(() => Object.fromEntries(fields.map(field => [field, form[field]])) as LikelyHandover)
  const isComplete = computed(() => fields.every(field => form[field]))
  const likely = useAnswer(() => (isComplete.value ? undefined : $api.get('/TaskHandover/findLikely', chosen.value)), {
    about: () => JSON.stringify(chosen.value),
  })
  const canFill = computed(
    () => !!likely.data?.onDutyClass && fields.some(field => likely.data![field] && !form[field]),
  )
  return { likely, canFill }
}
