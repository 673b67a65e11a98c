import { index, integer, primaryKey, sqliteTable, text } from 'drizzle-orm/sqlite-core'

/** Something to learn that somebody has issued to others: a course, or a package of courses. */
export const distributions = sqliteTable('distribution', {
  id: text().primaryKey(),
  knowledgeBaseId: text().notNull(),
  isPackage: integer().notNull().default(0),
  packageId: text().notNull().default(''),
  title: text().notNull(),
  /** What kind of course it is. */
  courseType: text().notNull().default(''),
  fileNum: integer().notNull().default(1),
  endTime: text().notNull(),
  issuedBy: text().notNull(),
  createdTime: text().notNull(),
}, row => [index('distribution_issuer').on(row.issuedBy, row.endTime)])

export const distributionUsers = sqliteTable('distribution_user', {
  distributionId: text().notNull(),
  userId: text().notNull(),
  /** 0 not learned, 2 learning, 1 learned. */
  state: integer().notNull().default(0),
}, row => [primaryKey({ columns: [row.distributionId, row.userId] }), index('distribution_user_user').on(row.userId, row.state)])
