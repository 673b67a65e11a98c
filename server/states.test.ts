/*
 * Rebuilds the states in which an existing database may be found, starts a test server on each,
 * and checks that open work, to-dos and sums are still right. A state is made from the migration
 * texts that ran, those recorded as having run, and sometimes a text that ran after the data was
 * there. Each case clears the shared database first, so the steps in the test have to keep their
 * order.
 */
import { expect, test, vi } from 'vitest'
import { client } from './core/database'
import { readMigration, readMigrations, schemaOf } from './core/schema'
import { fillSmallMine } from './testHelpers/smallMine'
import { moveTo, testServer } from './testing'

vi.useFakeTimers({ toFake: ['Date'] })
vi.spyOn(console, 'log').mockImplementation(() => {})
const migrations = readMigrations()
const [first, second] = migrations as [string, string]
const earlier = [first, readMigration('earlier/2')]

/** How a filled database came to its state, and what it says of itself. */
const states: [name: string, ran: string[], recorded: string[], since?: string][] = [
  ['before there were records', [first], []],
  ['with the earlier text of the second migration', earlier, earlier],
  ['brought on from there, and emptied by that', earlier, [first, second], readMigration('earlier/from2')],
  ...migrations.slice(1).map((_, index): [string, string[], string[]] => {
    // Index 0 gives the first two texts and the title "after 2.sql"; the first text alone is
    // already covered by the state without records.
    const ran = migrations.slice(0, index + 2)
    return [`after ${ran.length}.sql`, ran, ran]
  }),
]

test.each(states)('a database %s keeps its work, its to-dos and its sums', async (_, ran, recorded, since = '') => {
  // The tables are dropped in no particular order, which enforced foreign keys could prevent.
  client.exec('PRAGMA foreign_keys = OFF')
  for (const name of [...schemaOf(client).keys(), 'migration']) client.exec(`DROP TABLE IF EXISTS "${name}"`)
  client.exec(ran.join('\n'))
  fillSmallMine()
  // Has to follow the filling, since this state is that of a database which already held work when
  // the text ran.
  client.exec(since)
  if (recorded.length) client.exec('CREATE TABLE migration (release integer PRIMARY KEY, sql text NOT NULL)')
  // SQLite numbers release 1, 2 and so on by itself, so recorded has to list the texts in the
  // order of the migrations.
  for (const sql of recorded) client.prepare('INSERT INTO migration (sql) VALUES (?)').run(sql)

  moveTo('2026-01-06T08:00')
  const { get } = await testServer()
  expect(await get('A', 'GET /DailyTask/queryApp', { directorId: 'user-A', status: 1 })).toMatchObject([
    { id: 'open', taskName: '铺轨', taskNum: 5, unit: '米', subTaskMembers: '钱二' },
  ])
  expect(await get('A', 'GET /ProblemRectification/queryHelper', { status: 0 })).toMatchObject([
    { id: 'result', description: '顶板淋水', problemStatus: 5 },
  ])
  expect(await get('C', 'GET /userTask/taskListByCategorySearchList')).toMatchObject([{ businessKey: 'leave' }])

  // The rest of the work can be reported, and adds up with what was done before.
  const rest = { id: 'open', completedNum: 3, completedHours: 6 }
  await get('A', 'POST /DailyTask/submitDailyTask', rest)
  await get('C', 'POST /DailyTask/confirmDailyTask', rest)
  // The 3 reported here are added to 2 from before the change, which makes 5.
  expect(await get('C', 'GET /Task/findById', { id: 'task' })).toMatchObject({ completedNum: 5, schedule: 50 })
  const past = await get('C', 'GET /DailyTask/findById', { id: 'done' })
  expect(past.subTaskVo).toMatchObject({ taskName: '铺轨', taskNum: 5, beginTime: '2026-01-05', status: 2 })
})
