import { createHash, randomBytes } from 'node:crypto'
import { eq } from 'drizzle-orm'
import { db } from '../../core/database'
import { must } from '../../core/refusal'
import type { Me } from '../../core/session'
import { identifySession, sessionIdOf } from '../account/service'
import { panTokens } from './tables'

const digest = (token: string) => createHash('sha256').update(token).digest('hex')

export function openDrive(sessionToken: string): string {
  const token = randomBytes(24).toString('base64url')
  const sessionId = sessionIdOf(sessionToken)
  db.delete(panTokens).where(eq(panTokens.sessionId, sessionId)).run()
  db.insert(panTokens)
    .values({ id: digest(token), sessionId })
    .run()
  return token
}

export function holderOf(token: string): Me | undefined {
  const row = token
    ? db
        .select()
        .from(panTokens)
        .where(eq(panTokens.id, digest(token)))
        .get()
    : undefined
  return row && identifySession(row.sessionId)
}

/** Never in the words with which a session ends: that would log the user out of the app. */
export const mustHold = (token: string): Me => must(holderOf(token), '云盘登录已失效，请重新打开')
