import { and, asc, eq, inArray, ne } from 'drizzle-orm'
import type { Kind } from '../../../contract/approvals/kinds'
import { Role } from '../../../contract/core/roles'
import { db } from '../../core/database'
import { today } from '../../core/dates'
import { groupBy } from '../../core/groups'
import { isAmong } from '../../core/search'
import type { Me } from '../../core/session'
import { chainOf, districtOf, scopeOf, type User } from '../directory/service'
import { users } from '../directory/tables'
import { onLeave } from '../leave/service'
import { applications, events, openedSteps, type Step } from './tables'

/** Orders for goods are decided by the leader first, then by the district. */
const needsDistrict = new Set<Kind>(['物料入库申请', '物料出库申请', '物料退库申请', '物料转移申请'])

/** Who is asked to decide on an application, step by step. */
export function stepsFor(kind: Kind, { role, orgId }: Pick<User, 'role' | 'orgId'>): Step[] {
  const district = { orgId: role === Role.district ? orgId : districtOf(orgId).id }
  if (role !== Role.member) return [district]
  return needsDistrict.has(kind) && orgId !== district.orgId ? [{ orgId }, district] : [{ orgId }]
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
 * leave, the next ones are asked as well: in the end those of them who have decided on an earlier step.
 */
export function decidersOf(
  { orgId, userId }: Step,
  involved: string[],
  decided: string[] = [],
  people?: Decider[],
): string[] {
  const units = chainOf(orgId)
    .reverse()
    .map(({ id }) => id)
  const able = (people ?? decidingFor(units)).filter(({ orgId }) => units.includes(orgId))
  const others = able.filter(({ id }) => !involved.includes(id))
  const inTurn = [
    others.filter(({ id }) => id === userId),
    ...units.map(unit => others.filter(row => row.orgId === unit)),
    able.filter(({ id }) => decided.includes(id)),
  ]
  const present = inTurn.findIndex(asked => asked.some(({ isAway }) => !isAway))
  const asked = present < 0 ? inTurn : inTurn.slice(0, present + 1)
  return [...new Set(asked.flat().map(({ id }) => id))]
}

/** Who has decided on each of these applications since it was submitted last. */
export function decidedOn(applicationIds: string[]): (applicationId: string) => string[] {
  const rows = db
    .select({ id: applications.id, userId: events.userId })
    .from(events)
    .innerJoin(applications, and(eq(applications.id, events.applicationId), eq(applications.round, events.round)))
    .where(and(isAmong(events.applicationId, applicationIds), ne(events.result, '')))
    .all()
  const byId = groupBy(rows, ({ id }) => id)
  return id => (byId.get(id) ?? []).map(({ userId }) => userId)
}

type OpenedStep = typeof openedSteps.$inferSelect

/** Those who may decide on an open step now. */
export const askedOn = (step: OpenedStep): string[] =>
  decidersOf(step, step.involved, decidedOn([step.applicationId])(step.applicationId))

/** The open steps that could become somebody's, each with those who may decide on it now. */
export function stepsWithin({ id, role, orgId }: Me): (OpenedStep & { deciders: string[] })[] {
  if (role === Role.member) return []
  const units = scopeOf(orgId)
  const people = decidingFor([...units, ...chainOf(orgId).map(({ id }) => id)])
  const open = db
    .select()
    .from(openedSteps)
    .where(and(inArray(openedSteps.orgId, units), eq(openedSteps.isOpen, 1)))
    .all()
  const decided = decidedOn(open.map(({ applicationId }) => applicationId))
  return open
    .map(step => ({ ...step, decided: decided(step.applicationId) }))
    .filter(({ involved, decided }) => !involved.includes(id) || decided.includes(id))
    .map(({ decided, ...step }) => ({ ...step, deciders: decidersOf(step, step.involved, decided, people) }))
}
