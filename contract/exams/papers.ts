import { endpoint } from '../core/endpoint'
import { Amount, Code, Id, Instant, Maybe, paged, Plus, Some, Text, Type, type Static } from '../core/schema'
import { Year } from '../core/years'

const PaperFields = Type.Object({
  id: Id,
  title: Text,
  /** The last day counts to its end. */
  validityTimeStart: Instant,
  validityTimeEnd: Instant,
  /** Nobody may start before. */
  fixedTimeStart: Maybe(Instant),
  /** For one question. */
  fraction: Amount,
  /** In minutes. */
  duration: Code,
  /** "0": the analysis of a question can be read while answering. */
  mode: Text,
  createType: Text,
  /** 0 answered, 1 open. */
  finish: Code,
})

const PendingPaper = Plus(PaperFields, { paperId: Id, paperType: Text, createdTime: Instant })

const UserPaper = Plus(PaperFields, {
  paperTypeId: Id,
  totalNumber: Code,
  /** The latest attempt. */
  userPaperId: Maybe(Id),
  score: Maybe(Amount),
  finishTime: Maybe(Instant),
})
export type UserPaper = Static<typeof UserPaper>

/** Lists travel as JSON text. */
const ExamQuestion = Type.Object({
  id: Id,
  type: Code,
  title: Text,
  fraction: Amount,
  questionoption: Text,
  rightanswer: Type.Optional(Text),
  answeranalysis: Text,
})
export type ExamQuestion = Static<typeof ExamQuestion>

const AnsweredQuestion = Plus(ExamQuestion, {
  userAnswer: Text,
  /** "0" right, "1" partly right, "2" wrong. */
  userAnswerResult: Text,
})
export type AnsweredQuestion = Static<typeof AnsweredQuestion>

const Given = Type.Object({ key: Type.Optional(Text), value: Type.Optional(Text), label: Type.Optional(Text) })

/** Of the questions that come back, only the answers count. */
const AnswerSheet = Type.Object({
  paperId: Id,
  examList: Type.Array(Type.Object({ id: Id, myanswer: Type.Optional(Type.Array(Given, { maxItems: 100 })) }), {
    maxItems: 500,
  }),
  /** In seconds. */
  answerTime: Code,
  /** 0: the time ran out. */
  finishStatus: Code,
  /** 1: a new attempt. */
  repeatAnswer: Type.Integer({ default: 0 }),
  /** The latest result that the phone knew of when the attempt began. */
  follows: Type.Optional(Id),
  /** When the paper was opened, as the server has told. */
  startedTime: Type.Optional(Instant),
  /** How many seconds after that the last answer was given. */
  answeredAfter: Type.Optional(Type.Integer({ minimum: 0 })),
})
export type AnswerSheet = Static<typeof AnswerSheet>

const Opened = Type.Object({
  paperId: Id,
  /** What the sheet says that the phone has already, if it has one. */
  ...Some({ repeatAnswer: Code, follows: Id }).properties,
})

const RunningAttempt = Type.Object({
  startedTime: Instant,
  secondsLeft: Code,
  /** The latest result so far. */
  follows: Type.Optional(Id),
})
export type RunningAttempt = Static<typeof RunningAttempt>

const ExamResult = Type.Object({
  userPaperId: Id,
  score: Amount,
  time: Text,
  rightNumber: Code,
  totalNumber: Code,
  /** 1: the paper may be answered again. */
  repeatAnswer: Code,
  duration: Code,
  fraction: Amount,
  createType: Text,
})
export type ExamResult = Static<typeof ExamResult>

const PaperFilter = Some({
  paperTypeId: Id,
  /** 0 answered, 1 open, 2 expired. */
  queryStatus: Code,
  publicYear: Year,
  finish: Code,
  /** yyyy-MM */
  finishYearMonth: Text,
})

export const papers = {
  'GET /ExaminationPaperType/list': endpoint(Type.Object({}), Type.Array(Type.Object({ id: Id, name: Text }))),
  'GET /ExaminationPaper/queryUserPaperPage': paged(PaperFilter, UserPaper),
  /** The papers that the user can still answer. */
  'GET /ExaminationPaper/personalExaminationPaperList': endpoint(Type.Object({}), Type.Array(PendingPaper)),
  /** Both begin an attempt, or go on with the one that runs. An answered paper is opened as a repeat only. */
  'GET /ExaminationPaperQuestions/getList': endpoint(
    Plus(Opened, { createType: Type.Optional(Text) }),
    Type.Array(ExamQuestion),
  ),
  'GET /ExaminationPaper/begin': endpoint(Opened, RunningAttempt),
  'POST /ExaminationUserPaperQuestions/add': endpoint(AnswerSheet, ExamResult),
  'GET /ExaminationUserPaperQuestions/findUserPaperQuestionsList': endpoint(
    Type.Object({ userPaperId: Id, createType: Type.Optional(Text) }),
    Type.Array(AnsweredQuestion),
  ),
}
