import { index, integer, primaryKey, real, sqliteTable, text } from 'drizzle-orm/sqlite-core'

export const examPapers = sqliteTable('exam_paper', {
  id: text().primaryKey(),
  title: text().notNull(),
  paperType: text().notNull(),
  validityTimeStart: text().notNull(),
  validityTimeEnd: text().notNull(),
  fixedTimeStart: text(),
  fraction: real().notNull(),
  /** In minutes. */
  duration: integer().notNull(),
  /** "0": the analysis of a question can be read while answering. */
  mode: text().notNull().default('0'),
  createType: text().notNull().default('0'),
  createdTime: text().notNull(),
})

export const examTakers = sqliteTable('exam_taker', {
  paperId: text().notNull(),
  userId: text().notNull(),
  score: real(),
  finishTime: text(),
}, row => [primaryKey({ columns: [row.paperId, row.userId] }), index('exam_taker_user').on(row.userId, row.finishTime)])
