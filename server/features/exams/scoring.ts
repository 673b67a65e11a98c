/*
 * Marks single answers and adds up a sheet. `found` gives one boolean for each right part, `judge`
 * counts these into a verdict, and `scoreOf` turns verdicts into points.
 */
import { fromHundredths, hundredths, sum } from '../../../contract/core/amounts'
import { keysOf, QuestionType, Verdict, type Entry } from '../../../contract/exams/questions'
import type { ExamAnswer, examQuestions } from './tables'

type Question = Pick<typeof examQuestions.$inferSelect, 'type' | 'questionoption' | 'rightanswer' | 'wanted'>

const typed = (entry: Entry | undefined) => entry?.value?.trim() ?? ''

/** For each right option, blank or scoring point whether it is there. A wrong option spoils all. */
function found({ type, questionoption, rightanswer }: Question, answer: readonly Entry[]): boolean[] {
  const keys = keysOf(rightanswer)
  const rights = questionoption.filter(({ key }) => keys.has(key))
  if (type === QuestionType.blanks) return rights.map((right, place) => typed(answer[place]) === typed(right))
  if (type === QuestionType.short) return rights.map(point => typed(answer[0]).includes(typed(point)))
  const chosen = keysOf(answer)
  return [...chosen].some(key => !keys.has(key)) ? [] : rights.map(({ key }) => chosen.has(key))
}

export function judge(question: Question, answer: readonly Entry[]): ExamAnswer['result'] {
  const parts = found(question, answer)
  const right = parts.filter(Boolean).length
  // Has to come first: with no right parts known, 0 < 0 is false and the answer would count as
  // right.
  if (!right) return Verdict.wrong
  // Where two of three points are wanted, two found are right and one is partly right.
  return right < (question.wanted || parts.length) ? Verdict.partly : Verdict.right
}

/** Half of the points for what is partly right. */
const shares = { [Verdict.right]: 1, [Verdict.partly]: 0.5, [Verdict.wrong]: 0 }

/**
 * Answers and questions are paired by place, so both lists need the same order. A partly right
 * answer to a question of 5 points gives 2.5.
 */
export const scoreOf = (answers: readonly ExamAnswer[], questions: readonly { fraction: number }[]) =>
  sum(answers.map(({ result }, place) => fromHundredths(hundredths(questions[place]!.fraction * shares[result]))))
