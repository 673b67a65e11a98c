import { and, eq, gte, lte, sql } from 'drizzle-orm'
import { db } from '../../core/database'
import { questionOfDay, questionsOf } from './daily'
import { papersOf } from './papers'
import { dailyAnswers, examAttempts, examPapers } from './tables'

const [DONE, OPEN] = [0, 1]

/** The question of a day, and how somebody answered it. */
export function questionOn(userId: string, day: string) {
  const record = db
    .select()
    .from(dailyAnswers)
    .where(and(eq(dailyAnswers.userId, userId), eq(dailyAnswers.date, day)))
    .get()
  const exam = record ? questionsOf([record])(record.examId) : questionOfDay(day)
  return (
    exam && {
      isAnswer: record ? DONE : OPEN,
      answer: record?.answer ?? null,
      createdTime: record?.date ?? '',
      exam: { sourceType: exam.sourceType },
    }
  )
}

/** When somebody began with what he handed in first of each paper: repeats change nothing in the days since. */
function begunBy(userId: string): Map<string, string> {
  const { paperId, finishTime, seconds } = examAttempts
  const rows = db
    .select({ paperId, begun: sql<string>`min(datetime(${finishTime}, -${seconds} || ' seconds'))` })
    .from(examAttempts)
    .where(eq(examAttempts.userId, userId))
    .groupBy(paperId)
    .all()
  return new Map(rows.map(({ paperId, begun }) => [paperId, begun]))
}

/** The papers that somebody had to answer when a day began. `finish` tells whether he did, or had begun by its end. */
export function papersOn(userId: string, day: string) {
  const begun = begunBy(userId)
  return papersOf(
    { id: userId },
    lte(examPapers.validityTimeStart, `${day} 23:59:59`),
    gte(examPapers.validityTimeEnd, day),
  )
    .map(paper => ({ ...paper, begunOn: begun.get(paper.paperId)?.slice(0, 10) }))
    .filter(({ begunOn }) => !begunOn || begunOn >= day)
    .map(paper => {
      const finish = paper.begunOn === day ? DONE : OPEN
      return { ...paper, finish, exceptionFlag: Number(finish === OPEN && paper.validityTimeEnd.startsWith(day)) }
    })
}
