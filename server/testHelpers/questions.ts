/*
 * Gives tests real ids from the database and builds endpoint inputs around them. The ids come
 * either from queries written by hand for A1001 and his team, or from a scan of the schema that
 * takes the ends of each table with text ids. `question` then walks an input schema and puts a
 * record, person, unit or day wherever a field's format and name call for one. The database is
 * only read here.
 */
import type { TObject, TSchema } from '@sinclair/typebox'
import { client } from '../core/database'

/**
 * Both arguments are pasted into the SQL as they are, so they have to be constants of this code.
 * Without a matching row, `max` still answers one row, with null in it.
 */
const application = (column: string, kind: string) =>
  `select max(${column}) from application where created_by = 'user-A1001' and apply_state = 1 and flow_class = '${kind}'`
const ofDevice = "device_id in (select id from device where team_id = 'team-1-1')"
/** For tests: things that A1001 or his team has to do with. */
export const records = (): string[] =>
  [
    ...['请假申请', '加班申请', '物料入库申请', '物料退库申请', '物料转移申请'].map(kind =>
      application('source_id', kind),
    ),
    application('id', '请假申请'),
    application('instance_id', '请假申请'),
    "select max(id) from device where liable_id = 'user-A1001'",
    `select max(device_id) from fault where not is_handle and ${ofDevice}`,
    ...['due_check', 'device_visit', 'maintain_record', 'fault'].map(
      table => `select max(id) from ${table} where ${ofDevice}`,
    ),
    "select max(id) from device_task where liable_id = 'user-A1001'",
    "select max(id) from team_task where org_id = 'team-1-1'",
    "select max(id) from sub_task where org_id = 'team-1-1'",
    "select max(id) from daily_task where director_id = 'user-A1001'",
    ...['hidden', 'quality', 'standard', 'else'].map(
      kind => `select max(id) from issue where team_id = 'team-1-1' and kind = '${kind}'`,
    ),
    ...['three', 'accident'].map(
      kind => `select max(id) from register_entry where team_id = 'team-1-1' and kind = '${kind}'`,
    ),
    "select max(id) from handover where on_duty_team_id = 'team-1-1'",
    "select max(id) from replacement where unit_id = 'team-1-1'",
    "select device_id || '_' || substr(replace_time, 1, 7) from replacement where unit_id = 'team-1-1'",
    "select max(id) from exam_attempt where user_id = 'user-A1001'",
    "select max(id) from daily_answer where user_id = 'user-A1001'",
    "select max(id) from distribution where issued_by = 'user-C1001' and kind = 'course'",
    "select max(package_id) from distribution where issued_by = 'user-C1001' and kind <> 'course'",
    "select max(id) from innovation where user_id = 'user-A1001'",
    "select max(id) from message where receiver_id = 'user-A1001'",
    "select max(id) from plan where org_id = 'district-1'",
  ].map(sql => Object.values(client.prepare(sql).get() as object)[0] as string)

const rows = (sql: string) => client.prepare(sql).all() as Record<string, string>[]

/**
 * For tests: of every table and kind the first and the last record that names A1001, or else his team. `others` are those
 * of all, whoever they belong to.
 */
export function endsOfTables(): { own: string[]; others: string[] } {
  // People and units are left out of the scan, as `question` takes them separately, as `person`
  // and `unit`.
  const tables = rows("select name from sqlite_master where type = 'table' and name not in ('user', 'org')")
  const found = tables.map(({ name: table }) => {
    const columns = rows(`pragma table_info("${table}")`).map(({ name }) => name!)
    if (!columns.includes('id')) return { own: [], others: [] }
    // SQLite takes the bare `id` from the row that holds the min or max, so this is the id of the
    // first or last row of each kind. A kind with a single row gives its id twice. `kind` is
    // declared further down, which works because `idsOf` is first called after that line.
    const idsOf = (condition: string) =>
      ['min', 'max'].flatMap(end =>
        rows(`select id, ${end}(rowid) from "${table}" where ${condition} group by ${kind}`).flatMap(
          // A bare number stands in many answers that are about something else.
          ({ id }) => (typeof id === 'string' ? id : []),
        ),
      )
    // A table without kinds is grouped by a constant, which makes one group of it. The grouping
    // also matters when nothing matches: there is then no row at all, instead of one with nulls.
    const kind = columns.includes('kind') ? 'kind' : "''"
    // The columns are searched by value: `'user-A1001' in ('',user_id,created_by)` holds if either
    // column names him. Lists such as `member_ids` do not end in `_id` and are not looked at. The
    // leading '' keeps the list filled for a table without such columns.
    const about = ["''", ...columns.filter(name => /_(id|by)$/.test(name))].join()
    const his = idsOf(`'user-A1001' in (${about})`)
    // The team counts only for a table where no row with a text id names the person himself.
    // `others` has no condition, so it can contain his own records too.
    return { own: his.length ? his : idsOf(`'team-1-1' in (${about})`), others: idsOf('true') }
  })
  return { own: found.flatMap(({ own }) => own), others: found.flatMap(({ others }) => others) }
}

/**
 * Tested before `UNITS`, so a name that fits both, such as `teamUserId`, gets a person. What fits
 * neither gets the record.
 */
const PEOPLE = /(user|members|director|liable|submitter|worker|receive)Ids?$|^(createdBy|issuedBy|meId)$/i
const UNITS = /org|team|parent/i
/** Filters by anything else are left out. */
const FILTERS = /category|type|neId|plan(List)?Id|packageId|goods|^ids$|^idList$|assignId|personSchedulingId/i

/**
 * The days are written like 2027-03-16: `question` cuts the month and the year out of `last` by
 * position.
 */
interface About {
  record: string
  person: string
  unit: string
  first: string
  last: string
}

/** What an endpoint takes that is asked about this record, person and unit, and these days. */
export function question(schema: TSchema, about: About, field = ''): unknown {
  // Of several alternatives the first one is asked, so their order in the contract decides what is
  // sent.
  if (schema.anyOf) return question(schema.anyOf[0], about, field)
  if (schema.type === 'object') {
    const { properties, required = [] } = schema as TObject
    // Optional fields are sent only if they are days, or ids or lists of ids that `FILTERS` does
    // not name. Other optional fields are dropped, because a made-up value could filter the record
    // away.
    const wanted = Object.entries(properties).filter(
      ([name, { format, items }]) =>
        required.includes(name) || format === 'day' || ((format ?? items?.format) === 'id' && !FILTERS.test(name)),
    )
    return Object.fromEntries(wanted.map(([name, field]) => [name, question(field, about, name)]))
  }
  // The one element keeps the field name of its list, so an id within `memberIds` is still
  // recognised as a person.
  if (schema.type === 'array') return [question(schema.items, about, field)]
  if (schema.format === 'id') return PEOPLE.test(field) ? about.person : UNITS.test(field) ? about.unit : about.record
  if (schema.format) return /start|begin/i.test(field) ? about.first : about.last
  if (schema.type === 'string') return /month|mouth/i.test(field) ? about.last.slice(0, 7) : about.record
  // For a `last` of 2027-03-16, `year` is 2027. A field that is not named here gets 1, whatever
  // its type.
  return { year: Number(about.last.slice(0, 4)), page: 0, size: 1000 }[field] ?? 1
}
