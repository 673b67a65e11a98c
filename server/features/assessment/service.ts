import { and, between, eq, inArray, isNull, like, sql } from 'drizzle-orm'
import { db } from '../../core/database'
import { count } from '../../core/paging'
import { dailyTasks } from '../dailyTasks/tables'
import { dailyScores, monthlyScores } from './tables'

interface Progress {
  assessed: number
  open: number
}

const people = (column: typeof dailyTasks.directorId | typeof dailyScores.membersId) =>
  sql<number>`count(distinct ${column})`

/** How many people of these teams have been assessed, and how many not yet, by day. Whoever had a task that day is to be assessed. */
export function progressByDay(orgIds: string[], first: string, last = first): Map<string, Progress> {
  const assessed = db
    .select({ day: dailyScores.assessDate, people: people(dailyScores.membersId) })
    .from(dailyScores)
    .where(and(inArray(dailyScores.orgId, orgIds), between(dailyScores.assessDate, first, last)))
    .groupBy(dailyScores.assessDate)
    .all()
  const open = db
    .select({ day: dailyTasks.dailyTime, people: people(dailyTasks.directorId) })
    .from(dailyTasks)
    .leftJoin(
      dailyScores,
      and(eq(dailyScores.membersId, dailyTasks.directorId), eq(dailyScores.assessDate, dailyTasks.dailyTime)),
    )
    .where(and(inArray(dailyTasks.orgId, orgIds), between(dailyTasks.dailyTime, first, last), isNull(dailyScores.id)))
    .groupBy(dailyTasks.dailyTime)
    .all()
  const days = new Map(assessed.map(({ day, people }) => [day, { assessed: people, open: 0 }]))
  for (const { day, people } of open) days.set(day, { assessed: days.get(day)?.assessed ?? 0, open: people })
  return days
}

/** The same for a month (yyyy-MM) that is over: whoever has daily scores in it needs one for the month. */
export function progressOfMonth(orgId: string, month: string): Progress {
  const all = db
    .select({ people: people(dailyScores.membersId) })
    .from(dailyScores)
    .where(and(eq(dailyScores.orgId, orgId), like(dailyScores.assessDate, `${month}-%`)))
    .get()!.people
  const assessed = count(monthlyScores, and(eq(monthlyScores.orgId, orgId), eq(monthlyScores.month, month)))
  return { assessed, open: Math.max(0, all - assessed) }
}
