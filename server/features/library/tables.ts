import { index, integer, primaryKey, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import type { LibraryKind } from '../../../contract/library/kinds'
import { files, words } from '../../core/columns'

const flag = (preset = 0) => integer().notNull().default(preset)

/** What an item and a chapter of a series have in common. */
const content = () => ({
  name: text().notNull(),
  author: words(),
  cover: words(),
  /** The video, the office file or the other website. */
  url: words(),
  /** It is shown on another website. */
  isOutside: flag(),
  body: words(),
  isPublish: flag(1),
  /** Since when, as the server has noticed; empty while it is not. */
  publishedSince: words(),
  createdTime: text().notNull(),
})

export const libraryItems = sqliteTable(
  'library_item',
  {
    id: text().primaryKey(),
    kind: text().notNull().$type<LibraryKind>(),
    orgId: text().notNull(),
    categoryId: words(),
    isVideo: flag(),
    isSeries: flag(),
    /** Its place among the recommended ones; 0: none. */
    recommended: flag(),
    /** What a disclosed project is about, and its files. */
    explanation: words(),
    files: files(),
    publishTime: text().notNull(),
    ...content(),
  },
  row => [
    index('library_item_kind').on(row.kind, row.isPublish, row.publishTime),
    index('library_item_publish').on(row.isPublish, row.publishedSince),
  ],
)

export const libraryChapters = sqliteTable(
  'library_chapter',
  { id: text().primaryKey(), expertiseId: text().notNull(), place: integer().notNull(), ...content() },
  row => [
    index('library_chapter_series').on(row.expertiseId, row.place),
    index('library_chapter_publish').on(row.isPublish, row.publishedSince),
  ],
)

/** The sections of the documents (`type` 0) and of the expertise (1). */
export const libraryCategories = sqliteTable('library_category', {
  id: text().primaryKey(),
  type: integer().notNull(),
  label: text().notNull(),
  sort: integer().notNull(),
})

export const libraryCollects = sqliteTable(
  'library_collect',
  { itemId: text().notNull(), userId: text().notNull(), createdTime: text().notNull() },
  row => [primaryKey({ columns: [row.itemId, row.userId] })],
)

/** What people have written under items and chapters. */
export const libraryComments = sqliteTable(
  'library_comment',
  {
    id: text().primaryKey(),
    sourceId: text().notNull(),
    userId: text().notNull(),
    body: text().notNull(),
    createdTime: text().notNull(),
  },
  row => [index('library_comment_source').on(row.sourceId, row.id)],
)
