// @vitest-environment happy-dom
import { beforeAll, expect, test } from 'vitest'
import { open, record, startWholeApp, tap, top } from '../tests/wholeApp'

beforeAll(startWholeApp)

const hasTicks = () => !!top().querySelector('[aria-checked=true], [aria-selected=true], [aria-pressed=true]')

record('/StockGoods/pageQueryAll', { lockNum: 0 })
record('/Org/findById', { isSchedule: 1 })
const ofPlan = { item: record('/PlanList/query'), plan: record('/Plan/findById') }

test.each<[page: string, field: string, taps: string[], done: string, payload?: unknown]>([
  ['/pagesD/deviceManagement/deviceReplace/index', '选择物资', ['选择1'], '选好了'],
  ['/pagesD/qualityImprovement/person/Issued', '学习人员', ['展开1', '1-1'], '确认（1）'],
  ['/pagesB/vpageA/plan/taskItem', '协同班组', ['1'], '确认', ofPlan],
  ['/pagesC/vpagesA/personSchedu/createSchedule', '选择人员', ['1'], '确定（已选1人）'],
])('in %s what was chosen is still chosen when %s opens again', async (page, field, taps, done, payload) => {
  await open(page, { id: '1' }, payload)
  await tap(field)
  expect(hasTicks()).toBe(false)
  await tap(...taps, done, field)
  expect(hasTicks()).toBe(true)
})

test('whoever is chosen for a schedule still is on the way back from its days', async () => {
  await open('/pagesC/vpagesA/personSchedu/createSchedule')
  const today = new Date().toLocaleDateString('sv')
  await tap(today, today, '选择人员', '1', '确定（已选1人）')
  const listed = top().querySelector('ol')!.textContent
  await tap('去排班', '返回')
  expect(top().querySelector('ol')?.textContent).toBe(listed)
})
