/*
 * Builds databases as earlier releases left them, lets the migrations run over them and compares
 * the rows that come out. Most tests either write the tables of the first release by hand or
 * migrate an empty database up to some release, then add rows in the form of that time and call
 * migrate again for the rest. The last ones use a small note table with releases of their own, to
 * test how migrate treats unknown, newer and failing updates. Each test gets a new database file
 * and freshly loaded modules through openOver, so none sees the rows of another.
 */
import { mkdtempSync, readdirSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import Database from 'libsql'
import { afterEach, expect, test, vi } from 'vitest'
import { changes } from './core/changes'
import { readMigration, readMigrations, schemaAfter, schemaOf } from './core/schema'

/**
 * One folder serves the whole run, and DATA_DIR points to it. Its content changes from test to
 * test.
 */
const folder = mkdtempSync(join(tmpdir(), 'migrations-'))
vi.spyOn(console, 'log').mockImplementation(() => {})
// Each test opens a database of its own, which closes when the process ends.
process.setMaxListeners(0)
// Removes the database and any copies beside it, but keeps the folder. A file left over would be
// opened by the next test and clash with the tables that it creates.
afterEach(() => readdirSync(folder).forEach(name => rmSync(join(folder, name), { recursive: true })))

/** Starts the system's own code over a database that was there before. */
async function openOver(...sql: string[]) {
  // Uses a connection of its own, so that the statements run without any of the system's code. It
  // is closed before that code opens the same file.
  const before = new Database(join(folder, 'teams.db'))
  before.exec(sql.join(';\n'))
  before.close()
  vi.stubEnv('DATA_DIR', folder)
  // Modules are cached after their first import. Without the reset, a second test would get the
  // client of the first one, which is bound to a file that has been removed. The folder has to be
  // set before, since the database opens while its module loads.
  vi.resetModules()
  // Both imports come after the same reset, so migrate and client belong to the same connection.
  return { ...(await import('./core/migrations')), ...(await import('./core/database')) }
}

test('checks of the first release keep what they say, and what was wrong then is wrong until it is put right', async () => {
  // The first two letters of the id name the check: 'c1-oil' belongs to 'c1'. The state gives
  // is_normal, description and is_handle in this order. Against its name, is_normal is 1 for a
  // fault and 0 for a good result, and NULL means that nobody looked.
  const item = (id: string, standard: string, state: string) =>
    `INSERT INTO device_check_item (id, check_id, standard_id, sort, check_body, is_normal, description, is_handle)
     VALUES ('${id}', '${id.slice(0, 2)}', '${standard}', 0, '', ${state})`
  // An empty time makes a check that has not been done, with neither a person nor a time.
  const check = (id: string, day: string, time: string) =>
    `INSERT INTO device_check (id, device_id, check_cycle, check_date, is_checked, check_user_id, actual_check_time)
     VALUES ('${id}', 'pump', '每天', '${day}', ${time ? `1, 'user-1', '${day} ${time}'` : '0, NULL, NULL'})`
  // The tables of the first release come without a migration table, so migrate has to recognise
  // the release by the tables themselves.
  const { migrate, client } = await openOver(
    readMigrations()[0]!,
    `INSERT INTO device (id, device_code, device_name, org_id, team_id, liable_id) VALUES ('pump', 'P', '泵', '', '', 'user-1')`,
    check('c1', '2026-05-11', '08:00:00'),
    item('c1-oil', 'oil', "1, '渗油', 0"),
    item('c1-bolts', 'bolts', "1, '螺栓松动', 1"),
    item('c1-noise', 'noise', "NULL, '', 0"),
    check('c2', '2026-05-12', '08:00:00'),
    item('c2-noise', 'noise', "0, '', 0"),
    check('c3', '2026-05-13', ''),
  )
  migrate()
  const rows = (query: string) => client.prepare(query).all()
  // Of the items of c1, the two with is_normal 1 become faults. They take their found_time from
  // the check, as the items had none.
  expect(rows('SELECT id, is_handle, found_time FROM fault ORDER BY is_handle')).toEqual([
    { id: 'c1-oil', is_handle: 0, found_time: '2026-05-11 08:00:00' },
    { id: 'c1-bolts', is_handle: 1, found_time: '2026-05-11 08:00:00' },
  ])
  // The id of a visit is made of the machine and the digits of the check time, so 2026-05-11
  // 08:00:00 gives 20260511080000. The unseen noise of c1 is listed as skipped, while c3 was not
  // done and has no visit.
  expect(rows('SELECT id, counts_on, visit_id, skipped FROM due_check')).toEqual([
    { id: 'c1', counts_on: '2026-05-11', visit_id: 'visit-pump-20260511080000', skipped: '["noise"]' },
    { id: 'c2', counts_on: '2026-05-12', visit_id: 'visit-pump-20260512080000', skipped: '[]' },
    { id: 'c3', counts_on: '2026-05-13', visit_id: null, skipped: '[]' },
  ])
  // The first visit found two faults, but the bolts were already handled, so one is expected. The
  // visit without faults gets no task.
  expect(rows('SELECT source_id, expect_num FROM device_task')).toEqual([
    { source_id: 'visit-pump-20260511080000', expect_num: 1 },
  ])
  // The newest visit is that of the 12th. The check of the 13th does not count here, because it
  // was never done.
  expect(rows('SELECT last_visit_id FROM device')).toEqual([{ last_visit_id: 'visit-pump-20260512080000' }])
})

test('what a machine asks for waits for whoever keeps it now, also where it had changed hands before', async () => {
  const { migrate, client } = await openOver()
  // slice(0, 12) stops after release 12, where rows can still be written in the form of that time.
  // The call without arguments further down runs the releases after it. Many of the tests below
  // work in these two steps.
  migrate(readMigrations().slice(0, 12))
  const task = (id: string, isHandle: number) =>
    `INSERT INTO device_task (id, task_type, is_handle, device_id, liable_id, created_time)
     VALUES ('${id}', '0', ${isHandle}, 'pump', 'before', '')`
  const before = [
    `INSERT INTO device (id, device_code, device_name, org_id, team_id, liable_id) VALUES ('pump', 'P', '泵', '', '', 'now')`,
    ...[task('done', 1), task('open', 0)],
  ]
  client.exec(before.join(';'))
  migrate()
  // The machine belongs to 'now' while both tasks name 'before'. The open one follows the machine,
  // and the finished one keeps the person who had it.
  expect(client.prepare('SELECT id, liable_id FROM device_task ORDER BY id').all()).toEqual([
    { id: 'done', liable_id: 'before' },
    { id: 'open', liable_id: 'now' },
  ])
})

test('a day on which single people were moved is open for a schedule again', async () => {
  // The last part of the time tells the two schedules apart: a shift created later than its
  // schedule was entered for a single person.
  const planned = (schedule: string, who: string, time: string) =>
    `INSERT INTO planned_shift (id, scheduling_id, org_id, who_id, date, shift_type, created_by, created_time)
     VALUES ('${schedule}-${who}', '${schedule}', 't', '${schedule}-${who}', '2026-05-11', '早班', '', '2026-05-11 ${time}')`
  const { migrate, client } = await openOver()
  migrate(readMigrations().slice(0, 10))
  // Both schedules were made at 07:50:00. In 'published' both shifts have this time too, while in
  // 'moved' the one of b follows at 07:51:10.
  for (const sql of [
    "INSERT INTO org (id, label, organization_level) VALUES ('t', '一班', '班组')",
    ...['moved', 'published'].flatMap(id => [
      `INSERT INTO schedule VALUES ('${id}', 't', '2026-05-11', '2026-05-11', 'user-1', '2026-05-11 07:50:00')`,
      planned(id, 'a', '07:50:00'),
      planned(id, 'b', id === 'moved' ? '07:51:10' : '07:50:00'),
    ]),
  ])
    client.exec(sql)
  migrate()
  // One later shift is enough for the whole schedule 'moved' to go, which opens its day again.
  expect(client.prepare('SELECT id FROM schedule').all()).toEqual([{ id: 'published' }])
  // The shifts themselves stay, both of them, and merely lose their link to the schedule that is
  // gone.
  expect(client.prepare("SELECT scheduling_id FROM planned_shift WHERE id LIKE 'moved%'").all()).toEqual([
    { scheduling_id: '' },
    { scheduling_id: '' },
  ])
})

test('a database that has been through the slow text of an update goes on from there', async () => {
  const { client, migrate } = await openOver()
  // Release 14 exists in two texts. A database records the text that it ran, so one that took the
  // slow text differs from the present list at this place.
  const slow = readMigration('earlier/14')
  migrate([...readMigrations().slice(0, 13), slow])
  migrate()
  // Going on also replaces the recorded slow text, so that the table matches the present list in
  // each release.
  expect(client.prepare('SELECT sql FROM migration ORDER BY release').all()).toEqual(
    readMigrations().map(sql => ({ sql })),
  )
  // The same with nothing left to run: the slow text has to be accepted in a database that is
  // already at the newest release.
  client.prepare('UPDATE migration SET sql = ? WHERE release = 14').run(slow)
  expect(() => migrate()).not.toThrow()
})

/**
 * Compares the schemas that two lists of releases lead to and joins the statements that turn one
 * into the other, so a test can state the wanted tables and get the text of the update.
 */
const written = (from: string[], to: string[]) => changes(schemaAfter(from), schemaAfter(to)).join(';\n')

test('a filled database of the first release starts with its rows, and keeps a copy', async () => {
  const { client } = await openOver(
    readMigrations()[0]!,
    "INSERT INTO org (id, label, organization_level) VALUES ('team-1', '采煤一班', '班组')",
    // It wrote its tables otherwise, and added columns at the end.
    'ALTER TABLE org DROP COLUMN sort',
    'ALTER TABLE org ADD COLUMN "sort" integer NOT NULL DEFAULT 0',
    'CREATE INDEX daily_task_day ON daily_task (id)',
    // Somebody had the newest unit noted with each person.
    'CREATE TRIGGER noted AFTER INSERT ON user BEGIN UPDATE org SET sort = 0; END',
  )
  // Imported after openOver has reset the modules, so that the server runs on the same client and
  // folder as this test. An import at the top of the file would be bound to another database.
  const { start } = await import('./start')
  const server = await start('/none')
  // Compares with the schema that the releases give an empty database, and no difference may
  // remain, although the column sort stood elsewhere and there was an index more.
  expect(changes(schemaOf(client), schemaAfter(readMigrations()))).toEqual([])
  expect(client.prepare('SELECT id, label, sort FROM org').all()).toEqual([
    { id: 'team-1', label: '采煤一班', sort: 0 },
  ])
  // The server is stopped before its copy is opened from the folder.
  await server.close()
  const copy = new Database(
    join(
      folder,
      readdirSync(folder).find(name => name.includes('before-release'))!,
    ),
  )
  // The copy holds the row from before the update, so it was not taken from an empty database.
  expect(copy.prepare('SELECT id FROM org').all()).toEqual([{ id: 'team-1' }])
})

test('days that are over keep what was given out on them', async () => {
  // The values follow the columns from begin_time to weight. Their order must stay that of the
  // column list in the statement below.
  const given = "'2026-01-05', '2026-01-09', 'a', '[\"b\"]', 2.5, '米', 40"
  const { client, migrate } = await openOver(
    readMigrations()[0]!,
    `INSERT INTO sub_task (id, team_task_id, org_id, type, task_name, begin_time, end_time, director_id, member_ids, task_num, unit, weight, created_time)
      VALUES ('work', 'task', 'team', 1, '铺轨', ${given}, '2026-01-05 07:00:00')`,
    `INSERT INTO daily_task (id, sub_task_id, org_id, type, status, daily_time, director_id, assign_id, created_time)
      VALUES ('day', 'work', 'team', 1, 4, '2026-01-05', 'c', 'd', '2026-01-05 07:00:00')`,
  )
  migrate()
  // The day had no columns for these values and takes them from its sub_task. Its own director 'c'
  // is kept, though the work names 'a'.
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

test('a day that was assessed before everybody in a group counted stays done', async () => {
  // The three days differ in id and date alone, so the scores below decide what becomes of them.
  const day = (id: string, date: string) =>
    `INSERT INTO daily_task (id, sub_task_id, org_id, type, status, daily_time, director_id, assign_id, created_time)
      VALUES ('${id}', 'work', 'team', 1, 4, '${date}', 'a', 'c', '')`
  const { client, migrate } = await openOver(
    readMigrations()[0]!,
    `INSERT INTO sub_task (id, team_task_id, org_id, type, task_name, begin_time, end_time, director_id, member_ids, task_num, unit, weight, created_time)
      VALUES ('work', 'task', 'team', 1, '铺轨', '2025-12-30', '2026-01-09', 'a', '["b"]', 2.5, '米', 40, '')`,
    ...[day('scored', '2026-01-05'), day('open', '2026-01-06'), day('confirmed', '2025-12-30')],
    "INSERT INTO daily_score (id, members_id, org_id, assess_date, score) VALUES ('score', 'a', 'team', '2026-01-05', 90)",
    "INSERT INTO monthly_score (members_id, org_id, month, actual_score) VALUES ('a', 'team', '2025-12', 90)",
  )
  migrate()
  // The 5th has a daily score, and 30 December falls into a month with a monthly score. The 6th
  // has neither, so it alone is shared.
  expect(client.prepare('SELECT id FROM daily_task WHERE is_shared = 1').all()).toEqual([{ id: 'open' }])
})

test('a task that was done in another unit is done, and so is its plan', async () => {
  // Fills begin_time and end_time in the rows below, which stand next to each other in their
  // column lists.
  const days = "'2026-01-05', '2026-01-09'"
  const { client, migrate } = await openOver(
    readMigrations()[0]!,
    `INSERT INTO plan (id, org_id, plan_code, plan_name, plan_status, director_ids, director_name, begin_time, end_time, created_by, created_time)
      VALUES ('plan', 'district', 'P', 'P', 1, '[]', '', ${days}, 'a', '')`,
    `INSERT INTO plan_item (id, plan_id, place, is_standard, operation_label, operation_status, task_num, unit, weight, begin_time, end_time)
      VALUES ('item', 'plan', 0, 0, '铺轨', 1, 10, '米', 100, ${days})`,
    `INSERT INTO team_task (id, org_id, type, status, task_name, plan_id, plan_list_id, begin_time, end_time, task_num, unit, created_by, created_time)
      VALUES ('task', 'team', 0, 1, '铺轨', 'plan', 'item', ${days}, 10, '米', 'a', '')`,
    `INSERT INTO sub_task (id, team_task_id, org_id, type, status, task_name, begin_time, end_time, director_id, member_ids, task_num, completed_num, unit, weight, created_time)
      VALUES ('work', 'task', 'team', 1, 2, '铺轨', ${days}, 'a', '[]', 1, 1, '处', 100, '')`,
  )
  migrate()
  const state = (columns: string, table: string) => client.prepare(`SELECT ${columns} FROM ${table}`).get()
  // The work was 1 '处' and the task is 10 '米', so the amounts cannot be added. The finished work
  // has the full weight of 100, which gives a schedule of 100 and thereby the whole amount of 10.
  expect(state('schedule, completed_num, status', 'team_task')).toMatchObject({
    schedule: 100,
    completed_num: 10,
    status: 2,
  })
  // The item takes the same amount as the task that was made from it.
  expect(state('completed_num, operation_status', 'plan_item')).toMatchObject({
    completed_num: 10,
    operation_status: 2,
  })
  // With its one item done, the plan reaches 100 and goes from status 1 to 4.
  expect(state('plan_schedule, plan_status', 'plan')).toMatchObject({ plan_schedule: 100, plan_status: 4 })
})

test('a task shows again what was confirmed in its own unit, beside work in others', async () => {
  const days = "'2026-01-05', '2026-01-09'"
  const { client, migrate } = await openOver()
  migrate(readMigrations().slice(0, 15))
  // The parts differ in unit and confirmed amount. Both are still in work, with a weight of 30.
  const part = (id: string, unit: string, completedNum: number) =>
    `INSERT INTO sub_task (id, team_task_id, org_id, type, status, task_name, begin_time, end_time, director_id, task_num, completed_num, unit, weight, created_time)
      VALUES ('${id}', 'task', 'team', 1, 1, '', ${days}, 'a', 40, ${completedNum}, '${unit}', 30, '')`
  client.exec(
    [
      `INSERT INTO plan_item (id, plan_id, place, is_standard, operation_label, task_num, completed_num, unit, weight, begin_time, end_time)
        VALUES ('item', 'plan', 0, 0, '掘进', 10, 3, '米', 100, ${days})`,
      `INSERT INTO team_task (id, org_id, type, status, task_name, plan_id, plan_list_id, begin_time, end_time, task_num, completed_num, unit, created_by, created_time)
        VALUES ('task', 'team', 0, 1, '掘进', 'plan', 'item', ${days}, 10, 3, '米', 'a', '')`,
      part('metres', '米', 5),
      part('bolts', '根', 0),
    ].join(';'),
  )
  migrate()
  const shown = (table: string) => client.prepare(`SELECT completed_num FROM ${table}`).get()
  // Both rows went in with 3. The part in '米', the unit of the task, has 5 confirmed, and this is
  // shown now. The part in '根' adds nothing to it.
  expect([shown('team_task'), shown('plan_item')]).toMatchObject([{ completed_num: 5 }, { completed_num: 5 }])
})

test('whoever has left or changed teams belongs to the past that his records tell of', async () => {
  // Makes one attendance for each day given. The day is put behind a 0 in the date, so it must
  // have a single digit.
  const work = (who: string, team: string, ...days: number[]) =>
    days.map(
      day =>
        `INSERT INTO attendance (id, user_id, org_id, date, attendance_id, created_time)
          VALUES ('${who}${day}', '${who}', '${team}', '2026-01-0${day}', '', '')`,
    )
  const person = (id: string, team: string, isDisabled = 0) =>
    `INSERT INTO user (id, name, job_number, password, role, org_id, is_disabled)
      VALUES ('${id}', '', '', '', 1, '${team}', ${isDisabled})`
  // A planned shift is weaker than attendance as a sign that somebody was there, and the test uses
  // it on both sides: once it counts, once it does not.
  const planned = (who: string, team: string, day: number) =>
    `INSERT INTO planned_shift (id, scheduling_id, org_id, who_id, date, shift_type, created_by, created_time)
      VALUES ('${who}${day}', '', '${team}', '${who}', '2026-01-0${day}', '', '', '')`
  const { client, migrate } = await openOver()
  migrate(readMigrations().slice(0, 2))
  // The first person is still in his only team, the second is disabled, and the third went from a
  // to b and is in a again.
  const past = [
    ...[person('stayed', 'a'), ...work('stayed', 'a', 1, 2)],
    ...[person('left', 'a', 1), ...work('left', 'a', 1, 3), planned('left', 'a', 5)],
    ...[person('back', 'a'), ...work('back', 'a', 1), planned('back', 'a', 2), ...work('back', 'b', 4, 5)],
    `INSERT INTO daily_task (id, sub_task_id, org_id, type, status, daily_time, director_id, assign_id, created_time,
        task_name, begin_time, end_time, task_num, unit, weight)
      VALUES ('day', '', 'b', 1, 4, '2026-01-07', 'back', '', '', '', '', '', 1, '', 1)`,
  ]
  client.exec(past.join(';'))
  migrate()
  // Whoever stayed gets no row. The one who left ends on the 3rd, his last attendance, and not on
  // the 5th, which was only planned after it. For the one who came back, the planned 2nd counts in
  // a, since records in b follow it, and in b the daily_task of the 7th goes beyond the attendance
  // of the 5th.
  expect(client.prepare('SELECT * FROM stay ORDER BY user_id, last_day').all()).toEqual([
    { user_id: 'back', org_id: 'a', last_day: '2026-01-02' },
    { user_id: 'back', org_id: 'b', last_day: '2026-01-07' },
    { user_id: 'left', org_id: 'a', last_day: '2026-01-03' },
  ])
})

test('open applications wait for those who decide for the team, not for whom they named', async () => {
  const person = (id: string, role: number, orgId: string) =>
    `INSERT INTO user (id, name, job_number, password, role, org_id) VALUES ('${id}', '', '', '', ${role}, '${orgId}')`
  // The steps hold lists of user ids here, and stepsDone says how many of them are decided. Those
  // asked now are kept apart, one candidate row for each. The application is in round 2, so that
  // decisions of an earlier round can be told from those that count.
  const application = (id: string, by: string, steps: string[][], stepsDone: number, asked: string[]) => [
    `INSERT INTO application (id, instance_id, flow_class, source_id, apply_state, created_by, created_time, submitted_time, round, steps, steps_done)
      VALUES ('${id}', '${id}', '请假申请', '${id}', ${stepsDone + 1}, '${by}', '', '', 2, '${JSON.stringify(steps)}', ${stepsDone})`,
    ...asked.map(
      who =>
        `INSERT INTO approval_candidate (task_id, application_id, user_id, create_time) VALUES ('${id}', '${id}', '${who}', '')`,
    ),
  ]
  // The round is given, because 'order' gets one decision from round 1 and one from round 2.
  const decided = (id: string, round: number, who: string) =>
    `INSERT INTO approval_event (application_id, round, user_id, time, result, comments)
      VALUES ('${id}', ${round}, '${who}', '', '同意', '')`
  const { client, migrate } = await openOver()
  migrate(readMigrations().slice(0, 4))
  const before = [
    "INSERT INTO org (id, label, parent_id, organization_level) VALUES ('top', '', NULL, '中心'), ('district', '', 'top', '车间'), ('team', '', 'district', '班组')",
    ...[person('member', 1, 'team'), person('moved', 2, 'elsewhere'), person('leader', 2, 'team')],
    ...[person('d1', 3, 'district'), person('d2', 3, 'district')],
    ...application('leave', 'member', [['moved']], 0, ['moved']),
    ...application('order', 'member', [['leader'], []], 1, ['d1', 'd2']),
    ...[decided('order', 1, 'd1'), decided('order', 2, 'leader')],
    ...application('own', 'd1', [[]], 0, ['d2']),
    ...application('issue', 'member', [['leader'], ['d1']], 0, ['leader']),
    `INSERT INTO issue (id, kind, client, status, submitter_id, team_id, created_time, check_date, allocator_id, rectify_user_id)
      VALUES ('issue', 'hidden', 3, 3, 'd1', 'team', '', '', 'leader', 'worker')`,
  ]
  client.exec(before.join(';'))
  migrate()
  // The candidates turn into one step for a unit. 'leave' waits for the team, though the person
  // named is elsewhere by now. In 'order' the leader is involved by his decision in round 2, while
  // d1 decided in round 1 and is not. 'issue' keeps its leader by name and also involves the
  // worker who has to put it right.
  expect(client.prepare('SELECT task_id, org_id, user_id, involved FROM approval_step ORDER BY task_id').all()).toEqual(
    [
      { task_id: 'issue', org_id: 'team', user_id: 'leader', involved: '["member","worker"]' },
      { task_id: 'leave', org_id: 'team', user_id: null, involved: '["member"]' },
      { task_id: 'order', org_id: 'district', user_id: null, involved: '["leader","member"]' },
      { task_id: 'own', org_id: 'district', user_id: null, involved: '["d1"]' },
    ],
  )
  // The plain lists of ids become objects with a unit and a person, for the step still to come as
  // well as for the open one.
  expect(client.prepare("SELECT steps FROM application WHERE id = 'issue'").get()).toMatchObject({
    steps: JSON.stringify([
      { orgId: 'team', userId: 'leader' },
      { orgId: 'district', userId: 'd1' },
    ]),
  })
})

test('a refused result is owed by whoever got the work last, and only since then', async () => {
  // An until of null writes NULL, which marks a task that is still open. Otherwise both dates go
  // in as days.
  const task = (id: string, type: number, status: number, who: string, since: string, until: string | null) =>
    `INSERT INTO issue_task (id, problem_id, task_type, status, worker_id, created_time, since, until)
      VALUES ('${id}', 'issue', ${type}, ${status}, '${who}', '${since} 08:00:00', '${since}', ${until ? `'${until}'` : 'NULL'})`
  const { client, migrate } = await openOver()
  migrate(readMigrations().slice(0, 5))
  // Task 1 is open and names 'next', although the application was started by 'gone'. Task 3, which
  // came after the leader had passed the work on, is closed on the 6th.
  const before = [
    `INSERT INTO application (id, instance_id, flow_class, source_id, apply_state, created_by, started_by, created_time, submitted_time, steps)
      VALUES ('a', 'a', '隐患整改确认', 'issue', 4, 'next', 'gone', '', '', '[]')`,
    task('1', 1, 0, 'next', '2026-01-02', null),
    task('2', 0, 1, 'leader', '2026-01-05', '2026-01-05'),
    task('3', 1, 1, 'next', '2026-01-05', '2026-01-06'),
  ]
  client.exec(before.join(';'))
  migrate()
  // Task 1 goes back to 'gone' and ends on the 5th, when the work was passed on. Task 3 is opened
  // again for 'next' from that day, as the refused result is his to repeat. The task of the leader
  // between them stays as it was.
  expect(client.prepare('SELECT id, status, worker_id, since, until FROM issue_task ORDER BY id').all()).toEqual([
    { id: '1', status: 2, worker_id: 'gone', since: '2026-01-02', until: '2026-01-05' },
    { id: '2', status: 1, worker_id: 'leader', since: '2026-01-05', until: '2026-01-05' },
    { id: '3', status: 0, worker_id: 'next', since: '2026-01-05', until: null },
  ])
})

test('leave that was decided before leaves the days as they were signed', async () => {
  const { client, migrate } = await openOver()
  migrate(readMigrations().slice(0, 16))
  // The leave and its application share one id, which links them through source_id. The two cases
  // differ in apply_state alone.
  const leave = (id: string, state: number) => [
    `INSERT INTO leave (id, user_id, leave_type_id, begin_time, end_time, leave_days, leave_reason, flie_path)
      VALUES ('${id}', 'a', '', '2026-01-05', '2026-01-05', 1, '', '[]')`,
    `INSERT INTO application (id, instance_id, flow_class, source_id, apply_state, created_by, created_time, submitted_time, steps)
      VALUES ('${id}', '${id}', '请假申请', '${id}', ${state}, 'a', '', '', '[]')`,
  ]
  client.exec([...leave('granted', 3), ...leave('waits', 1)].join(';'))
  migrate()
  // The granted leave, with state 3, gets the mark that keeps its days as they were. The waiting
  // one does not, so it is not treated as decided.
  expect(client.prepare('SELECT id FROM leave WHERE keeps_duty = 1').all()).toEqual([{ id: 'granted' }])
})

test('work that is finished is open no more, and only whoever had something left to do has worked on it', async () => {
  const { client, migrate } = await openOver()
  migrate(readMigrations().slice(0, 16))
  // A report fills both the confirmed amount and its time. Without one both are NULL.
  const day = (id: string, work: string, date: string, status: number, report = '') =>
    `INSERT INTO daily_task (id, sub_task_id, org_id, type, status, daily_time, task_name, begin_time, end_time, director_id,
      task_num, unit, weight, assign_id, created_time, verify_completed_num, report_time)
      VALUES ('${id}', '${work}', 'team', 1, ${status}, '${date}', '', '', '', 'a', 5, '米', 10, '', '',
        ${report ? `5, '${report}'` : 'NULL, NULL'})`
  const work = (id: string, status: number) =>
    `INSERT INTO sub_task (id, team_task_id, org_id, type, status, task_name, begin_time, end_time, director_id, task_num, unit, weight, created_time)
      VALUES ('${id}', '', 'team', 1, ${status}, '', '', '', 'a', 5, '米', 10, '')`
  // The last report on the finished work is from the 6th. One open day lies before it and one
  // after it, and this decides which of them was worked on.
  const before = [
    ...[work('done', 2), work('open', 1)],
    day('forgotten', 'done', '2026-01-05', 1),
    day('reported', 'done', '2026-01-06', 4, '2026-01-06 15:50:00'),
    ...[
      day('next', 'done', '2026-01-07', 1),
      day('waits', 'done', '2026-01-07', 3),
      day('in work', 'open', '2026-01-06', 1),
    ],
  ]
  client.exec(before.join(';'))
  migrate()
  // Open days of the finished work go from 1 to 5, but 'forgotten' on the 5th counts as worked on
  // and 'next' on the 7th does not. 'waits' keeps its 3 although its work is done, and 'in work'
  // stays open with its work.
  expect(client.prepare('SELECT id, status, is_left_open AS worked FROM daily_task ORDER BY id').all()).toEqual([
    { id: 'forgotten', status: 5, worked: 1 },
    { id: 'in work', status: 1, worked: 0 },
    { id: 'next', status: 5, worked: 0 },
    { id: 'reported', status: 4, worked: 0 },
    { id: 'waits', status: 3, worked: 0 },
  ])
})

test('what was refused holds no goods any more', async () => {
  // Each order locks 4 of the same goods, so the state of the application is all that can free one
  // of them.
  const order = (id: string, state: number) => [
    `INSERT INTO application (id, instance_id, flow_class, source_id, apply_state, created_by, created_time, submitted_time, steps)
      VALUES ('${id}', '${id}', '物料退库申请', '${id}', ${state}, '', '', '', '[]')`,
    `INSERT INTO stock_lock (source_id, stock_goods_id, num) VALUES ('${id}', 'bolts', 4)`,
  ]
  const { client, migrate } = await openOver()
  migrate(readMigrations().slice(0, 10))
  client.exec([...order('waits', 1), ...order('refused', 4)].join(';'))
  migrate()
  // State 4 loses its lock, and state 1 keeps it, as that order may still be carried out.
  expect(client.prepare('SELECT source_id FROM stock_lock').all()).toEqual([{ source_id: 'waits' }])
})

test('a chapter without which people have learned a series counts as published since, the others from their beginning', async () => {
  // Both chapters get the same created_time, so it cannot be what tells them apart.
  const chapter = (id: string) => `('${id}', 'series', '${id}', '2026-01-05 08:00:00')`
  const { migrate, client } = await openOver()
  migrate(readMigrations().slice(0, 6))
  const rows = [
    `INSERT INTO course (id, org_id, knowledge_base_type_id, type, name, created_time) VALUES ('series', '', '', 1, '', '2026-01-05 08:00:00')`,
    `INSERT INTO course_chapter (id, knowledge_base_id, name, created_time) VALUES ${chapter('old')}, ${chapter('new')}`,
    `INSERT INTO distribution (id, knowledge_base_id, end_time, issued_by, org_id, created_time) VALUES ('issue', 'series', '', '', '', '')`,
    "INSERT INTO distribution_user (distribution_id, user_id, state) VALUES ('issue', 'a', 1), ('issue', 'b', 2)",
    "INSERT INTO learning_signature VALUES ('issue', 'a', 'old', '', '2026-02-01 08:00:00')",
  ]
  client.exec(rows.join(';'))
  migrate()
  // The signature of a names 'old', which therefore counts from its creation. Nobody signed 'new',
  // and it gets no such time, so it is not held against people who are through with the series.
  expect(client.prepare('SELECT id, published_since FROM course_chapter ORDER BY id').all()).toEqual([
    { id: 'new', published_since: '' },
    { id: 'old', published_since: '2026-01-05 08:00:00' },
  ])
})

test('checks of the second state become visits, with their faults', async () => {
  // Release 2 is taken in its earlier text, which had the tables spot_check and device_fault that
  // are filled below.
  const earlier = [readMigration('1'), readMigration('earlier/2')]
  // This database records its releases, unlike one of the first state. The texts are entered as
  // they were run, with quotes doubled so that they stay whole inside an SQL string.
  const { migrate, client } = await openOver(
    ...earlier,
    'CREATE TABLE migration (release integer PRIMARY KEY, sql text NOT NULL)',
    ...earlier.map((sql, index) => `INSERT INTO migration VALUES (${index + 1}, '${sql.replaceAll("'", "''")}')`),
    `INSERT INTO check_standard (id, device_id, sort, check_body, check_cycle)
      VALUES ('oil', 'pump', 0, '', '每天'), ('noise', 'pump', 1, '', '每天'), ('cable', 'pump', 2, '', '每周')`,
    `INSERT INTO spot_check (id, device_id, check_cycle, first_day, last_day, counts_on, is_checked, check_user_id, actual_check_time, signature_url, skipped) VALUES
      ('d', 'pump', '每天', '2026-05-11', '2026-05-11', '2026-05-11', 1, 'user-1', '2026-05-11 08:00:00', '', '["noise"]'),
      ('w', 'pump', '每周', '2026-05-11', '2026-05-17', '2026-05-11', 1, 'user-1', '2026-05-11 08:00:00', '/files/a.png', '[]'),
      ('n', 'pump', '每天', '2026-05-12', '2026-05-12', '2026-05-12', 0, NULL, NULL, '', '[]')`,
    "INSERT INTO device_fault (id, check_id, device_id, standard_id, description) VALUES ('f', 'd', 'pump', 'oil', '渗油')",
  )
  migrate()
  const rows = (query: string) => client.prepare(query).all() as Record<string, string>[]
  const [visit, ...others] = rows('SELECT id, signature_url, fault_num, seen FROM device_visit')
  // The daily and the weekly check were done by the same person at the same second, so they become
  // one visit. It takes the signature from the weekly check, as the daily one had none.
  expect([visit, others]).toMatchObject([{ signature_url: '/files/a.png', fault_num: 1 }, []])
  const seen = JSON.parse(visit!.seen!) as { standardId: string; isNormal: number | null }[]
  // Compared by standard, not by place. Oil is 1 for its fault, noise is null because it was
  // skipped, and cable comes from the weekly check with 0.
  expect(Object.fromEntries(seen.map(({ standardId, isNormal }) => [standardId, isNormal]))).toEqual({
    ...{ oil: 1, noise: null, cable: 0 },
  })
  // The fault pointed to its check and now points to the visit, from which its finder is known
  // too.
  expect(rows('SELECT visit_id, is_handle, found_by FROM fault')).toEqual([
    { visit_id: visit!.id, is_handle: 0, found_by: 'user-1' },
  ])
  // Both checks that were done refer to the same visit. The one of the 12th is still undone and
  // refers to none.
  expect(rows('SELECT id, visit_id FROM due_check ORDER BY id')).toEqual([
    { id: 'd', visit_id: visit!.id },
    { id: 'n', visit_id: null },
    { id: 'w', visit_id: visit!.id },
  ])
})

/**
 * The first release of a small example, in which words may be NULL and the index lies on a column
 * that the next release drops.
 */
const first = 'CREATE TABLE note (id text PRIMARY KEY, words text, old text); CREATE INDEX found ON note (old);'
/**
 * The next release demands words and adds two columns, of which author has no default. Rows that
 * exist already need a value from the migration itself.
 */
const second = written(
  [first],
  [
    'CREATE TABLE note (id text PRIMARY KEY, words text NOT NULL, author text NOT NULL, price real NOT NULL DEFAULT 2); CREATE INDEX found ON note (words);',
  ],
)

test('a check that took two visits counts when it was done, and one that was left undone when it was over', async () => {
  const { client, migrate } = await openOver()
  migrate(readMigrations().slice(0, 10))
  // Each pair gives a standard and its result, with null for one that was passed over on this
  // visit.
  const visit = (id: string, day: string, ...seen: [string, number | null][]) =>
    `INSERT INTO device_visit (id, device_id, day, check_time, check_user_id, seen) VALUES ('${id}', 'pump', '${day}', '${day}',
      '', '${JSON.stringify(seen.map(([standardId, isNormal]) => ({ standardId, isNormal })))}')`
  // All the checks run from the 5th to the 11th and name v1 as their visit, so they start with the
  // same counts_on.
  const check = (id: string, cycle: string, skipped: string) =>
    `INSERT INTO due_check (id, device_id, check_cycle, first_day, last_day, counts_on, visit_id, skipped)
      VALUES ('${id}', 'pump', '${cycle}', '2026-01-05', '2026-01-11', '2026-01-05', 'v1', '${skipped}')`
  const standard = (id: string, cycle: string) =>
    `INSERT INTO check_standard (id, device_id, sort, check_body, check_cycle) VALUES ('${id}', 'pump', 0, '', '${cycle}')`
  const rows = [
    ...[standard('oil', 'A'), standard('belt', 'A'), standard('noise', 'B'), standard('bolts', 'C')],
    visit('v1', '2026-01-05', ['oil', 0], ['belt', null], ['noise', null], ['bolts', 0]),
    ...[visit('v2', '2026-01-07', ['belt', 1]), visit('v3', '2026-01-09', ['belt', 0])],
    ...[check('whole', 'A', '[]'), check('undone', 'B', '["noise"]'), check('at once', 'C', '[]')],
  ]
  client.exec(rows.join(';'))
  migrate()
  // 'whole' needs oil, seen on the 5th, and belt, first seen on the 7th, so it counts on the 7th.
  // The visit of the 9th changes nothing. The noise of 'undone' was never seen, which leaves the
  // last day, the 11th. The bolts were seen at once.
  expect(client.prepare('SELECT id, counts_on FROM due_check ORDER BY id').all()).toEqual([
    { id: 'at once', counts_on: '2026-01-05' },
    { id: 'undone', counts_on: '2026-01-11' },
    { id: 'whole', counts_on: '2026-01-07' },
  ])
})

test('rows are carried into columns that must have a value now', async () => {
  const { migrate, client } = await openOver(first, "INSERT INTO note VALUES ('a', NULL, 'x'), ('b', 'B', 'x')")
  const notes = () => client.prepare('SELECT * FROM note ORDER BY id').all()

  // The place in the list is the number of the release, so a test can bring releases of its own.
  migrate([first, second])
  // The NULL in words and the new author become empty text, and price takes its default of 2. The
  // value in old is gone with its column.
  expect(notes()).toEqual([
    { id: 'a', words: '', author: '', price: 2 },
    { id: 'b', words: 'B', author: '', price: 2 },
  ])
  // The database is at release 2 now, and a list that ends at 1 cannot know its tables. It is
  // refused instead of being taken back.
  expect(() => migrate([first])).toThrow('数据库来自更新的版本')
})

test.each([
  ['has tables of its own', [first]],
  [
    'was written by a state that nobody knows',
    [first, 'CREATE TABLE migration (release, sql)', "INSERT INTO migration VALUES (1, 'x')"],
  ],
  [
    'lacks a column',
    [
      'CREATE TABLE note (id text PRIMARY KEY, words text)',
      'CREATE TABLE migration (release integer PRIMARY KEY, sql text NOT NULL)',
      `INSERT INTO migration VALUES (1, '${first}')`,
    ],
  ],
])('a database that %s is refused in words, and stays as it is', async (_, sql) => {
  // The second case records a text that belongs to no release. The third records the right text,
  // but its table has no column old, so the record alone is not enough.
  const { migrate, client } = await openOver(...sql)
  const all = () => client.prepare('SELECT * FROM sqlite_master').all()
  const before = all()
  // The single statement of the first case is exactly release 1 of the example and would be
  // recognised there. It has to be compared with the real releases to be unknown.
  const migrations = sql.length === 1 ? readMigrations() : [first, second]
  expect(() => migrate(migrations)).toThrow('数据库不属于任何已知版本，未作任何更改')
  expect(all()).toEqual(before)
  // The refusal comes before a copy is made, so repeated starts do not fill the folder.
  expect(readdirSync(folder).filter(name => name.includes('before'))).toEqual([])
})

test('an update that fails has changed nothing', async () => {
  const { migrate, client } = await openOver(first, "INSERT INTO note VALUES ('a', NULL, 'x'), ('b', NULL, 'x')")
  const before = schemaOf(client)
  // A unique index allows several NULLs, so the rows do not clash as they are. The second release
  // turns both into empty text, and the third then fails on them. The failure thus comes after a
  // release that had already worked.
  expect(() => migrate([first, second, 'CREATE UNIQUE INDEX once ON note (words)'])).toThrow('UNIQUE')
  // Still the tables of the first release: the second was undone along with the third.
  expect(schemaOf(client)).toEqual(before)
  // The same update without its failing part runs afterwards, so the failure has left nothing
  // behind that blocks it, and both rows are there.
  migrate([first, second])
  expect(client.prepare('SELECT id FROM note').all()).toHaveLength(2)
})
