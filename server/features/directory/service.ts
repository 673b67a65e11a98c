import { and, asc, eq, inArray, or } from 'drizzle-orm'
import { LEFT } from '../../../contract/core/endpoint'
import { tellApart } from '../../../contract/core/people'
import { Role } from '../../../contract/core/roles'
import { db } from '../../core/database'
import { filled } from '../../core/forms'
import { must, Refusal, refuse } from '../../core/refusal'
import { findRow, rowsById } from '../../core/rows'
import { contains } from '../../core/search'
import type { Me } from '../../core/session'
import { dictItems, stays, users } from './tables'
import { units, type Org } from './units'

export { everyUnitOf, historyOf, membersOf, readable, unitLookup } from './members'
export { checkSignature } from './signatures'
export { watchStays } from './stays'
export { watchUnits } from './units'
export type { Org }
export type User = typeof users.$inferSelect

export const allOrgs = (): readonly Org[] => units().list

/** The names of all units by their ids. */
export const orgNames = (): Map<string, string> => new Map(allOrgs().map(({ id, label }) => [id, label]))

/** All districts (车间), or all teams (班组). */
export const orgsOf = (level: Org['organizationLevel']): Org[] =>
  allOrgs().filter(org => org.organizationLevel === level)

export const findOrg = (id: string): Org | undefined => units().byId.get(id)

/** A unit and everything above it, from the top down to the unit itself. */
export function chainOf(orgId: string): Org[] {
  const { byId } = units()
  const chain: Org[] = []
  for (let org = byId.get(orgId); org; org = byId.get(org.parentId ?? '')) chain.unshift(org)
  return chain
}

/** The ids of a unit and of all units below it: what its people may see. */
export function scopeOf(orgId: string): string[] {
  const { below } = units()
  const scope = [orgId]
  for (const id of scope) scope.push(...(below.get(id) ?? []).map(({ id }) => id))
  return scope
}

export const isWithin = (orgId: string, scope: string) => chainOf(orgId).some(({ id }) => id === scope)

/** Leaders act for their own team, districts for all of theirs. */
export function mustLead(orgId: string, me: Me): void {
  if (me.role === Role.member || !isWithin(orgId, me.orgId)) refuse('您没有此操作的权限')
}

/** The district of a team, or the district itself. */
export const districtOf = (orgId: string): Org =>
  must(
    chainOf(orgId).find(({ organizationLevel }) => organizationLevel === '车间'),
    '未找到所属区队',
  )

/** The units whose people somebody may look up: his whole district, since teams work into each other's hands. */
export const reachOf = (me: Me) =>
  scopeOf(chainOf(me.orgId).find(({ organizationLevel }) => organizationLevel === '车间')?.id ?? me.orgId)

/** Those of the wanted units, and of all below them, that are within reach. */
export function withinReach(me: Me, wanted: string[]): string[] {
  const reach = reachOf(me)
  const units = new Set(wanted.flatMap(scopeOf))
  return reach.filter(id => units.has(id))
}

export const teamsOf = (orgId: string): Org[] => {
  const scope = new Set(scopeOf(orgId))
  return orgsOf('班组').filter(({ id }) => scope.has(id))
}

export const findUser = (id: string): User | undefined => findRow(users, id)

/** A value of a dictionary that has to be chosen. */
export function codeOf(dictKey: string, value: string | undefined, message: string): string {
  const code = filled(value, message)
  const item = and(eq(dictItems.dictKey, dictKey), eq(dictItems.value, code))
  return db.select().from(dictItems).where(item).get() ? code : refuse('所选选项不存在，请重新选择')
}

/** Looks up at once all people that some records name. */
export const usersById = (ids: (string | null)[]): Map<string, User> => rowsById(users, ids)

/** The same for records that only tell the names. */
export function namesOf(ids: (string | null)[]): (id: string | null) => string {
  const people = usersById(ids)
  return id => people.get(id ?? '')?.name ?? ''
}

/** The same for several people in one line, each once. Lines of one answer are seen together. */
export function linesOfNames(ids: string[]): (some: Iterable<string>) => string {
  const people = usersById(ids)
  return some =>
    tellApart(
      [...new Set(some)].flatMap(id => people.get(id) ?? []),
      [...people.values()],
    ).join('、')
}

const everIn = (orgIds: string[]) => db.select({ id: stays.userId }).from(stays).where(inArray(stays.orgId, orgIds))

/** Whom somebody may mean who types part of a name into a search: anybody, or people who are or were in these units. */
export const idsByName = (text: string | undefined, orgIds?: string[]): string[] =>
  text?.trim()
    ? db
        .select({ id: users.id })
        .from(users)
        .where(
          and(
            orgIds && or(inArray(users.orgId, orgIds), inArray(users.id, everIn(orgIds))),
            contains(text, users.name),
          ),
        )
        .all()
        .map(({ id }) => id)
    : []

/**
 * People of exactly these units, cancelled accounts left out, in a stable order. Whatever tells of a past day or month
 * asks `membersOf`.
 */
export function usersOf(orgIds: string[], role?: Role): User[] {
  return db
    .select()
    .from(users)
    .where(and(inArray(users.orgId, orgIds), eq(users.isDisabled, 0), role && eq(users.role, role)))
    .orderBy(asc(users.jobNumber))
    .all()
}

/** Refuses people who are not of these units, or no longer, and says who they are. */
export function mustBelong(userIds: string[], orgIds: string[]): void {
  const own = new Set(usersOf(orgIds).map(({ id }) => id))
  const others = userIds.filter(id => !own.has(id))
  if (!others.length) return
  const names = [...usersById(others).values()].map(({ name }) => name).join('、')
  throw new Refusal(`${names || '所选人员'}不在本单位，请核对后再提交`, LEFT, others)
}

export const leadersOf = (teamId: string) => usersOf([teamId], Role.leader)

/** Those whose accounts were cancelled, for queries. */
export const isGone = db.select({ id: users.id }).from(users).where(eq(users.isDisabled, 1))
/** Who takes over what somebody of a team leaves behind. */
export const successorIn = (teamId: string): User | undefined => leadersOf(teamId)[0] ?? usersOf([teamId])[0]
export const districtUsersOf = (orgId: string) => usersOf([districtOf(orgId).id], Role.district)

/** People are shown as name and job number, several of them joined by commas. */
export const personText = (...people: { name: string; jobNumber: string }[]) =>
  people.map(({ name, jobNumber }) => `${name}-${jobNumber}`).join(',')
