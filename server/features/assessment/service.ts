import { and, eq, inArray, like, notInArray, sql } from 'drizzle-orm'
import { db } from '../../core/database'
import { count } from '../../core/paging'
import { dailyTasks } from '../dailyTasks/tables'
import { dailyScores, monthlyScores } from './tables'

interface Progress { assessed: number, open: number }

const people = (column: typeof dailyTasks.directorId | typeof dailyScores.membersId) => sql<number>`count(distinct ${column})`
const ofDay = (orgIds: string[], day: string) => and(inArray(dailyScores.orgId, orgIds), eq(dailyScores.assessDate, day))

/** Whoever had a task that day is to be assessed; how many have been? */
export function progressOfDay(orgIds: string[], day: string): Progress {
  const assessed = count(dailyScores, ofDay(orgIds, day))
  const scored = db.select({ id: dailyScores.membersId }).from(dailyScores).where(ofDay(orgIds, day))
  const open = db.select({ people: people(dailyTasks.directorId) }).from(dailyTasks)
    .where(and(inArray(dailyTasks.orgId, orgIds), eq(dailyTasks.dailyTime, day), notInArray(dailyTasks.directorId, scored))).get()!.people
  return { assessed, open }
}

/** Whoever has scores in a month that is over needs one for the whole of it. */
export function progressOfMonth(orgId: string, month: string): Progress {
  const all = db.select({ people: people(dailyScores.membersId) }).from(dailyScores)
    .where(and(eq(dailyScores.orgId, orgId), like(dailyScores.assessDate, `${month}-%`))).get()!.people
  const assessed = count(monthlyScores, and(eq(monthlyScores.orgId, orgId), eq(monthlyScores.month, month)))
  return { assessed, open: Math.max(0, all - assessed) }
}
