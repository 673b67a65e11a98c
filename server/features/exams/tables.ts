import { index, integer, primaryKey, real, sqliteTable, text } from 'drizzle-orm/sqlite-core'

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

/** Who has to answer a paper, and how his latest attempt went. */
export const examTakers = sqliteTable(
  'exam_taker',
  {
    paperId: text().notNull(),
    userId: text().notNull(),
    userPaperId: text(),
    score: real(),
    finishTime: text(),
  },
  row => [primaryKey({ columns: [row.paperId, row.userId] }), index('exam_taker_user').on(row.userId, row.finishTime)],
)
