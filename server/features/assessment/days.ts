import { and, asc, between, inArray } from 'drizzle-orm'
import type { DailyAssess } from '../../../contract/assessment/endpoints'
import { db } from '../../core/database'
import { addDays, today } from '../../core/dates'
import { groupBy } from '../../core/groups'
import { daysOf } from '../attendance/service'
import { workOf } from '../dailyTasks/service'
import { historyOf, membersOf, type User } from '../directory/service'
import { locks } from './months'
import { countsByDate, type Progress } from './progress'
import { dailyScores } from './tables'

export const scoresOf = (ids: string[], first: string, last = first) =>
  db
    .select()
    .from(dailyScores)
    .where(and(inArray(dailyScores.membersId, ids), between(dailyScores.assessDate, first, last)))
    .orderBy(asc(dailyScores.assessDate))
    .all()

/** These people on these days: what they had to do, how they were there, and which score they got. */
export function assessedDays(people: User[], first: string, last = first): DailyAssess[] {
  const ids = people.map(({ id }) => id)
  const scores = new Map(scoresOf(ids, first, last).map(row => [`${row.membersId} ${row.assessDate}`, row]))
  const work = groupBy(workOf(ids, first, last), ({ userId, date }) => `${userId} ${date}`)
  const isLocked = locks(ids)
  return daysOf(people, first, last).map(({ user, date, type }) => {
    const score = scores.get(`${user.id} ${date}`)
    const tasks = work.get(`${user.id} ${date}`) ?? []
    return {
      id: score?.id ?? '',
      membersId: user.id,
      membersName: user.name,
      code: user.jobNumber,
      avatar: user.avatar,
      assessDate: date,
      score: score?.score ?? null,
      description: score?.description ?? '',
      // A score that was given can be seen and corrected.
      taskStatus: tasks.some(({ hasBegun }) => hasBegun) || !!score,
      taskNum: tasks.length,
      task: [...new Set(tasks.map(({ task }) => task.taskName))].join('、'),
      attendanceTypeId: type?.id ?? '',
      attendanceTypeName: type?.name ?? '',
      state: type?.state ?? null,
      isMonthlyAssess: isLocked(user.id, date),
    }
  })
}

/** The days on which somebody got a score, the oldest first. */
export function scoredDays(user: User, first: string, last: string): DailyAssess[] {
  const scores = scoresOf([user.id], first, last)
  return scores.length
    ? assessedDays([user], scores[0]!.assessDate, scores.at(-1)!.assessDate).filter(({ id }) => id)
    : []
}

/** Best first. Equal scores share a rank, and who has no score has none. */
export function ranked(days: DailyAssess[]) {
  const valueOf = ({ score }: DailyAssess) => score ?? -1
  return days
    .toSorted((a, b) => valueOf(b) - valueOf(a))
    .map((day, _, all) => ({
      ...day,
      rank: day.score === null ? null : 1 + all.filter(other => valueOf(other) > valueOf(day)).length,
    }))
}

/** How many days back a day can be assessed. */
const DAYS = 34
export const firstAssessedDay = () => addDays(today(), 1 - DAYS)

interface OpenDay {
  membersId: string
  day: string
}
const keyOf = ({ membersId, day }: OpenDay) => `${membersId} ${day}`

/** The days for which these people can still get a score: they had work, and their month has not been confirmed. */
export function openDaysOf(ids: string[], first: string, last = first): OpenDay[] {
  const scored = new Set(scoresOf(ids, first, last).map(row => `${row.membersId} ${row.assessDate}`))
  const isLocked = locks(ids)
  const worked = workOf(ids, first, last)
    .filter(({ hasBegun }) => hasBegun)
    .map(({ userId, date }) => ({ membersId: userId, day: date }))
  return [...new Map(worked.map(row => [keyOf(row), row])).values()].filter(
    row => !scored.has(keyOf(row)) && !isLocked(row.membersId, row.day),
  )
}

/**
 * How many of those who belonged to these teams on a day have a score, and how many can still get one because they had
 * work.
 */
export function progressByDay(orgIds: string[], first: string, last = first): Map<string, Progress> {
  const { people, unitOf } = historyOf(orgIds, first)
  const ids = people.map(({ id }) => id)
  const assessed = scoresOf(ids, first, last).map(({ membersId, assessDate }) => ({ membersId, day: assessDate }))
  return countsByDate(assessed, openDaysOf(ids, first, last), ({ membersId, day }) => unitOf(membersId, day) && day)
}

/** The same for one day, as it travels. */
export function countsOn(orgIds: string[], day: string) {
  const { assessed, open } = progressByDay(orgIds, day).get(day) ?? { assessed: 0, open: 0 }
  return { sumPerson: membersOf(orgIds, day).length, noDailyPerson: open, dailyPerson: assessed }
}
