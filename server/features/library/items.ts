/*
 * Finds library items and chapters and gives items the shape in which they travel. `findItem` and
 * `findChapter` return a row or refuse, with one text for all reasons. `described` takes a whole
 * list: it first counts for all ids together, with one grouped query for each number, and then
 * merely looks the numbers up for each row. So it should be given a list at once and not be called
 * in a loop.
 */
import { and, asc, count, countDistinct, eq, inArray } from 'drizzle-orm'
import type { SQLiteColumn, SQLiteTable } from 'drizzle-orm/sqlite-core'
import type { LibraryKind } from '../../../contract/library/kinds'
import { db } from '../../core/database'
import { must } from '../../core/refusal'
import { findRow } from '../../core/rows'
import type { Me } from '../../core/session'
import { orgNames } from '../directory/service'
import { distributions, distributionUsers } from '../issuedLearning/tables'
import { libraryChapters, libraryCollects, libraryComments, libraryItems } from './tables'

export type ItemRow = typeof libraryItems.$inferSelect
export type ChapterRow = typeof libraryChapters.$inferSelect

const GONE = '该内容不存在或已下架'

/** What somebody may read: it is published, and of the kind that is asked for. */
export function findItem(id: string, kind?: LibraryKind): ItemRow {
  const item = findRow(libraryItems, id)
  // The chain ends in `item`, so `must` gets the row itself when all conditions hold and `false`
  // otherwise; a missing row fails at the first, as undefined is not 1.
  return must(item?.isPublish === 1 && (!kind || item.kind === kind) && item, GONE)
}

export const findChapter = (id: string): ChapterRow => {
  const chapter = must(findRow(libraryChapters, id), GONE)
  // Called only for its refusal: a chapter cannot be read when its item is missing or unpublished.
  findItem(chapter.expertiseId)
  return chapter
}

/** The chapters of a series in their order. */
export const chaptersOf = (expertiseId: string, isPublish?: number): ChapterRow[] =>
  db
    .select()
    .from(libraryChapters)
    .where(and(eq(libraryChapters.expertiseId, expertiseId), isPublish ? eq(libraryChapters.isPublish, 1) : undefined))
    .orderBy(asc(libraryChapters.place))
    .all()

type Counted = { id: string | null; rows: number }[]
/**
 * A grouped count has no row for an id without matches, so a missing one means 0: `[{ id: 'a',
 * rows: 3 }]` gives 3 for `a` and 0 for `b`.
 */
const lookUp = (counted: Counted) => {
  const counts = new Map(counted.map(({ id, rows }) => [id, rows]))
  return (id: string) => counts.get(id) ?? 0
}

/** How many rows of a table belong to each of these items. */
const countsOf = (table: SQLiteTable, column: SQLiteColumn, ids: string[], where = inArray(column, ids)) =>
  lookUp(db.select({ id: column, rows: count() }).from(table).where(where).groupBy(column).all() as Counted)

/**
 * Counts people, not deliveries: whoever received the item in two distributions has two rows after
 * the join and still counts once.
 */
const issuedTo = (ids: string[]) =>
  lookUp(
    db
      .select({ id: distributions.itemId, rows: countDistinct(distributionUsers.userId) })
      .from(distributions)
      .innerJoin(distributionUsers, eq(distributionUsers.distributionId, distributions.id))
      .where(inArray(distributions.itemId, ids))
      .groupBy(distributions.itemId)
      .all(),
  )

/** Items as they travel, under the names that each kind gives to what they have in common. */
export function described<Row extends ItemRow>(rows: Row[], me: Me) {
  const ids = rows.map(({ id }) => id)
  const units = orgNames()
  const { expertiseId, isPublish } = libraryChapters
  const chapterNum = countsOf(libraryChapters, expertiseId, ids)
  // A condition of its own replaces the preset one of `countsOf`, so it must repeat the ids, or
  // the query would group the chapters of all items.
  const published = countsOf(libraryChapters, expertiseId, ids, and(inArray(expertiseId, ids), eq(isPublish, 1)))
  const { itemId, userId } = libraryCollects
  const collectNum = countsOf(libraryCollects, itemId, ids)
  // Counts the caller's own marks, which become the flag `collect` below.
  const isMine = countsOf(libraryCollects, itemId, ids, and(inArray(itemId, ids), eq(userId, me.id)))
  // Comments on a chapter are stored under the id of the chapter and do not add to the number of
  // its series.
  const commentNum = countsOf(libraryComments, libraryComments.sourceId, ids)
  const issuednum = issuedTo(ids)

  return rows.map(item => {
    const { id, url, cover, body, isOutside, isVideo } = item
    // The row is spread first, so that the names below win. A column may go out under several
    // names, such as `cover` as `videoImage` too. An outside `url` fills `videoUrl` and leaves
    // `videoLocalUrl` and `filePath` empty; one of our own does the reverse. `fileType` is 0 for a
    // video, matching the filter in `pageQuery`.
    return {
      ...item,
      orgName: units.get(item.orgId) ?? '',
      source: isOutside,
      type: item.isSeries,
      fileType: Number(!isVideo),
      chapterNum: chapterNum(id),
      chapterNumNotPub: published(id),
      caseForm: isVideo,
      videoImage: cover,
      videoLocalUrl: isOutside ? '' : url,
      videoUrl: isOutside ? url : '',
      videoDesc: body,
      docType: Number(!url || !!isOutside),
      filePath: isOutside ? '' : url,
      collect: isMine(id) > 0,
      collectNum: collectNum(id),
      commentNum: commentNum(id),
      issuednum: issuednum(id),
    }
  })
}
