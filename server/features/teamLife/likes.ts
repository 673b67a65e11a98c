import { and, eq, inArray, sql } from 'drizzle-orm'
import { db } from '../../core/database'
import { setMark } from '../../core/marks'
import { now } from '../../core/dates'
import type { Me } from '../../core/session'
import { likes } from './tables'

/** Gives a like, or takes it back. */
export function like(sourceId: string, me: Me, isOn?: boolean): void {
  const mine = and(eq(likes.sourceId, sourceId), eq(likes.userId, me.id))
  setMark(likes, mine, { sourceId, userId: me.id, createdTime: now() }, isOn)
}

/** How many people like each of these records, and whether the user is one of them. */
export function likesOf(ids: string[], me: Me): (id: string) => { liked: boolean; likeNum: number } {
  const counts = db
    .select({
      id: likes.sourceId,
      likeNum: sql<number>`count(*)`,
      mine: sql<number>`sum(${likes.userId} = ${me.id})`,
    })
    .from(likes)
    .where(inArray(likes.sourceId, ids))
    .groupBy(likes.sourceId)
    .all()
  const byId = new Map(counts.map(row => [row.id, row]))
  return id => ({ liked: !!byId.get(id)?.mine, likeNum: byId.get(id)?.likeNum ?? 0 })
}
