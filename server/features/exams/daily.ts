/*
 * Picks one question for each day, takes one answer a day from a user, and lists those answers
 * with their questions. The pick follows from the date and the bank of questions alone and is
 * stored nowhere; an incoming answer is dated by asking which recent day would have picked its
 * question. Lists pass through one step that adds the question and the collected mark, and that
 * step copes with questions deleted since.
 */
import { and, desc, eq, inArray, sql } from 'drizzle-orm'
import type { daily, Exam } from '../../../contract/exams/daily'
import { chosenOf, isRight, textsOf } from '../../../contract/exams/dailyAnswers'
import { isPoint, QuestionType } from '../../../contract/exams/questions'
import { db } from '../../core/database'
import { addDays, now, parseDate, today } from '../../core/dates'
import { newId } from '../../core/ids'
import { count } from '../../core/paging'
import { must } from '../../core/refusal'
import { findRow, rowsById } from '../../core/rows'
import { equals } from '../../core/search'
import type { Handlers, Me, Only } from '../../core/session'
import { dailyAnswers, dailyCollected, dailyQuestions, questionReports } from './tables'

const GONE = '题目不存在'
const FIRST_COUNTS = '当天已答过该题，以第一次的答案为准'
const DAY = 86_400_000

type Question = typeof dailyQuestions.$inferSelect

/**
 * Options go out twice, as JSON text and as a lettered list. Letters come from the place: the
 * second option gets B, and a seventh would get an empty label.
 */
export const showQuestion = ({ options, corrects, ...question }: Question): Exam => ({
  ...question,
  questionOption: JSON.stringify(options),
  correctOption: JSON.stringify(corrects),
  optionList: options.map(({ value = '' }, place) => ({
    optionValue: value,
    examId: question.id,
    label: 'ABCDEF'.charAt(place),
  })),
  corrects: corrects.map(({ value = '' }) => ({ value })),
})

/**
 * The questions that some records are about. One that was deleted since leaves them their day and their verdict, and
 * nothing else to read.
 */
export function questionsOf(records: { examId: string }[]): (examId: string) => Question {
  const questions = rowsById(
    dailyQuestions,
    records.map(({ examId }) => examId),
  )
  // Has the shape of a stored question, so showQuestion can treat both alike; its option lists
  // come out empty.
  const gone = { sort: 0, type: QuestionType.short, sourceType: 0, title: '该题目已删除', answerKey: '', createdBy: '' }
  return id => questions.get(id) ?? { ...gone, id, options: [], corrects: [] }
}

const findQuestion = ({ id }: { id: string }) => showQuestion(must(findRow(dailyQuestions, id), GONE))

/** In turn, so that it stays the same all day. */
export function questionOfDay(day: string): Question | undefined {
  const total = count(dailyQuestions)
  // Noon counted in days since 1970 rises by one from date to date. Where local time is eight
  // hours ahead of UTC, 2027-03-10 gives 20887.17, rounded to 20887; with ten questions that is
  // place 7, and the next day place 8. Adding or deleting a question changes the divisor and so
  // shifts the turn, for past days too. The lower limit of 1 keeps an empty bank from dividing by
  // zero.
  const place = Math.round(parseDate(`${day} 12:00`)!.getTime() / DAY) % Math.max(1, total)
  return db.select().from(dailyQuestions).orderBy(dailyQuestions.sort).limit(1).offset(place).get()
}

/**
 * The day whose question this is. What was asked before midnight may be answered after it, and a knowledge point that
 * was read without signal is reported whenever there is some.
 */
function dayOf(question: Question, readTime = ''): string {
  // The order decides: if a small bank gives both days the same question, today wins.
  const days = [today(), addDays(today(), -1)]
  const read = readTime.slice(0, 10)
  // Dates written year first compare correctly as text. The day of reading is put in front, so it
  // wins over today and yesterday, but it must also have had this question.
  if (isPoint(question) && read && read < today()) days.unshift(read)
  // A question that none of these days asked counts for the day on which its answer arrives.
  return days.find(day => questionOfDay(day)?.id === question.id) ?? today()
}

/** Records with their questions, and whether the user has collected them. */
function showAnswers(rows: (typeof dailyAnswers.$inferSelect)[], me: Me) {
  // Questions and collected marks are fetched once for the whole list instead of row by row.
  const examIds = rows.map(({ examId }) => examId)
  const questionOf = questionsOf(rows)
  const collected = db
    .select({ examId: dailyCollected.examId })
    .from(dailyCollected)
    .where(and(eq(dailyCollected.userId, me.id), inArray(dailyCollected.examId, examIds)))
    .all()
    .map(({ examId }) => examId)
  return rows.map(row => ({
    ...row,
    collect: Number(collected.includes(row.examId)),
    exam: showQuestion(questionOf(row.examId)),
  }))
}

export const dailyHandlers: Handlers<
  Only<
    typeof daily,
    | `${string} /Exam/${string}`
    | `${string} /ExamWrong/${string}`
    | `${string} /ExamDetail/${'random' | 'findById' | 'wrongTopic' | 'add'}`
  >
> = {
  'GET /Exam/random': () => showQuestion(must(questionOfDay(today()), '暂无题目')),
  'GET /Exam/findId': findQuestion,
  'GET /Exam/findById': findQuestion,

  'GET /ExamDetail/random': (_, me) =>
    showAnswers(
      db
        .select()
        .from(dailyAnswers)
        .where(and(eq(dailyAnswers.userId, me.id), eq(dailyAnswers.date, today())))
        .all(),
      me,
    ).map(record => ({ ...record, examDetailVo: record.exam })),

  'GET /ExamDetail/findById'({ id }, me) {
    const record = findRow(dailyAnswers, id)
    // A missing record and one of another user are refused with the same message.
    return showAnswers([must(record?.userId === me.id && record, '答题记录不存在')], me)[0]!
  },

  'GET /ExamDetail/wrongTopic': ({ mouth = today().slice(0, 7), answer }, me) =>
    showAnswers(
      db
        .select()
        .from(dailyAnswers)
        .where(
          and(
            eq(dailyAnswers.userId, me.id),
            eq(sql`substr(${dailyAnswers.date}, 1, 7)`, mouth),
            equals(dailyAnswers.answer, answer),
          ),
        )
        .orderBy(desc(dailyAnswers.date))
        .all(),
      me,
    ),

  'POST /ExamDetail/add'({ examId, examOption = '', answer, createdTime }, me, { addNote }) {
    const question = must(findRow(dailyQuestions, examId), GONE)
    const chosen = chosenOf(examOption, question)
    // A verdict sent along is kept, also a 0, because ?? gives way to null and undefined alone.
    // Otherwise a knowledge point counts as 1 and a question is judged by its chosen entries.
    const verdict = answer ?? Number(isPoint(question) || isRight(question, chosen))
    const date = dayOf(question, createdTime)
    // One a day: whatever is sent again changes nothing.
    const added = db
      .insert(dailyAnswers)
      .values({ id: newId(), userId: me.id, date, examId, examOption, answer: verdict })
      .onConflictDoNothing()
      .run()
    // No change means that the day already had its answer. A knowledge point has no choice to
    // compare, so its repeat ends here.
    if (added.changes || isPoint(question)) return
    const first = db
      .select()
      .from(dailyAnswers)
      .where(and(eq(dailyAnswers.userId, me.id), eq(dailyAnswers.date, date)))
      .get()!
    // What is compared is the chosen texts, so the same choice written in another form brings no
    // note.
    if (textsOf(chosenOf(first.examOption, question)).join() !== textsOf(chosen).join()) addNote(FIRST_COUNTS)
  },

  'POST /ExamWrong/add'({ examId, wrongType, wrongContent }, me) {
    must(findRow(dailyQuestions, examId), GONE)
    db.insert(questionReports)
      .values({ id: newId(), examId, userId: me.id, wrongType, wrongContent, createdTime: now() })
      .run()
  },
}
