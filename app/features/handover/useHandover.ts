import { $api } from '../../core/api'
import { useAnswer } from '../../core/useAnswer'
import { usePage } from '../../platform/page'

/** The handover that the page was opened with. */
export function useHandover() {
  const { id } = usePage().query
  return useAnswer(() => (id ? $api.get('/TaskHandover/findById', { id }) : undefined), { reloadOnShow: true })
}
