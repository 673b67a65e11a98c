import Database from 'libsql'
import { BetterSQLiteSession } from 'drizzle-orm/better-sqlite3/session'
import { BaseSQLiteDatabase, SQLiteSyncDialect } from 'drizzle-orm/sqlite-core'
import { printFault } from './faults'
import { checkFolder, databaseFile } from './obstacles'
import { inMemory } from './settings'

if (!inMemory) checkFolder()
export const client = new Database(inMemory ? ':memory:' : databaseFile)
client.exec('PRAGMA journal_mode = WAL; PRAGMA synchronous = FULL; PRAGMA busy_timeout = 5000')
// 64 MB. The 2 MB that are usual do not even hold the indexes of one team's year.
client.exec('PRAGMA cache_size = -65536')

// A server that ends leaves one whole file: what lay beside it would be applied to any that is put in its place.
if (!inMemory)
  process.once('exit', () => {
    try {
      client.exec('PRAGMA wal_checkpoint(TRUNCATE); PRAGMA journal_mode = DELETE')
    } catch {
      // Somebody else is reading, such as a backup, or the file is damaged: both have been told.
    }
    client.close()
  })

// The driver's own `get` keeps the parameters of the question before when its statement was last asked
// otherwise, or failed: it answers with somebody else's row. `all` begins anew each time.
const prepareByDriver = client.prepare.bind(client)
client.prepare = ((sql: string) => {
  const statement = prepareByDriver(sql)
  return Object.assign(statement, { get: (...sent: unknown[]) => statement.all(...sent)[0] })
}) as typeof client.prepare

/** Most requests send the same few hundred statements: these stay prepared. */
const KEPT = 500
const statements = new Map<string, Database.Statement>()

function prepare(sql: string): Database.Statement {
  const statement = statements.get(sql) ?? client.prepare(sql)
  // The one that was not used for the longest time comes first, and goes first.
  statements.delete(sql)
  statements.set(sql, statement)
  if (statements.size > KEPT) statements.delete(statements.keys().next().value!)
  return statement.reader ? statement.raw(false) : statement
}

// The driver's own entry asks for another binding of the same interface; its parts do not.
const dialect = new SQLiteSyncDialect({ casing: 'snake_case' })
export const db = new BaseSQLiteDatabase<'sync', { changes: number }>(
  'sync',
  dialect,
  new BetterSQLiteSession(Object.assign(Object.create(client), { prepare }) as never, dialect, undefined) as never,
  undefined,
)

/** What waits for the end of the transaction that is open. */
let waiting: (() => void)[] | undefined

/** The change is stored by then: if this fails it is printed, and nobody hears that his record was refused. */
function attempt(work: () => void): void {
  try {
    work()
  } catch (error) {
    printFault(error)
  }
}

/** For what cannot be taken back: done once the changes hold, and not at all if they are undone. */
export const afterCommit = (work: () => void) => void (waiting ? waiting.push(work) : attempt(work))

/** All or nothing. Inside another transaction it belongs to that one. */
export function transaction<T>(work: () => T): T {
  if (waiting) return work()
  client.exec('BEGIN IMMEDIATE')
  const due: (() => void)[] = (waiting = [])
  let result: T
  try {
    result = work()
    client.exec('COMMIT')
  } catch (error) {
    // When the disk is full, everything has been undone already.
    if (client.inTransaction) client.exec('ROLLBACK')
    throw error
  } finally {
    waiting = undefined
  }
  due.forEach(attempt)
  return result
}
