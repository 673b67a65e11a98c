import { toSnakeCase } from 'drizzle-orm/casing'
import { getTableConfig, type SQLiteColumn, type SQLiteTable } from 'drizzle-orm/sqlite-core'
import { client } from './database'

const nameOf = (column: { name: string; keyAsName?: boolean }) =>
  column.keyAsName ? toSnakeCase(column.name) : column.name
const quoted = (names: string[]) => names.map(name => `"${name}"`).join(', ')

function definition(column: SQLiteColumn): string {
  const preset =
    column.default === undefined
      ? ''
      : ` DEFAULT ${literal(column.mapToDriverValue(column.default) as string | number)}`
  return `"${nameOf(column)}" ${column.getSQLType()}${column.primary ? ' PRIMARY KEY' : ''}${column.notNull ? ' NOT NULL' : ''}${preset}`
}

const literal = (value: string | number) =>
  typeof value === 'string' ? `'${value.replaceAll("'", "''")}'` : String(value)

/**
 * Brings the database to what the features declare: new tables, columns and indexes appear by
 * themselves. What needs more than that (a renamed column, changed values) is a step of its own.
 */
export function matchTables(tables: SQLiteTable[]): void {
  for (const table of tables) {
    const { name, columns, indexes, primaryKeys } = getTableConfig(table)
    const present = client.prepare(`PRAGMA table_info("${name}")`).all() as { name: string }[]
    if (!present.length) {
      const keys = primaryKeys.map(key => `PRIMARY KEY (${quoted(key.columns.map(nameOf))})`)
      client.exec(`CREATE TABLE "${name}" (${[...columns.map(definition), ...keys].join(', ')})`)
    }
    for (const column of present.length ? columns : []) {
      if (!present.some(({ name }) => name === nameOf(column)))
        client.exec(`ALTER TABLE "${name}" ADD COLUMN ${definition(column)}`)
    }
    for (const { config } of indexes) {
      const unique = config.unique ? 'UNIQUE ' : ''
      client.exec(
        `CREATE ${unique}INDEX IF NOT EXISTS "${config.name}" ON "${name}" (${quoted(config.columns.map(column => nameOf(column as SQLiteColumn)))})`,
      )
    }
  }
}

/** Runs the steps that this database has not seen yet, each once, in their order. */
export function runSteps(steps: (() => void)[]): void {
  const [{ user_version: done }] = client.prepare('PRAGMA user_version').all() as [{ user_version: number }]
  steps.slice(done).forEach((step, index) => {
    step()
    client.exec(`PRAGMA user_version = ${done + index + 1}`)
  })
}
