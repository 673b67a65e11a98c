import { eq, gte, inArray, lte, or, sql, type SQL } from 'drizzle-orm'
import type { SQLiteColumn } from 'drizzle-orm/sqlite-core'

// Conditions for lists. What the caller leaves out does not narrow the list.

type Value = string | number

export const equals = (column: SQLiteColumn, wanted: Value | undefined): SQL | undefined =>
  wanted === undefined ? undefined : eq(column, wanted)

export const isOneOf = (column: SQLiteColumn, wanted: Value[] | undefined): SQL | undefined =>
  wanted?.length ? inArray(column, wanted) : undefined

/** The same for hundreds of ids: one value to bind, and the same statement for any number of them. */
export const isAmong = (column: SQLiteColumn, ids: string[]): SQL =>
  sql`${column} in (select value from json_each(${JSON.stringify(ids)}))`

export const notBefore = (column: SQLiteColumn, first: string | undefined): SQL | undefined =>
  first === undefined ? undefined : gte(column, first)

export const notAfter = (column: SQLiteColumn, last: string | undefined): SQL | undefined =>
  last === undefined ? undefined : lte(column, last)

/** Of the days or moments of one year. */
export const isInYear = (column: SQLiteColumn, year: number | string): SQL =>
  sql`${column} >= ${String(year)} and ${column} < ${String(Number(year) + 1)}`

/** What people type into a search box: part of any of these columns, signs taken as they are. */
export function contains(text: string | undefined, ...columns: SQLiteColumn[]): SQL | undefined {
  const wanted = text?.trim()
  if (!wanted) return undefined
  const pattern = `%${wanted.replace(/[\\%_]/g, '\\$&')}%`
  return or(...columns.map(column => sql`${column} like ${pattern} escape '\\'`))
}
