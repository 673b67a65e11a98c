import { mkdtempSync, readdirSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import Database from 'libsql'
import { afterEach, expect, test, vi } from 'vitest'
import { changes } from './core/changes'
import { readMigrations, schemaAfter, schemaOf } from './core/schema'

const folder = mkdtempSync(join(tmpdir(), 'migrations-'))
vi.spyOn(console, 'log').mockImplementation(() => {})
afterEach(() => readdirSync(folder).forEach(name => rmSync(join(folder, name), { recursive: true })))

/** Starts the system's own code over a database that was there before. */
async function openOver(...sql: string[]) {
  const before = new Database(join(folder, 'teams.db'))
  before.exec(sql.join(';\n'))
  before.close()
  vi.stubEnv('DATA_DIR', folder)
  vi.resetModules()
  return { ...(await import('./core/migrations')), ...(await import('./core/database')) }
}

const written = (from: string[], to: string[]) => changes(schemaAfter(from), schemaAfter(to)).join(';\n')

test('a filled database of the first release starts with its rows, and keeps a copy', async () => {
  const { client } = await openOver(
    readMigrations()[0]!,
    "INSERT INTO org (id, label, organization_level) VALUES ('team-1', '采煤一班', '班组')",
    // As it was in a still earlier one.
    'ALTER TABLE org DROP COLUMN sort',
    'CREATE INDEX daily_task_day ON daily_task (id)',
  )
  const { start } = await import('./start')
  const server = await start('/none')
  expect(changes(schemaOf(client), schemaAfter(readMigrations()))).toEqual([])
  expect(client.prepare('SELECT id, label, sort FROM org').all()).toEqual([
    { id: 'team-1', label: '采煤一班', sort: 0 },
  ])
  await server.close()
  const copy = new Database(
    join(
      folder,
      readdirSync(folder).find(name => name.includes('before-release'))!,
    ),
  )
  expect(copy.prepare('SELECT id FROM org').all()).toEqual([{ id: 'team-1' }])
})

test('days that are over keep what was given out on them', async () => {
  const given = "'2026-01-05', '2026-01-09', 'a', '[\"b\"]', 2.5, '米', 40"
  const { client, migrate } = await openOver(
    readMigrations()[0]!,
    `INSERT INTO sub_task (id, team_task_id, org_id, type, task_name, begin_time, end_time, director_id, member_ids, task_num, unit, weight, created_time)
      VALUES ('work', 'task', 'team', 1, '铺轨', ${given}, '2026-01-05 07:00:00')`,
    `INSERT INTO daily_task (id, sub_task_id, org_id, type, status, daily_time, director_id, assign_id, created_time)
      VALUES ('day', 'work', 'team', 1, 4, '2026-01-05', 'c', 'd', '2026-01-05 07:00:00')`,
  )
  migrate()
  expect(
    client.prepare('SELECT task_name, end_time, director_id, member_ids, task_num, unit, weight FROM daily_task').get(),
  ).toMatchObject({
    task_name: '铺轨',
    end_time: '2026-01-09',
    director_id: 'c',
    member_ids: '["b"]',
    task_num: 2.5,
    unit: '米',
    weight: 40,
  })
})

const first = 'CREATE TABLE note (id text PRIMARY KEY, words text, old text); CREATE INDEX found ON note (old);'
const second = written(
  [first],
  [
    'CREATE TABLE note (id text PRIMARY KEY, words text NOT NULL, author text NOT NULL, price real NOT NULL DEFAULT 2); CREATE INDEX found ON note (words);',
  ],
)

test('rows are carried into columns that must have a value now, also when the release was still a draft', async () => {
  const { migrate, client } = await openOver(first, "INSERT INTO note VALUES ('a', NULL, 'x'), ('b', 'B', 'x')")
  const notes = () => client.prepare('SELECT * FROM note ORDER BY id').all()

  migrate([first, second])
  expect(notes()).toEqual([
    { id: 'a', words: '', author: '', price: 2 },
    { id: 'b', words: 'B', author: '', price: 2 },
  ])
  client.exec("UPDATE note SET author = 'C'")
  const redrafted = written([first], ['CREATE TABLE note (id text PRIMARY KEY, author text NOT NULL)'])
  migrate([first, redrafted])
  expect(notes()).toEqual([
    { id: 'a', author: 'C' },
    { id: 'b', author: 'C' },
  ])
  expect(() => migrate([first])).toThrow('数据库来自更新的版本')
})

test('an update that fails has changed nothing', async () => {
  const { migrate, client } = await openOver(first, "INSERT INTO note VALUES ('a', NULL, 'x'), ('b', NULL, 'x')")
  const before = schemaOf(client)
  expect(() => migrate([first, second, 'CREATE UNIQUE INDEX once ON note (words)'])).toThrow('UNIQUE')
  expect(schemaOf(client)).toEqual(before)
  migrate([first, second])
  expect(client.prepare('SELECT id FROM note').all()).toHaveLength(2)
})
