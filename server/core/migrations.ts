import { rmSync } from 'node:fs'
import { join } from 'node:path'
import { client, transaction } from './database'
import { changes } from './changes'
import { readMigrations, rowsOfDraft, schemaAfter, schemaOf } from './schema'
import { dataFolder } from './settings'

/** The migrations that a database has been through, as they were then. */
function recorded(): string[] {
  client.exec('CREATE TABLE IF NOT EXISTS migration (release integer PRIMARY KEY, sql text NOT NULL)')
  return (client.prepare('SELECT sql FROM migration ORDER BY release').all() as { sql: string }[]).map(({ sql }) => sql)
}

/**
 * Brings the database to the present release, whole or not at all. A copy of a filled one stays
 * beside it. One that is like no release, because it is older than these records or was made while
 * its release was still being built, is first brought to the release that it is nearest to.
 */
export function migrate(migrations = readMigrations()): void {
  const present = schemaOf(client)
  const done = recorded()
  if (done.length > migrations.length) throw new Error('数据库来自更新的版本，请使用新版本启动')
  const isKnown = !present.size || (done.length > 0 && done.every((sql, index) => sql === migrations[index]))
  if (isKnown && done.length === migrations.length) return

  if (present.size) keepCopy(migrations.length)
  const reached = isKnown ? done.length : Math.max(done.length, 1)
  const target = isKnown ? undefined : schemaAfter(migrations.slice(0, reached))
  const rows = [...present.keys()].flatMap(table => rowsOfDraft(table, reached))
  // What refers to a table stays while the table is made anew.
  client.exec('PRAGMA foreign_keys = OFF')
  try {
    transaction(() => {
      dropTriggers()
      if (target) client.exec(changes(present, target, rows).join(';\n'))
      for (const sql of migrations.slice(reached)) client.exec(sql)
      const record = client.prepare('INSERT OR REPLACE INTO migration (release, sql) VALUES (?, ?)')
      migrations.forEach((sql, index) => record.run(index + 1, sql))
    })
  } finally {
    client.exec('PRAGMA foreign_keys = ON')
  }
}

/** They name tables that are made anew, and would stand in the way. Whoever needs them makes them at the start. */
function dropTriggers(): void {
  const triggers = client.prepare("SELECT name FROM sqlite_master WHERE type = 'trigger'").all() as { name: string }[]
  for (const { name } of triggers) client.exec(`DROP TRIGGER "${name}"`)
}

function keepCopy(release: number): void {
  const copy = join(dataFolder, `teams-before-release-${release}.db`)
  rmSync(copy, { force: true })
  client.prepare('VACUUM INTO ?').run(copy)
  console.log(`数据库已备份：${copy}`)
}
