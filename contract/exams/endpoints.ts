import { endpoint } from '../core/endpoint'
import { Amount, Code, Id, Instant, Maybe, Text, Type } from '../core/schema'

const Paper = Type.Object({
  id: Id,
  paperId: Id,
  title: Text,
  paperType: Text,
  validityTimeStart: Instant,
  validityTimeEnd: Instant,
  /** Nobody may start before. */
  fixedTimeStart: Maybe(Instant),
  /** 0 answered, 1 open, 2 expired. */
  finish: Code,
  fraction: Amount,
  /** In minutes. */
  duration: Code,
  mode: Text,
  createType: Text,
  createdTime: Instant,
})

export const exams = {
  /** The papers that the user can still answer. */
  'GET /ExaminationPaper/personalExaminationPaperList': endpoint(Type.Object({}), Type.Array(Paper)),
}
