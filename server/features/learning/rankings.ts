import { and, count, countDistinct, eq, gte, inArray, lte, sql, sum } from 'drizzle-orm'
import type { SQLiteColumn } from 'drizzle-orm/sqlite-core'
import type { learning } from '../../../contract/learning/endpoints'
import type { Ranked } from '../../../contract/learning/records'
import { db } from '../../core/database'
import { mondayOf, today } from '../../core/dates'
import { groupBy } from '../../core/groups'
import { isAmong, isInYear } from '../../core/search'
import type { Handlers, Only } from '../../core/session'
import { orgNames, teamsOf, usersOf, withinReach, type User } from '../directory/service'
import { distributions, distributionUsers, studies } from '../issuedLearning/tables'

/** Phones cut what they show to whole seconds: rounded up, a minute is never one second short. */
export const minutesOf = (seconds: number) => Math.ceil((seconds / 60) * 1e6) / 1e6

/** The seconds that people have studied courses from the first to the last day, all in all and by their own choice. */
const secondsOf = (people: User[], first: string, last = first) =>
  db
    .select({
      userId: studies.userId,
      total: sum(studies.studyDuration).mapWith(Number),
      own: sql<number>`sum(case when ${studies.distributionId} = '' then ${studies.studyDuration} else 0 end)`,
    })
    .from(studies)
    .where(
      and(
        isAmong(
          studies.userId,
          people.map(({ id }) => id),
        ),
        gte(studies.createdTime, first),
        lte(studies.createdTime, `${last} 23:59:59`),
        eq(studies.kind, 'course'),
      ),
    )
    .groupBy(studies.userId)
    .all()

/** What the people of these units have studied on a day, the most diligent first. */
function timesOf(orgIds: string[], day: string): (Ranked & { hasStudied: boolean })[] {
  const people = usersOf(orgIds)
  const timeOf = new Map(secondsOf(people, day).map(time => [time.userId, time]))
  const teams = orgNames()
  return people
    .map(({ id, jobNumber, name, orgId }) => {
      const { total = 0, own = 0 } = timeOf.get(id) ?? {}
      return {
        jobNumber,
        name,
        orgId,
        teamName: teams.get(orgId) ?? '',
        zxDuration: minutesOf(own),
        bxDuration: minutesOf(total - own),
        totalStudyDuration: minutesOf(total),
        hasStudied: timeOf.has(id),
      }
    })
    .sort((a, b) => b.totalStudyDuration - a.totalStudyDuration)
}

const averageOf = (rows: Ranked[]) => rows.reduce((sum, row) => sum + row.totalStudyDuration, 0) / rows.length

/** The month of a moment, as a number. */
const monthIn = (column: SQLiteColumn) => sql<number>`cast(substr(${column}, 6, 2) as integer)`

/** The months of this year up to now. */
const months = () => Array.from({ length: Number(today().slice(5, 7)) }, (_, index) => index + 1)

export const rankingHandlers: Handlers<
  Only<
    typeof learning,
    `GET /ReUserLearning/${'ranking' | 'queryFrom'}${string}` | `POST /ReDistributionResource/${string}`
  >
> = {
  'GET /ReUserLearning/rankingOfUser': ({ orgId, createdTime }, me) =>
    timesOf(withinReach(me, [orgId]), createdTime).filter(({ hasStudied }) => hasStudied),

  'GET /ReUserLearning/rankingOfOrg'({ orgId, createdTime }, me) {
    const reach = new Set(withinReach(me, [orgId]))
    const teams = teamsOf(orgId).map(({ id }) => id)
    const rows = timesOf(
      teams.filter(id => reach.has(id)),
      createdTime,
    )
    return [...groupBy(rows, row => row.orgId).values()].sort((a, b) => averageOf(b) - averageOf(a)).flat()
  },

  'GET /ReUserLearning/queryFromWeek'({ orgId }, me) {
    const people = usersOf(withinReach(me, [orgId]))
    const seconds = new Map(secondsOf(people, mondayOf(today()), today()).map(({ userId, total }) => [userId, total]))
    return people
      .map(({ id, name, avatar }) => ({ name, avatar, studyDuration: seconds.get(id) ?? 0 }))
      .sort((a, b) => b.studyDuration - a.studyDuration)
  },

  'POST /ReDistributionResource/countIssuedByYear'({ orgId }, me) {
    const people = usersOf(withinReach(me, [orgId])).map(({ id }) => id)
    const year = today().slice(0, 4)
    const issued = (column: typeof distributions.createdTime | typeof distributionUsers.learnedTime) =>
      db
        .select({ month: monthIn(column), rows: count() })
        .from(distributionUsers)
        .innerJoin(distributions, eq(distributions.id, distributionUsers.distributionId))
        .where(and(inArray(distributionUsers.userId, people), eq(distributions.kind, 'course'), isInYear(column, year)))
        .groupBy(monthIn(column))
        .all()
    const own = db
      .select({ month: monthIn(studies.createdTime), rows: countDistinct(sql`${studies.userId} || ${studies.itemId}`) })
      .from(studies)
      .where(
        and(
          inArray(studies.userId, people),
          eq(studies.kind, 'course'),
          eq(studies.distributionId, ''),
          isInYear(studies.createdTime, year),
        ),
      )
      .groupBy(monthIn(studies.createdTime))
      .all()
    const learned = issued(distributionUsers.learnedTime)
    const of = (rows: typeof own, month: number) => rows.find(row => row.month === month)?.rows ?? 0
    return {
      months: Object.fromEntries(
        months().map(month => [`${month}月`, { learedNum: of(learned, month), autonomicNum: of(own, month) }]),
      ),
      totalIssued: issued(distributions.createdTime).reduce((total, { rows }) => total + rows, 0),
    }
  },
}
