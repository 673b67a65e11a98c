import { existsSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { toSnakeCase } from 'drizzle-orm/casing'
import { getTableConfig, type SQLiteTable } from 'drizzle-orm/sqlite-core'
import { changes } from '../server/core/changes'
import { readMigrations, schemaAfter, type Schema } from '../server/core/schema'
import { declaredTables, schemaOfTables } from './declared'
import { olderChecks } from './olderChecks'
import { olderTasks } from './olderTasks'

/** How many releases have gone out. The migration of the next one is written anew whenever the tables change. */
const RELEASED = 1

/** What that release changes in rows, after the tables have changed. Empty again when it has gone out. */
const ROWS: string[] = [
  // Drawn signatures belong to those who have signed with them.
  "INSERT OR IGNORE INTO signature SELECT signature_url, id FROM user WHERE signature_url <> ''",
  'INSERT OR IGNORE INTO signature SELECT signature_url, user_id FROM learning_signature',
  ...olderTasks,
  ...olderChecks,
  // Who counts as at work is told by the type, and a rest day is one of its own.
  "UPDATE attendance_type SET at_work = 1 WHERE name IN ('出勤', '公出', '培训', '迟到')",
  "INSERT INTO attendance_type SELECT 'attendance-type-rest', '休息', 0, 1, 0, 99 WHERE EXISTS (SELECT 1 FROM attendance_type)",
  // Who owes a rectification, and since when. A refused one is owed again; whose author has left, by his leader.
  'UPDATE issue_task SET since = substr(created_time, 1, 10)',
  'UPDATE issue_task SET until = max(since, coalesce((SELECT substr(rectify_time, 1, 10) FROM issue WHERE id = problem_id), since)) WHERE status = 1',
  "UPDATE issue_task SET status = 0, until = NULL, worker_id = CASE WHEN worker_id IN (SELECT id FROM user WHERE is_disabled = 1) THEN '' ELSE worker_id END WHERE task_type % 3 > 0 AND problem_id IN (SELECT id FROM issue WHERE status = 5)",
  // Other applications that were refused to somebody who has left end, and hold no goods.
  "UPDATE application SET apply_state = 5 WHERE apply_state = 4 AND flow_class LIKE '%申请' AND created_by IN (SELECT id FROM user WHERE is_disabled = 1)",
  'DELETE FROM stock_lock WHERE source_id IN (SELECT source_id FROM application WHERE apply_state = 5)',
]

/** Columns that would be unreadable in the rows that are there: only their feature knows an empty value. */
const withoutPreset = (tables: SQLiteTable[], before: Schema): string[] =>
  tables.map(getTableConfig).flatMap(({ name, columns }) =>
    columns
      .filter(({ dataType, notNull, default: preset }) => dataType === 'json' && notNull && preset === undefined)
      .map(column => toSnakeCase(column.name))
      .filter(column => before.get(name)?.columns.every(({ name }) => name !== column))
      .map(column => `${name}.${column}`),
  )

const tables = await declaredTables()
const released = schemaAfter(readMigrations().slice(0, RELEASED))
const missing = withoutPreset(tables, released)
if (missing.length) {
  console.error(`Say what older rows hold, with .default([]) or the like: ${missing.join(', ')}`)
  process.exit(1)
}

const file = join(import.meta.dirname, `../server/migrations/${RELEASED + 1}.sql`)
const present = existsSync(file) ? readFileSync(file, 'utf8') : ''
const needed = changes(released, await schemaOfTables(tables), ROWS)
  .map(statement => `${statement};\n`)
  .join('\n')
if (needed !== present) {
  if (needed) writeFileSync(file, needed)
  else rmSync(file)
  console.log(needed ? `Wrote server/migrations/${RELEASED + 1}.sql` : 'The tables are those of the last release')
}
