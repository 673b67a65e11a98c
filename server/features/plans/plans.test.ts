import { expect, test } from 'vitest'
import { addDays, today } from '../../core/dates'
import { testServer } from '../../testing'

const { call, get } = await testServer()
const days = { beginTime: today(), endTime: addDays(today(), 5) }
const item = { isStandard: 0, ...days, taskNum: '10', unit: '米', weight: 100, operationLabel: '清理浮煤' }
const plan = (planCode: string, planListList: object[], changes: object = {}) => ({
  planCode,
  planName: '巷道维护',
  directorList: [{ id: 'user-C1001' }],
  ...days,
  planListList,
  ...changes,
})

test.each([
  [
    'weights that a calculator adds up to 100',
    plan(
      'W1',
      [10.34, 31.46, 51.46, 6.74].map(weight => ({ ...item, weight })),
    ),
    0,
  ],
  [
    'more than the whole',
    plan('W2', [
      { ...item, weight: 60 },
      { ...item, weight: 50 },
    ]),
    '权重之和必须为100',
  ],
  [
    'a hundredth less than the whole',
    plan('W2', [
      { ...item, weight: 50 },
      { ...item, weight: '49.99' },
    ]),
    '权重之和必须为100',
  ],
  ['an item without a name', plan('W2', [{ ...item, operationLabel: ' ' }]), '任务1请输入任务内容'],
  ['no quantity', plan('W2', [{ ...item, taskNum: 0 }]), '任务1数量必须为0.01~9999999999.99'],
  [
    'an end before the beginning',
    plan('W2', [item], { endTime: addDays(today(), -1) }),
    '计划开始时间不能大于结束时间',
  ],
  ['a code that another plan has', plan('W1', [item]), '计划编码已存在'],
])('a new plan with %s', async (_, sent, answer) => {
  const { code, msg } = await call('B1001', 'POST /Plan/add', sent)
  expect(answer === 0 ? code : msg).toBe(answer)
  expect(await get('B1001', 'GET /Plan/pageQuery', { blurry: 'W2' })).toMatchObject({ totalElements: 0 })
})

test('a standard item keeps the operation and its standard', async () => {
  const [category] = (await get('B1001', 'GET /OperationCategory/tree'))[0]!.children
  const [operation] = await get('B1001', 'GET /Operation/tree', { categoryId: category!.id })
  await get(
    'B1001',
    'POST /Plan/add',
    plan('S1', [{ ...item, isStandard: 1, operationId: operation!.id, operationLabel: 'x' }]),
  )
  const [made] = (await get('B1001', 'GET /Plan/pageQuery', { blurry: 'S1' })).content
  const [kept] = await get('B1001', 'GET /PlanList/query', { planId: made!.id })
  expect(kept).toMatchObject({ operationCode: operation!.operationCode, operationLabel: operation!.label })
  expect(await get('B1001', 'GET /PlanOperation/findBySourceId', { sourceId: kept!.id })).toMatchObject([
    { operationId: operation!.id },
  ])
})

test('plans are those of the district, for its teams too, and of nobody else', async () => {
  await get('B1001', 'POST /Plan/add', plan('D1', [item]))
  const codes = async (who: string) =>
    (await get(who, 'GET /Plan/query', { orgId: 'district-1', blurry: 'D1' })).map(({ planCode }) => planCode)
  expect(await codes('B1001')).toEqual(['D1'])
  expect(await codes('A1001')).toEqual(['D1'])
  expect(await codes('B1003')).toEqual([])
  expect(await call('C1001', 'POST /Plan/add', plan('D2', [item]))).toMatchObject({ msg: '您没有此操作的权限' })
})

test('a plan that nobody has begun is late after its last day', async () => {
  const stateOf = async (code: string, endTime: string) => {
    await get('B1001', 'POST /Plan/add', plan(code, [item], { beginTime: addDays(today(), -3), endTime }))
    return (await get('B1001', 'GET /Plan/pageQuery', { blurry: code })).content[0]!.planStatus
  }
  expect([await stateOf('L1', today()), await stateOf('L2', addDays(today(), -1))]).toEqual([0, 2])
})

test('what is still going on comes before what is over', async () => {
  const { content } = await get('B1001', 'GET /Plan/pageQuery', { size: 100 })
  const over = content.map(({ planStatus }) => planStatus > 3)
  expect(over).toContain(true)
  expect(over).toEqual([...over].sort((a, b) => Number(a) - Number(b)))
})

test('the statistics of a year count what its list shows', async () => {
  const year = Number(today().slice(0, 4))
  const counts = await get('B1001', 'GET /Plan/findStatusStatistics', { year })
  const list = await get('B1001', 'GET /Plan/pageQuery', {
    beginTimeStartTime: `${year}-01-01 00:00:00`,
    beginTimeEndTime: `${year}-12-31 23:59:59`,
    planStatus: '0,1,3,2,4,5,6',
  })
  expect(Object.values(counts).reduce((sum, num) => sum + num)).toBe(list.totalElements)
  expect((await get('B1001', 'GET /Plan/countYear')).yearNum).toBe(list.totalElements)
})

test('each district numbers its plans itself', async () => {
  const add = async (who: string) => (await call(who, 'POST /Plan/add', plan('N-1', [item]))).msg
  expect([await add('B1001'), await add('B1003'), await add('B1001')]).toEqual(['', '', '计划编码已存在'])
})
