/*
 * Tests what happens when two people edit one record from the same loaded state, and when one
 * person corrects a form whose first answer was lost. The top of the module starts a server and
 * prepares records, and `edits` describes for each endpoint how to read its form, change it and
 * send it. Two parameterised tests run over that table, and another one holds it against the
 * contract. The tests share one database and run in order, so what one saves is what the next one
 * loads.
 */
import type { TObject, TSchema } from '@sinclair/typebox'
import { expect, test, vi } from 'vitest'
import type { Kind } from '../contract/approvals/kinds'
import { OVERTAKEN, type Known } from '../contract/core/endpoint'
import { endpoints, type Endpoints } from '../contract/endpoints'
import { orderKinds } from '../contract/materials/kinds'
import { VOID } from '../contract/scheduling/shifts'
import { client } from './core/database'
import { testServer } from './testing'

// Only `Date` is replaced, so real timers go on working. It comes before the server starts, so
// that whatever start-up dates by the clock agrees with the fixed days below.
vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-11-18T12:00:00+08:00') })
const [lastWeek, today, tomorrow, later] = ['2026-11-11', '2026-11-18', '2026-11-19', '2026-12-09']
const { call, get, decide } = await testServer()

type Name = keyof Endpoints
type Fields = Record<string, unknown>
interface Edit {
  who: string
  /** What a form about the record loads. */
  read: () => Promise<Fields>
  /** What one person changes, what another one does, and what he makes of the first one's field. */
  one: Fields
  /**
   * Must touch something other than `one`, since both have to survive side by side. Without it
   * that step is skipped.
   */
  other?: Fields
  /**
   * Must give the field of `one` a different value, or there would be no conflict to detect.
   */
  again: Fields
  /** How it is sent. */
  body?: (form: Fields, loaded: Fields) => object
  /** What has to happen before it can be changed once more. */
  reopen?: () => unknown
}

/**
 * Throws when nothing matches, so missing sample data stops the whole file before a test runs.
 */
const idOf = (sql: string) => (client.prepare(sql).all()[0] as { id: string }).id
const inList = (form: Fields, loaded: Fields) => [{ ...form, loaded: [loaded] }]
/** For a list of records: the form has each of them under its id. */
const rowsOf = (form: Fields, loaded: Fields, about: (id: string) => object) =>
  Object.entries(form).map(([id, fields]) => ({ ...about(id), ...(fields as object), loaded: [loaded[id]] }))

const subTask = (id: string): Pick<Edit, 'who' | 'read' | 'one' | 'other' | 'again' | 'body'> => ({
  who: 'C1001',
  read: async () => ({ ...(await get('C1001', 'GET /SubTask/findById', { id })) }),
  one: { directorId: 'user-A1003' },
  other: { endTime: later },
  again: { directorId: 'user-A1004' },
  body: inList,
})
/**
 * Both `/SubTask` edits and the last test use this record. `addFromApp` therefore brings A1005 and
 * 10 December: A1003 and 9 December are already stored by then and would change nothing.
 */
const waiting = idOf("select id from sub_task where status = 0 and org_id = 'team-1-1' and not is_deleted")
const ownTask = idOf("select id from team_task where status = 0 and type = 1 and org_id = 'team-1-1'")

/**
 * People without a score are left out, so that the edits below replace a score that exists.
 */
const scored = async () =>
  (await get('C1001', 'GET /DailyAssess/query', { assessDate: lastWeek })).filter(({ score }) => score !== null)
const [first, second] = (await scored()).map(({ membersId }) => membersId) as [string, string]
const confirmed = async () =>
  (await get('C1001', 'GET /MonthlyAssess/query', { assessDate: '2026-09' })).filter(({ actualScore }) => actualScore)
const [firstMonth, secondMonth] = (await confirmed()).map(({ id }) => id) as [string, string]
/**
 * The whole entry of a person is replaced when this is spread over the loaded form, which is why
 * the description comes along.
 */
const score = (id: string, score: number, field = 'score') => ({ [id]: { [field]: score, description: '按工时' } })

/**
 * Gives the shift of each person on one day, as `{ userId: { shiftType } }`. The range is a single
 * day, so the first element of each list is enough; empty and void days are dropped.
 */
const peopleOn = async (date: string) => {
  const range = { orgId: 'team-1-1', beginTime: date, endTime: date }
  const { personSchedulingDetailList } = await get('C1001', 'GET /PersonScheduling/view', range)
  const days = Object.entries(personSchedulingDetailList).flatMap(([id, [day]]) =>
    day && day.shiftType !== VOID ? [[id, { shiftType: day.shiftType }] as const] : [],
  )
  return Object.fromEntries(days)
}
const [planned, another] = Object.keys(await peopleOn(tomorrow)) as [string, string]
const todays = await peopleOn(today)
/**
 * Two shifts that differ from today's, so that each is a real change: whoever has 早班 today gets 中班
 * and 夜班.
 */
const [shift, otherShift] = ['早班', '中班', '夜班'].filter(
  name => name !== (todays[planned] as { shiftType: string }).shiftType,
) as [string, string]
const works = (id: string, shiftType: string) => ({ [id]: { shiftType } })

const ofDistrict = { orgId: 'district-1', beginTime: later, endTime: later }
const groups = await get('B1001', 'GET /Schgroup/findSchTeam', { orgId: 'district-1' })
// Plans the far day for the district first, giving each team the first shift on its list, so that
// there is something to update.
await get('B1001', 'POST /GroupclientScheduling/add', {
  ...ofDistrict,
  groupclientSchedulingDetails: groups.map(({ id, detailList }) => ({
    ...{ orgTeamId: id, date: later, shiftType: detailList[0]!.scheduling },
  })),
})
/**
 * Place 0 is the shift planned above, so edits use 1 and 2: `shiftOf(0, 2)` gives the first team
 * the third shift on its list.
 */
const shiftOf = (group: number, shift: number) => works(groups[group]!.id, groups[group]!.detailList[shift]!.scheduling)

/** An application that has been refused, and is each time that it is sent again. */
async function refused(kind: Kind, add: Name, form: object): Promise<Pick<Edit, 'who' | 'reopen'> & { id: string }> {
  await get('A1001', add, form)
  const { content } = await get('A1001', 'GET /Apply/pageQuery', { flowClass: kind })
  const id = content[0]!.sourceId
  // An accepted edit sends the application again, so it has to be refused once more before the
  // next edit can follow.
  const reopen = () => decide('C1001', id, '不同意')
  await reopen()
  return { who: 'A1001', id, reopen }
}
const leave = await refused('请假申请', 'POST /LeaveDetail/addAudit', {
  ...{ leaveTypeId: 'attendance-type-7', beginTime: today, endTime: today, leaveReason: '复查', fliePath: [] },
})
const overtime = await refused('加班申请', 'POST /OvertimeDetai/addAudit', {
  ...{ beginTime: `${later} 18:00`, endTime: `${later} 20:00`, overtimeReason: '检修', fliePath: [] },
})
const stock = idOf("select id from stock_goods where org_id = 'team-1-1'")
const orders = await Promise.all(
  Object.values(orderKinds).map(async ({ family, flowClass, name, lines }): Promise<[string, Edit]> => {
    const people = { receiverId: 'user-A1002', returnedId: 'user-A1002', receiveTeamId: 'team-1-2' }
    const goods = [{ stockGoodsId: stock, goodsCode: 'WZ010101', price: 5, num: 1 }]
    // The `id` is kept for reading, while `who` and `reopen` go into the edit through `order`.
    const { id, ...order } = await refused(flowClass, `POST /${family}/add`, {
      ...{ ...people, [name]: '支护材料', description: '', [lines]: goods },
    })
    // The query answers one row for each line of the order. The first row supplies the fields of
    // the order itself, and all rows together its lines, without their `id`.
    const read = async () => {
      const rows = await get('A1001', `GET /${family}/query`, { id })
      return { ...rows[0]!, [lines]: rows.map(({ id: _, ...line }) => line) }
    }
    const one = { [name]: '锚杆' }
    return [`PUT /${family}/update`, { ...order, read, one, other: { description: '急用' }, again: { [name]: '锚索' } }]
  }),
)

const edits: Record<string, Edit> = {
  'PUT /Task/update': {
    who: 'C1001',
    // The answer names an operation `id`, but the form sends `operationId`. Renaming it here gives
    // the form and its `loaded` copy the same shape.
    async read() {
      const { operationList, ...task } = await get('C1001', 'GET /Task/findById', { id: ownTask })
      return { ...task, operationList: operationList.map(({ id }) => ({ operationId: id })) }
    },
    one: { taskNum: 100, unit: '吨' },
    other: { introduction: '先检查顶板' },
    again: { taskNum: 150 },
  },
  'POST /SubTask/add': subTask(waiting),
  'POST /SubTask/addFromApp': {
    ...subTask(waiting),
    one: { directorId: 'user-A1005' },
    other: { endTime: '2026-12-10' },
    // Goes straight to the table, without a request. That this hook exists also decides the
    // outcome of the lost-answer test: there the correction must not take effect.
    reopen: () => client.prepare('update daily_task set status = 5 where sub_task_id = ?').run([waiting]),
  },
  'POST /AttendanceDetail/add': {
    who: 'C1001',
    async read() {
      const about = { userId: planned, date: today }
      return { ...about, ...(await get('B1001', 'GET /AttendanceDetail/findByUserIdAndDateAndShiftType', about)) }
    },
    one: { attendanceId: 'attendance-type-5' },
    other: { attendanceMentalityList: [{ id: 'mentality-1', name: '班前未饮酒', state: 1, remark: '有酒味' }] },
    again: { attendanceId: 'attendance-type-1' },
    body: inList,
  },
  'POST /DailyAssess/addAndSave': {
    who: 'C1001',
    read: async () =>
      Object.fromEntries(
        (await scored()).map(({ membersId, score, description }) => [membersId, { score, description }]),
      ),
    one: score(first, 91),
    other: score(second, 92),
    again: score(first, 93),
    // Turns the entries back into the list that is sent: `{ m: { score: 91 } }` becomes one row
    // with `membersId: 'm'`, the date, the score and that person's own loaded entry.
    body: (form, loaded) => rowsOf(form, loaded, membersId => ({ membersId, assessDate: lastWeek })),
  },
  'PUT /MonthlyAssess/checkUpdate': {
    who: 'C1001',
    read: async () =>
      Object.fromEntries(
        (await confirmed()).map(({ id, actualScore, description }) => [id, { actualScore, description }]),
      ),
    one: score(firstMonth, 2001, 'actualScore'),
    other: score(secondMonth, 2002, 'actualScore'),
    again: score(firstMonth, 2003, 'actualScore'),
    body: (form, loaded) => rowsOf(form, loaded, id => ({ id, assessDate: '2026-09' })),
  },
  'POST /PersonScheduling/updateApp': {
    who: 'C1001',
    read: () => peopleOn(tomorrow),
    one: works(planned, '夜班'),
    other: works(another, '休'),
    again: works(planned, '中班'),
    body: (form, loaded) => ({
      ...{ orgId: 'team-1-1', beginTime: tomorrow, endTime: tomorrow },
      personSchedulingDetailList: rowsOf(form, loaded, userId => ({ userId, date: tomorrow })),
    }),
  },
  'POST /PersonScheduling/cover': {
    who: 'B1001',
    // The form holds this one person alone, so there is no second entry that somebody else could
    // change, and no `other`.
    read: async () => ({ [planned]: (await peopleOn(today))[planned] }),
    one: works(planned, shift),
    again: works(planned, otherShift),
    body: (form, loaded) => ({
      ...{ orgId: 'team-1-1', beginTime: today, endTime: today },
      personSchedulingDetailList: rowsOf(form, loaded, userId => ({ userId, date: today })),
    }),
  },
  'PUT /GroupclientScheduling/update': {
    who: 'B1001',
    async read() {
      const { groupclientSchedulingDetailList: list } = await get(
        'B1001',
        'GET /GroupclientScheduling/view',
        ofDistrict,
      )
      return Object.fromEntries(Object.entries(list).map(([id, [day]]) => [id, { shiftType: day!.shiftType }]))
    },
    one: shiftOf(0, 1),
    other: shiftOf(1, 1),
    again: shiftOf(0, 2),
    body: (form, loaded) => ({
      ...ofDistrict,
      groupclientSchedulingDetails: rowsOf(form, loaded, orgTeamId => ({ orgTeamId, date: later })),
    }),
  },
  'PUT /LeaveDetail/update': {
    ...leave,
    read: async () => ({ ...(await get('A1001', 'GET /LeaveDetail/findById', { id: leave.id })) }),
    one: { leaveReason: '手术' },
    other: { endTime: tomorrow },
    again: { leaveReason: '住院' },
  },
  'PUT /OvertimeDetai/update': {
    ...overtime,
    read: async () => ({ ...(await get('A1001', 'GET /OvertimeDetai/findById', { id: overtime.id })) }),
    one: { overtimeReason: '抢修' },
    other: { endTime: `${later} 21:00` },
    again: { overtimeReason: '盘点' },
  },
  ...Object.fromEntries(orders),
}

/** What changes something in another way than by a form about a record that is there. */
const others = {
  'makes a record':
    /\/(add|addAudit|addSignature|collectionAdd|issueTask|selfBuidPlan|saveAndHandel|addAttendanceForRest)$/,
  'takes a step, which can be taken once':
    /\/(completeTask|submitDailyTask|confirmDailyTask|updateType|assignTask|submitReview|updateList|handle\w*|subLearning)$/,
  'holds each look against what was shown': /\/DeviceCheckRecord\/update$/,
  'sets one value of the user himself': /\/(modify\w+|accountUpdate)$/,
  'takes a mark away': /\/(collectiondel|deleteByuserIdandexamId)$/,
}
/**
 * Finds the fields whether the endpoint takes one object or a list of them; a schema with neither
 * counts as having none.
 */
const fieldsOf = ({ items, properties }: TSchema): object =>
  properties ?? (items as TObject | undefined)?.properties ?? {}

test('every form that changes a record is tried here', () => {
  const isEdit = (name: Name) => {
    const endpoint = endpoints[name]
    if (/^(GET|DELETE)/.test(name) || endpoint.open || 'fresh' in endpoint) return false
    const fields = fieldsOf(endpoint.in)
    const isOther = Object.values(others).some(names => names.test(name))
    // `loaded` outweighs the patterns in `others`: `POST /SubTask/add` ends like something that
    // makes a record, yet counts as an edit if it accepts `loaded`. An endpoint that fits no
    // pattern counts as one too, so a new one fails this test until it is sorted in.
    return 'loaded' in fields || (name.endsWith('/add') && 'id' in fields) || !isOther
  }
  expect((Object.keys(endpoints) as Name[]).filter(isEdit).sort()).toEqual(Object.keys(edits).sort())
})

test.each(Object.entries(edits))('%s keeps what somebody else has changed since', async (name, edit) => {
  const { who, read, one, other = {}, again, reopen, body = (form, loaded) => ({ ...form, loaded: [loaded] }) } = edit
  const loaded = await read()
  const save = async (change: Fields) => {
    // All saves start from the same `loaded`, as if the forms had been opened together. The second
    // one thus still carries the old value of the field that the first one changed.
    const { code, msg } = await call(who, name as Name, body({ ...loaded, ...change }, loaded))
    if (code === 0) await reopen?.()
    return { code, msg }
  }
  expect(await save(one)).toMatchObject({ code: 0 })
  if (edit.other) expect(await save(other)).toMatchObject({ code: 0 })
  // Both changes are there: the old value in the second form has not undone the first.
  expect(await read()).toMatchObject({ ...one, ...other })

  expect(await save(again)).toMatchObject({ code: OVERTAKEN, msg: expect.stringContaining('已改为') })
  // The refused save has left nothing behind.
  expect(await read()).toMatchObject({ ...one, ...other })
})

type Sent = Fields & Known<Fields>
/** The same form, whose sender knows that what he tried before may be stored. */
function afterTry<Body>(body: Body, tried: Body): Body {
  // Rows are paired by their place, so both bodies need the same rows in the same order.
  if (Array.isArray(body)) return body.map((row, place) => afterTry(row, (tried as typeof body)[place])) as Body
  if (typeof body !== 'object' || !body) return body
  const parts = Object.entries(body).map(([name, part]) => [name, afterTry(part, (tried as Fields)[name])])
  // Wherever the tried form has `loaded`, the form itself is appended as one more known state.
  // With 93 tried and 91 meant, `loaded: [L]` becomes `[L, { score: 93 }]` beside `score: 91`.
  const { loaded: known, ...form } = tried as Sent
  return { ...Object.fromEntries(parts), ...(known && { loaded: [...known, form] }) }
}

test.each(Object.entries(edits))('%s, corrected after its answer got lost', async (name, edit) => {
  const { who, read, one, again, reopen, body = (form, loaded) => ({ ...form, loaded: [loaded] }) } = edit
  const loaded = await read()
  const tried = body({ ...loaded, ...again }, loaded)
  // Both sends carry the same last argument, which ties the correction to the first try; the
  // endpoint's name in it keeps the cases apart.
  const send = (sent: object) => call(who, name as Name, sent, `lost ${name}`)
  expect(await send(tried)).toMatchObject({ code: 0, msg: '' })
  // The server has stored `again` by now, and the corrected form with `one` admits that this may
  // be so.
  const { msg } = await send(afterTry(body({ ...loaded, ...one }, loaded), tried))
  // What has to be opened again has reached others, who would be asked or told a second time.
  const isHeard = !reopen
  expect(msg).toBe(isHeard ? '' : '之前提交的内容已保存，本次修改未生效')
  expect(await read()).toMatchObject(isHeard ? one : again)
})

test('a value of his own is what somebody sent last, and new work is not given out twice', async () => {
  const sign = (signature: string) =>
    call('A1001', 'PUT /User/modifySignature', { id: 'user-A1001', signature }, 'lost signature')
  await sign('安全第一')
  expect(await sign('安全生产')).toMatchObject({ code: 0, msg: '' })
  expect(await get('A1001', 'GET /User/findById', { id: 'user-A1001' })).toMatchObject({ signature: '安全生产' })

  // Without its `id` the task is sent as new work, and not as a change to the one it was copied
  // from.
  const { id: _, ...task } = await get('C1001', 'GET /SubTask/findById', { id: waiting })
  const count = () => client.prepare('select count(*) as rows from sub_task').all()[0] as { rows: number }
  const before = count().rows
  const split = (taskName: string) =>
    call('C1001', 'POST /SubTask/add', [{ ...task, taskName, taskNum: 0.01, weight: 0.01 }], 'lost split')
  expect(await split('铺轨')).toMatchObject({ code: 0, msg: '' })
  expect(await split('清理')).toMatchObject({ code: 0, msg: '之前提交的内容已保存，本次修改未生效' })
  // Two sends with different names for the task have made a single row, the one of the first try.
  expect(count().rows).toBe(before + 1)
})
