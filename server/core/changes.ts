import type { Column, Schema, Table } from './schema'

/** What a column holds in rows that were made before they had to have a value. */
const preset = ({ type, dflt_value }: Column) => dflt_value ?? (type === 'TEXT' ? "''" : '0')

/** A table whose columns differ is made anew, and takes over the rows with the columns that both have. */
function rebuilt(name: string, from: Table, to: Table): string[] {
  const copied = to.columns.flatMap(column => {
    const before = from.columns.find(({ name }) => name === column.name)
    if (!before) return column.notnull ? [[column.name, preset(column)]] : []
    const needsValue = column.notnull && !before.notnull
    return [[column.name, needsValue ? `coalesce(\`${column.name}\`, ${preset(column)})` : `\`${column.name}\``]]
  })
  const names = copied.map(([name]) => `\`${name}\``).join(', ')
  const values = copied.map(([, value]) => value).join(', ')
  return [
    `CREATE TABLE \`new_${name}\` ${to.body}`,
    `INSERT INTO \`new_${name}\` (${names}) SELECT ${values} FROM \`${name}\``,
    `DROP TABLE \`${name}\``,
    `ALTER TABLE \`new_${name}\` RENAME TO \`${name}\``,
  ]
}

const indexesOf = (schema: Schema, names = [...schema.keys()]) =>
  names.flatMap(name => [...schema.get(name)!.indexes.keys()])

/** What brings a database from one schema to another, with its rows. */
export function changes(from: Schema, to: Schema): string[] {
  const gone = [...from.keys()].filter(name => !to.has(name))
  const needed = new Set(indexesOf(to))
  const drops = indexesOf(from, gone)
    .filter(index => needed.has(index))
    .map(index => `DROP INDEX \`${index}\``)
  const tables: string[] = []
  const indexes: string[] = []
  for (const [name, table] of to) {
    const before = from.get(name)
    const isSame = before?.body === table.body
    if (!before) tables.push(`CREATE TABLE \`${name}\` ${table.body}`)
    else if (!isSame) tables.push(...rebuilt(name, before, table))
    // Those of a table that is made anew went with it.
    const present = isSame ? before.indexes : new Map<string, string>()
    for (const [index, sql] of present) if (table.indexes.get(index) !== sql) drops.push(`DROP INDEX \`${index}\``)
    for (const [index, sql] of table.indexes) if (present.get(index) !== sql) indexes.push(sql)
  }
  return [...drops, ...tables, ...indexes, ...gone.map(name => `DROP TABLE \`${name}\``)]
}
