import { index, integer, primaryKey, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { words } from '../../core/columns'

/** The categories of a unit's courses. */
export const courseTypes = sqliteTable(
  'course_type',
  {
    id: text().primaryKey(),
    orgId: text().notNull(),
    name: text().notNull(),
    sort: integer().notNull().default(0),
  },
  row => [index('course_type_org').on(row.orgId, row.sort)],
)

/** What a course and a chapter of one have in common. */
const content = () => ({
  name: text().notNull(),
  cover: words(),
  /** 0: video. 1: article. */
  fileType: integer().notNull().default(1),
  /** 0: a video of ours or the text in `body`. 1: another website. 2: a document. */
  source: integer().notNull().default(0),
  url: words(),
  body: words(),
  isPublish: integer().notNull().default(1),
  /** Since when, as the server has noticed; empty while it is not. */
  publishedSince: words(),
  createdTime: text().notNull(),
})

export const courses = sqliteTable(
  'course',
  {
    id: text().primaryKey(),
    orgId: text().notNull(),
    knowledgeBaseTypeId: text().notNull(),
    author: words(),
    introduction: words(),
    /** 0: single. 1: a series of chapters. */
    type: integer().notNull().default(0),
    /** People who have studied it. */
    userLearnedNum: integer().notNull().default(0),
    ...content(),
  },
  row => [
    index('course_of_type').on(row.knowledgeBaseTypeId, row.createdTime),
    index('course_publish').on(row.isPublish, row.publishedSince),
  ],
)

export const chapters = sqliteTable(
  'course_chapter',
  { id: text().primaryKey(), knowledgeBaseId: text().notNull(), ...content() },
  row => [
    index('course_chapter_course').on(row.knowledgeBaseId, row.createdTime),
    index('course_chapter_publish').on(row.isPublish, row.publishedSince),
  ],
)

/** The courses that people have put into their collections. */
export const courseCollects = sqliteTable(
  'course_collect',
  { userId: text().notNull(), knowledgeBaseId: text().notNull(), createdTime: text().notNull() },
  row => [primaryKey({ columns: [row.userId, row.knowledgeBaseId] })],
)
