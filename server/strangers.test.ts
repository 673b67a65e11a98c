/*
 * Derives requests from the contract's own schemas and sends them to the endpoints, so a new
 * endpoint is tested without a line being added here. sample builds a request that fits a schema,
 * and spoilt builds variants with rubbish in one place. With these the tests check that bad input
 * causes no server fault, that a session is needed, and that people of another district can
 * neither change nor read what is not theirs. The tests share one server and one database, so
 * records changed by one are met by the next.
 */
import type { TObject, TSchema } from '@sinclair/typebox'
import { expect, test, vi } from 'vitest'
import { endpoints, type Endpoints } from '../contract/endpoints'
import { client } from './core/database'
import { testServer } from './testing'

// Hundreds of requests for reports: what is drawn in them has a test of its own.
vi.mock('./core/reports', () => ({
  // Hands the report back as text, so that its content stands in the reply, where the last test
  // can search it.
  storeReport: async (report: object) => JSON.stringify(report),
  dropOldReports: async () => {},
}))

const { call } = await testServer()
const names = Object.keys(endpoints) as (keyof Endpoints)[]
/**
 * A GET whose endpoint is marked with acts changes something, so it is tested with the writing
 * ones.
 */
const isReading = (name: keyof Endpoints) => name.startsWith('GET') && !('acts' in endpoints[name])

/** A request that is in order, about this record. */
function sample(schema: TSchema, id: string, code = 1): unknown {
  if (schema.const !== undefined) return schema.const
  if (schema.anyOf) return sample(schema.anyOf[0], id, code)
  switch (schema.type) {
    case 'object':
      return Object.fromEntries(
        Object.entries(schema.properties as Record<string, TSchema>).map(([name, field]) => [
          name,
          sample(field, id, code),
        ]),
      )
    case 'array':
      return [sample(schema.items, id, code)]
    case 'string':
      // Formats other than id and file get a date. Text without a format becomes '1', which also
      // passes where digits are expected.
      return schema.format === 'id'
        ? id
        : schema.format === 'file'
          ? '/files/a.png'
          : schema.format
            ? '2026-03-01'
            : '1'
    default:
      return code
  }
}

/**
 * Each of these passes for something at first sight: 1e400 becomes Infinity as a number,
 * constructor is found on every ordinary object, 30 February has the form of a date, and quotes, %
 * and _ have a meaning in SQL.
 */
const rubbish = [
  '',
  '-1',
  '1e400',
  'constructor',
  '2026-02-30',
  '9999-12-31',
  '0001-01-01',
  '😀%_\'"\\',
  '9'.repeat(13),
]
/**
 * Kept for bodies, as a query carries text only. An object whose toString is no function throws
 * when it is turned into a string.
 */
const worse: unknown[] = [null, [], {}, { toString: 1 }, -1e12]

/** The same request with rubbish in one place, for every place. */
function spoilt(schema: TSchema, isQuery: boolean): unknown[] {
  if (schema.anyOf) return schema.anyOf.flatMap((form: TSchema) => spoilt(form, isQuery))
  const inside =
    schema.type === 'array' && !isQuery
      ? spoilt(schema.items, isQuery).map(item => [item])
      : schema.type !== 'object'
        ? []
        : Object.entries(schema.properties as Record<string, TSchema>).flatMap(([name, field]) =>
            spoilt(field, isQuery).map(value => ({ ...(sample(schema, 'user-A1001') as object), [name]: value })),
          )
  // A body may be rubbish as a whole, a query only in its fields. For an object with one text
  // field this gives 9 requests as a query, and 28 as a body: 14 in place of the object and 14 in
  // place of the field.
  return schema.type === 'object' && isQuery ? inside : [...rubbish, ...(isQuery ? [] : worse), ...inside]
}

test('whatever is sent, the server answers and does not fail', async () => {
  const printed = vi.spyOn(console, 'error').mockImplementation(() => {})
  const failed: unknown[] = []
  // Endpoints for logging in and out, passwords and accounts are left out, since they could end
  // the session that the other requests use.
  for (const name of names.filter(name => !/log(in|out)|password|accountUpdate/i.test(name))) {
    for (const sent of spoilt(endpoints[name].in, name.startsWith('GET'))) {
      const { code } = await call('C1001', name, sent as object)
      // Any other code counts as an answer, refusals included. The failures are collected, so that
      // one run shows them all.
      if (code === 500) failed.push([name, sent])
    }
  }
  expect(failed).toEqual([])
  expect(printed).not.toHaveBeenCalled()
})

test('nobody gets an answer without a session', async () => {
  for (const name of names.filter(name => !endpoints[name].open))
    expect(await call(null, name), name).toMatchObject({ code: 401, msg: '登录状态已过期' })
})

const rows = (sql: string) => client.prepare(sql).all() as Record<string, string>[]

test('people of another district change nothing', async () => {
  // The session table is left out, because it belongs to the use of the server and not to the
  // records compared here.
  const tables = rows("select name from sqlite_master where type = 'table' and name <> 'session'").map(
    ({ name }) => name!,
  )
  // The key is table and rowid, so a row can be found again whatever its own key is. The alias has
  // a space to keep it apart from real columns.
  const records = () =>
    new Map(
      tables.flatMap(table =>
        rows(`select rowid as "row id", * from "${table}"`).map(row => [`${table} ${row['row id']}`, row] as const),
      ),
    )
  // Grouping by status takes one record for each state that occurs, as a record may be guarded in
  // one state and open to change in another.
  const targets = [
    ...['team_task', 'sub_task', 'daily_task'].flatMap(table =>
      rows(`select max(id) as id from ${table} where org_id = 'team-1-1' group by status`),
    ),
    ...rows("select max(id) as id from issue where team_id = 'team-1-1' group by status"),
    ...rows(
      "select max(source_id) as id from application where created_by = 'user-A1001' group by flow_class, apply_state",
    ),
    ...rows(
      "select max(id) as id from plan_item where plan_id in (select id from plan where org_id = 'district-1') group by operation_status",
    ),
  ].map(({ id }) => id!)

  const strangers = ['C1004', 'B1003']
  const before = records()
  for (const name of names.filter(name => !isReading(name) && !endpoints[name].open)) {
    for (const who of strangers) {
      // The code fills the number fields of a request, so each record is tried with two different
      // values for whatever status is asked for.
      for (const id of targets)
        for (const code of [3, 5]) await call(who, name, sample(endpoints[name].in, id, code) as object)
    }
  }
  const after = records()
  // Rows that name one of the strangers may change, as these requests also act on their own
  // records.
  const isOwn = (row: object) => strangers.some(who => Object.values(row).includes(`user-${who}`))
  // A deleted row is missing from after and fails too. Rows that were added are not looked at.
  for (const [place, row] of before) if (!isOwn(row)) expect(after.get(place), place).toEqual(row)
})

test('what is known about devices and applications is read by its id in the own district only', async () => {
  // Everybody finds what he has done himself. The second page is asked for.
  for (const who of ['A1001', 'B1001', 'C1001'])
    for (const deviceId of ['device-1-1', 'device-1-2'])
      await call(who, 'POST /DeviceMaintainRecord/add', { deviceId, maintainTime: '2026-03-01', description: '保养' })
  const ours = "device_id in (select id from device where team_id = 'team-1-1')"
  const accepted =
    "application_id in (select id from application where source_id in (select id from issue where team_id = 'team-1-1'))"
  // Puts a mark into texts of the own district, so that a reply which gives one of them away can
  // be recognised by the word OURS.
  for (const [text, which] of [
    ['check_standard set check_body', ours],
    ['fault set description', ours],
    ['maintain_record set description', ours],
    ['maintain_plan set maintain_cycle', ours],
    ['approval_event set comments', accepted],
  ])
    client.exec(`update ${text} = 'OURS' where ${which}`)
  // Endpoints expect ids of different kinds, of a device, an issue, a task, a record or an
  // application, so each endpoint is tried with all of them.
  const ids = [
    `select max(device_id) as id from fault where not is_handle and ${ours}`,
    `select max(source_id) as id from device_task where task_type = '2' and ${ours}`,
    `select max(id) as id from device_task where ${ours}`,
    `select max(id) as id from maintain_record where ${ours}`,
    `select max(application_id) as id from approval_event where ${accepted}`,
    `select instance_id as id from application where id = (select max(application_id) from approval_event where ${accepted})`,
  ].map(sql => rows(sql)[0]!.id!)

  /** Which of these endpoints tell somebody who has an id. */
  async function tellingOf(who: string, asked: typeof names) {
    const telling = new Set<string>()
    for (const name of asked) {
      const { properties, required = [] } = endpoints[name].in as unknown as TObject
      // Optional fields other than ids are left out, because a made-up filter could empty the
      // answer and hide that the endpoint tells something.
      const needed = Object.entries(properties).filter(
        ([field, { format }]) => format === 'id' || required.includes(field),
      )
      const form = { type: 'object', properties: Object.fromEntries(needed) } as unknown as TSchema
      for (const id of ids) {
        // An id in the path is filled in as well as those in the form.
        const reply = await call(who, name.replace(/:\w+/, id) as typeof name, sample(form, id) as object)
        if (JSON.stringify(reply).includes('OURS')) telling.add(name)
      }
    }
    return [...telling] as typeof names
  }
  const telling = await tellingOf('C1001', names.filter(isReading))
  // Without this, an empty list would let the comparisons below pass without having tested
  // anything.
  expect(telling.length).toBeGreaterThan(15)
  // The order agrees as well, since a Set keeps the order in which names were added and telling is
  // asked from front to back.
  for (const who of ['A1001', 'B1001']) expect(await tellingOf(who, telling), who).toEqual(telling)
  for (const who of ['A1050', 'C1004', 'B1003']) expect(await tellingOf(who, telling), who).toEqual([])
})
