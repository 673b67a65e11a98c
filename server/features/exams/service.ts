import { and, eq, gte, isNull, lte, or } from 'drizzle-orm'
import { db } from '../../core/database'
import { findRow } from '../../core/rows'
import { questionOfDay } from './daily'
import { papersOf } from './papers'
import { dailyAnswers, dailyQuestions, examPapers, examTakers } from './tables'

const [DONE, OPEN] = [0, 1]

/** The question of a day, and how somebody answered it. */
export function questionOn(userId: string, day: string) {
  const record = db
    .select()
    .from(dailyAnswers)
    .where(and(eq(dailyAnswers.userId, userId), eq(dailyAnswers.date, day)))
    .get()
  const exam = record ? findRow(dailyQuestions, record.examId) : questionOfDay(day)
  return (
    exam && {
      isAnswer: record ? DONE : OPEN,
      answer: record?.answer ?? null,
      createdTime: record?.date ?? '',
      exam: { sourceType: exam.sourceType },
    }
  )
}

/** The papers that somebody had to answer when a day began. `finish` tells whether he had by its end. */
export const papersOn = (userId: string, day: string) =>
  papersOf(
    { id: userId },
    lte(examPapers.validityTimeStart, `${day} 23:59:59`),
    gte(examPapers.validityTimeEnd, day),
    or(isNull(examTakers.finishTime), gte(examTakers.finishTime, day)),
  ).map(paper => {
    const finish = paper.finishTime && paper.finishTime <= `${day} 23:59:59` ? DONE : OPEN
    return { ...paper, finish, exceptionFlag: Number(finish === OPEN && paper.validityTimeEnd.startsWith(day)) }
  })
