import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import Database from 'libsql'

const folder = join(import.meta.dirname, '../migrations')

export interface Column {
  name: string
  type: string
  notnull: number
  dflt_value: string | null
}
export interface Table {
  /** What stands in the brackets: columns and keys. */
  body: string
  columns: Column[]
  /** What creates each index, by its name. */
  indexes: Map<string, string>
}
export type Schema = Map<string, Table>

/** The tables and indexes of a database, without the list of its migrations. */
export function schemaOf(client: Database.Database): Schema {
  const parts = client
    .prepare(
      "SELECT type, name, tbl_name, sql FROM sqlite_master WHERE sql IS NOT NULL AND name NOT LIKE 'sqlite_%' AND name <> 'migration' ORDER BY name",
    )
    .all() as Record<'type' | 'name' | 'tbl_name' | 'sql', string>[]
  return new Map(
    parts
      .filter(({ type }) => type === 'table')
      .map(({ name, sql }) => [
        name,
        {
          body: sql.slice(sql.indexOf('(')),
          columns: client.prepare(`PRAGMA table_info("${name}")`).all() as Column[],
          indexes: new Map(
            parts
              .filter(({ type, tbl_name }) => type === 'index' && tbl_name === name)
              .map(({ name, sql }) => [name, sql]),
          ),
        },
      ]),
  )
}

export const readMigration = (name: string): string => readFileSync(join(folder, `${name}.sql`), 'utf8')

/** What has changed in the database, oldest first: 1.sql, 2.sql … Databases have been through them, so they stay as they are. */
export const readMigrations = (): string[] =>
  readdirSync(folder)
    .flatMap(name => (name.endsWith('.sql') ? [parseInt(name)] : []))
    .sort((a, b) => a - b)
    .map(number => readMigration(String(number)))

/** The schema that these migrations lead to. */
export function schemaAfter(migrations: string[]): Schema {
  const scratch = new Database(':memory:')
  scratch.exec(migrations.join('\n'))
  return schemaOf(scratch)
}
