/*
 * Drives the daily task endpoints through a test server and checks each outcome by reading it back
 * over the same API. Before each test C1001 plans a task and gives A1001 five units of it, and the
 * id of the daily task that comes of this goes into `id`, which `report` and the tests read.
 * Server and stock are shared by the whole run, so what one test holds or uses is still there in
 * the next. Expectations about stock are therefore relative to what `stock` answered at the start
 * of the test.
 */
import { beforeEach, expect, test } from 'vitest'
import { client } from '../../core/database'
import { addDays, today } from '../../core/dates'
import { testServer } from '../../testing'

const { call, get } = await testServer()
/**
 * Both rows start with nothing held and more than 4 in stock, enough for the 1.5 and 2 that the
 * tests report of them.
 */
const [goods, other] = (await get('C1001', 'GET /StockGoods/query', { num: 4 })).filter(
  ({ num, lockNum }) => num > 4 && !lockNum,
)
/**
 * Gives [num, lockNum] for both goods, `goods` first in whatever order the server answers. The
 * comparator looks at one side only, which is enough for two rows.
 */
const stock = async () =>
  (await get('C1001', 'GET /StockGoods/query', { idList: [goods!.id, other!.id] }))
    .sort(({ id }) => (id === goods!.id ? -1 : 1))
    .map(({ num, lockNum }) => [num, lockNum])
/**
 * Set anew before each test, so `report` may only be called inside one.
 */
let id: string

/**
 * Quantities are strings here, as a form sends them, and have to arrive as numbers. `values`
 * replaces whole fields: a `goodsList` passed in takes the place of the default row and is not
 * added to it.
 */
const report = (values: object = {}) => ({
  id,
  completedNum: '3',
  completedHours: '8',
  precautions: '',
  goodsList: [{ goodsId: goods!.id, num: '1.5' }],
  ...values,
})

// Plans the work, looks up its id by name, and issues it to A1001, since the creating calls are
// not relied on for an id.
beforeEach(async () => {
  const days = { beginTime: today(), endTime: addDays(today(), 1) }
  await get('C1001', 'POST /Task/selfBuidPlan', { taskName: '更换托辊', ...days, taskNum: 5, unit: '个' })
  const [task] = (await get('C1001', 'GET /Task/pageQuery', { blurry: '更换托辊' })).content
  await get('C1001', 'POST /SubTask/addFromApp', [
    {
      teamTaskId: task!.id,
      type: 1,
      taskName: '更换托辊',
      ...days,
      directorId: 'user-A1001',
      memberList: [],
      taskNum: 5,
      unit: '个',
      weight: 100,
      note: '停机闭锁',
    },
  ])
  // Status 1 leaves out what earlier tests have submitted. What they left open has the same name
  // and matches as well.
  id = (await get('A1001', 'GET /DailyTask/queryApp', { directorId: 'user-A1001', status: 1, blurry: '更换托辊' }))[0]!
    .id
})

test('a report that is sent twice at once counts once, and its goods are held once', async () => {
  const [[num, held]] = (await stock()) as [[number, number]]
  // Both requests are under way before either is awaited, so they compete for the same daily task.
  const answers = await Promise.all([
    call('A1001', 'POST /DailyTask/submitDailyTask', report()),
    call('A1001', 'POST /DailyTask/submitDailyTask', report()),
  ])
  // Either request may win, so the messages are sorted: the empty one of the accepted report comes
  // first.
  expect(answers.map(({ msg }) => msg).sort()).toEqual(['', '该任务已提交或已关闭'])
  // Reporting only holds goods: `lockNum` rises by 1.5, not by 3, and `num` stays until the leader
  // confirms.
  expect((await stock())[0]).toEqual([num, held + 1.5])
})

test('whoever reports to a team without a leader learns who can help', async () => {
  // Written straight to the database, so that team-1-1 has no enabled user of role 2 while the
  // report is sent.
  const setLeader = (isDisabled: number) =>
    client.exec(`UPDATE user SET is_disabled = ${isDisabled} WHERE role = 2 AND org_id = 'team-1-1'`)
  setLeader(1)
  const answer = await call('A1001', 'POST /DailyTask/submitDailyTask', report())
  // Undone before anything is expected, because a failed expectation would otherwise leave the
  // team without its leader for the tests that follow.
  setLeader(0)
  // Code 0 with a message: the report is accepted and the text is only a note. Status 3 below
  // shows that it was stored.
  expect(answer).toMatchObject({ code: 0, msg: expect.stringContaining('请联系管理员指定班组长') })
  expect(await get('A1001', 'GET /DailyTask/findById', { id })).toMatchObject({ status: 3 })
})

// 5.01 is just above the 5 that were given out. The empty quantity has a row of its own because
// JavaScript turns '' into 0, which would pass as a day without work.
test.each([
  ['more than was asked for', { completedNum: '5.01' }, '完成数量不能大于下发的任务数量（5个）'],
  ['less than nothing', { completedNum: '-3' }, '完成数量不能小于0'],
  ['words for numbers', { completedHours: 'abc' }, '参数不正确：completedHours'],
  ['an empty quantity', { completedNum: '' }, '参数不正确：completedNum'],
])('a report of %s is refused', async (_, values, msg) => {
  expect(await call('A1001', 'POST /DailyTask/submitDailyTask', report(values))).toMatchObject({ msg })
  // The default report carries 1.5 of some goods, so an empty list shows that a refusal stores no
  // part of the report.
  expect(await get('A1001', 'GET /DailyTask/findById', { id })).toMatchObject({ status: 1, dailyTaskGoodsList: [] })
})

test('goods of two rows have to be in stock together', async () => {
  const [[num, held]] = (await stock()) as [[number, number]]
  // Each row fits alone but not both: with 10 in stock and none held, each asks for 6, together
  // 12.
  const half = { goodsId: goods!.id, num: (num - held) / 2 + 1 }
  expect((await call('A1001', 'POST /DailyTask/submitDailyTask', report({ goodsList: [half, half] }))).msg).toContain(
    '库存不足',
  )
  expect(await get('A1001', 'GET /DailyTask/findById', { id })).toMatchObject({ status: 1, dailyTaskGoodsList: [] })
})

test('what the leader corrects is taken from the stock, and the report stays beside it', async () => {
  const [[num, held], [otherNum, otherHeld]] = (await stock()) as [[number, number], [number, number]]
  await get(
    'A1001',
    'POST /DailyTask/submitDailyTask',
    report({
      precautions: '顶板淋水',
      goodsList: [
        { goodsId: goods!.id, num: '1.5' },
        { goodsId: other!.id, num: '2' },
      ],
    }),
  )
  // Goods come back in the order in which they were reported, so the first row is the one of 1.5.
  const [kept] = (await get('C1001', 'GET /DailyTask/findById', { id })).dailyTaskGoodsList
  const { goodsCode, name, specsModel, unit, price, categoryId, categoryName } = goods!
  const described = { goodsCode, name, specsModel, unit, price, categoryId, categoryName }
  // A third kind of goods, with some of it free, for the leader to add to the report.
  const [added] = (await get('C1001', 'GET /StockGoods/query', { num: 4 })).filter(
    ({ id, num, lockNum }) => num > lockNum && id !== goods!.id && id !== other!.id,
  )
  // The leader lowers the first row to 1.2, leaves out the second, and adds one that was not
  // reported.
  await get(
    'C1001',
    'POST /DailyTask/confirmDailyTask',
    report({
      completedNum: '2',
      precautions: '顶板淋水，已处理',
      goodsList: [
        { ...kept!, verifyNum: '1.2' },
        { goodsId: added!.id, num: '1', verifyNum: '1' },
      ],
    }),
  )
  // Confirming takes the verified 1.2 from `num` and releases everything that the report held, so
  // both `lockNum` are back where they began. The 2 that were left out cost nothing. Rounding
  // removes the tail that floating-point subtraction can leave.
  expect(await stock()).toEqual([
    [Math.round((num - 1.2) * 100) / 100, held],
    [otherNum, otherHeld],
  ])
  // Reported and verified values stand side by side: 3 against 2 for the work, 1.5 against 1.2 for
  // the goods. The added row has `num` 0, the one left out has `verifyNum` 0 and comes last.
  expect(await get('C1001', 'GET /DailyTask/findById', { id })).toMatchObject({
    status: 4,
    completedNum: 3,
    verifyCompletedNum: 2,
    precautions: '顶板淋水',
    verifyPrecautions: '顶板淋水，已处理',
    verifyName: '朱庆丰',
    completedHours: 8,
    verifyCompletedHours: 8,
    verifyTime: expect.any(String),
    note: '停机闭锁',
    dailyTaskGoodsList: [
      { id: kept!.id, num: 1.5, verifyNum: 1.2, ...described },
      { goodsId: added!.id, num: 0, verifyNum: 1 },
      { goodsId: other!.id, num: 2, verifyNum: 0 },
    ],
  })
  // The task has status 4 by now, so a second confirmation cannot take the goods again.
  expect(await call('C1001', 'POST /DailyTask/confirmDailyTask', report())).toMatchObject({
    msg: '该任务不在待确认状态',
  })
})

test('only the director reports, only a leader of the team confirms, and other teams see nothing', async () => {
  expect(await call('A1002', 'POST /DailyTask/submitDailyTask', report())).toMatchObject({
    msg: '只有任务负责人可以提交',
  })
  // Another team's leader is told that the task does not exist, not that he may not see it.
  expect(await call('C1002', 'GET /DailyTask/findById', { id })).toMatchObject({ msg: '任务不存在' })
  await get('A1001', 'POST /DailyTask/submitDailyTask', report())
  // Two different refusals: A1001 fails on his role, while C1002 passes that check and fails
  // because the task is not one of his team's.
  expect(await call('A1001', 'POST /DailyTask/confirmDailyTask', report())).toMatchObject({ msg: '您没有此操作的权限' })
  expect(await call('C1002', 'POST /DailyTask/confirmDailyTask', report())).toMatchObject({ msg: '任务不存在' })
})

test('counters tell what the lists show', async () => {
  const range = { beginTime: `${today()} 00:00:00`, endTime: `${today()} 23:59:59` }
  expect(await get('C1001', 'GET /DailyTask/count', range)).toBe(
    (await get('C1001', 'GET /DailyTask/pageQuery', range)).totalElements,
  )
  const groups = await get('B1001', 'GET /DailyTask/countTeamDailyTask', range)
  // `groupCount` is sent no range and still has to agree with the range of today.
  expect(await get('B1001', 'GET /DailyTask/groupCount')).toBe(groups.reduce((sum, { num }) => sum + num, 0))
  for (const group of groups) {
    // One comparison covers both the length of the list and the team of every row in it.
    expect(group.dailyTaskVoList.map(({ orgId }) => orgId)).toEqual(Array(group.num).fill(group.orgId))
    expect(await get('B1001', 'GET /DailyTask/countTeamDailyTask', { ...range, orgId: group.orgId })).toEqual([group])
  }
})

test('of two rows of the same goods the leader keeps the one that he names, and what he says nothing of stays', async () => {
  // Two rows of the same goods, 1 and 2, so goodsId alone cannot tell them apart and 3 are held.
  const goodsList = [1, 2].map(num => ({ goodsId: goods!.id, num }))
  const before = (await stock())[0]!
  await get('A1001', 'POST /DailyTask/submitDailyTask', report({ goodsList, precautions: '顶板淋水' }))
  const read = () => get('C1001', 'GET /DailyTask/findById', { id })
  const [first, second] = (await read()).dailyTaskGoodsList
  // Zero is not a quantity that can be confirmed. Goods that were not used are left out instead.
  const none = report({ goodsList: [{ ...second!, verifyNum: 0 }] })
  expect(await call('C1001', 'POST /DailyTask/confirmDailyTask', none)).toMatchObject({
    msg: '第1行，只能10位整数且最多2位小数',
  })
  // Sent without any precautions, and with the second row just as it was read.
  const { precautions: _, ...confirmed } = report({ goodsList: [second!] }) as Record<string, unknown>
  await get('C1001', 'POST /DailyTask/confirmDailyTask', confirmed)
  expect(await read()).toMatchObject({
    verifyPrecautions: '顶板淋水',
    dailyTaskGoodsList: [
      { id: second!.id, num: 2, verifyNum: 2 },
      { id: first!.id, num: 1, verifyNum: 0 },
    ],
  })
  // Only the 2 of the named row are used, and the hold of all 3 is gone.
  expect((await stock())[0]).toEqual([before[0]! - 2, before[1]])
})

test('whoever reports work that has been changed since learns what it is now', async () => {
  // `given` is what the reporter believed he had been asked for.
  const given = { taskNum: 5, unit: '个' }
  const { subTaskVo } = await get('C1001', 'GET /DailyTask/findById', { id })
  await get('C1001', 'POST /SubTask/add', [{ ...subTaskVo, taskNum: 4 }])
  expect(await call('A1001', 'POST /DailyTask/submitDailyTask', report({ given }))).toMatchObject({
    msg: '派发数量已改为4个，请核对后再提交',
  })
  // With the present quantity in `given` the same report passes, as 3 of 4 is within what was
  // asked.
  expect(
    await call('A1001', 'POST /DailyTask/submitDailyTask', report({ given: { ...given, taskNum: 4 }, goodsList: [] })),
  ).toMatchObject({ msg: '' })
})

test.each([
  ['none of some goods', { goodsList: [{ goodsId: goods!.id, num: 0 }] }, '第1行，只能10位整数且最多2位小数'],
  ['goods that are not there', { goodsList: [{ goodsId: 'none', num: 1 }] }, '所选物资不在库存中'],
  ['less than no time', { completedHours: -1 }, '实际工时不能小于0'],
])('a report with %s is refused, and a day on which nothing was done is not', async (_, values, msg) => {
  expect(await call('A1001', 'POST /DailyTask/submitDailyTask', report(values))).toMatchObject({ msg })
  // Zero work and zero hours are allowed where zero of some goods is not. That this is accepted
  // also shows that the refusal before left the task open.
  const nothing = report({ completedNum: 0, completedHours: 0, goodsList: [] })
  expect(await call('A1001', 'POST /DailyTask/submitDailyTask', nothing)).toMatchObject({ msg: '' })
})
