import { Code, FileRecord, Flag, Id, Instant, Plus, Text, Type, type Static } from '../core/schema'

/** An item as lists show it. */
export const LibraryRow = Type.Object({
  id: Id,
  name: Text,
  /** The unit that has published it. */
  orgName: Text,
  publishTime: Instant,
  /** Whoever asks has it in his collection. */
  collect: Flag,
  collectNum: Code,
  commentNum: Code,
  /** People to whom it was issued. */
  issuednum: Code,
})
export type LibraryRow = Static<typeof LibraryRow>

/** 0: shown by us. 1: another website. */
const source = Code
const video = { caseForm: Code, source, videoImage: Text, videoLocalUrl: Text }

/** `caseForm` 1: a video. */
export const CaseRow = Plus(LibraryRow, video)
export type CaseRow = Static<typeof CaseRow>

const expertise = {
  author: Text,
  cover: Text,
  /** 0: single. 1: a series of chapters. */
  type: Code,
  /** 0: video. 1: article. */
  fileType: Code,
  /** The published chapters, whatever the name says. */
  chapterNumNotPub: Code,
}
export const ExpertiseRow = Plus(LibraryRow, expertise)
export type ExpertiseRow = Static<typeof ExpertiseRow>

const whole = { id: Id, name: Text, orgName: Text, createdTime: Instant, source, url: Text, body: Text }

export const WholeSkill = Type.Object({
  id: Id,
  name: Text,
  /** What the project is about, in free words. */
  source: Text,
  body: Text,
  files: Type.Array(FileRecord),
})
export type WholeSkill = Static<typeof WholeSkill>

export const WholeCase = Type.Object({ ...whole, ...video, videoUrl: Text, videoDesc: Text })
export type WholeCase = Static<typeof WholeCase>

export const WholeDocument = Type.Object({
  ...whole,
  /** 0: the office file at `filePath`. 1: the text in `body`. */
  docType: Code,
  filePath: Text,
})
export type WholeDocument = Static<typeof WholeDocument>

export const WholeExpertise = Type.Object({ ...whole, ...expertise, chapterNum: Code })
export type WholeExpertise = Static<typeof WholeExpertise>

export const LibraryChapter = Type.Object({
  id: Id,
  expertiseId: Id,
  name: Text,
  author: Text,
  cover: Text,
  source,
  url: Text,
  body: Text,
  createdTime: Instant,
  /** Of issued learning: whether the user has learned it, or how many people have. */
  learningUserNum: Code,
})
export type LibraryChapter = Static<typeof LibraryChapter>

export const Comment = Type.Object({ id: Id, avatar: Text, nickname: Text, createdTime: Instant, body: Text })
export type Comment = Static<typeof Comment>

/** Items that were issued together, and what became of them. */
export const IssuedItems = Type.Object({
  id: Id,
  title: Text,
  userNum: Code,
  numOfUser: Code,
  fileNum: Code,
  learningFileNum: Code,
  /** Each item counts once for everybody who has learned it; for a learner only his own. */
  learningUserNum: Code,
  /** A day, or empty. */
  endTime: Text,
  issuedTime: Instant,
})
export type IssuedItems = Static<typeof IssuedItems>

/** What an item has besides, in the lists of what was issued. */
export const issuedRow = { distributionId: Id, distributionResourceId: Id, learningUserNum: Code }
export type IssuedRow = { distributionId: string; distributionResourceId: string; learningUserNum: number }

export const ItemLearner = Type.Object({ id: Id, userId: Id, jobNumber: Text, name: Text })
