import { and, asc, eq } from 'drizzle-orm'
import type { AnswerSheet, ExamResult, papers } from '../../../contract/exams/papers'
import { QuestionType, type Entry } from '../../../contract/exams/questions'
import { db } from '../../core/database'
import { now, secondsAfter, secondsSince, today } from '../../core/dates'
import { newId } from '../../core/ids'
import { must, refuse } from '../../core/refusal'
import { findRow } from '../../core/rows'
import type { Handlers, Me, Only } from '../../core/session'
import { judge, scoreOf } from './scoring'
import { examAttempts, examPapers, examQuestions, examTakers } from './tables'

type Paper = typeof examPapers.$inferSelect
type Attempt = typeof examAttempts.$inferSelect
type Taker = typeof examTakers.$inferSelect
type Question = typeof examQuestions.$inferSelect

export const questionsOf = (paperId: string) =>
  db.select().from(examQuestions).where(eq(examQuestions.paperId, paperId)).orderBy(asc(examQuestions.sort)).all()

const placeOf = (paperId: string, me: Me) => and(eq(examTakers.paperId, paperId), eq(examTakers.userId, me.id))

function findPaper(paperId: string, me: Me) {
  const taker = db.select().from(examTakers).where(placeOf(paperId, me)).get()
  return { taker: must(taker, '试卷不存在'), paper: must(findRow(examPapers, paperId), '试卷不存在') }
}

const isOver = (paper: Paper) => paper.validityTimeEnd.slice(0, 10) < today()

function mustBeOpen(paper: Paper): void {
  if (isOver(paper)) refuse('考试已过期，请选择其他考试！')
  if (paper.fixedTimeStart && paper.fixedTimeStart > now()) refuse('定点考试未开始！')
  if (paper.validityTimeStart > now()) refuse('考试未开始！')
}

/**
 * How long an attempt took, and when it ended. The phone's word counts only where the server cannot know,
 * and as far as it can be true.
 */
function timeOf({ duration }: Paper, { startedTime, finishTime }: Taker, answerTime: number) {
  // A repeat begins on the page of the result, without a request.
  if (!startedTime) return { answerTime: Math.min(answerTime, finishTime ? secondsSince(finishTime) : 0), end: now() }
  const most = duration * 60
  const passed = secondsSince(startedTime)
  if (passed <= most) return { answerTime: passed, end: now() }
  // It has waited for a signal.
  const seconds = Math.min(answerTime, most)
  return { answerTime: seconds, end: secondsAfter(startedTime, seconds) }
}

const show = ({ questionoption, rightanswer, ...question }: Question) => ({
  ...question,
  questionoption: JSON.stringify(questionoption),
  rightanswer: JSON.stringify(rightanswer),
})

const withoutValues = (entries: Entry[]) => entries.map(({ key }) => ({ key, value: '' }))

/** What can be known before the answers are in. The blanks are drawn from their keys. */
function showUnsolved({ rightanswer, ...question }: Question) {
  const isWritten = question.type === QuestionType.blanks || question.type === QuestionType.short
  return {
    ...question,
    answeranalysis: '',
    questionoption: JSON.stringify(isWritten ? withoutValues(question.questionoption) : question.questionoption),
    ...(question.type === QuestionType.blanks && { rightanswer: JSON.stringify(withoutValues(rightanswer)) }),
  }
}

const mayRepeat = (paper: Paper) => paper.repeatAnswer === 1 && !isOver(paper)

const resultOf = (paper: Paper, { id, score, seconds, answers }: Attempt): ExamResult => ({
  userPaperId: id,
  score,
  time: `${Math.floor(seconds / 60)}分${seconds % 60}秒`,
  rightNumber: answers.filter(({ result }) => result === '0').length,
  totalNumber: answers.length,
  repeatAnswer: Number(mayRepeat(paper)),
  duration: paper.duration,
  fraction: paper.fraction,
  createType: paper.createType,
})

export function attemptOf(
  paper: Paper,
  questions: Question[],
  { examList, answerTime, finishStatus }: Omit<AnswerSheet, 'paperId' | 'repeatAnswer'>,
  { userId, finishTime, id = newId() }: { userId: string; finishTime: string; id?: string },
): Attempt {
  const given = new Map(examList.map(({ id, myanswer = [] }) => [id, myanswer]))
  const answers = questions.map(question => {
    const answer = given.get(question.id) ?? []
    return { id: question.id, answer, result: judge(question, answer) }
  })
  const seconds = Math.max(0, Math.min(answerTime, paper.duration * 60))
  const score = scoreOf(answers, questions)
  return { id, paperId: paper.id, userId, answers, score, seconds, finishStatus, finishTime }
}

export const attemptHandlers: Handlers<
  Only<
    typeof papers,
    `${string}/ExaminationPaperQuestions/${string}` | `${string}/ExaminationUserPaperQuestions/${string}`
  >
> = {
  'GET /ExaminationPaperQuestions/getList'({ paperId }, me) {
    const { paper, taker } = findPaper(paperId, me)
    mustBeOpen(paper)
    if (taker.finishTime && !mayRepeat(paper)) refuse('您已提交过本试卷')
    // Whoever opens the paper again while his time runs goes on with the same attempt.
    if (!taker.startedTime || secondsSince(taker.startedTime) > paper.duration * 60)
      db.update(examTakers).set({ startedTime: now() }).where(placeOf(paperId, me)).run()
    return questionsOf(paperId).map(paper.mode === '0' ? show : showUnsolved)
  },

  'POST /ExaminationUserPaperQuestions/add'({ paperId, repeatAnswer, ...sheet }, me) {
    const { paper, taker } = findPaper(paperId, me)
    const { answerTime, end } = timeOf(paper, taker, sheet.answerTime)
    const attempt = attemptOf(paper, questionsOf(paperId), { ...sheet, answerTime }, { userId: me.id, finishTime: end })

    const last = taker.userPaperId ? findRow(examAttempts, taker.userPaperId) : undefined
    // The same sheet comes again when its result got lost on the way.
    if (last && !repeatAnswer && JSON.stringify(last.answers) === JSON.stringify(attempt.answers))
      return resultOf(paper, last)
    const isFirst = !taker.finishTime
    if (!isFirst && !paper.repeatAnswer) refuse('您已提交过本试卷，成绩以第一次提交为准')
    // A first sheet that was begun in time counts, also when there was no signal to hand it in. Later ones
    // may know the solutions.
    if (!isFirst || !taker.startedTime) mustBeOpen(paper)
    if (isFirst && !taker.startedTime) refuse('请先打开试卷再提交')

    db.insert(examAttempts).values(attempt).run()
    const { id: userPaperId, score, finishTime } = attempt
    db.update(examTakers).set({ userPaperId, score, finishTime, startedTime: null }).where(placeOf(paperId, me)).run()
    return resultOf(paper, attempt)
  },

  'GET /ExaminationUserPaperQuestions/findUserPaperQuestionsList'({ userPaperId }, me) {
    const attempt = findRow(examAttempts, userPaperId)
    const { paperId, answers } = must(attempt?.userId === me.id && attempt, '答题记录不存在')
    const given = new Map(answers.map(answer => [answer.id, answer]))
    return questionsOf(paperId).map(question => ({
      ...show(question),
      userAnswer: JSON.stringify(given.get(question.id)?.answer ?? []),
      userAnswerResult: given.get(question.id)?.result ?? '2',
    }))
  },
}
