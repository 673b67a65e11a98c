import { keysOf, QuestionType, typeLabels, Verdict, type Entry } from '../../../contract/exams/questions'
import type { ReviewedQuestion } from './questions'

const verdicts: Record<string, { label: string; tone: 'green' | 'orange' | 'red' }> = {
  [Verdict.right]: { label: '回答正确', tone: 'green' },
  [Verdict.partly]: { label: '要点不全', tone: 'orange' },
  [Verdict.wrong]: { label: '回答错误', tone: 'red' },
}

/** The leaders' and members' own copies know right and wrong only. */
export const verdictOf = ({ userAnswerResult }: ReviewedQuestion, isOwnCopy?: boolean) =>
  verdicts[isOwnCopy && userAnswerResult !== Verdict.right ? Verdict.wrong : userAnswerResult] ??
  verdicts[Verdict.wrong]!

/** Of a multiple choice only what decided about the verdict is marked. */
export function rowsOf({ type, questionoption, rightLabel, userAnswer, userAnswerResult }: ReviewedQuestion) {
  const [rights, chosen] = [keysOf(rightLabel), keysOf(userAnswer)]
  const showsRights = type !== QuestionType.multiple || userAnswerResult === Verdict.right
  return questionoption.map(({ key, label, value }) => ({
    label: `${label}. `,
    text: value,
    mark:
      userAnswerResult === Verdict.wrong && chosen.has(key)
        ? ('wrong' as const)
        : showsRights && rights.has(key) && ('right' as const),
  }))
}

/** Which of several blanks are right is not known when only some are. */
export const toneOf = ({ type, userAnswerResult: result }: ReviewedQuestion) =>
  type === QuestionType.blanks && result === Verdict.partly ? undefined : verdicts[result]?.tone

/** For each blank what was typed into it. */
export const fieldsOf = ({ type, questionoption, userAnswer }: ReviewedQuestion): Entry[] =>
  type === QuestionType.blanks
    ? questionoption.map(({ key }, place) => ({ key, value: userAnswer[place]?.value ?? '' }))
    : [{ value: userAnswer[0]?.value ?? '' }]

/** The answer card: by type in the order of the paper, or all in one run. */
export function groupsOf(questions: readonly ReviewedQuestion[], isOwnCopy?: boolean) {
  const numbers = (some: readonly ReviewedQuestion[]) =>
    some.map(question => {
      const { tone, label: state } = verdictOf(question, isOwnCopy)
      return { number: question.examnum, tone, state }
    })
  if (isOwnCopy) return [{ questions: numbers(questions) }]
  return [...new Set(questions.map(({ type }) => type))].map(type => ({
    title: `${typeLabels[type] ?? ''}:`,
    questions: numbers(questions.filter(question => question.type === type)),
  }))
}
