import { sql, type SQL } from 'drizzle-orm'
import type { SQLiteTable } from 'drizzle-orm/sqlite-core'
import { db } from './database'

/**
 * Sets somebody's mark on a record, such as a star, or takes it back: as he wants it, or without a word the other way
 * round. Answers whether it is set now.
 */
export function setMark<T extends SQLiteTable>(
  table: T,
  mine: SQL | undefined,
  entry: T['$inferInsert'],
  isOn?: boolean,
): boolean {
  const wasOn = !!db
    .select({ found: sql`1` })
    .from(table)
    .where(mine)
    .get()
  const willBeOn = isOn ?? !wasOn
  if (willBeOn && !wasOn) db.insert(table).values(entry).run()
  if (!willBeOn) db.delete(table).where(mine).run()
  return willBeOn
}
