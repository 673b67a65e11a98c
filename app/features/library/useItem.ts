import { ref } from 'vue'
import { usePage } from '../../platform/page'
import type { Mode } from '../../components/library/folders'
import { useComments } from './useComments'
import { useStudyTime } from './useStudyTime'

/** What the pages of an item have in common: its id, its comments, and the time that a learner spends there. */
export function useItem(mode: Mode, { resourceType, sourceType }: { resourceType: number; sourceType?: number | '' }) {
  const { distributionId, distributionResourceId, ...query } = usePage().query
  const id = ref(query.id ?? '')
  const comments = useComments(id, sourceType)
  if (mode === 'issuedForMe')
    useStudyTime(() => ({ distributionId, distributionResourceId, fileId: id.value, resourceType })).start()
  return { id, comments }
}
