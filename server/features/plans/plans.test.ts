/*
 * Exercises the plan endpoints through a test server, mostly as B1001, who adds plans for a
 * district, and C1001, who works in one of its teams. The tests cover what is refused, who sees
 * which plans, their order and counts, and how the state follows the work. They share one server
 * and its data, so plans added by one test remain for the next, and each test searches for codes
 * of its own.
 */
import { eq } from 'drizzle-orm'
import { expect, test } from 'vitest'
import { PlanStatus } from '../../../contract/core/taskModel'
import { db } from '../../core/database'
import { addDays, today } from '../../core/dates'
import { testServer } from '../../testing'
import { plans } from './tables'

/**
 * Where a test expects success it mostly uses `get`, which hands over the data itself; `call` also
 * gives the code and message, which a refusal needs.
 */
const { call, get } = await testServer()
const days = { beginTime: today(), endTime: addDays(today(), 5) }
const item = { isStandard: 0, ...days, taskNum: '10', unit: '米', weight: 100, operationLabel: '清理浮煤' }
/**
 * `changes` is spread last, so it can replace any field above it, even the days or the people in
 * charge.
 */
const plan = (planCode: string, planListList: object[], changes: object = {}) => ({
  planCode,
  planName: '巷道维护',
  directorList: [{ id: 'user-C1001' }],
  ...days,
  planListList,
  ...changes,
})

// The order of the cases matters: the first one really adds W1, and the last one is refused
// because W1 is then taken. An answer of 0 stands for success and any other for the expected
// message.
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
  // Some W2 plans are refused only after their rows have been inserted, as with the weights, so
  // this proves that a refusal also removes what was already written.
  expect(await get('B1001', 'GET /Plan/pageQuery', { blurry: 'W2' })).toMatchObject({ totalElements: 0 })
})

test('a standard item keeps the operation and its standard', async () => {
  const [category] = (await get('B1001', 'GET /OperationCategory/tree'))[0]!.children
  const [operation] = await get('B1001', 'GET /Operation/tree', { categoryId: category!.id })
  // The label `x` is sent on purpose: the item has to come back with the label of the operation
  // instead.
  await get(
    'B1001',
    'POST /Plan/add',
    plan('S1', [{ ...item, isStandard: 1, operationId: operation!.id, operationLabel: 'x' }]),
  )
  const [made] = (await get('B1001', 'GET /Plan/pageQuery', { blurry: 'S1' })).content
  const [kept] = await get('B1001', 'GET /PlanList/query', { planId: made!.id })
  expect(kept).toMatchObject({ operationCode: operation!.operationCode, operationLabel: operation!.label })
  // The standard is looked up by the id of the item, not of the operation, since each item has its
  // own copy.
  expect(await get('B1001', 'GET /PlanOperation/findBySourceId', { sourceId: kept!.id })).toMatchObject([
    { operationId: operation!.id },
  ])
})

test('plans are those of the district, for its teams too, and of nobody else', async () => {
  await get('B1001', 'POST /Plan/add', plan('D1', [item]))
  // Everybody asks for `district-1`, yet B1003 gets nothing: the district of the user decides, not
  // the one in the request.
  const codes = async (who: string) =>
    (await get(who, 'GET /Plan/query', { orgId: 'district-1', blurry: 'D1' })).map(({ planCode }) => planCode)
  expect(await codes('B1001')).toEqual(['D1'])
  expect(await codes('A1001')).toEqual(['D1'])
  expect(await codes('B1003')).toEqual([])
  // Members of a team may read the plans of their district but not add any.
  expect(await call('C1001', 'POST /Plan/add', plan('D2', [item]))).toMatchObject({ msg: '您没有此操作的权限' })
})

test('a plan that nobody has begun is late after its last day', async () => {
  const stateOf = async (code: string, endTime: string) => {
    await get('B1001', 'POST /Plan/add', plan(code, [item], { beginTime: addDays(today(), -3), endTime }))
    return (await get('B1001', 'GET /Plan/pageQuery', { blurry: code })).content[0]!.planStatus
  }
  // L1 ends today and is still not started (0); L2 ended yesterday and is delayed (2). The last
  // day itself still counts as on time.
  expect([await stateOf('L1', today()), await stateOf('L2', addDays(today(), -1))]).toEqual([0, 2])
})

test('what is still going on comes before what is over', async () => {
  const { content } = await get('B1001', 'GET /Plan/pageQuery', { size: 100 })
  // The states above 3 are the ones that end a plan: 4 finished, 5 finished late, 6 cancelled. A
  // paused plan, 3, is still going on.
  const over = content.map(({ planStatus }) => planStatus > 3)
  // Without a finished plan in the list the comparison below would pass without proving anything.
  expect(over).toContain(true)
  // `false` sorts as 0 and `true` as 1, so a list that is already in order stays unchanged.
  expect(over).toEqual([...over].sort((a, b) => Number(a) - Number(b)))
  for (const isOver of [true, false]) {
    // Within each of the two groups the newest plan comes first, so the times are compared group
    // by group; over the whole list they would jump back where the second group begins.
    const times = content.flatMap(({ createdTime }, place) => (over[place] === isOver ? createdTime : []))
    expect(times).toEqual(times.toSorted().reverse())
  }
})

test('the statistics of a year count what its list shows', async () => {
  const year = Number(today().slice(0, 4))
  const counts = await get('B1001', 'GET /Plan/findStatusStatistics', { year })
  // All seven states are named, in mixed order, so the filter must leave nothing out and the total
  // must equal that of the year.
  const list = await get('B1001', 'GET /Plan/pageQuery', {
    beginTimeStartTime: `${year}-01-01 00:00:00`,
    beginTimeEndTime: `${year}-12-31 23:59:59`,
    planStatus: '0,1,3,2,4,5,6',
  })
  expect(Object.values(counts).reduce((sum, num) => sum + num)).toBe(list.totalElements)
  expect((await get('B1001', 'GET /Plan/countYear')).yearNum).toBe(list.totalElements)
})

test('each state of a plan is counted for itself', async () => {
  const year = Number(today().slice(0, 4))
  const days = { beginTimeStartTime: `${year}-01-01`, beginTimeEndTime: `${year}-12-31 23:59:59` }
  const counts = await get('B1001', 'GET /Plan/findStatusStatistics', { year })
  const states = ['quantityNotStarted', 'inProgressQuantity', 'quantityInDelay', 'suspendedQuantity'] as const
  const ended = ['quantityCompletedOnTime', 'overdueCompletionQuantity', 'cancelledQuantity'] as const
  // The position of a name in the joined lists is used as the value of the state, so the names
  // must stay in the order 0 to 6. The name is compared along with the number only to show which
  // state failed.
  for (const [planStatus, name] of [...states, ...ended].entries())
    expect([name, counts[name]]).toEqual([
      name,
      (await get('B1001', 'GET /Plan/pageQuery', { ...days, planStatus: String(planStatus) })).totalElements,
    ])
})

test('a plan is read as it was written', async () => {
  const words = { operationStandard: '先洒水', safetyStandard: '滑倒', note: '穿防滑靴', description: '带铁锹' }
  const whole = { planNum: 12.5, unit: '米', description: '本月完成', planName: '扩修' }
  // The second item weighs 0, which is allowed as long as the total stays 100. Two people are in
  // charge, to show that their order is kept.
  await get('B1001', 'POST /Plan/add', {
    ...plan(
      'R1',
      [
        { ...item, weight: 100, ...words },
        { ...item, weight: 0 },
      ],
      whole,
    ),
    directorList: [{ id: 'user-C1001' }, { id: 'user-B1002' }],
  })
  const [found] = (await get('B1001', 'GET /Plan/pageQuery', { blurry: 'R1' })).content
  const directorList = [{ id: 'user-C1001' }, { id: 'user-B1002' }]
  const shown = { ...whole, ...days, directorList, directorId: 'user-C1001,user-B1002', createdByName: '王建国' }
  expect(found).toMatchObject({ ...shown, orgName: '综采一队', planSchedule: 0, planStatus: 0 })
  expect(found!.directorName).toMatch(/^朱庆丰-C1001,.+-B1002$/)
  // A member of the team must get exactly what the district sees in its list, with the same added
  // names.
  expect(await get('C1001', 'GET /Plan/findById', { id: found!.id })).toEqual(found)
  expect(await get('C1001', 'GET /PlanList/query', { planId: found!.id })).toMatchObject([
    { ...words, ...days, planLabel: '扩修', taskNum: 10, weight: 100, unit: '米', operationLabel: '清理浮煤' },
    { weight: 0 },
  ])
})

// Every case is refused, so X1 is never taken and can serve them all. The weights 101 and -1 add
// up to 100, so only the check of the single item can catch them.
test.each([
  ['nobody in charge', [item], { directorList: [] }, '请选择负责人'],
  ['somebody unknown in charge', [item], { directorList: [{ id: 'user-B1001' }, { id: 'none' }] }, '请选择负责人'],
  ['no items', [], {}, '请添加任务'],
  ['none of something', [item], { planNum: 0 }, '数量必须为0.01~9999999999.99'],
  [
    'an item that counts less than nothing',
    [
      { ...item, weight: 101 },
      { ...item, weight: -1 },
    ],
    {},
    '任务2权重不能小于0',
  ],
  ['an operation that nobody knows', [{ ...item, isStandard: 1, operationId: 'none' }], {}, '任务1的工序不存在'],
])('a plan with %s is refused', async (_, items, changes, msg) => {
  expect(await call('B1001', 'POST /Plan/add', plan('X1', items, changes))).toMatchObject({ msg })
})

const { Processing, Delay, Pause, Finish, DelayFinish, Cancel } = PlanStatus
// Each case changes the stored plan just before the work is reported, then expects this state once
// everything is done.
test.each([
  ['finished on its last day', { endTime: today() }, Finish.value],
  // What is reported before noon may have been finished on the day before.
  ['finished late', { endTime: addDays(today(), -2), planStatus: Delay.value }, DelayFinish.value],
  ['halted until then', { planStatus: Pause.value }, Pause.value],
  ['cancelled until then', { planStatus: Cancel.value }, Cancel.value],
])('a plan with all work done that was %s', async (name, changes, planStatus) => {
  await get('B1001', 'POST /Plan/add', plan(`F-${planStatus}`, [item]))
  const [made] = await get('B1001', 'GET /Plan/query', { blurry: `F-${planStatus}` })
  const read = () => get('B1001', 'GET /Plan/findById', { id: made!.id })
  const planListId = (await get('B1001', 'GET /PlanList/query', { planId: made!.id }))[0]!.id
  const part = { planListId, orgId: 'team-1-1', ...days }
  // The whole quantity of 10 is given to one team, and this alone moves the plan from not started
  // to processing.
  await get('B1001', 'POST /Task/issueTask', { ...part, taskNum: 10 })
  expect(await read()).toMatchObject({ planStatus: Processing.value })
  const [task] = (await get('C1001', 'GET /Task/masterPageQuery', { planListId })).content
  const work = { teamTaskId: task!.id, type: 1, taskName: name, directorId: 'user-C1001', unit: '米', weight: 100 }
  await get('C1001', 'POST /SubTask/addFromApp', [{ ...work, ...days, taskNum: 10 }])
  // Written straight to the table, and only now: once a plan is paused or cancelled, no task could
  // be issued for it any more.
  db.update(plans).set(changes).where(eq(plans.id, made!.id)).run()
  // The case name was used as the task name, so it finds the daily task of this case and not one
  // of an earlier case.
  const [daily] = await get('C1001', 'GET /DailyTask/queryApp', { directorId: 'user-C1001', status: 1, blurry: name })
  const report = { id: daily!.id, completedNum: 10, completedHours: 1 }
  await get('C1001', 'POST /DailyTask/submitDailyTask', report)
  // The progress is expected only after the report is both submitted and confirmed.
  await get('C1001', 'POST /DailyTask/confirmDailyTask', report)
  expect(await read()).toMatchObject({ planStatus, planSchedule: 100 })
  // A halted plan keeps its state though its progress reaches 100, and a further task is refused
  // for that reason rather than because the work is complete.
  const isHalted = planStatus === Pause.value || planStatus === Cancel.value
  expect(await call('B1001', 'POST /Task/issueTask', { ...part, taskNum: 1 })).toMatchObject({
    msg: isHalted ? '该计划已暂停或取消，不能分派' : '该任务已完成，不能分派',
  })
})

test('each district numbers its plans itself', async () => {
  const add = async (who: string) => (await call(who, 'POST /Plan/add', plan('N-1', [item]))).msg
  // An empty message means that the plan was added. The calls run one after another, so the third
  // meets the code that the first one took, while B1003's plan with the same code doesn't matter.
  expect([await add('B1001'), await add('B1003'), await add('B1001')]).toEqual(['', '', '计划编码已存在'])
})
