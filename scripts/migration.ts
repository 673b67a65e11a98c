import { writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { toSnakeCase } from 'drizzle-orm/casing'
import { getTableConfig, type SQLiteTable } from 'drizzle-orm/sqlite-core'
import { changes } from '../server/core/changes'
import { readMigrations, schemaAfter, type Schema } from '../server/core/schema'
import { declaredTables, schemaOfTables } from './declared'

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
const migrations = readMigrations()
const before = schemaAfter(migrations)
const missing = withoutPreset(tables, before)
if (missing.length) {
  console.error(`Say what older rows hold, with .default([]) or the like: ${missing.join(', ')}`)
  process.exit(1)
}

// Databases have been through the files that are there, so these stay as they are.
const needed = changes(before, await schemaOfTables(tables)).map(statement => `${statement};\n`)
if (needed.length) {
  const name = `${migrations.length + 1}.sql`
  writeFileSync(join(import.meta.dirname, '../server/migrations', name), needed.join('\n'))
  console.log(`Wrote server/migrations/${name}. What changes in the rows is added to it by hand.`)
} else console.log('The migrations lead to the tables that are declared')
