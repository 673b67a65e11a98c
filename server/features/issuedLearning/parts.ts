import { and, eq, gt, isNotNull, ne, or, sql } from 'drizzle-orm'
import type { SQLiteColumn } from 'drizzle-orm/sqlite-core'
import { db } from '../../core/database'
import { now } from '../../core/dates'
import { groupBy } from '../../core/groups'
import { isAmong } from '../../core/search'
import { chapters, courses } from '../learning/tables'
import { libraryChapters, libraryItems } from '../library/tables'

/** What has to be learned of an item: itself, or each chapter of a series. */
export interface Part {
  id: string
  /** Since when it has been published. */
  since: string
}

/** What can be published, and the item that it belongs to. */
const publishable = [
  [courses, courses.id],
  [chapters, chapters.knowledgeBaseId],
  [libraryItems, libraryItems.id],
  [libraryChapters, libraryChapters.expertiseId],
] as const

/**
 * Nobody tells the server when something is published or withdrawn: it looks before it answers what there is to learn.
 * Answers the items that have changed.
 */
export const noticePublications = (): string[] =>
  publishable.flatMap(([table, itemId]) => {
    const { isPublish, publishedSince } = table
    return db
      .update(table)
      .set({ publishedSince: sql`case ${isPublish} when 1 then ${now()} else '' end` })
      .where(or(and(eq(isPublish, 1), eq(publishedSince, '')), and(eq(isPublish, 0), gt(publishedSince, ''))))
      .returning({ itemId })
      .all()
      .map(row => row.itemId)
  })

function published(
  items: typeof courses | typeof libraryItems,
  isSeries: SQLiteColumn,
  parts: typeof chapters | typeof libraryChapters,
  seriesId: SQLiteColumn,
  ids: string[],
) {
  const chapterOf = and(ne(isSeries, 0), eq(seriesId, items.id), eq(parts.isPublish, 1))
  return db
    .select({
      itemId: items.id,
      id: sql<string>`coalesce(${parts.id}, ${items.id})`,
      since: sql<string>`max(${items.publishedSince}, coalesce(${parts.publishedSince}, ''))`,
    })
    .from(items)
    .leftJoin(parts, chapterOf)
    .where(and(isAmong(items.id, ids), eq(items.isPublish, 1), or(eq(isSeries, 0), isNotNull(parts.id))))
    .all()
}

/** What there is to learn of courses and library items now: of what was withdrawn nothing. */
export function partsOf(itemIds: string[]): (itemId: string) => Part[] {
  const ids = [...new Set(itemIds)]
  const parts = groupBy(
    [
      ...published(courses, courses.type, chapters, chapters.knowledgeBaseId, ids),
      ...published(libraryItems, libraryItems.isSeries, libraryChapters, libraryChapters.expertiseId, ids),
    ],
    ({ itemId }) => itemId,
  )
  return itemId => parts.get(itemId) ?? []
}
