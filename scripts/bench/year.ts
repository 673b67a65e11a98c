import { join } from 'node:path'
import Database from 'libsql'

/** So often stands the demo mine in the grown one, and its days in the year, so many days apart. */
const MINES = 35
const COPIES = 30
const DAYS = 12

type Row = Record<string, string | number | null>

/** The same for all mines. */
const shared = ['migration', 'session', 'release', 'daily_question']
/** Of these the demo has one for every day of some weeks: every so many copies are enough. */
const everySo: Record<string, number> = {
  ...{ attendance: 5, planned_shift: 5, daily_score: 5 },
  ...{ due_check: 8, device_visit: 8, fault: 8, device_task: 8 },
}
/** What is old has been finished. */
const finished: Record<string, Row> = {
  application: { apply_state: 3 },
  approval_step: { is_open: 0 },
  daily_task: { status: 4 },
  device_task: { is_handle: 1 },
  distribution_user: { state: 1 },
  fault: { is_handle: 1 },
  handover: { task_status: 1 },
  issue: { status: 4 },
  issue_task: { status: 1 },
  message: { is_read: 1 },
  plan: { plan_status: 4 },
  plan_item: { operation_status: 2 },
  sub_task: { status: 2 },
  team_task: { status: 2 },
}

const WORD = /\w[\w-]*/g
const DAY = /\b\d{4}-\d\d-\d\d\b/g
/** Ids of what happened at some time, unlike those of people and things. */
const isDatedId = (id: string) => /^k0|-[dwmqyv]\d{8}$/.test(id)
/** Each plan and order has its own. */
const codes = ['plan_code', 'order_num']
const earlier = (day: string, days: number) => new Date(Date.parse(day) - days * 86_400_000).toISOString().slice(0, 10)

/** The ids of everything that belongs to a unit or a person: it names them, or something else of theirs. */
function idsIn(tables: Map<string, Row[]>): Set<string> {
  const ids = new Set([...tables.get('org')!, ...tables.get('user')!].map(({ id }) => String(id)))
  ids.delete('center')
  for (let known = 0; known < ids.size;) {
    known = ids.size
    for (const row of [...tables.values()].flat()) {
      if (!wordsOf(row).some(word => ids.has(word))) continue
      for (const name of ['id', 'instance_id', 'task_id', 'job_number', 'package_id', ...codes])
        if (typeof row[name] === 'string') ids.add(row[name])
    }
  }
  return ids
}

const wordsOf = (row: Row) =>
  Object.values(row).flatMap(value => (typeof value === 'string' ? (value.match(WORD) ?? []) : []))

/** Grows the demo to 5,000 people and a year: each of its records for every copy of the mine, again and again. */
export function growYear(folder: string): void {
  const database = new Database(join(folder, 'teams.db'))
  const all = (query: string) => database.prepare(query).all() as Row[]
  database.exec('PRAGMA journal_mode = OFF; PRAGMA synchronous = OFF; PRAGMA cache_size = -1000000')
  const tables = new Map(
    all("SELECT name FROM sqlite_master WHERE type = 'table' AND name NOT LIKE 'sqlite_%'")
      .map(({ name }) => String(name))
      .filter(name => !shared.includes(name))
      .map(name => [name, all(`SELECT * FROM "${name}"`)]),
  )
  const ids = idsIn(tables)
  const codesInUse = new Set([...tables.values()].flat().flatMap(row => codes.map(name => row[name])))
  const isDated = (id: string) => isDatedId(id) || codesInUse.has(id)
  // Everybody was there for the whole year. The next start makes these anew.
  for (const { name } of all("SELECT name FROM sqlite_master WHERE type = 'trigger'"))
    database.exec(`DROP TRIGGER "${name}"`)
  const indexes = all("SELECT name, sql FROM sqlite_master WHERE sql LIKE 'CREATE INDEX%'")
  for (const { name } of indexes) database.exec(`DROP INDEX "${name}"`)

  // Ids are marked with where the number of the mine comes in. Those of older records sort before newer ones.
  const rename = (copy: number) => (word: string) =>
    ids.has(word) ? `${copy && isDated(word) ? `j${99 - copy}` : ''}${word.replace(/(-[dwmqy]\d{8})?$/, '⟩$1')}` : word
  const moved = (row: Row, copy: number): Row =>
    Object.fromEntries(
      Object.entries(row).map(([name, value]) => [
        name,
        typeof value === 'string'
          ? value.replace(WORD, rename(copy)).replace(DAY, day => (copy ? earlier(day, copy * DAYS) : day))
          : value,
      ]),
    )

  for (const [table, rows] of tables) {
    const columns = all(`PRAGMA table_info("${table}")`)
      .filter(({ type, pk }) => !(pk && type === 'INTEGER'))
      .map(({ name }) => String(name))
    database.exec(`CREATE TEMP TABLE pattern AS SELECT 0 AS copy, ${columns.join()} FROM "${table}" WHERE false; BEGIN`)
    const add = database.prepare(`INSERT INTO pattern VALUES (?, ${columns.map(() => '?').join()})`)
    const marked = new Set<string>()
    for (const row of rows) {
      const words = wordsOf(row).filter(word => ids.has(word))
      if (!words.length) continue
      const isPast = typeof row.id === 'string' ? isDated(row.id) : words.some(isDated)
      for (let copy = isPast ? COPIES : 0; copy >= 0; copy--) {
        if (copy % (everySo[table] ?? 1)) continue
        const next = moved(copy ? { ...row, ...finished[table] } : row, copy)
        for (const name of columns) if (String(next[name]).includes('⟩')) marked.add(name)
        add.run(copy, ...columns.map(name => next[name]))
      }
    }
    const copied = columns.map(name => (marked.has(name) ? `replace(${name}, '⟩', mine)` : name))
    database.exec(`
      COMMIT;
      WITH RECURSIVE number(i) AS (SELECT 0 UNION ALL SELECT i + 1 FROM number WHERE i < ${MINES - 1}),
        mines AS (SELECT i, iif(i, '_' || i, '') AS mine FROM number)
      INSERT OR IGNORE INTO "${table}" (${columns.join()})
      SELECT ${copied.join()} FROM pattern CROSS JOIN mines WHERE copy + i > 0 ORDER BY pattern.copy DESC;
      DROP TABLE pattern`)
  }
  for (const { sql } of indexes) database.exec(String(sql))
  database.close()
}
