// @vitest-environment happy-dom
import { beforeAll, expect, test } from 'vitest'
import { LEFT } from '../contract/core/endpoint'
import { answerWith, open, record, reply, sent, startWholeApp, tap } from '../tests/wholeApp'
import { today } from './core/dates'
import { soon, top } from './testing'

beforeAll(startWholeApp)

record('/StockGoods/pageQueryAll', { lockNum: 0 })
record('/Org/findById', { isSchedule: 1 })
/**
 * The recorded plan answers serve as the page payload, and only the row for the task item page
 * passes them. The other rows leave payload undefined.
 */
const ofPlan = { item: record('/PlanList/query'), plan: record('/Plan/findById') }

test.each<[page: string, field: string, taps: string[], done: string, payload?: unknown]>([
  ['/pagesD/deviceManagement/deviceReplace/index', '选择物资', ['选择1'], '选好了'],
  ['/pagesD/qualityImprovement/person/Issued', '学习人员', ['展开1', '1-1'], '确认（1）'],
  ['/pagesB/vpageA/plan/taskItem', '协同班组', ['1'], '确认', ofPlan],
  ['/pagesC/vpagesA/personSchedu/createSchedule', '选择人员', ['1'], '确定（已选1人）'],
])('in %s what was chosen is still chosen when %s opens again', async (page, field, taps, done, payload) => {
  await open(page, { id: '1' }, payload)
  // The last tap on the field is the point of the test: the chooser is opened, used and confirmed,
  // then opened once more. A chooser that forgot its choice would show no ticked entry in the next
  // step.
  await tap(field, ...taps, done, field)
  await soon(() => expect(top().querySelector('[aria-checked=true]')).toBeTruthy())
})

test('whoever has left meanwhile is no longer counted among those who get a course', async () => {
  await open('/pagesD/qualityImprovement/person/Issued', { id: '1' })
  await tap('学习人员', '展开1', '1-1', '确认（1）', '学习截止时间', '确定')
  // A function rather than a stored element, so that each expectation looks the row up in the page
  // as it is then.
  const field = () => [...top().querySelectorAll('[role=button]')].find(row => row.textContent!.includes('学习人员'))
  // The prompt has to be gone first. Otherwise its presence after the refusal would prove nothing.
  expect(field()!.textContent).not.toContain('请选择成员')
  // The tests share `reply`, so it is changed in place and gets its ordinary fields back at the
  // end. Here it refuses and names person 1, the only one chosen, which must empty the field.
  Object.assign(reply, { code: LEFT, msg: '1不在本单位', data: ['1'] })
  await tap('下发')
  await soon(() => expect(field()!.textContent).toContain('请选择成员'))
  Object.assign(reply, { code: 0, msg: '', data: null })
})

test('whoever is chosen for a schedule still is on the way back from its days', async () => {
  await open('/pagesC/vpagesA/personSchedu/createSchedule')
  await tap(today(), today(), '选择人员', '1', '确定（已选1人）')
  // The text is taken before the page is left, as the expected value for the way back.
  const listed = top().querySelector('ol')!.textContent
  await tap('去排班', '返回')
  expect(top().querySelector('ol')?.textContent).toBe(listed)
})

test('of several options of a question those are sent that are ticked in the end', async () => {
  answerWith('/ExamDetail/random', [])
  const options = ['A', 'B', 'C'].map(key => ({ key, value: key }))
  record('/Exam/random', { type: 1, sourceType: 0, questionOption: JSON.stringify(options) })
  await open('/pagesD/qualityImprovement/person/dailyQuestion/index')
  // A is tapped twice, which ticks and unticks it, so B and C are left. That is
  // `options.slice(1)`, both on the screen and in the JSON string that is sent.
  await tap('A选项', 'B选项', 'C选项', 'A选项')
  const ticked = [...top().querySelectorAll('[aria-pressed=true]')].map(({ textContent }) => textContent)
  expect(ticked).toEqual([expect.stringContaining('B'), expect.stringContaining('C')])
  await tap('提交')
  const { examOption } = sent.at(-1)!.body as { examOption: string }
  expect(JSON.parse(examOption)).toEqual(options.slice(1))
})

test('a kind of to-dos that is chosen shows as many as it counts', async () => {
  await open('/pagesC/vpage/backlog/index')
  await tap('业务待办')
  // More than two at first shows that the later two come from the choice of a kind and not from a
  // short list.
  const count = () => top().querySelectorAll('article').length
  expect(count()).toBeGreaterThan(2)
  await tap('全部', '任务2')
  expect(count()).toBe(2)
})
