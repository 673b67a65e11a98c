import type { Kind } from '../../../contract/approvals/kinds'
import { Role } from '../../../contract/core/roles'
import { refuse } from '../../core/refusal'
import { chainOf, findUser, leadersOf, usersOf, type User } from '../directory/service'

type Applicant = Pick<User, 'id' | 'role' | 'orgId'>

/** Orders for goods are decided by the leader first, then by the district. */
const needsDistrict = new Set<Kind>(['物料入库申请', '物料出库申请', '物料退库申请', '物料转移申请'])

/** Who may decide on an application, step by step. An empty step is for the district. */
export function stepsFor(kind: Kind, { role, orgId }: Applicant): string[][] {
  if (role !== Role.member) return [[]]
  const leaders = leadersOf(orgId).map(({ id }) => id)
  return needsDistrict.has(kind) ? [leaders, []] : [leaders]
}

/**
 * Who may decide on a step: the people named for it, except closed accounts, the applicant and those who
 * did the work or have decided in this round. If nobody is left, the people of the district, then of the unit above.
 */
export const candidatesOf = (
  step: string[],
  applicant: Applicant,
  involved: string[] = [],
  refusal = '未找到审批人',
): string[] => findCandidates(step, applicant, involved) ?? refuse(refusal)

export function findCandidates(step: string[], applicant: Applicant, involved: string[]): string[] | undefined {
  const canDecide = (user: User | undefined): user is User =>
    !!user && !user.isDisabled && user.role !== Role.member && user.id !== applicant.id && !involved.includes(user.id)
  const units = chainOf(applicant.orgId)
    .reverse()
    .map(({ id }) => usersOf([id], Role.district))
  for (const people of [step.map(findUser), ...units]) {
    const able = people.filter(canDecide)
    if (able.length) return able.map(({ id }) => id)
  }
}
