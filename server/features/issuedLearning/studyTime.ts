import { eq, sql } from 'drizzle-orm'
import { db } from '../../core/database'
import { now, secondsSince } from '../../core/dates'
import type { Me } from '../../core/session'
import { studyClocks } from './tables'

const MINUTE = 60

const clockOf = (userId: string) => db.select().from(studyClocks).where(eq(studyClocks.userId, userId)).get()

/** Notes that somebody has opened something to learn: the first one after his last report starts his clock anew. */
export function openItem({ id: userId }: Me): void {
  const clock = clockOf(userId)
  if (clock && !clock.reportedTime) return
  // When the signal returns, old reports and new questions arrive in any order.
  const goesOn = clock && secondsSince(clock.reportedTime) < MINUTE
  const fields = { reportedTime: '', ...(!goesOn && { startTime: now(), reported: 0 }) }
  db.insert(studyClocks)
    .values({ userId, startTime: now() })
    .onConflictDoUpdate({ target: studyClocks.userId, set: fields })
    .run()
}

/**
 * What counts of the seconds that a phone reports: no more than have passed on the clock, less those of
 * other reports. One that had to wait for a signal counts whole. Also answers when the visit ended.
 */
export function timeSpent(seconds: number, studiedTime = now(), { id: userId }: Me) {
  const clock = clockOf(userId)
  if (!clock) return { studyDuration: 0, createdTime: now() }
  const { startTime, reported } = clock
  const studyDuration = Math.max(0, Math.min(seconds, secondsSince(startTime) - reported))
  db.update(studyClocks)
    .set({ reported: sql`${studyClocks.reported} + ${studyDuration}`, reportedTime: now() })
    .where(eq(studyClocks.userId, userId))
    .run()
  const isPossible = studiedTime >= startTime && studiedTime <= now()
  return { studyDuration, createdTime: isPossible ? studiedTime : now() }
}
