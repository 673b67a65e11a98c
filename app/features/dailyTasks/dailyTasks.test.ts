// @vitest-environment happy-dom
import { beforeAll, beforeEach, expect, test } from 'vitest'
import { OVERTAKEN } from '../../../contract/core/endpoint'
import { DailyTaskStatus } from '../../../contract/core/taskModel'
import {
  afresh,
  answerWith,
  buttonsIn,
  open,
  questions,
  record,
  reply,
  sent,
  startWholeApp,
  tap,
  tick,
  told,
  write,
  type Fields,
} from '../../../tests/wholeApp'
import { soon, top } from '../../testing'

// Vitest runs the body of the module first, so the answers and records below are already set up
// when this hook runs, once for the whole file.
beforeAll(startWholeApp)
// Runs again for every row of a table too. The tests compare `sent` as a whole, so what an earlier
// one has posted must not be left in it.
beforeEach(afresh)

const { IN_PROGRESS, WAIT_CONFIRM, CONFIRM } = DailyTaskStatus
/**
 * 12 in stock less 2 locked leaves 10, the limit that the first test runs into with 10.5.
 */
const goods = { id: '31', goodsCode: 'M1', name: '锚杆', unit: '根', price: 3, num: 12, lockNum: 2 }
answerWith('/StockGoods/pageQuery', [{ ...record('/StockGoods/pageQuery'), ...goods }])
answerWith('/StockGoods/query', [{ ...record('/StockGoods/query'), ...goods }])
/**
 * The tests change this record in place through `be`, and expect the pages opened afterwards to
 * show the change. A copy made here would cut that link.
 */
const task = record('/DailyTask/findById')
/**
 * 20 asked for and 15 done leave 5, hence the "最多5米" below. The table of offered buttons changes
 * `directorId` on this same object, so a test that depends on it has to set it itself.
 */
const work = Object.assign(task.subTaskVo as Fields, { taskNum: 20, completedNum: 15, unit: '米', directorId: '1' })
/**
 * `id` is that of the entry in the task, `goodsId` that of the goods in stock; a confirmation
 * sends both. With `verifyNum` null, `usedOf` falls back to `num`, here 4.
 */
const used = { id: '51', goodsId: '31', name: '锚杆', num: 4, verifyNum: null }
const row = { ...(task.dailyTaskGoodsList as Fields[])[0], ...used }
/**
 * Empties the list of goods unless `fields` brings its own, since `fields` is spread last.
 * Anything else that an earlier call has set, such as `completedNum`, stays on the shared record.
 */
const be = (status: { value: number }, fields: Fields = {}) =>
  Object.assign(task, { status: status.value, dailyTaskGoodsList: [], ...fields })
/**
 * Where the page has no footer, a new empty paragraph is searched instead, so the result is an
 * empty list and not an error.
 */
const buttons = () => buttonsIn(top().querySelector('.page-footer') ?? document.createElement('p'))

// The same report is made in two trees, and each has to end at the backlog of its own tree.
test.each([
  ['/pagesA/vpageB/task/dailyTask/taskProcessing', '/pagesA/vpage/backlog/index'],
  ['/pagesC/vpagesB/task/dailyTask/gohandle', '/pagesC/vpage/backlog/index'],
])('in %s a day of work is reported with the goods that it took', async (page, next) => {
  be(IN_PROGRESS)
  await open(page, { id: '6' })
  expect(top().textContent).toContain('最多5米')
  // 5.01 is just above the 5 that are left, so the tap must send nothing and name the limit.
  await write({ 完成数量: '5.01', '实际工时（h）': '8' })
  await tap('提交')
  expect([sent.length, top().textContent]).toEqual([0, expect.stringContaining('完成数量不能大于剩余数量5米')])
  // 0 is a valid report: the rule on figures refuses only what is not at least 0. Neither
  // complaint may remain from the value before.
  await write({ 完成数量: '0' })
  expect(top().textContent).not.toMatch(/请输入正确的数字|不能大于/)
  await write({ 完成数量: '4.5' })
  await tap('添加物资信息', '选择物资')
  await tick('tr')
  await tap('确定')
  // Half a unit above the 10 available. The message counts rows from 1, as `faultOfRows` adds 1 to
  // the index.
  await write({ 锚杆使用数量: '10.5' })
  await tap('确认')
  expect(told()).toContain('第1行，可用数量为10根')
  await write({ 锚杆使用数量: '9' })
  await tap('确认')
  await write({ 备注: '顶板破碎' })
  const report = { id: '6', completedNum: '4.5', completedHours: '8', precautions: '顶板破碎' }
  // Of a row of goods only its id and the quantity go out, and the quantity is the text as typed.
  const body = { ...report, goodsList: [{ goodsId: '31', num: '9' }] }
  // The leader has given out more of it meanwhile.
  Object.assign(reply, { code: OVERTAKEN, msg: '任务已修改', data: { taskNum: 30, unit: '米' } })
  // The first attempt is answered with `OVERTAKEN`. The answer has to be turned back to success
  // before the next taps, or the second attempt would be refused as well.
  await tap('提交')
  Object.assign(reply, { code: 0, msg: '' })
  await tap('确定', '提交')
  // `given` holds the figures that the reporter had before him: 20 at first, then the 30 that came
  // with the refusal. The rest of the report goes out unchanged, so nothing has to be entered
  // twice.
  expect(sent.map(({ body }) => body)).toEqual([
    { ...body, given: { taskNum: 20, unit: '米' } },
    { ...body, given: { taskNum: 30, unit: '米' } },
  ])
  await soon(() => expect(top().dataset.path).toBe(next))
})

test('a report is confirmed as the leader has corrected it', async () => {
  const page = '/pagesC/vpagesB/task/dailyTask/materialInformation'
  be(WAIT_CONFIRM, { completedNum: 4, completedHours: 8, precautions: '顶板', dailyTaskGoodsList: [row] })
  // Opened before the details because the test expects to be on this page again once the report is
  // confirmed.
  await open('/pagesC/vpage/backlog/index')
  await open('/pagesC/vpagesB/task/dailyTask/detail', { id: '6' })
  await tap('修改内容')
  await soon(() => expect(top().dataset.path).toBe(page))
  // The stock is asked for the goods of the report, with the id of the task as `sourceId`.
  await soon(() => expect(questions['/StockGoods/query']).toEqual({ idList: '31', sourceId: '6' }))
  await write({ 实际完成数量: '3', 锚杆使用数量: '11' })
  // More than there is does not stay in its field.
  await tap('确认')
  // The field is empty again by now, so the complaint is about the first row and nothing has been
  // sent.
  expect([sent.length, told()]).toEqual([0, expect.stringContaining('第1行')])
  await write({ 锚杆使用数量: '2' })
  await tap('确认')
  // The correction goes into `verifyNum` as typed, while `num` keeps the 4 that were reported.
  const goodsList = [{ id: '51', goodsId: '31', num: 4, verifyNum: '2' }]
  const body = { id: '6', completedNum: '3', completedHours: '8', precautions: '顶板', goodsList }
  expect(sent).toEqual([{ name: 'POST /DailyTask/confirmDailyTask', body }])
  await soon(() => expect(top().dataset.path).toBe('/pagesC/vpage/backlog/index'))
  // The same page opened for a task that is already confirmed has to say so and offer no button.
  be(CONFIRM)
  await open(page, { taskId: '6' })
  expect([top().textContent, buttons()]).toEqual([expect.stringContaining('该任务不在待确认状态'), []])
})

test('a report that is corrected can take more of the goods that are reserved for it', async () => {
  // Nothing is corrected yet in this row, so its 4 count as what the task has reserved.
  be(WAIT_CONFIRM, { dailyTaskGoodsList: [row] })
  await open('/pagesC/vpagesB/task/dailyTask/materialInformation', { taskId: '6' })
  await tap('新增物资信息', '选择物资')
  await tick('tr')
  await tap('确定')
  // 12 in stock, 2 of them locked, and the 4 of this task.
  expect(top().textContent).toContain('可用14根')
})

// The buttons depend on three things at once: the tree, the status and whether the user is the
// director. Only tree C can confirm a waiting report, and a task in progress is offered to its
// director, here '1', but not to others.
test.each<[tree: string, status: { value: number }, directorId: string, offered: string[]]>([
  ['C', WAIT_CONFIRM, '1', ['修改内容', '确认']],
  ['A', WAIT_CONFIRM, '1', []],
  ['A', IN_PROGRESS, '1', ['去处理']],
  ['C', IN_PROGRESS, '1', ['去处理']],
  ['C', IN_PROGRESS, '2', []],
  ['C', CONFIRM, '1', []],
])('in tree %s a daily task that is %o, of %s, offers %j', async (tree, status, directorId, offered) => {
  // `num` stays 4 while `verifyNum` is 3, so that the two totals of a confirmed task can be told
  // apart.
  be(status, {
    completedNum: 4,
    completedHours: 8,
    precautions: '顶板',
    dailyTaskGoodsList: [{ ...row, verifyNum: 3 }],
  })
  Object.assign(work, { directorId })
  // Tree C has an "s" in its second part, as in `/pagesC/vpagesB`, and tree A has none:
  // `/pagesA/vpageB`.
  await open(`/pages${tree}/vpage${tree === 'C' ? 's' : ''}B/task/dailyTask/detail`, { id: '6' })
  expect(buttons()).toEqual(offered)
  const text = top().textContent!
  // Compares the status objects themselves, which works because the table holds the very members
  // of `DailyTaskStatus`.
  expect([text.includes('反馈信息'), text.includes('确认信息')]).toEqual([status !== IN_PROGRESS, status === CONFIRM])
  if (status === CONFIRM) expect(text).toMatch(/消耗物料总数量：4.*实际消耗物料总数量：3/)
  if (!offered.includes('确认')) return
  await tap('确认')
  const body = { id: '6', completedNum: 4, completedHours: 8, precautions: '顶板' }
  // Confirmed from the details, the report goes out as it stands: figures remain numbers, and the
  // `verifyNum` of the record is not sent along.
  expect(sent.map(({ body }) => body)).toEqual([{ ...body, goodsList: [{ id: '51', goodsId: '31', num: 4 }] }])
})

test('what a task used shows what was confirmed once it is', async () => {
  for (const status of [WAIT_CONFIRM, CONFIRM]) {
    be(status, { dailyTaskGoodsList: [{ ...row, verifyNum: 3 }] })
    await open('/pagesA/vpageB/task/material/consumption', { taskId: '6' })
    // Waits for the list to appear. Without this the check below could pass for a waiting task
    // just because nothing is shown yet.
    await soon(() => expect(top().textContent).toContain('使用数量'))
    // The record has a `verifyNum` in both rounds, so it is the status that decides whether it is
    // shown.
    expect(top().textContent!.includes('确认数量')).toBe(status === CONFIRM)
  }
})

// Where a query has more than one id, the order of `by` in the settings of the page decides: the
// first row has `id` and `taskId`, and `id` wins. The same name can also mean different things, as
// `id` is an operation of the catalogue in tree B.
test.each([
  ['/pagesA/vpageB', { id: '1', taskId: '2' }, '/PlanOperation/findById', { id: '1' }],
  ['/pagesA/vpageB', { taskId: '2' }, '/DailyTask/findById', { id: '2' }],
  ['/pagesC/vpagesB', { sourceId: '3', taskId: '2' }, '/PlanOperation/findBySourceId', { sourceId: '3' }],
  ['/pagesB/vpageB', { id: '1' }, '/OperationStandard/findByOperationId', { operationId: '1' }],
])('the standard in %s is looked up by %j', async (tree, query, path, filter) => {
  // Two rows may share a path with other tests of this file, so an old question is removed lest it
  // satisfy the check.
  delete questions[path]
  await open(`${tree}/task/standard/detail`, query)
  await soon(() => expect(questions[path]).toEqual(filter))
  await tap('工时定额')
  expect(top().textContent).toContain('需人工1时/人')
})
