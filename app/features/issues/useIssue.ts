import { rectifiedKinds, type Rectified } from '../../../contract/issues/kinds'
import { $api } from '../../core/api'
import { useRecord } from '../approvals/service'
import { useIssueRows } from './issueRows'

/** An issue, read once, and what it says. */
export function useIssue(kind: Rectified, id = '') {
  const issue = useRecord($api.get(`/${rectifiedKinds[kind].family}/findById`, { id }))
  return { issue, rows: useIssueRows(kind, issue) }
}
