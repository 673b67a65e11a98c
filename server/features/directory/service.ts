import { and, asc, eq, inArray } from 'drizzle-orm'
import { Role } from '../../../contract/core/roles'
import { db } from '../../core/database'
import { must } from '../../core/refusal'
import { orgs, users } from './tables'

export type Org = typeof orgs.$inferSelect
export type User = typeof users.$inferSelect

export const allOrgs = (): Org[] => db.select().from(orgs).orderBy(asc(orgs.sort), asc(orgs.id)).all()

export const findOrg = (id: string): Org | undefined => db.select().from(orgs).where(eq(orgs.id, id)).get()

/** A unit and everything above it, from the top down to the unit itself. */
export function chainOf(orgId: string): Org[] {
  const org = findOrg(orgId)
  return org ? [...(org.parentId ? chainOf(org.parentId) : []), org] : []
}

/** The ids of a unit and of all units below it: what its people may see. */
export function scopeOf(orgId: string): string[] {
  const all = allOrgs()
  const scope = [orgId]
  for (const id of scope) scope.push(...all.filter(({ parentId }) => parentId === id).map(({ id }) => id))
  return scope
}

export const isWithin = (orgId: string, scope: string) => chainOf(orgId).some(({ id }) => id === scope)

/** The district of a team, or the district itself. */
export const districtOf = (orgId: string): Org =>
  must(chainOf(orgId).find(({ organizationLevel }) => organizationLevel === '车间'), '未找到所属区队')

export const teamsOf = (orgId: string): Org[] => {
  const scope = scopeOf(orgId)
  return allOrgs().filter(org => org.organizationLevel === '班组' && scope.includes(org.id))
}

export const findUser = (id: string): User | undefined => db.select().from(users).where(eq(users.id, id)).get()

/** Looks up at once all people that some records name. */
export const usersById = (ids: (string | null)[]): Map<string, User> =>
  new Map(db.select().from(users).where(inArray(users.id, [...new Set(ids.filter(id => id !== null))])).all().map(user => [user.id, user]))

/** People of exactly these units, cancelled accounts left out, in a stable order. */
export function usersOf(orgIds: string[], role?: Role): User[] {
  return db.select().from(users)
    .where(and(inArray(users.orgId, orgIds), eq(users.isDisabled, 0), role && eq(users.role, role)))
    .orderBy(asc(users.jobNumber)).all()
}

export const leadersOf = (teamId: string) => usersOf([teamId], Role.leader)
export const districtUsersOf = (orgId: string) => usersOf([districtOf(orgId).id], Role.district)

/** People are shown as name and job number, several of them joined by commas. */
export const personText = (...people: { name: string, jobNumber: string }[]) =>
  people.map(({ name, jobNumber }) => `${name}-${jobNumber}`).join(',')
