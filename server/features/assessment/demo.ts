import { sql } from 'drizzle-orm'
import { Role } from '../../../contract/core/roles'
import { db } from '../../core/database'
import { addDays, monthOf, today } from '../../core/dates'
import { daysAgo, idAt, timeAgo } from '../../core/demo'
import { dailyTasks } from '../dailyTasks/tables'
import { allOrgs, usersOf } from '../directory/service'
import { dailyScores, monthlyScores } from './tables'

/** Everybody who had a task has a score, but on the last two days only one person of each team. The last month has not been assessed. */
export function assessmentDemo(): void {
  const first = allOrgs().map(({ id }) => usersOf([id], Role.member)[0]?.id)
  const worked = db
    .selectDistinct({ membersId: dailyTasks.directorId, orgId: dailyTasks.orgId, assessDate: dailyTasks.dailyTime })
    .from(dailyTasks)
    .all()
    .filter(({ assessDate, membersId }) => assessDate < daysAgo(1) || first.includes(membersId))
  worked.forEach((row, index) =>
    db
      .insert(dailyScores)
      .values({ ...row, id: idAt(timeAgo(0)), score: 82 + ((index * 7) % 17) + (index % 4) / 4 })
      .run(),
  )

  const lastMonth = addDays(monthOf(today()).first, -1).slice(0, 7)
  const month = sql<string>`substr(${dailyScores.assessDate}, 1, 7)`
  const confirmed = db
    .select({
      membersId: dailyScores.membersId,
      orgId: dailyScores.orgId,
      month,
      actualScore: sql<number>`round(avg(${dailyScores.score}), 2)`,
    })
    .from(dailyScores)
    .groupBy(dailyScores.membersId, month)
    .all()
    .filter(({ month }) => month < lastMonth)
  if (confirmed.length) db.insert(monthlyScores).values(confirmed).run()
}
