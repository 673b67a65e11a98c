import { endpoint } from '../core/endpoint'
import { Code, Day, Id, Instant, Nothing, Plus, Text, Type, Words, type Static } from '../core/schema'

/** A question or a knowledge point. Lists travel as JSON text, and once more as lists for the older page. */
const Exam = Type.Object({
  id: Id,
  title: Text,
  type: Code,
  /** 1: a knowledge point, which is only read. */
  sourceType: Code,
  questionOption: Text,
  correctOption: Text,
  answerKey: Text,
  createdBy: Text,
  optionList: Type.Array(Type.Object({ optionValue: Text, examId: Id, label: Text })),
  corrects: Type.Array(Type.Object({ value: Text })),
})
export type Exam = Static<typeof Exam>

const ExamDetail = Type.Object({
  id: Id,
  examId: Id,
  /** JSON text, or from the older page the texts joined by "||". */
  examOption: Text,
  /** 1 right, 0 wrong. */
  answer: Code,
  /** 1: in the user's collection. */
  collect: Code,
  date: Day,
  exam: Exam,
})
export type ExamDetail = Static<typeof ExamDetail>

const Collected = Type.Object({ id: Id, examId: Id, collect: Code, date: Day, exam: Exam })

/** Phones say who they are. Only the session counts. */
const Sender = { userId: Type.Optional(Text), orgId: Type.Optional(Text), orgName: Type.Optional(Text) }

const ExamWrong = Type.Object({
  examId: Id,
  examTitle: Text,
  /** The place of the reason in `wrongReasons`. */
  wrongType: Type.Integer({ minimum: 0, maximum: 4 }),
  wrongContent: Words(500),
  examType: Type.Optional(Code),
  examCreatedBy: Type.Optional(Text),
  status: Type.Optional(Code),
  ...Sender,
})

const ById = Type.Object({ id: Id })
const OfExam = Type.Object({ examId: Id, ...Sender })

export const daily = {
  /** The same for everybody all day. */
  'GET /Exam/random': endpoint(Type.Object(Sender), Exam),
  'GET /Exam/findId': endpoint(ById, Exam),
  'GET /Exam/findById': endpoint(ById, Exam),

  /** What the user has answered today. */
  'GET /ExamDetail/random': endpoint(Type.Object({}), Type.Array(Plus(ExamDetail, { examDetailVo: Exam }))),
  'GET /ExamDetail/findById': endpoint(ById, ExamDetail),
  /** `mouth`: yyyy-MM. */
  'GET /ExamDetail/wrongTopic': endpoint(
    Type.Object({ mouth: Type.Optional(Text), answer: Type.Optional(Code), ...Sender }),
    Type.Array(ExamDetail),
  ),
  /** Without a verdict the server finds it. */
  'POST /ExamDetail/add': endpoint(
    Type.Object({
      examId: Id,
      examOption: Type.Optional(Words(2000)),
      answer: Type.Optional(Type.Integer({ minimum: 0, maximum: 1 })),
      collect: Type.Optional(Code),
      createdTime: Type.Optional(Instant),
      ...Sender,
    }),
    Nothing,
  ),

  'GET /ExamDetail/collection': endpoint(OfExam, Type.Array(Type.Object({ id: Id, examId: Id }))),
  'GET /ExamDetail/collectionQuery': endpoint(Type.Object(Sender), Type.Array(Collected)),
  'POST /ExamDetail/collectionAdd': endpoint(OfExam, Nothing),
  'POST /ExamDetail/collectiondel': endpoint(ById, Nothing),
  'POST /ExamDetail/deleteByuserIdandexamId': endpoint(OfExam, Nothing),

  'POST /ExamWrong/add': endpoint(ExamWrong, Nothing),
}
