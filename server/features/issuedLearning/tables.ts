import { index, integer, primaryKey, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import type { ItemKind, LearnedState } from '../../../contract/issuedLearning/kinds'
import { words } from '../../core/columns'

const kind = () => text().notNull().default('course').$type<ItemKind>()

/** One course or library item that somebody has issued to others. What was issued together shares its `packageId`. */
export const distributions = sqliteTable(
  'distribution',
  {
    id: text().primaryKey(),
    kind: kind(),
    itemId: text('knowledge_base_id').notNull(),
    /** Empty for a single course. */
    packageId: words(),
    /** What the package is called. */
    title: words(),
    /** The last second in which it can be learned; empty when there is no hurry. */
    endTime: text().notNull(),
    /** Seconds that have to pass before the learner may sign. */
    minDuration: integer().notNull().default(60),
    issuedBy: text().notNull(),
    orgId: text().notNull(),
    createdTime: text().notNull(),
  },
  row => [
    index('distribution_issuer').on(row.issuedBy, row.endTime),
    index('distribution_package').on(row.packageId),
    index('distribution_course').on(row.itemId),
  ],
)

/**
 * Whom it was issued to, and how far each of them was after his last step. What has been published and withdrawn since
 * is known to `standings`, which everybody asks.
 */
export const distributionUsers = sqliteTable(
  'distribution_user',
  {
    distributionId: text().notNull(),
    userId: text().notNull(),
    state: integer().notNull().default(0).$type<LearnedState>(),
    /** When he first opened it. */
    openedTime: words(),
    /** When everything was learned. */
    learnedTime: words(),
  },
  row => [
    primaryKey({ columns: [row.distributionId, row.userId] }),
    index('distribution_user_user').on(row.userId, row.state),
  ],
)

/** One visit to a course or library item. */
export const studies = sqliteTable(
  'study',
  {
    id: text().primaryKey(),
    userId: text().notNull(),
    kind: kind(),
    itemId: text().notNull(),
    /** Of a series, the chapter that was studied. */
    chapterId: words(),
    /** Empty when somebody studies by his own choice. */
    distributionId: words(),
    /** Seconds. */
    studyDuration: integer().notNull(),
    createdTime: text().notNull(),
  },
  row => [
    // Holds all that a ranking adds up.
    index('study_user').on(row.userId, row.createdTime, row.kind, row.distributionId, row.studyDuration),
    index('study_item').on(row.itemId, row.userId),
    index('study_distribution').on(row.distributionId, row.userId),
  ],
)

/** How much study time somebody can have had that he has not reported yet. */
export const studyClocks = sqliteTable('study_clock', {
  userId: text().primaryKey(),
  startTime: text().notNull(),
  /** Seconds since then that have been counted, or in which nothing was open. */
  reported: integer().notNull().default(0),
  /** When he has reported, if he has opened nothing since. */
  reportedTime: words(),
})

/** Who has signed that he has learned a course, or a chapter of a series. */
export const learningSignatures = sqliteTable(
  'learning_signature',
  {
    distributionId: text().notNull(),
    userId: text().notNull(),
    /** The course or the chapter. */
    partId: text().notNull(),
    signatureUrl: text().notNull(),
    createdTime: text().notNull(),
  },
  row => [primaryKey({ columns: [row.distributionId, row.userId, row.partId] })],
)
