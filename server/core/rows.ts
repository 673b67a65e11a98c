/*
 * Fetches rows from any table that has an `id` column, singly or in one query, leaving out ids
 * that match nothing.
 */
import { eq, inArray } from 'drizzle-orm'
import type { SQLiteColumn, SQLiteTable } from 'drizzle-orm/sqlite-core'
import { db } from './database'

type Table = SQLiteTable & { id: SQLiteColumn }
type Row<T extends Table> = T['$inferSelect']

export const findRow = <T extends Table>(table: T, id: string): Row<T> | undefined =>
  db.select().from(table).where(eq(table.id, id)).get()

/** Looks up at once what some records refer to. */
export const rowsById = <T extends Table>(table: T, ids: (string | null)[]): Map<string, Row<T>> => {
  // Nulls and repeats go first: `['a', null, 'a']` asks for one id.
  const wanted = [...new Set(ids.filter(id => id !== null))]
  const rows: Row<T>[] = db.select().from(table).where(inArray(table.id, wanted)).all()
  return new Map(rows.map(row => [row.id as string, row]))
}
