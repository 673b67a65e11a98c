import type { AnsweredQuestion, ExamQuestion } from '../../../contract/exams/papers'
import { entriesOf, keysOf, QuestionType, typeLabels, type Entry } from '../../../contract/exams/questions'

const { blanks, short } = QuestionType

/** Only the first six options have letters. */
export const letterOf = (place: number) => 'ABCDEF'.charAt(place)

export const isWritten = (type: number) => type === blanks || type === short

function read(question: ExamQuestion) {
  const questionoption = entriesOf(question.questionoption).map((option, place) => ({
    ...option,
    label: letterOf(place),
  }))
  const rightanswer = question.rightanswer === undefined ? undefined : entriesOf(question.rightanswer)
  const keys = keysOf(rightanswer ?? [])
  return { ...question, questionoption, rightanswer, rightLabel: questionoption.filter(({ key }) => keys.has(key)) }
}
export type Question = ReturnType<typeof read>

const emptyAnswer = ({ type, rightanswer = [] }: Question): Entry[] => {
  if (type === blanks) return rightanswer.map(right => ({ ...right, value: '' }))
  return type === short ? [{ key: '', value: '' }] : []
}

/** A question that waits for its answer. */
export function toAsk(sent: ExamQuestion) {
  const question = read(sent)
  return { ...question, myanswer: emptyAnswer(question) }
}
export type AskedQuestion = ReturnType<typeof toAsk>

/** A question with the answer that was given. */
export const toReview = (sent: AnsweredQuestion, place: number) => ({
  ...read(sent),
  examnum: place + 1,
  userAnswer: entriesOf(sent.userAnswer),
  userAnswerResult: sent.userAnswerResult,
})
export type ReviewedQuestion = ReturnType<typeof toReview>

/** Written answers count once every field has a text. */
export const isAnswered = ({ type, myanswer }: AskedQuestion) =>
  myanswer.length > 0 && (!isWritten(type) || myanswer.every(({ value }) => value?.trim()))

/**
 * The leaders' and members' own copies of the exam pages know no short answers, give every question
 * the score of the paper and end each text of a solution with a comma.
 */
export const typeOf = (type: number, isOwnCopy?: boolean) =>
  isOwnCopy && type === short ? '' : (typeLabels[type] ?? '')

export function solutionOf({ type, rightLabel }: Question, isOwnCopy?: boolean): string {
  const texts = rightLabel.map(({ value = '' }) => value)
  if (!isWritten(type)) return `正确答案：${rightLabel.map(({ label }) => label).join('')}`
  if (isOwnCopy) return `正确答案：${texts.map(text => `${text},`).join('')}`
  return `${type === short ? '采分点' : '正确答案'}：${texts.join(',')}`
}
