/*
 * Tests overtime from the application through the decision to the hours that count, with requests
 * to a test server. The tests share its database and run in order, so they use other people or
 * days where records must not meet. `apply` sends a form and gives the id of the overtime,
 * `decide` settles it, and the queries show what came of it.
 */
import { expect, test } from 'vitest'
import { client } from '../../core/database'
import { testServer } from '../../testing'

const { call, decide, get } = await testServer()

const [plan] = await get('B1001', 'GET /Plan/query')

/**
 * `overtimeHours` and `status` contradict what the server has to find: the times make 2.5 hours,
 * and a new application has status 1.
 */
const form = {
  beginTime: '2030-03-05 08:00',
  endTime: '2030-03-05 10:30',
  overtimeHours: '9.99',
  planId: plan!.id,
  overtimeReason: '检修',
  fliePath: [],
  status: 3,
}
/**
 * The first application on the page is taken for the one just sent, so this relies on the newest
 * standing first.
 */
const apply = async (who: string, changes: object = {}) => {
  await get(who, 'POST /OvertimeDetai/addAudit', { ...form, ...changes })
  const {
    content: [application],
  } = await get(who, 'GET /Apply/pageQuery', { flowClass: '加班申请' })
  return application!.sourceId
}

test.each([
  ['a plan of nobody', { planId: 'plan-none' }, '所属计划不存在'],
  ['no reason', { overtimeReason: ' ' }, '请输入加班事由'],
])('overtime is refused: %s', async (_, changes, msg) => {
  // Nothing is stored on a refusal, so the same hours are still free for A1002 in the next test.
  expect(await call('A1002', 'POST /OvertimeDetai/addAudit', { ...form, ...changes })).toMatchObject({ msg })
})

// The rows build on each other, as what is accepted stays. 59 minutes are too few and 8 hours and
// 1 minute too many; 2 hours and 20 minutes become 2.33. An end before the beginning makes
// negative hours and is refused as too short.
test.each([
  ['2030-03-05 08:00', '2030-03-05 09:00', '1.00'],
  ['2030-03-05 08:00', '2030-03-05 08:59', '加班时长需大于等于 1 小时'],
  ['2030-03-05 22:00', '2030-03-06 06:00', '8.00'],
  ['2030-03-05 22:00', '2030-03-06 06:01', '加班时长不能超过 8 小时'],
  ['2030-03-05 09:00', '2030-03-05 11:20', '2.33'],
  ['2030-03-05 10:00', '2030-03-05 08:00', '加班时长需大于等于 1 小时'],
  // One ends when the other begins.
  ['2030-03-05 07:00', '2030-03-05 08:00', '1.00'],
  ['2030-03-05 11:20', '2030-03-05 12:20', '1.00'],
  // The same hours would count twice.
  ['2030-03-05 10:20', '2030-03-05 11:20', '2030-03-05 09:00～11:20已申请加班，请勿重复提交'],
])('the server counts the hours itself: %s to %s', async (beginTime, endTime, expected) => {
  const { code, msg } = await call('A1002', 'POST /OvertimeDetai/addAudit', { ...form, beginTime, endTime })
  // Any code but 0 is a refusal, and then `expected` is its message; otherwise it is the hours.
  if (code) return expect(msg).toBe(expected)
  const {
    content: [application],
  } = await get('A1002', 'GET /Apply/pageQuery', { flowClass: '加班申请' })
  expect(await get('A1002', 'GET /OvertimeDetai/findById', { id: application!.sourceId })).toMatchObject({
    beginTime,
    endTime,
    overtimeHours: expected,
    status: 1,
  })
})

test('sent again without a plan it belongs to none', async () => {
  const id = await apply('A1003')
  await decide('C1001', id, '不同意')
  const record = await get('A1003', 'GET /OvertimeDetai/findById', { id })
  expect(record.planId).toBe(plan!.id)
  await get('A1003', 'PUT /OvertimeDetai/update', { ...record, planId: undefined })
  // `toEqual` treats an undefined property as a missing one, so this expects a record without a
  // plan.
  expect(await get('A1003', 'GET /OvertimeDetai/findById', { id })).toEqual({ ...record, planId: undefined, status: 1 })

  // It is found by its reason, and says what became of it to whoever has not seen that.
  const { content } = await get('A1003', 'GET /Apply/pageQuery', { blurry: '检修', flowClass: '加班申请' })
  expect(content.map(({ sourceId }) => sourceId)).toContain(id)
  await decide('C1001', id, '不同意')
  const known = { planId: record.planId, overtimeReason: '检修', fliePath: [] }
  // `loaded` is what the sender had seen. It says 值班 where the record says 检修, so the update is
  // refused with the stored reason, and 抢修 is not written.
  const late = { ...record, planId: undefined, overtimeReason: '抢修', loaded: [{ ...known, overtimeReason: '值班' }] }
  expect((await call('A1003', 'PUT /OvertimeDetai/update', late)).msg).toBe('加班事由已改为检修，请核对后再提交')
})

test('only approved overtime counts, on the day on which it began', async () => {
  const hours = async (queryDate: string, who = 'A1004') =>
    (await get(who, 'GET /OvertimeDetai/queryOne', { userId: 'user-A1004', queryDate })).overtimeHours
  // From 22:00 to 00:06 is 2.1 hours, all of which count for March 31.
  const evening = { beginTime: '2030-03-31 22:00', endTime: '2030-04-01 00:06' }
  const ids = [
    await apply('A1004', evening),
    await apply('A1004', { beginTime: '2030-03-31 08:00', endTime: '2030-03-31 09:12' }),
    await apply('A1004', { beginTime: '2030-03-31 14:00', endTime: '2030-03-31 16:00' }),
  ]
  // All three still wait, so there is nothing to count.
  expect(await hours('2030-03-31')).toBeNull()
  await decide('C1001', ids[0]!)
  await decide('C1001', ids[1]!)
  await decide('C1001', ids[2]!, '不同意')
  // 2.1 and the 1.2 hours from 08:00 to 09:12 make 3.3; the two refused hours are left out, and
  // April 1 has none.
  expect([await hours('2030-03-31'), await hours('2030-04-01')]).toEqual([3.3, null])
  // The leader of another team gets `null` and no error.
  expect(await hours('2030-03-31', 'C1002')).toBeNull()

  // The monthly attendance has to agree with the sum of the days.
  expect(
    (await get('A1004', 'GET /AttendanceMonthly/queryOne', { userId: 'user-A1004', queryDate: '2030-03-01' }))
      .overtimeHours,
  ).toBe(3.3)

  const ofMonth = (who: string, date: string) =>
    get(who, 'GET /OvertimeDetai/query', { orgId: 'team-1-1', date, status: 3 })
  // The later overtime comes first, and the one that ends in April is listed under March only.
  expect(await ofMonth('C1001', '2030-03')).toMatchObject([
    { date: '2030-03-31', beginTime: '2030-03-31 22:00:00', endTime: '2030-04-01 00:06:00' },
    { beginTime: '2030-03-31 08:00:00' },
  ])
  expect(await ofMonth('C1001', '2030-04')).toEqual([])
  expect(await ofMonth('C1002', '2030-03')).toEqual([])
  const ofDistrict = { orgId: 'district-1', date: '2030-03' }
  expect(await get('B1001', 'GET /OvertimeDetai/query', ofDistrict)).toHaveLength(2)
  // It belongs to the team in which he was then.
  client.exec("insert into stay (user_id, org_id, last_day) values ('user-A1004', 'team-1-2', '2030-03-31')")
  const ofOther = { orgId: 'team-1-2', date: '2030-03' }
  // The row in `stay` puts A1004 into the other team up to March 31, so both records move there
  // without being changed themselves.
  expect(await ofMonth('C1001', '2030-03')).toEqual([])
  expect(await get('C1002', 'GET /OvertimeDetai/query', ofOther)).toHaveLength(2)
})

test('what was approved is replaced by what was sent later for some of the same hours, once that is approved', async () => {
  const [day, next] = ['2030-06-05', '2030-06-06']
  const hours = async () =>
    (await get('C1001', 'GET /OvertimeDetai/queryOne', { userId: 'user-A1006', queryDate: day })).overtimeHours
  const first = await apply('A1006', { beginTime: `${day} 18:00`, endTime: `${day} 22:00` })
  await decide('C1001', first)
  const shorter = { ...form, beginTime: `${day} 18:00`, endTime: `${day} 20:00` }
  expect(await call('A1006', 'POST /OvertimeDetai/addAudit', shorter)).toMatchObject({
    ...{ code: 0, msg: `审批通过后，将代替${day} 18:00～22:00的加班` },
  })
  // The note only announces the change: until the shorter overtime is approved, the 4 hours stand.
  // After that its 2 hours take their place and are not added to them.
  expect(await hours()).toBe(4)
  const { content } = await get('A1006', 'GET /Apply/pageQuery', { flowClass: '加班申请' })
  await decide('C1001', content[0]!.sourceId)
  expect(await hours()).toBe(2)
  // This one begins when the other ends, so it replaces nothing and 2 and 1 make 3. The overtime
  // of the next day does not count here.
  await decide('C1001', await apply('A1006', { beginTime: `${day} 20:00`, endTime: `${day} 21:00` }))
  await decide('C1001', await apply('A1006', { beginTime: `${next} 18:00`, endTime: `${next} 21:00` }))
  expect(await hours()).toBe(3)

  // The hours were right, but not the plan. What has been replaced already is named no more.
  expect(await call('A1006', 'POST /OvertimeDetai/addAudit', shorter)).toMatchObject({ code: 1 })
  // Each round leaves 3 hours. The first replaces 18:00 to 20:00 by the same hours without a plan;
  // the second covers 18:00 to 21:00 and takes the place of both, 3 for 2 and 1.
  const all = { ...shorter, endTime: `${day} 21:00`, planId: undefined }
  const replaced = `${day} 18:00～20:00、${day} 20:00～21:00`
  for (const [sent, msg] of [
    [{ ...shorter, planId: undefined }, `${day} 18:00～20:00`],
    [all, replaced],
  ] as const) {
    expect((await call('A1006', 'POST /OvertimeDetai/addAudit', sent)).msg).toBe(`审批通过后，将代替${msg}的加班`)
    await decide('C1001', (await get('A1006', 'GET /Apply/pageQuery', { flowClass: '加班申请' })).content[0]!.sourceId)
    expect(await hours()).toBe(3)
  }
})

test.each([
  [1, 'waits', false],
  [2, 'waits for the district', false],
  [3, 'is approved', false],
  [4, 'was refused', true],
  [5, 'was taken back', true],
])('in state %i overtime %s: the same hours can be applied for: %s', async (state, _, isFree) => {
  // Each state has a day of its own, so the rows cannot stand in each other's way.
  const times = { beginTime: `2030-05-0${state} 08:00`, endTime: `2030-05-0${state} 10:00` }
  const id = await apply('A1005', times)
  // The state is written straight into the table, which reaches all five without going through the
  // decisions that lead to them.
  client.prepare('update application set apply_state = ? where source_id = ?').run([state, id])
  // In state 3 the form is the same as the approved one and corrects nothing, so it is refused
  // like those that wait. The code is 1 for a refusal and 0 otherwise.
  expect((await call('A1005', 'POST /OvertimeDetai/addAudit', { ...form, ...times })).code).toBe(Number(!isFree))
})

test('refused overtime keeps its plan when it is sent again from another district', async () => {
  const id = await apply('A1005')
  await decide('C1001', id, '不同意')
  client.exec("update user set org_id = 'team-2-1' where id = 'user-A1005'")
  const record = await get('A1005', 'GET /OvertimeDetai/findById', { id })
  // The plan belongs to the old district, but it is the one that the record already has, so it is
  // not examined again.
  await get('A1005', 'PUT /OvertimeDetai/update', { ...record, overtimeReason: '抢修' })
  expect(await get('A1005', 'GET /OvertimeDetai/findById', { id })).toMatchObject({ planId: plan!.id, status: 1 })
  // A new application has no earlier record to lean on, so the same plan is refused.
  expect((await call('A1005', 'POST /OvertimeDetai/addAudit', form)).msg).toBe('所属计划不存在')
})
