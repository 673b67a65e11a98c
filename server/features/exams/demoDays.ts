/*
 * Lays out the bank of daily questions and gives four users a past to look at: two weeks of
 * answers and a few collected questions. The bank has to be stored first, because the question of
 * each past day is asked from the same function that serves the live one. Today is left out.
 */
import { isPoint, QuestionType } from '../../../contract/exams/questions'
import { isRight } from '../../../contract/exams/dailyAnswers'
import { db } from '../../core/database'
import { daysAgo, idAt } from '../../core/demo'
import { questionOfDay } from './daily'
import { entriesFor, knowledge, machines, rescue, safety, type DemoQuestion } from './demoQuestions'
import { dailyAnswers, dailyCollected, dailyQuestions } from './tables'

/** Written answers to a daily question have one blank. */
const isDaily = ({ type, texts }: DemoQuestion) =>
  type < QuestionType.blanks || (type === QuestionType.blanks && texts.length === 1)

function bank(): (typeof dailyQuestions.$inferInsert)[] {
  const asked = [...safety, ...rescue, ...machines].filter(isDaily).map(question => {
    const { type, title, why } = question
    return { type, title, sourceType: 0, ...entriesFor(question), answerKey: why }
  })
  const read = knowledge.map(([title, answerKey]) => ({ type: 0, title, sourceType: 1, answerKey }))
  // Puts one knowledge point sixth and the other last, so both come up in the daily turn. That
  // turn follows sort, and the ids count from 1, which makes the first point daily-6.
  return [...asked.slice(0, 5), read[0]!, ...asked.slice(5), read[1]!].map((question, sort) => ({
    ...question,
    id: `daily-${sort + 1}`,
    sort,
    createdBy: 'user-B1001',
  }))
}

/** Two weeks of answers, every third one wrong. Today's question waits. */
export function dailyDemo(): void {
  db.insert(dailyQuestions).values(bank()).run()
  for (const userId of ['user-A1001', 'user-A1002', 'user-C1001', 'user-C1002']) {
    const rows = Array.from({ length: 14 }, (_, place) => {
      const date = daysAgo(place + 1)
      const question = questionOfDay(date)!
      // Places 1, 4, 7, 10 and 13 of the fourteen, where 0 is yesterday.
      const isWrong = place % 3 === 1
      const chosen = isWrong ? question.options.slice(0, 1) : question.corrects
      return {
        id: idAt(`${date} 07:40:00`),
        userId,
        date,
        examId: question.id,
        examOption: chosen.length ? JSON.stringify(chosen) : '',
        answer: Number(isPoint(question) || isRight(question, chosen)),
      }
    })
    db.insert(dailyAnswers).values(rows).run()
    db.insert(dailyCollected)
      .values(
        [1, 4, 6].map(place => {
          const { date, examId } = rows[place]!
          return { id: idAt(`${date} 07:42:00`), userId, date, examId }
        }),
      )
      .run()
  }
}
