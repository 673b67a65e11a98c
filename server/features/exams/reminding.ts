import { and, asc, eq, gte, isNull, lt, notInArray, sql, type SQL } from 'drizzle-orm'
import { db } from '../../core/database'
import { addDays, today } from '../../core/dates'
import { isGone } from '../directory/service'
import { reminder } from '../messages/service'
import { examPapers, examTakers } from './tables'

const tomorrow = () => addDays(today(), 1)

/** The first moment in which a paper can be answered. */
const begin = sql<string>`max(${examPapers.validityTimeStart}, coalesce(${examPapers.fixedTimeStart}, ''))`

/** Who has not handed in yet what ends tomorrow. */
const openUntilTomorrow = (condition: SQL) =>
  db
    .select({ userId: examTakers.userId, name: examPapers.title, begin })
    .from(examTakers)
    .innerJoin(examPapers, eq(examPapers.id, examTakers.paperId))
    .where(
      and(
        eq(sql`substr(${examPapers.validityTimeEnd}, 1, 10)`, tomorrow()),
        condition,
        isNull(examTakers.finishTime),
        notInArray(examTakers.userId, isGone),
      ),
    )
    .orderBy(asc(begin))
    .all()

const remindOfEnds = reminder(
  '考试到期提醒',
  () => openUntilTomorrow(lt(begin, tomorrow())),
  what => `考试${what}明天截止，请及时作答并交卷。`,
)

/** Nobody can answer these today. */
const remindOfDays = reminder(
  '考试提醒',
  () => openUntilTomorrow(gte(begin, tomorrow())),
  (what, { begin }) => {
    const time = begin.slice(11, 16)
    return `考试${what}明天${time > '00:00' ? `${time}起` : ''}可以作答，仅限当天，请按时参加。`
  },
)

/** Tells those who have not handed in yet which exams end tomorrow, or take place then. */
export function remindOfExams(): void {
  remindOfEnds()
  remindOfDays()
}
