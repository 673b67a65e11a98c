import { index, integer, primaryKey, real, sqliteTable, text, uniqueIndex } from 'drizzle-orm/sqlite-core'
import type { Entry } from '../../../contract/exams/questions'
import { items, words } from '../../core/columns'

const entries = () => items<Entry>()

export const paperTypes = sqliteTable('paper_type', {
  id: text().primaryKey(),
  name: text().notNull(),
  sort: integer().notNull().default(0),
})

export const examPapers = sqliteTable(
  'exam_paper',
  {
    id: text().primaryKey(),
    paperTypeId: text().notNull(),
    title: text().notNull(),
    validityTimeStart: text().notNull(),
    validityTimeEnd: text().notNull(),
    /** Nobody may start before. */
    fixedTimeStart: text(),
    /** For one question. */
    fraction: real().notNull(),
    /** In minutes. */
    duration: integer().notNull(),
    /** "0": the analysis of a question can be read while answering. */
    mode: text().notNull().default('0'),
    createType: text().notNull().default('0'),
    /** 1: may be answered again. */
    repeatAnswer: integer().notNull().default(0),
    createdTime: text().notNull(),
  },
  paper => [index('exam_paper_type').on(paper.paperTypeId)],
)

export const examQuestions = sqliteTable(
  'exam_question',
  {
    id: text().primaryKey(),
    paperId: text().notNull(),
    sort: integer().notNull(),
    /** A code of `QuestionType`. */
    type: integer().notNull(),
    title: text().notNull(),
    fraction: real().notNull(),
    /** The options, the right texts of the blanks, or the scoring points. */
    questionoption: entries(),
    /** Those of them that are right, by their keys. */
    rightanswer: entries(),
    /** So many scoring points are asked for; 0: all of them. */
    wanted: integer().notNull().default(0),
    answeranalysis: words(),
  },
  question => [index('exam_question_paper').on(question.paperId, question.sort)],
)

/** Who has to answer a paper, and how his latest attempt went. */
export const examTakers = sqliteTable(
  'exam_taker',
  {
    paperId: text().notNull(),
    userId: text().notNull(),
    /** When the paper was opened for an attempt that has not been handed in yet, and the result before that. */
    startedTime: text(),
    follows: words(),
    userPaperId: text(),
    score: real(),
    finishTime: text(),
  },
  row => [primaryKey({ columns: [row.paperId, row.userId] }), index('exam_taker_user').on(row.userId, row.finishTime)],
)

/** An answer to one question, and its verdict: "0" right, "1" partly right, "2" wrong. */
export interface ExamAnswer {
  id: string
  answer: Entry[]
  result: '0' | '1' | '2'
}

export const examAttempts = sqliteTable(
  'exam_attempt',
  {
    id: text().primaryKey(),
    paperId: text().notNull(),
    userId: text().notNull(),
    answers: text({ mode: 'json' }).notNull().$type<ExamAnswer[]>(),
    score: real().notNull(),
    /** How long it took. */
    seconds: integer().notNull(),
    /** 0: the time ran out. */
    finishStatus: integer().notNull(),
    finishTime: text().notNull(),
    /** The result before it, of which the phone knew; empty for the first. */
    follows: words(),
    /** When its last answer was given; empty if there is none. */
    answeredTime: words(),
    /** 1: the solutions have been looked at since. */
    isReviewed: integer().notNull().default(0),
  },
  attempt => [index('exam_attempt_user').on(attempt.userId, attempt.paperId)],
)

/** The questions and knowledge points of which everybody gets one a day, in turn. */
export const dailyQuestions = sqliteTable('daily_question', {
  id: text().primaryKey(),
  sort: integer().notNull(),
  type: integer().notNull(),
  /** 1: a knowledge point. */
  sourceType: integer().notNull(),
  title: text().notNull(),
  options: entries(),
  corrects: entries(),
  answerKey: words(),
  createdBy: words(),
})

export const dailyAnswers = sqliteTable(
  'daily_answer',
  {
    id: text().primaryKey(),
    userId: text().notNull(),
    date: text().notNull(),
    examId: text().notNull(),
    examOption: words(),
    /** 1 right, 0 wrong. */
    answer: integer().notNull(),
  },
  row => [uniqueIndex('daily_answer_day').on(row.userId, row.date)],
)

export const dailyCollected = sqliteTable(
  'daily_collected',
  {
    id: text().primaryKey(),
    userId: text().notNull(),
    examId: text().notNull(),
    date: text().notNull(),
  },
  row => [uniqueIndex('daily_collected_question').on(row.userId, row.examId)],
)

/** What users find wrong with a question. */
export const questionReports = sqliteTable('question_report', {
  id: text().primaryKey(),
  examId: text().notNull(),
  userId: text().notNull(),
  /** The place of the reason in `wrongReasons`. */
  wrongType: integer().notNull(),
  wrongContent: words(),
  createdTime: text().notNull(),
})
