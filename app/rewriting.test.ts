// @vitest-environment happy-dom
import { beforeAll, beforeEach, expect, test } from 'vitest'
import { applicationKinds } from '../contract/approvals/kinds'
import type { Endpoint, Known } from '../contract/core/endpoint'
import { endpoints } from '../contract/endpoints'
import { rectifiedKinds, type Rectified } from '../contract/issues/kinds'
import { orderKinds } from '../contract/materials/kinds'
import { reader } from '../server/core/reading'
import { answerWith, open, record, sent, startWholeApp, tap, type Fields } from '../tests/wholeApp'
import { today } from './core/dates'
import { soon, top } from './testing'

/**
 * Serves both as the payload that the edit page opens with and as the base of the record expected
 * from it.
 */
const task = record('/Task/findById')
const subTask = record('/SubTask/findById', { type: 1 })
const work = record('/DailyTask/findById', { status: 3 })
// Somebody has corrected it before.
Object.assign((work.dailyTaskGoodsList as Fields[])[0]!, { num: 2, verifyNum: 1 })
// The record expected from the daily task below is built from this same object, so what is set
// here is also what the form must send.
Object.assign(work.subTaskVo as Fields, { completedNum: 0 })
const check = record('/DeviceCheckRecord/findDetailById')
Object.assign((check.details as Fields[])[0]!, { isNormal: 1, checkResult: '1' })
// What a form proposes by itself is the first one.
for (const choices of ['/bAttendanceType/query', '/Plan/teamQueryPlan', '/User/findByOrgIdList', '/Org/findByUserId'])
  answerWith(choices, [{ ...record(choices), id: 'another' }, record(choices)])
// What a record holds itself is free for it.
answerWith('/StockGoods/query', [record('/StockGoods/query', { lockNum: 0 })])

beforeAll(startWholeApp)
// Emptied in place, because an imported binding cannot be assigned anew and the helpers go on
// filling this same array.
beforeEach(() => void (sent.length = 0))

/**
 * `page`, `query` and `payload` open the form, and `taps` are the labels pressed in order. `sends`
 * names the one request that must follow, and is also the key under which `endpoints` describes
 * it.
 */
interface Case {
  page: string
  query?: Record<string, string>
  payload?: unknown
  taps: string[]
  sends: string
  /** With all that the server takes of it. */
  record: unknown
  /** But for what tells when it was done. */
  now?: Fields
}
const application = { sourceId: '1', applyState: '4' }

/**
 * Both tests below run over this table. The last tap of a case must be the one that sends, since
 * the second test types just before it. Where the request holds a value worked out from others,
 * the case states it: overtime from 08:00 to 10:30 is sent as '2.50' hours.
 */
const forms: Case[] = [
  {
    page: '/pagesA/vpageB/myCreation/leave/detail',
    query: application,
    // The wheel opens where it stands.
    taps: ['重新编辑', '请假类型', '确定', '确定'],
    sends: 'PUT /LeaveDetail/update',
    record: { ...record('/LeaveDetail/findById'), status: 1, leaveDays: 1 },
  },
  {
    page: '/pagesC/vpagesB/myCreation/overtime/detail',
    query: application,
    taps: ['重新编辑', '确定'],
    sends: 'PUT /OvertimeDetai/update',
    record: {
      ...record('/OvertimeDetai/findById', { beginTime: '2024-05-06 08:00', endTime: '2024-05-06 10:30' }),
      status: 1,
      overtimeHours: '2.50',
    },
  },
  ...Object.values(orderKinds).map(({ family, flowClass, name, lines }, place): Case => {
    // Found by position, so this list must follow the order of `orderKinds`: the first kind has
    // `receiverId`, the second `returnedId`, the third `receiveTeamId`. A further kind needs its
    // name added here.
    const partner = ['receiverId', 'returnedId', 'receiveTeamId'][place]!
    const goods = { goodsCode: '1', price: 1, num: 1, stockGoodsId: '1' }
    return {
      page: `/pagesC/vpagesB/myCreation/${applicationKinds[flowClass].folder}/detail`,
      query: application,
      taps: ['重新编辑', '提交'],
      sends: `PUT /${family}/update`,
      record: { id: '1', [name]: '1', [partner]: '1', description: '1', [lines]: [goods] },
    }
  }),
  ...(Object.keys(rectifiedKinds) as Rectified[]).map((kind): Case => ({
    page: `/pagesA/vpageB/myCreation/${kind}/detail`,
    query: application,
    taps: ['重新编辑', '确定'],
    sends: `POST /${rectifiedKinds[kind].family}/submitReview`,
    record: { ...record(`/${rectifiedKinds[kind].family}/findById`, { status: 5 }), problemId: '1' },
  })),
  {
    page: '/pagesC/vpagesA/task/edit',
    payload: task,
    taps: ['确认'],
    sends: 'PUT /Task/update',
    record: { ...task, operationList: [{ operationId: '1' }] },
  },
  {
    page: '/pagesC/vpagesA/task/wait/edit',
    payload: subTask,
    taps: ['确定'],
    sends: 'POST /SubTask/add',
    record: [subTask],
  },
  {
    page: '/pagesC/vpagesB/task/dailyTask/materialInformation',
    query: { taskId: '1' },
    taps: ['确认'],
    sends: 'POST /DailyTask/confirmDailyTask',
    record: { ...work, goodsList: work.dailyTaskGoodsList },
  },
  {
    page: '/pagesD/deviceManagement/checkTask',
    query: { id: '1' },
    taps: ['提交'],
    sends: 'POST /DeviceCheckRecord/update',
    record: check,
    now: { checkTime: expect.stringContaining(today()) },
  },
  {
    page: '/pagesC/vpagesD/info/userInfo',
    taps: ['个性签名', '完成'],
    sends: 'PUT /User/modifySignature',
    record: { id: '1', signature: '1' },
  },
]

test.each(forms)('what is sent again and has not been touched is the record as it was: $sends', async form => {
  await open(form.page, form.query, form.payload)
  await tap(...form.taps)
  // The list must hold exactly this one name, so a second request, or one to another address,
  // fails the test.
  await soon(() => expect(sent.map(({ name }) => name)).toEqual([form.sends]))
  // The same reader goes over what was sent and over the expected record, so both are compared in
  // the form in which the endpoint reads them.
  const read = reader((endpoints as Record<string, Endpoint>)[form.sends]!.in, false)
  // Some requests carry one record and others a list. Wrapping and flattening makes rows of both.
  const rows = [read(sent[0]!.body)].flat() as (Fields & Known<Fields>)[]
  // `loaded` is taken out because the expected record has none. `now` overrides the fields that
  // cannot be known beforehand, such as a check time that must contain today's date.
  expect(rows.map(({ loaded: _, ...row }) => row)).toEqual(
    [read(form.record)].flat().map(row => ({ ...(row as Fields), ...form.now })),
  )
  // What is told of the record as it was loaded is how an untouched form sends it.
  for (const { loaded = [{}], ...row } of rows) expect(row).toMatchObject(loaded[0]!)
})

/** As much as its fields let somebody type. */
function typeAll(): void {
  for (const field of top().querySelectorAll<HTMLTextAreaElement>('textarea, input[type=text]')) {
    // Nobody can type into read-only or disabled fields, and a decimal field is meant for numbers,
    // not for words.
    if (field.readOnly || field.disabled || field.inputMode === 'decimal') continue
    // `maxLength` is -1 where no limit is set, and 5000 characters are taken then. A limit of 200
    // gives exactly 200.
    field.value = '长'.repeat(field.maxLength > 0 ? field.maxLength : 5000)
    // Setting `value` from a script fires no event, so without this one the form would not notice
    // the text.
    field.dispatchEvent(new Event('input'))
  }
}

/** A part of a task that follows a standard has no words of its own. */
const written = forms.filter(({ sends }) => sends !== 'POST /SubTask/add')

test.each(written)('the server takes all that fits into a form: $sends', async form => {
  await open(form.page, form.query, form.payload)
  // All taps but the last lead into the form. With '重新编辑' and '提交', the first opens it, then the
  // fields are filled, and the second sends.
  await tap(...form.taps.slice(0, -1))
  typeAll()
  await tap(form.taps.at(-1)!)
  await soon(() => expect(sent.map(({ name }) => name)).toEqual([form.sends]))
  // Proves that the typed text has reached the request. Otherwise a form that drops it would pass.
  expect(JSON.stringify(sent[0]!.body)).toContain('长长长')
  // The result is not looked at: the test passes if reading the body throws nothing.
  reader((endpoints as Record<string, Endpoint>)[form.sends]!.in, false)(sent[0]!.body)
})
