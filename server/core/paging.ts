import { asc, desc, inArray, sql, type SQL } from 'drizzle-orm'
import type { SQLiteColumn, SQLiteTable } from 'drizzle-orm/sqlite-core'
import { AT_ONCE } from '../../contract/core/lists'
import type { PageResult, Paging } from '../../contract/core/schema'
import { db } from './database'

export const count = (table: SQLiteTable, where?: SQL): number =>
  db
    .select({ rows: sql<number>`count(*)` })
    .from(table)
    .where(where)
    .get()!.rows

type Listed = SQLiteTable & { id: SQLiteColumn }
type Order = (SQL | SQLiteColumn)[]

/**
 * The rows of one page. Finds them by their index alone before it reads them: a long list is sorted without its texts.
 */
export function rowsOfPage<T extends Listed>(
  table: T,
  where: SQL | undefined,
  { page, size }: Paging,
  order: Order,
): T['$inferSelect'][] {
  const ids = db
    .select({ id: table.id })
    .from(table as SQLiteTable)
    .where(where)
    .orderBy(...order)
    .limit(size)
    .offset(page * size)
  return db
    .select()
    .from(table)
    .where(inArray(table.id, ids))
    .orderBy(...order)
    .all()
}

export function pageOf<T extends Listed>(
  table: T,
  where: SQL | undefined,
  paging: Paging,
  order: Order = [desc(table.id)],
): PageResult<T['$inferSelect']> {
  const { page, size } = paging
  const content = rowsOfPage(table, where, paging, order)
  const full = content.length === size || (page > 0 && !content.length)
  const totalElements = full ? count(table, where) : page * size + content.length
  return { content, number: page, last: (page + 1) * size >= totalElements, totalElements }
}

/** Where a part of a list without pages begins, and in which direction it goes. */
export function pieceOf({ page = 0, sort }: { page?: number; sort?: string }) {
  return { page, size: AT_ONCE, order: sort?.toUpperCase() === 'ASC' ? asc : desc }
}

/** A page of a list that is already in memory. */
export function slice<Row>(rows: Row[], { page, size }: Paging): PageResult<Row> {
  return {
    content: rows.slice(page * size, (page + 1) * size),
    number: page,
    last: (page + 1) * size >= rows.length,
    totalElements: rows.length,
  }
}

/** A page of records as they travel. */
export const mapPage = <A, B>(page: PageResult<A>, show: (rows: A[]) => B[]): PageResult<B> => ({
  ...page,
  content: show(page.content),
})
