import { and, eq } from 'drizzle-orm'
import type { RunningAttempt } from '../../../contract/exams/papers'
import { db } from '../../core/database'
import { now, secondsSince, today } from '../../core/dates'
import { must, refuse } from '../../core/refusal'
import { findRow } from '../../core/rows'
import type { Me } from '../../core/session'
import { examPapers, examTakers } from './tables'

export type Paper = typeof examPapers.$inferSelect
export type Taker = typeof examTakers.$inferSelect

export const placeOf = (paperId: string, me: Me) => and(eq(examTakers.paperId, paperId), eq(examTakers.userId, me.id))

export function findPaper(paperId: string, me: Me) {
  const taker = db.select().from(examTakers).where(placeOf(paperId, me)).get()
  return { taker: must(taker, '试卷不存在'), paper: must(findRow(examPapers, paperId), '试卷不存在') }
}

const isOver = (paper: Paper) => paper.validityTimeEnd.slice(0, 10) < today()

export const mayRepeat = (paper: Paper) => paper.repeatAnswer === 1 && !isOver(paper)

export function mustBeOpen(paper: Paper): void {
  if (isOver(paper)) refuse('考试已过期，请选择其他考试！')
  if (paper.fixedTimeStart && paper.fixedTimeStart > now()) refuse('定点考试未开始！')
  if (paper.validityTimeStart > now()) refuse('考试未开始！')
}

/** It was handed in on another phone in the meantime. */
export const refuseSheet = (paper: Paper) => refuse(`《${paper.title}》已交卷，本次答案不计入成绩`)

/** On the phone that asks there may be a sheet already: then it tells which result that follows. */
interface Asked {
  paperId: string
  repeatAnswer?: number
  follows?: string
}

/** Whoever opens a paper again while his time runs, on whichever phone, goes on with the same attempt. */
export function openPaper({ paperId, repeatAnswer, follows = '' }: Asked, me: Me): { paper: Paper } & RunningAttempt {
  const { paper, taker } = findPaper(paperId, me)
  const secondsLeft = taker.startedTime ? paper.duration * 60 - secondsSince(taker.startedTime) : 0
  const isRunning = secondsLeft > 0
  const last = isRunning ? taker.follows : (taker.userPaperId ?? '')
  if (repeatAnswer !== undefined && follows !== last) refuseSheet(paper)
  // What was begun in time goes on when the last day is over.
  if (!isRunning) mustBeOpen(paper)
  if (isRunning) return { paper, startedTime: taker.startedTime!, secondsLeft, follows: last || undefined }

  if (last && !(repeatAnswer && mayRepeat(paper))) refuse('您已提交过本试卷')
  const startedTime = now()
  db.update(examTakers).set({ startedTime, follows: last }).where(placeOf(paperId, me)).run()
  return { paper, startedTime, secondsLeft: paper.duration * 60, follows: last || undefined }
}
