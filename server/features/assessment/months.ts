import { and, count, desc, gt, inArray, like, sql } from 'drizzle-orm'
import { fromHundredths, hundredths } from '../../../contract/core/amounts'
import type { MonthlyAssess } from '../../../contract/assessment/endpoints'
import { db } from '../../core/database'
import { today } from '../../core/dates'
import type { User } from '../directory/service'
import type { Progress } from './days'
import { dailyScores, monthlyScores } from './tables'

const MONTH = 7
export const monthOfDay = (day: string) => day.slice(0, MONTH)

/** A month that can be confirmed is named by itself and by whose it is. */
const idOf = (membersId: string, month: string) => `${month}-${membersId}`
export const readId = (id: string) => ({ month: monthOfDay(id), membersId: id.slice(MONTH + 1) })

/** Whether a day of somebody belongs to a month that has been confirmed. A confirmed 0 leaves it open. */
export function locks(ids: string[]): (membersId: string, day: string) => boolean {
  const confirmed = db
    .select()
    .from(monthlyScores)
    .where(and(inArray(monthlyScores.membersId, ids), gt(monthlyScores.actualScore, 0)))
    .all()
  const months = new Set(confirmed.map(({ membersId, month }) => idOf(membersId, month)))
  return (membersId, day) => months.has(idOf(membersId, monthOfDay(day)))
}

/** The months in which these people got scores, the newest first, or one month of them. */
export function scoredMonths(people: User[], month = ''): MonthlyAssess[] {
  const ids = people.map(({ id }) => id)
  const users = new Map(people.map(user => [user.id, user]))
  const confirmed = new Map(
    db
      .select()
      .from(monthlyScores)
      .where(inArray(monthlyScores.membersId, ids))
      .all()
      .map(row => [idOf(row.membersId, row.month), row]),
  )
  const ofDay = sql<string>`substr(${dailyScores.assessDate}, 1, ${sql.raw(String(MONTH))})`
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

/** Of those whose month can be confirmed: how many have been, and how many not yet. */
export function progressOfMonth(people: User[], month: string): Progress {
  const rows = scoredMonths(people, month).filter(({ id }) => id)
  const open = rows.filter(({ actualScore }) => actualScore === null).length
  return { assessed: rows.length - open, open }
}
