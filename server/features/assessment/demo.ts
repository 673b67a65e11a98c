import { sql } from 'drizzle-orm'
import { db } from '../../core/database'
import { daysAgo, idAt, timeAgo } from '../../core/demo'
import { dailyTasks } from '../dailyTasks/tables'
import { dailyScores } from './tables'

/** Leaders have scored everybody who had a task, except for the last days. */
export function assessmentDemo(): void {
  const worked = db.selectDistinct({ membersId: dailyTasks.directorId, orgId: dailyTasks.orgId, assessDate: dailyTasks.dailyTime }).from(dailyTasks)
    .where(sql`${dailyTasks.dailyTime} < ${daysAgo(1)}`).all()
  worked.forEach((row, index) => db.insert(dailyScores).values({ ...row, id: idAt(timeAgo(1)), score: 82 + index * 7 % 17 + (index % 4) / 4 }).run())
}
