/*
 * Turns stored study seconds into daily rankings, a weekly list and a yearly count of courses
 * issued and learned. Each handler passes the asked unit through withinReach and takes its people
 * from the directory, so somebody who has not studied is still a row unless a handler filters him
 * out. Both daily rankings build on timesOf, which joins the sums of secondsOf to those people in
 * memory. The week calls secondsOf itself and stays in seconds, while the year groups by month in
 * the database and picks the rows for each month afterwards.
 */
import { and, count, countDistinct, eq, gte, inArray, lte, sql, sum, type SQL } from 'drizzle-orm'
import type { SQLiteColumn } from 'drizzle-orm/sqlite-core'
import type { learning } from '../../../contract/learning/endpoints'
import type { Ranked } from '../../../contract/learning/records'
import { LearnedState } from '../../../contract/issuedLearning/kinds'
import { db } from '../../core/database'
import { mondayOf, monthOf, today, two } from '../../core/dates'
import { groupBy } from '../../core/groups'
import { isAmong, isInYear } from '../../core/search'
import type { Handlers, Only } from '../../core/session'
import { historyOf, membersOf, orgNames, teamsOf, withinReach, type User } from '../directory/service'
import { settle } from '../issuedLearning/service'
import { distributions, distributionUsers, studies } from '../issuedLearning/tables'

/** Phones cut what they show to whole seconds: rounded up, a minute is never one second short. */
export function minutesOf(seconds: number): number {
  // Rounds up at the sixth decimal. One second is 0.016666… minutes and becomes 0.016667, which
  // times 60 is 1.00002 and is cut to 1; rounded down, 0.016666 would give 0.99996 and be cut to
  // 0.
  const minutes = Math.ceil((seconds / 60) * 1e6) / 1e6
  // 60 times 2.05 is less than 123 for a computer.
  return minutes * 60 < seconds ? minutes + 1e-6 : minutes
}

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
  const people = membersOf(orgIds, day)
  // Only people with a course visit on that day have an entry, so asking for the key later tells
  // no visit at all from visits of zero seconds.
  const timeOf = new Map(secondsOf(people, day).map(time => [time.userId, time]))
  const teams = orgNames()
  return people
    .map(({ id, jobNumber, name, orgId }) => {
      // Somebody without an entry gets zeros here instead of failing, and stays in the list.
      const { total = 0, own = 0 } = timeOf.get(id) ?? {}
      // The parts are subtracted in seconds and rounded up one by one, so they may exceed the
      // total slightly: 3 seconds with 1 of one's own give 0.016667 and 0.033334 against 0.05.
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

/**
 * People who have not studied pull the average down: 30 and 0 minutes make 15. An empty list would
 * give NaN, so there has to be at least one row.
 */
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
    // A set, because each team of the unit is looked up in it: a team outside the caller's reach
    // drops out before its people are read.
    const reach = new Set(withinReach(me, [orgId]))
    const teams = teamsOf(orgId).map(({ id }) => id)
    const rows = timesOf(
      teams.filter(id => reach.has(id)),
      createdTime,
    )
    // Whole teams are ordered, not people: a team with 20 and 20 minutes comes before one with 30
    // and 0, as 20 is more than 15.
    return [...groupBy(rows, row => row.orgId).values()].sort((a, b) => averageOf(b) - averageOf(a)).flat()
  },

  'GET /ReUserLearning/queryFromWeek'({ orgId }, me) {
    // A tuple, so that it can be spread into the two date parameters of membersOf and secondsOf
    // and both look at the same days.
    const week = [mondayOf(today()), today()] as const
    const people = membersOf(withinReach(me, [orgId]), ...week)
    const seconds = new Map(secondsOf(people, ...week).map(({ userId, total }) => [userId, total]))
    // Nobody is filtered out: whoever has no visit this week is listed with 0. The durations are
    // seconds here, not minutes as in the rankings.
    return people
      .map(({ id, name, avatar }) => ({ name, avatar, studyDuration: seconds.get(id) ?? 0 }))
      .sort((a, b) => b.studyDuration - a.studyDuration)
  },

  'POST /ReDistributionResource/countIssuedByYear'({ orgId }, me) {
    const year = today().slice(0, 4)
    const history = historyOf(withinReach(me, [orgId]), year)
    const people = history.people.map(({ id }) => id)
    // Comes before the queries below, which run at their .all(), so that whatever it writes is
    // already in their counts.
    settle()
    // The column decides both the year that is searched and the month a row falls into. Rows are
    // counted, so a course issued twice to somebody counts twice. Without isWanted the condition
    // is undefined and and() leaves it out.
    const issued = (column: typeof distributions.createdTime | typeof distributionUsers.learnedTime, isWanted?: SQL) =>
      db
        .select({ userId: distributionUsers.userId, month: monthIn(column), rows: count() })
        .from(distributionUsers)
        .innerJoin(distributions, eq(distributions.id, distributionUsers.distributionId))
        .where(
          and(
            inArray(distributionUsers.userId, people),
            eq(distributions.kind, 'course'),
            isInYear(column, year),
            isWanted,
          ),
        )
        .groupBy(distributionUsers.userId, monthIn(column))
        .all()
    // Courses are counted once per person and month: three visits in March make 1, and another
    // visit in April makes 1 for April as well.
    const own = db
      .select({ userId: studies.userId, month: monthIn(studies.createdTime), rows: countDistinct(studies.itemId) })
      .from(studies)
      .where(
        and(
          inArray(studies.userId, people),
          eq(studies.kind, 'course'),
          eq(studies.distributionId, ''),
          isInYear(studies.createdTime, year),
        ),
      )
      .groupBy(studies.userId, monthIn(studies.createdTime))
      .all()
    // Whoever has learned everything may have got a new chapter since.
    const isLearned = eq(distributionUsers.state, LearnedState.learned)
    // A course issued in March and learned in May counts as given in March and as learned in May.
    const [given, learned] = [issued(distributions.createdTime), issued(distributionUsers.learnedTime, isLearned)]
    /** Everybody's month counts for the team in which he was at its end. */
    const of = (rows: typeof own, month: number) => {
      const { first, last } = monthOf(`${year}-${two(month)}`)
      // A row for which unitOf finds no unit in that month is dropped, though its person is among
      // those of the year.
      const ours = rows.filter(row => row.month === month && history.unitOf(row.userId, first, last))
      // The inner rows is the count of one row and hides the list of the same name.
      return ours.reduce((total, { rows }) => total + rows, 0)
    }
    // Both results stop at the current month: in May there are the keys 1月 to 5月, and the total
    // adds up the same five months.
    return {
      months: Object.fromEntries(
        months().map(month => [`${month}月`, { learedNum: of(learned, month), autonomicNum: of(own, month) }]),
      ),
      totalIssued: months().reduce((total, month) => total + of(given, month), 0),
    }
  },
}
