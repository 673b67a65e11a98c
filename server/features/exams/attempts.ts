import { asc, eq } from 'drizzle-orm'
import type { AnswerSheet, ExamResult, papers } from '../../../contract/exams/papers'
import { QuestionType, Verdict, type Entry } from '../../../contract/exams/questions'
import { db } from '../../core/database'
import { now, secondsAfter, secondsSince } from '../../core/dates'
import { newId } from '../../core/ids'
import { must, refuse } from '../../core/refusal'
import { findRow } from '../../core/rows'
import type { Handlers, Only } from '../../core/session'
import { findPaper, mayRepeat, mustBeOpen, openPaper, placeOf, refuseSheet, type Paper, type Taker } from './opening'
import { judge, scoreOf } from './scoring'
import { examAttempts, examQuestions, examTakers } from './tables'

type Attempt = typeof examAttempts.$inferSelect
type Question = typeof examQuestions.$inferSelect
type Sheet = Omit<AnswerSheet, 'paperId' | 'repeatAnswer'>

export const questionsOf = (paperId: string) =>
  db.select().from(examQuestions).where(eq(examQuestions.paperId, paperId)).orderBy(asc(examQuestions.sort)).all()

/**
 * How long an attempt took, and when it ended. The phone's word counts only where the server cannot know,
 * and as far as it can be true.
 */
function timeOf({ duration }: Paper, { startedTime, finishTime }: Taker, sheet: Sheet) {
  const { answerTime } = sheet
  // The paper may have been opened anew while this sheet waited for a signal.
  const [start] = [startedTime, sheet.startedTime].filter(time => !!time).sort()
  // A repeat can begin on the page of the result, without a request.
  const since = start ?? finishTime
  const most = duration * 60
  const passed = since ? secondsSince(since) : 0
  // Whoever still has time has handed in, whatever his phone says.
  const finishStatus = passed < most ? 1 : sheet.finishStatus
  if (!start) return { answerTime: Math.min(answerTime, passed), finishStatus, end: now() }
  if (passed <= most) return { answerTime: passed, finishStatus, end: now() }
  const seconds = Math.min(answerTime, most)
  return { answerTime: seconds, finishStatus, end: secondsAfter(start, seconds) }
}

const answeredTimeOf = ({ duration }: Paper, { startedTime, answeredAfter }: Sheet) =>
  startedTime && answeredAfter !== undefined ? secondsAfter(startedTime, Math.min(answeredAfter, duration * 60)) : ''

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

const resultOf = (paper: Paper, { id, score, seconds, answers }: Attempt): ExamResult => ({
  userPaperId: id,
  score,
  time: `${Math.floor(seconds / 60)}分${seconds % 60}秒`,
  rightNumber: answers.filter(({ result }) => result === Verdict.right).length,
  totalNumber: answers.length,
  repeatAnswer: Number(mayRepeat(paper)),
  duration: paper.duration,
  fraction: paper.fraction,
  createType: paper.createType,
})

export function attemptOf(
  paper: Paper,
  questions: Question[],
  sheet: Sheet,
  { userId, finishTime, id = newId() }: { userId: string; finishTime: string; id?: string },
): Attempt {
  const { examList, answerTime, finishStatus, follows = '' } = sheet
  const given = new Map(examList.map(({ id, myanswer = [] }) => [id, myanswer]))
  const answers = questions.map(question => {
    const answer = given.get(question.id) ?? []
    return { id: question.id, answer, result: judge(question, answer) }
  })
  const seconds = Math.max(0, Math.min(answerTime, paper.duration * 60))
  const score = scoreOf(answers, questions)
  const answeredTime = answeredTimeOf(paper, sheet)
  const attempt = { id, paperId: paper.id, userId, answers, score, seconds, finishStatus, finishTime }
  return { ...attempt, follows, answeredTime, isReviewed: 0 }
}

/**
 * Of an attempt whose time ran out on several phones, the sheet that was answered last counts, whichever arrives
 * first. Who has seen the solutions since cannot change it any more.
 */
const replaces = (attempt: Attempt, last: Attempt) =>
  attempt.follows === last.follows &&
  attempt.answeredTime > last.answeredTime &&
  last.finishStatus === 0 &&
  !last.isReviewed

export const attemptHandlers: Handlers<
  Only<
    typeof papers,
    `${string}/ExaminationPaperQuestions/${string}` | `${string}/ExaminationUserPaperQuestions/${string}`
  >
> = {
  'GET /ExaminationPaperQuestions/getList'(asked, me) {
    const { paper } = openPaper(asked, me)
    return questionsOf(paper.id).map(paper.mode === '0' ? show : showUnsolved)
  },

  'POST /ExaminationUserPaperQuestions/add'({ paperId, ...sheet }, me) {
    const { paper, taker } = findPaper(paperId, me)
    const { end, ...time } = timeOf(paper, taker, sheet)
    const attempt = attemptOf(paper, questionsOf(paperId), { ...sheet, ...time }, { userId: me.id, finishTime: end })

    const last = taker.userPaperId ? findRow(examAttempts, taker.userPaperId) : undefined
    if (last && attempt.follows !== last.id) {
      // The same sheet comes again when its result got lost on the way.
      if (JSON.stringify(last.answers) === JSON.stringify(attempt.answers)) return resultOf(paper, last)
      if (!replaces(attempt, last)) refuseSheet(paper)
      attempt.id = last.id
    } else if (last) {
      if (!paper.repeatAnswer) refuse('您已提交过本试卷')
      // One that was begun in time counts to its end, as the first does.
      if (!taker.startedTime || taker.follows !== last.id) mustBeOpen(paper)
    } else if (!taker.startedTime) {
      // A first one that was begun in time counts, also when there was no signal to hand it in.
      mustBeOpen(paper)
      refuse('请先打开试卷再提交')
    }

    const { id: userPaperId, score, finishTime } = attempt
    db.insert(examAttempts).values(attempt).onConflictDoUpdate({ target: examAttempts.id, set: attempt }).run()
    // Another phone may have opened the paper anew since, and its time runs on.
    const isRunning = sheet.startedTime && sheet.startedTime !== taker.startedTime
    const startedTime = isRunning ? taker.startedTime : null
    db.update(examTakers).set({ userPaperId, score, finishTime, startedTime }).where(placeOf(paperId, me)).run()
    return resultOf(paper, attempt)
  },

  'GET /ExaminationUserPaperQuestions/findUserPaperQuestionsList'({ userPaperId }, me) {
    const attempt = findRow(examAttempts, userPaperId)
    const { paperId, answers } = must(attempt?.userId === me.id && attempt, '答题记录不存在')
    db.update(examAttempts).set({ isReviewed: 1 }).where(eq(examAttempts.id, userPaperId)).run()
    const given = new Map(answers.map(answer => [answer.id, answer]))
    return questionsOf(paperId).map(question => ({
      ...show(question),
      userAnswer: JSON.stringify(given.get(question.id)?.answer ?? []),
      userAnswerResult: given.get(question.id)?.result ?? Verdict.wrong,
    }))
  },
}
