/*
 * Keeps the list of daily questions a user has set aside, for reading, adding and removing. Reads
 * and deletes share one condition on the signed-in user, so an entry id taken from somebody else's
 * list matches nothing. The full listing joins the questions in through the helpers of the daily
 * questions, which still answer for a question that was deleted.
 */
import { and, desc, eq } from 'drizzle-orm'
import type { daily } from '../../../contract/exams/daily'
import { db } from '../../core/database'
import { today } from '../../core/dates'
import { newId } from '../../core/ids'
import { must } from '../../core/refusal'
import { findRow } from '../../core/rows'
import { equals } from '../../core/search'
import type { Handlers, Me, Only } from '../../core/session'
import { questionsOf, showQuestion } from './daily'
import { dailyCollected, dailyQuestions } from './tables'

const collectedBy = (me: Me, examId?: string) =>
  and(eq(dailyCollected.userId, me.id), equals(dailyCollected.examId, examId))

const entriesBy = (me: Me, examId?: string) =>
  db.select().from(dailyCollected).where(collectedBy(me, examId)).orderBy(desc(dailyCollected.id)).all()

export const collectionHandlers: Handlers<
  Only<typeof daily, `${string} /ExamDetail/${`collection${string}` | 'deleteByuserIdandexamId'}`>
> = {
  'GET /ExamDetail/collection': ({ examId }, me) => entriesBy(me, examId),

  'GET /ExamDetail/collectionQuery'(_, me) {
    const rows = entriesBy(me)
    const questionOf = questionsOf(rows)
    return rows.map(row => ({ ...row, collect: 1, exam: showQuestion(questionOf(row.examId)) }))
  },

  'POST /ExamDetail/collectionAdd'({ examId }, me) {
    // Without this check an entry could point at a question that does not exist.
    must(findRow(dailyQuestions, examId), '题目不存在')
    // A second tap meets the entry that is already there and changes nothing, so its id and date
    // stay those of the first.
    db.insert(dailyCollected).values({ id: newId(), userId: me.id, examId, date: today() }).onConflictDoNothing().run()
  },

  'POST /ExamDetail/collectiondel': ({ id }, me) =>
    void db
      .delete(dailyCollected)
      .where(and(collectedBy(me), eq(dailyCollected.id, id)))
      .run(),

  'POST /ExamDetail/deleteByuserIdandexamId': ({ examId }, me) =>
    void db.delete(dailyCollected).where(collectedBy(me, examId)).run(),
}
