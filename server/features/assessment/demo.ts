/*
 * Fills the daily and monthly scores of the demo from attendances and tasks, which must be there
 * first. Daily scores are stored before the monthly ones, because the months are built on their
 * sums. Values follow from the position of a row and not from chance, so the same data give the
 * same scores.
 */
import { and, eq, like, lt } from 'drizzle-orm'
import { Role } from '../../../contract/core/roles'
import { db } from '../../core/database'
import { addDays, monthOf, today } from '../../core/dates'
import { daysAgo, fill, idAt, timeAgo } from '../../core/demo'
import { attendances } from '../attendance/tables'
import { workOf } from '../dailyTasks/service'
import { allOrgs, usersOf, type User } from '../directory/service'
import { attendanceTypes } from '../leave/tables'
import { monthOfDay, scoredMonths } from './months'
import { dailyScores, monthlyScores } from './tables'

const remarks = ['', '', '', '现场整洁，交接清楚', '', '', '迟到10分钟', '', '', '', '主动帮助新工友']

interface Day {
  membersId: string
  assessDate: string
}

const withTasks = (people: User[]): Day[] =>
  workOf(
    people.map(({ id }) => id),
    '',
    today(),
  ).map(({ userId, date }) => ({ membersId: userId, assessDate: date }))
/** In the district of the demo accounts. */
const atWork = (): Day[] =>
  db
    .select({ membersId: attendances.userId, assessDate: attendances.date })
    .from(attendances)
    .innerJoin(attendanceTypes, eq(attendanceTypes.id, attendances.attendanceId))
    .where(and(eq(attendanceTypes.atWork, 1), like(attendances.orgId, 'team-1-%'), lt(attendances.date, daysAgo(1))))
    .all()

/**
 * Whoever was at work or had a task has a score, but on the last two days only one person of each team. The last month
 * has been confirmed for that person only, the months before for everybody.
 */
export function assessmentDemo(): void {
  const people = allOrgs().map(({ id }) => usersOf([id]))
  const first = people.map(team => team.find(({ role }) => role === Role.member)?.id)
  // Dates are compared as text, which works because their parts have fixed widths. A unit without
  // a plain member leaves undefined in first, which matches nobody.
  const isScored = ({ assessDate, membersId }: Day) => assessDate < daysAgo(1) || first.includes(membersId)
  // Somebody who was at work and also had tasks appears several times; the key leaves one row for
  // a person and day.
  const days = new Map(
    [...atWork(), ...withTasks(people.flat())].filter(isScored).map(day => [`${day.membersId} ${day.assessDate}`, day]),
  )
  // Scores run from 82 to 98.75 in quarters, so they keep to two decimals. Index 5 gives 82 + 35 %
  // 17 + 1 / 4 = 83.25.
  fill(
    dailyScores,
    [...days.values()].map((row, index) => ({
      ...row,
      id: idAt(timeAgo(0)),
      score: 82 + ((index * 7) % 17) + (index % 4) / 4,
      description: remarks[index % remarks.length],
    })),
  )

  // The day before the first of this month is in the last one, however long that was: in March
  // 2027 it is 2027-02-28, so 2027-02.
  const lastMonth = monthOfDay(addDays(monthOf(today()).first, -1))
  // Every third row, from index 0, gets five points above its sum, and with them the remark that
  // such a difference needs.
  fill(
    monthlyScores,
    scoredMonths(people.flat())
      .filter(({ id, assessDate, membersId }) => id && (assessDate < lastMonth || first.includes(membersId)))
      .map(({ membersId, assessDate: month, sumScore }, index) => ({
        membersId,
        month,
        actualScore: sumScore! + (index % 3 ? 0 : 5),
        description: index % 3 ? '' : '本月安全无事故，奖励5分',
      })),
  )
}
