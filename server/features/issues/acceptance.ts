import { AuditStatus, InspectStatus } from '../../../contract/core/recordModel'
import { Role } from '../../../contract/core/roles'
import { rectifiedKinds } from '../../../contract/issues/kinds'
import type { Me } from '../../core/session'
import { applicationOf, registerFamily, submitForApproval, type ApplyState, type Step } from '../approvals/service'
import { districtOf } from '../directory/service'
import { change, findIssue, isShownTo, type Issue } from './records'
import { askAgain, handBack } from './steps'

/** Where an issue stands while the application for its acceptance stands here. */
const statusAt: Record<ApplyState, number> = {
  [AuditStatus.Draft.value]: InspectStatus.Process.value,
  [AuditStatus.Unaudit.value]: InspectStatus.WaitCommit.value,
  [AuditStatus.Auditing.value]: InspectStatus.WaitCommit.value,
  [AuditStatus.Pass.value]: InspectStatus.Over.value,
  [AuditStatus.Refuse.value]: InspectStatus.Reject.value,
  [AuditStatus.Cancel.value]: InspectStatus.Cancel.value,
}

for (const { application } of Object.values(rectifiedKinds)) {
  registerFamily(application, {
    summary: id => findIssue(id)?.description ?? '',
    worker: id => findIssue(id)?.rectifyUserId,
    isShownTo: (id, me) => isShownTo(findIssue(id)!, me),
    onRefused: (id, _, reason) => askAgain(findIssue(id)!, applicationOf(id)!.createdBy, reason),
    /** Nobody takes a result back: its author has left. */
    onRevoked: id => handBack(findIssue(id)!),
    mirror: (id, applyStatus) => void change(id, { applyStatus, status: statusAt[applyStatus] }),
  })
}

export const submitForAcceptance = (issue: Issue, me: Me): void =>
  submitForApproval(rectifiedKinds[issue.kind].application, issue.id, me, approvers(issue, me))

/**
 * Who accepts a result: the leader who allocated it, then the district user who reported it, or whoever has taken their
 * place. A leader's own result goes to the district at once.
 */
export function approvers(issue: Issue, me: Pick<Me, 'id' | 'role'>): Step[] {
  const isFromDistrict = issue.client === Role.district
  const district = { orgId: districtOf(issue.teamId).id, userId: isFromDistrict ? issue.submitterId : null }
  if (issue.allocatorId === me.id || (isFromDistrict && me.role === Role.leader)) return [district]
  const leader = { orgId: issue.teamId, userId: issue.allocatorId }
  return isFromDistrict ? [leader, district] : [leader]
}
