/*
 * Reads a question's stored lists into entries and works out from them the mark for each option
 * and the answer in words. Choices and right answers are matched by key, and marks come back in
 * the order of the options, so a mark belongs to the option at the same place. The functions for
 * marks and for the solution need a question that has been through toQuestion.
 */
import type { Exam, ExamDetail } from '../../../../contract/exams/daily'
import { chosenOf } from '../../../../contract/exams/dailyAnswers'
import { entriesOf, isPoint, keysOf, QuestionType, typeLabels, type Entry } from '../../../../contract/exams/questions'
import { letterOf } from '../questions'

export type Mark = 'chosen' | 'right' | 'wrong' | false

/** A question of the day with its lists read. */
export const toQuestion = (exam: Exam) => ({
  ...exam,
  options: entriesOf(exam.questionOption),
  corrects: entriesOf(exam.correctOption),
})
export type DailyQuestion = ReturnType<typeof toQuestion>

export const typeOf = (exam: { sourceType: number; type: number }) =>
  isPoint(exam) ? '知识点' : exam.type === QuestionType.short ? '' : (typeLabels[exam.type] ?? '')

export const answerOf = ({ examOption }: Pick<ExamDetail, 'examOption'>, question: DailyQuestion) =>
  chosenOf(examOption, question)

/** What was chosen, right or wrong. */
export function marksOfChosen({ options, corrects }: DailyQuestion, chosen: readonly Entry[]): Mark[] {
  const [rights, picked] = [keysOf(corrects), keysOf(chosen)]
  return options.map(({ key }) => picked.has(key) && (rights.has(key) ? 'right' : 'wrong'))
}

/** Whoever chose too few is shown what he missed instead. */
export function marksOfDay(question: DailyQuestion, chosen: readonly Entry[]): Mark[] {
  const { options, corrects } = question
  if (chosen.length >= corrects.length) return marksOfChosen(question, chosen)
  const [rights, picked] = [keysOf(corrects), keysOf(chosen)]
  // With A and C right and only B chosen, A and C become wrong because they were missed, while B
  // gets no mark.
  return options.map(({ key }) => rights.has(key) && (picked.has(key) ? 'right' : 'wrong'))
}

/** The right answer in words. */
export function solutionOf({ type, options, corrects }: DailyQuestion): string {
  const rights = options.flatMap(({ key }, place) => {
    // The letter comes from the option's place and the words from the correct entry, so a correct
    // entry whose key matches no option is left out.
    const correct = corrects.find(entry => entry.key === key)
    return correct ? [{ letter: letterOf(place), text: `${letterOf(place)}、${correct.value}` }] : []
  })
  const last = rights.at(-1)
  if (type === QuestionType.single) return last?.text ?? ''
  if (type === QuestionType.judgement) return last?.letter ?? ''
  return rights.map(({ text }) => text).join(',')
}
