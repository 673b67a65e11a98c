import { and, asc, eq, inArray, ne } from 'drizzle-orm'
import type { Kind } from '../../../contract/approvals/kinds'
import { Role } from '../../../contract/core/roles'
import { db } from '../../core/database'
import { today } from '../../core/dates'
import type { Me } from '../../core/session'
import { chainOf, districtOf, scopeOf, type User } from '../directory/service'
import { users } from '../directory/tables'
import { onLeave } from '../leave/service'
import { openedSteps, type Step } from './tables'

/** Orders for goods are decided by the leader first, then by the district. */
const needsDistrict = new Set<Kind>(['物料入库申请', '物料出库申请', '物料退库申请', '物料转移申请'])

/** Who is asked to decide on an application, step by step. */
export function stepsFor(kind: Kind, { role, orgId }: Pick<User, 'role' | 'orgId'>): Step[] {
  const district = { orgId: role === Role.district ? orgId : districtOf(orgId).id }
  if (role !== Role.member) return [district]
  return needsDistrict.has(kind) ? [{ orgId }, district] : [{ orgId }]
}

type Decider = Pick<User, 'id' | 'orgId'> & { isAway: boolean }

/** Whoever decides for one of these units: the leaders of teams, and the people of districts. */
function decidingFor(orgIds: string[]): Decider[] {
  const people = db
    .select({ id: users.id, orgId: users.orgId })
    .from(users)
    .where(and(inArray(users.orgId, orgIds), eq(users.isDisabled, 0), ne(users.role, Role.member)))
    .orderBy(asc(users.jobNumber))
    .all()
  const away = onLeave(
    people.map(({ id }) => id),
    today(),
  )
  return people.map(person => ({ ...person, isAway: away.has(person.id) }))
}

/**
 * The ids of those who may decide on a step now: the one who is named, else everybody who decides for the unit, else the
 * people of the district, then those of the unit above. Whoever is involved may not. As long as all who are asked are on
 * leave, the next ones are asked as well.
 */
export function decidersOf({ orgId, userId }: Step, involved: string[], people?: Decider[]): string[] {
  const units = chainOf(orgId)
    .reverse()
    .map(({ id }) => id)
  const able = (people ?? decidingFor(units)).filter(({ id, orgId }) => !involved.includes(id) && units.includes(orgId))
  const inTurn = [able.filter(({ id }) => id === userId), ...units.map(unit => able.filter(row => row.orgId === unit))]
  const present = inTurn.findIndex(asked => asked.some(({ isAway }) => !isAway))
  const asked = present < 0 ? inTurn : inTurn.slice(0, present + 1)
  return [...new Set(asked.flat().map(({ id }) => id))]
}

type OpenedStep = typeof openedSteps.$inferSelect

/** The open steps that could become somebody's, each with those who may decide on it now. */
export function stepsWithin({ id, role, orgId }: Me): (OpenedStep & { deciders: string[] })[] {
  if (role === Role.member) return []
  const units = scopeOf(orgId)
  const people = decidingFor([...units, ...chainOf(orgId).map(({ id }) => id)])
  return db
    .select()
    .from(openedSteps)
    .where(and(inArray(openedSteps.orgId, units), eq(openedSteps.isOpen, 1)))
    .all()
    .filter(({ involved }) => !involved.includes(id))
    .map(step => ({ ...step, deciders: decidersOf(step, step.involved, people) }))
}
