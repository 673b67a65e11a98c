/*
 * Collects the tables that the server's code declares and works out the schema they amount to. No
 * database is opened: the kit writes the migration from nothing to these tables, and `schemaAfter`
 * turns its statements into a schema.
 */
import { existsSync, readdirSync } from 'node:fs'
import { createRequire } from 'node:module'
import { join } from 'node:path'
import { pathToFileURL } from 'node:url'
import { is } from 'drizzle-orm'
import { SQLiteTable } from 'drizzle-orm/sqlite-core'
import { schemaAfter, type Schema } from '../server/core/schema'

// As a module it takes seconds to load.
const kit = createRequire(import.meta.url)('drizzle-kit/api') as typeof import('drizzle-kit/api')

const server = join(import.meta.dirname, '../server')

/** Every table that the core or a feature declares. */
export async function declaredTables(): Promise<SQLiteTable[]> {
  const files = ['core', ...readdirSync(join(server, 'features')).map(feature => `features/${feature}`)]
    .map(folder => join(server, folder, 'tables.ts'))
    .filter(file => existsSync(file))
  // Importing runs each module. Whatever else it exports is dropped below, and a folder without a
  // tables.ts has been passed over.
  const modules = await Promise.all(files.map(file => import(pathToFileURL(file).href) as Promise<object>))
  return modules.flatMap(module => Object.values(module) as unknown[]).filter(value => is(value, SQLiteTable))
}

export async function schemaOfTables(tables: SQLiteTable[]): Promise<Schema> {
  // The kit takes an object of exports, so the list is spread into one with its indexes as keys.
  const [none, all] = await Promise.all(
    [[], tables].map(list => kit.generateSQLiteDrizzleJson({ ...list }, undefined, 'snake_case')),
  )
  return schemaAfter(await kit.generateSQLiteMigration(none!, all!))
}
