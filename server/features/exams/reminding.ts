import { and, eq, isNull, notInArray, sql } from 'drizzle-orm'
import { db } from '../../core/database'
import { addDays, today } from '../../core/dates'
import { isGone } from '../directory/service'
import { remind } from '../messages/service'
import { examPapers, examTakers } from './tables'

/** Tells those who have not handed in yet which exams end tomorrow. */
export function remindOfExams(): void {
  const endsTomorrow = eq(sql`substr(${examPapers.validityTimeEnd}, 1, 10)`, addDays(today(), 1))
  const due = db
    .select({ userId: examTakers.userId, name: examPapers.title })
    .from(examTakers)
    .innerJoin(examPapers, eq(examPapers.id, examTakers.paperId))
    .where(and(endsTomorrow, isNull(examTakers.finishTime), notInArray(examTakers.userId, isGone)))
    .all()
  remind('考试到期提醒', due, what => `考试${what}明天截止，请及时作答并交卷。`)
}
