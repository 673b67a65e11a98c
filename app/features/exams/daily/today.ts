/*
 * Asks for a stored answer first and fetches a waiting question only when that request succeeds
 * with an empty list. Both ways give the same shape, and record tells them apart.
 */
import type { Envelope } from '../../../../contract/core/endpoint'
import type { ExamDetail } from '../../../../contract/exams/daily'
import { $api } from '../../../core/api'
import { getOrgId } from '../../../core/session'
import { mapped } from '../../../core/useAnswer'
import { toQuestion, type DailyQuestion } from './questions'

export interface Today {
  question: DailyQuestion
  /** Missing until it has been answered. */
  record?: Pick<ExamDetail, 'answer' | 'examOption'>
}

/** What was answered today, or else the question that waits. */
export async function askForToday(): Promise<Envelope<Today | undefined>> {
  const { code, msg, data } = await $api.get('/ExamDetail/random')
  const record = code === 0 ? data[0] : undefined
  // A failure keeps its code and message and carries no data, so it stops here.
  if (code !== 0 || record) return { code, msg, data: record && { question: toQuestion(record.exam), record } }
  return mapped($api.get('/Exam/random', { orgId: getOrgId() }), exam => ({ question: toQuestion(exam) }))
}
