import { createHash, randomBytes } from 'node:crypto'
import { and, eq, ne, sql } from 'drizzle-orm'
import { afterCommit, db } from '../../core/database'
import type { Me } from '../../core/session'
import { users } from '../directory/tables'
import { sessions } from './tables'

const DAY = 86_400_000
const LIFETIME = 30 * DAY

/** Under which a session is kept: its token stays with the phone. */
export const sessionIdOf = (token: string) => createHash('sha256').update(token).digest('hex')

/** A push address belongs to whoever logged in last on that phone. */
const freeAddress = (pushAddress: string) =>
  db.update(sessions).set({ pushAddress: null }).where(eq(sessions.pushAddress, pushAddress)).run()

export function openSession(userId: string, pushAddress?: string): { access_token: string } {
  const token = randomBytes(24).toString('base64url')
  if (pushAddress) freeAddress(pushAddress)
  db.insert(sessions)
    .values({ id: sessionIdOf(token), userId, pushAddress, usedTime: Date.now() })
    .run()
  return { access_token: token }
}

/** The push service has given its phone another address. */
export function moveSession(token: string, pushAddress: string): void {
  freeAddress(pushAddress)
  db.update(sessions)
    .set({ pushAddress })
    .where(eq(sessions.id, sessionIdOf(token)))
    .run()
}

/** Its push address and its token for the drive end with it. */
export const endSession = (token: string) =>
  void db
    .delete(sessions)
    .where(eq(sessions.id, sessionIdOf(token)))
    .run()

/** Everywhere, or everywhere but where this token is used. */
export const endSessions = (userId: string, token = '') =>
  void db
    .delete(sessions)
    .where(and(eq(sessions.userId, userId), ne(sessions.id, sessionIdOf(token))))
    .run()

const found = db
  .select({
    id: users.id,
    name: users.name,
    jobNumber: users.jobNumber,
    avatar: users.avatar,
    role: users.role,
    orgId: users.orgId,
    usedTime: sessions.usedTime,
  })
  .from(sessions)
  .innerJoin(users, eq(users.id, sessions.userId))
  .where(and(eq(sessions.id, sql.placeholder('id')), eq(users.isDisabled, 0)))

let prepared: ReturnType<typeof found.prepare> | undefined

/** Who holds this token; a session that nobody used for thirty days has ended. */
export const identify = (token: string): Me | undefined => identifySession(sessionIdOf(token))

export function identifySession(id: string): Me | undefined {
  const row = (prepared ??= found.prepare()).get({ id })
  if (!row || Date.now() - row.usedTime > LIFETIME) return undefined
  // Where nothing can be written any more, people can still read.
  if (Date.now() - row.usedTime > DAY)
    afterCommit(() => void db.update(sessions).set({ usedTime: Date.now() }).where(eq(sessions.id, id)).run())
  const { usedTime: _, ...user } = row
  return user
}
