import { and, asc, eq, gte, inArray, or } from 'drizzle-orm'
import { union } from 'drizzle-orm/sqlite-core'
import { db } from '../../core/database'
import { groupBy } from '../../core/groups'
import { isAmong } from '../../core/search'
import type { Me } from '../../core/session'
import { findUser, isWithin, type User } from './service'
import { stays, users } from './tables'
import { units } from './units'

/**
 * Where somebody belonged on a day; in a period, in which team he did last, or unit if he was in none. Empty if he was
 * nowhere.
 */
type UnitOf = (userId: string, first: string, last?: string) => string

/** The units of these people on any day from `since` on. */
export function unitLookup(userIds: string[], since: string): UnitOf {
  const past = db
    .select()
    .from(stays)
    .where(and(isAmong(stays.userId, userIds), gte(stays.lastDay, since)))
    .orderBy(asc(stays.lastDay))
    .all()
  const present = db
    .select({ userId: users.id, orgId: users.orgId })
    .from(users)
    .where(and(isAmong(users.id, userIds), eq(users.isDisabled, 0)))
    .all()
    .map(stay => ({ ...stay, lastDay: '9999' }))
  const places = groupBy([...past, ...present], ({ userId }) => userId)
  const { byId } = units()
  return (userId, first, last = first) => {
    const touched = places
      .get(userId)
      ?.filter(({ orgId, lastDay }, index, all) => orgId && lastDay >= first && (all[index - 1]?.lastDay ?? '') < last)
    return (
      (touched?.findLast(({ orgId }) => byId.get(orgId)?.organizationLevel === '班组') ?? touched?.at(-1))?.orgId ?? ''
    )
  }
}

/** All units in which any of these people is or was. */
export const everyUnitOf = (userIds: string[]): string[] =>
  union(
    db.select({ orgId: users.orgId }).from(users).where(isAmong(users.id, userIds)),
    db.select({ orgId: stays.orgId }).from(stays).where(isAmong(stays.userId, userIds)),
  )
    .all()
    .map(({ orgId }) => orgId)

/** Everybody who has belonged to these units since a day, in a stable order, and in which of them on what day. */
export function historyOf(orgIds: string[], since: string): { people: User[]; unitOf: UnitOf } {
  const left = db
    .select({ id: stays.userId })
    .from(stays)
    .where(and(inArray(stays.orgId, orgIds), gte(stays.lastDay, since)))
  const people = db
    .select()
    .from(users)
    .where(or(and(inArray(users.orgId, orgIds), eq(users.isDisabled, 0)), inArray(users.id, left)))
    .orderBy(asc(users.jobNumber))
    .all()
  const unitOf = unitLookup(
    people.map(({ id }) => id),
    since,
  )
  const own = new Set(orgIds)
  return {
    people,
    unitOf(...of) {
      const orgId = unitOf(...of)
      return own.has(orgId) ? orgId : ''
    },
  }
}

/**
 * Who belonged to these units on a day that may be over, each with his unit of then. For a period it is those who were
 * in them last.
 */
export function membersOf(orgIds: string[], first: string, last = first): User[] {
  const { people, unitOf } = historyOf(orgIds, first)
  return people.map(user => ({ ...user, orgId: unitOf(user.id, first, last) })).filter(({ orgId }) => orgId)
}

/** Somebody whose records of a day or period a user may read: himself, his unit's people, and those who were so then. */
export function readable(me: Me, id: string, first: string, last = first): User | undefined {
  const user = findUser(id)
  const isOurs = (orgId: string) => isWithin(orgId, me.orgId)
  return user && (isOurs(user.orgId) || isOurs(unitLookup([id], first)(id, first, last))) ? user : undefined
}
