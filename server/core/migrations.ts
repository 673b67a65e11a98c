import { rmSync } from 'node:fs'
import { join } from 'node:path'
import { client, transaction } from './database'
import { Obstacle } from './obstacles'
import { readMigrations, schemaOf } from './schema'
import { dataFolder } from './settings'
import { wayFrom } from './states'

/** The migrations that a database has been through, as they were then. */
function recorded(): string[] {
  if (!client.prepare("SELECT 1 FROM sqlite_master WHERE name = 'migration'").all().length) return []
  return (client.prepare('SELECT sql FROM migration ORDER BY release').all() as { sql: string }[]).map(({ sql }) => sql)
}

/** Brings the database to the present state, whole or not at all. A copy of a filled one stays beside it. */
export function migrate(migrations = readMigrations()): void {
  const present = schemaOf(client)
  const done = recorded()
  if (done.length > migrations.length) throw new Obstacle('数据库来自更新的版本，请使用新版本启动。')
  const way = wayFrom(present, done, migrations)
  if (!way)
    throw new Obstacle(`数据库不属于任何已知版本，未作任何更改：${dataFolder}
请用原来的版本启动，或按 README.md 从备份恢复。`)
  if (!way.length) return

  if (present.size) {
    console.log('正在更新数据库，记录较多时需要几分钟，请稍候…')
    keepCopy(migrations.length)
  }
  // What refers to a table stays while the table is made anew.
  client.exec('PRAGMA foreign_keys = OFF')
  try {
    transaction(() => {
      dropTriggers()
      for (const sql of way) client.exec(sql)
      client.exec('CREATE TABLE IF NOT EXISTS migration (release integer PRIMARY KEY, sql text NOT NULL)')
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
