import { AuditStatus, InspectStatus } from '../../../contract/core/recordModel'
import { Role } from '../../../contract/core/roles'
import { rectifiedKinds } from '../../../contract/issues/kinds'
import type { Me } from '../../core/session'
import { applicationOf, registerFamily, submitForApproval } from './interim'
import { districtUsersOf, findUser, leadersOf, type User } from '../directory/service'
import { change, findIssue, type Issue } from './records'

/** Where an issue stands while the application for its acceptance stands here. */
const statusAt: Record<number, number> = {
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
    mirror: (id, applyStatus) => void change(id, { applyStatus, status: statusAt[applyStatus] }),
  })
}

export function submitForAcceptance(issue: Issue, me: Me): void {
  submitForApproval(rectifiedKinds[issue.kind].application, issue.id, me, approvers(issue, me))
  change(issue.id, { applyId: applicationOf(issue.id)!.id })
}

/**
 * Who accepts a result: the leader who allocated it, then the district user who reported it. Nobody
 * accepts his own: a leader's result goes to the district. Whoever is gone is replaced by his colleagues.
 */
export function approvers(issue: Issue, me: Pick<Me, 'id' | 'role'>): string[][] {
  const present = (id: string | null, colleagues: User[]) =>
    id && findUser(id)?.isDisabled === 0 ? [id] : colleagues.map(user => user.id)
  const fromDistrict = issue.client === Role.district
  const needsNoLeader = issue.allocatorId === me.id || (fromDistrict && me.role === Role.leader)
  const leader = needsNoLeader ? [] : present(issue.allocatorId, leadersOf(issue.teamId))
  const district = fromDistrict || needsNoLeader ? present(fromDistrict ? issue.submitterId : null, districtUsersOf(issue.teamId)) : []
  return [leader, district].filter(step => step.length)
}
