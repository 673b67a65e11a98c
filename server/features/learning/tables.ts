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

export const courses = sqliteTable('course', {
  id: text().primaryKey(),
  orgId: text().notNull(),
  knowledgeBaseTypeId: text().notNull(),
  name: text().notNull(),
  author: words(),
  cover: words(),
  introduction: words(),
  /** 0: single. 1: a series of chapters. */
  type: integer().notNull().default(0),
  /** 0: video. 1: article. */
  fileType: integer().notNull().default(1),
  body: words(),
  createdTime: text().notNull(),
})

/** A course that somebody has issued to others. Those of a package are issued together. */
export const distributions = sqliteTable(
  'distribution',
  {
    id: text().primaryKey(),
    knowledgeBaseId: text().notNull(),
    /** Empty for a single course. */
    packageId: words(),
    /** What the package is called. */
    title: words(),
    endTime: text().notNull(),
    issuedBy: text().notNull(),
    orgId: text().notNull(),
    createdTime: text().notNull(),
  },
  row => [
    index('distribution_issuer').on(row.issuedBy, row.endTime),
    index('distribution_package').on(row.packageId),
    index('distribution_course').on(row.knowledgeBaseId),
  ],
)

export const distributionUsers = sqliteTable(
  'distribution_user',
  {
    distributionId: text().notNull(),
    userId: text().notNull(),
    /** 0 not learned, 2 learning, 1 learned. */
    state: integer().notNull().default(0),
  },
  row => [
    primaryKey({ columns: [row.distributionId, row.userId] }),
    index('distribution_user_user').on(row.userId, row.state),
  ],
)
