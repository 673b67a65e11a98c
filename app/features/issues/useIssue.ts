import { computed } from 'vue'
import { rectifiedKinds, type Rectified } from '../../../contract/issues/kinds'
import { $api } from '../../core/api'
import { useAnswer } from '../../core/useAnswer'
import { useIssueRows } from './issueRows'

/** Loads an issue once, with the rows that pages can show of it. */
export function useIssue(kind: Rectified, id = '') {
  const answer = useAnswer(() => $api.get(`/${rectifiedKinds[kind].family}/findById`, { id }))
  const issue = computed(() => answer.data)
  return { answer, issue, rows: useIssueRows(kind, issue) }
}
