import { and, count, desc, gt, inArray, like, lt, sql, type Column } from 'drizzle-orm'
import { fromHundredths, hundredths } from '../../../contract/core/amounts'
import type { MonthlyAssess } from '../../../contract/assessment/endpoints'
import { db } from '../../core/database'
import { monthOf, today } from '../../core/dates'
import { historyOf, type User } from '../directory/service'
import { countsByDate, type Progress } from './progress'
import { dailyScores, monthlyScores } from './tables'

const MONTH = 7
export const monthOfDay = (day: string) => day.slice(0, MONTH)
/** The same in a query. */
const monthIn = (day: Column) => sql<string>`substr(${day}, 1, ${sql.raw(String(MONTH))})`

/** A month that can be confirmed is named by itself and by whose it is. */
const idOf = (membersId: string, month: string) => `${month}-${membersId}`
export const readId = (id: string) => ({ month: monthOfDay(id), membersId: id.slice(MONTH + 1) })

/** A confirmed 0 leaves the days of a month open. */
const isConfirmed = gt(monthlyScores.actualScore, 0)

/** Whether a day of somebody belongs to a month that has been confirmed. */
export function locks(ids: string[]): (membersId: string, day: string) => boolean {
  const confirmed = db
    .select()
    .from(monthlyScores)
    .where(and(inArray(monthlyScores.membersId, ids), isConfirmed))
    .all()
  const months = new Set(confirmed.map(({ membersId, month }) => idOf(membersId, month)))
  return (membersId, day) => months.has(idOf(membersId, monthOfDay(day)))
}

const confirmedMonths = (ids: string[]) =>
  new Map(
    db
      .select()
      .from(monthlyScores)
      .where(inArray(monthlyScores.membersId, ids))
      .all()
      .map(row => [idOf(row.membersId, row.month), row]),
  )

/** The months in which these people got scores, the newest first, or one month of them. */
export function scoredMonths(people: User[], month = ''): MonthlyAssess[] {
  const ids = people.map(({ id }) => id)
  const users = new Map(people.map(user => [user.id, user]))
  const confirmed = confirmedMonths(ids)
  const ofDay = monthIn(dailyScores.assessDate)
  return db
    .select({
      membersId: dailyScores.membersId,
      month: ofDay,
      sum: sql<number>`sum(${dailyScores.score})`,
      days: count(),
    })
    .from(dailyScores)
    .where(and(inArray(dailyScores.membersId, ids), like(dailyScores.assessDate, `${month}%`)))
    .groupBy(dailyScores.membersId, ofDay)
    .orderBy(desc(ofDay))
    .all()
    .map(({ membersId, month, sum, days }) => {
      const row = confirmed.get(idOf(membersId, month))
      return {
        ...unscored(users.get(membersId)!, month),
        id: month < monthOfDay(today()) ? idOf(membersId, month) : '',
        sumScore: fromHundredths(hundredths(sum)),
        averageScore: fromHundredths(hundredths(sum / days)),
        actualScore: row?.actualScore ?? null,
        description: row?.description ?? '',
      }
    })
}

const unscored = ({ id, name, jobNumber, avatar }: User, month: string): MonthlyAssess => ({
  id: '',
  membersId: id,
  membersName: name,
  code: jobNumber,
  avatar,
  assessDate: month,
  sumScore: null,
  averageScore: null,
  actualScore: null,
  description: '',
})

/** A month of everybody in a team, with scores or without. */
export function teamMonth(people: User[], month: string): MonthlyAssess[] {
  const scored = new Map(scoredMonths(people, month).map(row => [row.membersId, row]))
  return people.map(user => scored.get(user.id) ?? unscored(user, month))
}

/**
 * Of each month that is over and has scores: how many of those who were in these teams last have been confirmed, and how
 * many not yet.
 */
export function progressByMonth(orgIds: string[]): Map<string, Progress> {
  const { people, unitOf } = historyOf(orgIds, '')
  const ids = people.map(({ id }) => id)
  const month = monthIn(dailyScores.assessDate)
  const scored = db
    .selectDistinct({ membersId: dailyScores.membersId, month })
    .from(dailyScores)
    .where(and(inArray(dailyScores.membersId, ids), lt(dailyScores.assessDate, monthOfDay(today()))))
    .all()
  const confirmed = confirmedMonths(ids)
  const isDone = (row: (typeof scored)[0]) => confirmed.has(idOf(row.membersId, row.month))
  return countsByDate(
    scored.filter(isDone),
    scored.filter(row => !isDone(row)),
    ({ membersId, month }) => {
      const { first, last } = monthOf(month)
      return unitOf(membersId, first, last) && month
    },
  )
}
