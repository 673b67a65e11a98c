import { Code, Flag, Id, Instant, Plus, Text, Type, type Static } from '../core/schema'
import { Person } from '../directory/endpoints'

/** A course as lists show it. */
export const Course = Type.Object({
  id: Id,
  name: Text,
  author: Text,
  cover: Text,
  introduction: Text,
  /** 0: single. 1: a series of chapters. */
  type: Code,
  /** 0: video. 1: article. */
  fileType: Code,
  chapterNum: Code,
  publishedChapterNum: Code,
  /** People who have studied it. */
  userLearnedNum: Code,
  /** How often it was issued. */
  issuedNum: Code,
  /** 1: in the collection of whoever asks. */
  isCollect: Code,
})
export type Course = Static<typeof Course>

const content = {
  /** 0: a video of ours in `url` or a text in `body`. 1: another website. 2: a document. */
  source: Code,
  url: Text,
  body: Text,
}
/** The user's own signature under issued learning. */
const signed = { isSignature: Flag, signatureUrl: Text }

export const WholeCourse = Plus(Course, { ...content, ...signed })
export type WholeCourse = Static<typeof WholeCourse>

export const Chapter = Type.Object({
  id: Id,
  name: Text,
  cover: Text,
  fileType: Code,
  ...content,
  publishTime: Instant,
  ...signed,
})
export type Chapter = Static<typeof Chapter>

/** A course that was issued to be learned by a certain day. */
export const IssuedCourse = Type.Object({
  id: Id,
  knowledgeBaseId: Id,
  /** 1: issued together with others, as a package. */
  isPackage: Code,
  packageId: Text,
  /** Seconds that have to pass before the learner may sign. */
  minDuration: Code,
  endTime: Text,
  createdTime: Instant,
})

/** The same, or a whole package, with what became of it. */
export const Issued = Plus(IssuedCourse, {
  title: Text,
  fileNum: Code,
  userNum: Code,
  /** People who have started. */
  userLearnedNum: Code,
  issuedByName: Text,
  knowledgeBaseBo: Course,
})
export type Issued = Static<typeof Issued>

export const IssuedToMe = Plus(Issued, {
  chapterNum: Code,
  isCollect: Code,
  /** 0 not learned, 2 learning, 1 learned. */
  curUserLearnedStatus: Code,
})
export type IssuedToMe = Static<typeof IssuedToMe>

/** A course that somebody has studied, with the time that he has spent on it. */
export const Studied = Type.Object({
  knowledgeBaseId: Id,
  isCollect: Code,
  chapterNum: Code,
  userLearnedNum: Code,
  /** Minutes. */
  totalStudyDuration: Type.Number(),
  /** The deadline of an issued course. */
  endTime: Text,
  knowledgeBaseBo: Course,
})
export type Studied = Static<typeof Studied>

export const Learner = Plus(Person, { teamName: Text })
export type Learner = Static<typeof Learner>

/** A place in a ranking; all times in minutes. */
export const Ranked = Type.Object({
  jobNumber: Text,
  name: Text,
  teamName: Text,
  orgId: Id,
  /** By one's own choice. */
  zxDuration: Type.Number(),
  /** For issued courses. */
  bxDuration: Type.Number(),
  totalStudyDuration: Type.Number(),
})
export type Ranked = Static<typeof Ranked>
