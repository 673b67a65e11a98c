import { or, sql, type SQL } from 'drizzle-orm'
import type { SQLiteColumn } from 'drizzle-orm/sqlite-core'

/** What people type into a search box: part of any of these columns, signs taken as they are. No text finds everything. */
export function contains(text: string | undefined, ...columns: SQLiteColumn[]): SQL | undefined {
  const wanted = text?.trim()
  if (!wanted) return undefined
  const pattern = `%${wanted.replace(/[\\%_]/g, '\\$&')}%`
  return or(...columns.map(column => sql`${column} like ${pattern} escape '\\'`))
}
