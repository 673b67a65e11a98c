import { eq, sql } from 'drizzle-orm'
import { db } from '../../core/database'
import { now, secondsSince } from '../../core/dates'
import type { Me } from '../../core/session'
import { studyClocks } from './tables'

const MINUTE = 60
const WEEK = 7 * 86_400

const clockOf = (userId: string) => db.select().from(studyClocks).where(eq(studyClocks.userId, userId)).get()

/**
 * Notes that somebody has opened something to learn: after a report his clock starts anew. If more than a minute was
 * left on it, a phone without signal may still have something to report: then it goes on, less the time since the
 * last report.
 */
export function openItem({ id: userId }: Me): void {
  const clock = clockOf(userId)
  if (!clock) return void db.insert(studyClocks).values({ userId, startTime: now() }).run()
  if (!clock.reportedTime) return
  const passed = secondsSince(clock.startTime)
  const reported = clock.reported + secondsSince(clock.reportedTime)
  const goesOn = passed < WEEK && passed - reported > MINUTE
  db.update(studyClocks)
    .set({ reportedTime: '', ...(goesOn ? { reported } : { startTime: now(), reported: 0 }) })
    .where(eq(studyClocks.userId, userId))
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
