import { isDeepStrictEqual } from 'node:util'
import { changes } from './changes'
import { readMigration, schemaAfter, type Schema, type Table } from './schema'

/** Columns as they count: neither their order nor how they were written makes another state. */
const columnsOf = ({ columns }: Table) =>
  columns.map(({ name, type, notnull, dflt_value }) => [name, type.toUpperCase(), notnull, dflt_value].join()).sort()

/** Whoever runs the mine may have added tables of his own, but none of ours lacks or has more than its columns. */
const isLike = (present: Schema, state: Schema) =>
  [...state].every(([name, table]) => {
    const own = present.get(name)
    return own && isDeepStrictEqual(columnsOf(own), columnsOf(table))
  })

/**
 * What brings a database from its state to the present one, if that state is known: it has been through the first of
 * the migrations, or through one of two older ones. Before there were records it had the tables of the first, and then
 * an earlier text of the second.
 */
export function wayFrom(present: Schema, recorded: string[], migrations: string[]): string[] | undefined {
  // The 14th took hours in a large mine. Its present text changes the same rows.
  const slow = readMigration('earlier/14')
  const done = recorded.map((sql, index) => (index === 13 && sql === slow ? migrations[index]! : sql))
  const [first, , ...later] = migrations
  if (done.every((sql, index) => sql === migrations[index]) && (done.length || !present.size)) {
    const due = migrations.slice(done.length)
    return !due.length || isLike(present, schemaAfter(migrations.slice(0, done.length))) ? due : undefined
  }
  if (!done.length) {
    const state = schemaAfter([first!])
    const ours = new Map([...present].filter(([name]) => state.has(name)))
    return isLike(present, state) ? [...changes(ours, state), ...migrations.slice(1)] : undefined
  }
  const earlier = [first!, readMigration('earlier/2')]
  return isDeepStrictEqual(done, earlier) && isLike(present, schemaAfter(earlier))
    ? [readMigration('earlier/from2'), ...later]
    : undefined
}
