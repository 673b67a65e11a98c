/*
 * Runs the task features through the server's own endpoints, from issuing a plan item to
 * confirming a day's work, and checks how quantities, weights and statuses move between daily
 * task, sub-task, task, item and plan. Before each test a new plan is made and part of its first
 * item is issued, and the shared ids point to it. The database is kept between tests, so helpers
 * filter by the current task, and a test that changes people puts back what later ones need.
 * Direct database access serves for states and records that are handled outside the endpoints used
 * here.
 */
import { eq, inArray } from 'drizzle-orm'
import { afterAll, beforeEach, expect, test, vi } from 'vitest'
import { Role } from '../../../contract/core/roles'
import { db } from '../../core/database'
import { addDays, today } from '../../core/dates'
import type { Me } from '../../core/session'
import { everyDay, planShifts, testServer } from '../../testing'
import { users } from '../directory/tables'
import { operations } from '../operations/tables'
import { plans } from '../plans/tables'
import { passOnShares } from './ending'
import { dailyTasks as dailyTaskTable, statusChanges, subTasks } from './tables'

// In the evening work is given out for the next day.
vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-03-16T09:00:00+08:00') })
afterAll(() => void vi.useRealTimers())
/**
 * The tests use call where they look at the whole answer with its code and msg, and get where they
 * need the data of a request that succeeds.
 */
const { call, get } = await testServer()
planShifts('team-1-1', everyDay('早班'), ['A1001', 'A1002', 'A1003'])
/**
 * Six days, counting the first and the last. The tests on periods rely on the day before and the
 * sixth day after today lying outside.
 */
const days = { beginTime: today(), endTime: addDays(today(), 5) }
/**
 * Makes plan codes and some task names unique, because searches by text would also find what
 * earlier tests left.
 */
let number = 0
/**
 * Set anew before each test. Some tests point taskId to another task, and the helpers below follow
 * because they read it when they are called.
 */
let planId: string, itemId: string, taskId: string

const itemOf = async () => (await get('B1001', 'GET /PlanList/query', { planId }))[0]!
/**
 * The quantity may be text or a number, as forms send either.
 */
const allocation = (taskNum: number | string, orgId = 'team-1-1', jointOrgList: object[] = []) => ({
  planListId: itemId,
  orgId,
  jointOrgList,
  taskNum,
  ...days,
})
/**
 * By default a third of the issued 6.3 in quantity but only 20 in weight, so a test can tell from
 * the result which of the two was counted. The given values come last and win.
 */
const row = (values: object = {}) => ({
  teamTaskId: taskId,
  type: 1,
  taskName: '清理浮煤',
  ...days,
  directorId: 'user-A1001',
  memberList: [{ membersId: 'user-A1002' }],
  taskNum: 2.1,
  unit: '米',
  weight: 20,
  ...values,
})
const task = () => get('C1001', 'GET /Task/findById', { id: taskId })
/**
 * The first list holds what has no work done yet, the other what was done in part and can be
 * issued again.
 */
const waiting = async (list: 'waitDailyIssuedSubTask' | 'otherWaitDailyIssuedSubTask' = 'waitDailyIssuedSubTask') =>
  (await get('C1001', `GET /SubTask/${list}`)).filter(({ teamTaskId }) => teamTaskId === taskId)
/**
 * The large page keeps tasks of the current test from falling onto a second page among those of
 * earlier ones.
 */
const dailyTasks = async () =>
  (await get('C1001', 'GET /DailyTask/pageQuery', { beginTime: today(), size: 1000 })).content.filter(
    ({ teamTaskId }) => teamTaskId === taskId,
  )

/** The member reports the open daily task, and the leader confirms it. */
async function work(reported: string, confirmed = reported) {
  // Takes the first daily task with status 1, so a test should have just one open when it calls
  // this.
  const daily = (await dailyTasks()).find(({ status }) => status === 1)!
  // A1001 reports because the default row names that person as director.
  await get('A1001', 'POST /DailyTask/submitDailyTask', {
    id: daily.id,
    completedNum: reported,
    completedHours: '8',
    goodsList: [],
  })
  await get('C1001', 'POST /DailyTask/confirmDailyTask', {
    id: daily.id,
    completedNum: confirmed,
    completedHours: '7.5',
    precautions: '',
    goodsList: [],
  })
  return get('C1001', 'GET /DailyTask/findById', { id: daily.id })
}

/** A plan of two items, and 6.3 of the 10.5 of the first given to the team. */
beforeEach(async () => {
  // Searching for T-1 is unambiguous when it happens, because T-10 does not exist yet.
  const planCode = `T-${++number}`
  const item = { isStandard: 0, ...days, unit: '米' }
  await get('B1001', 'POST /Plan/add', {
    planCode,
    planName: '巷道维护',
    directorList: [{ id: 'user-B1001' }],
    ...days,
    planListList: [
      { ...item, taskNum: 10.5, weight: 60, operationLabel: '清理浮煤' },
      { ...item, taskNum: 3, weight: 40, operationLabel: '补打锚杆' },
    ],
  })
  planId = (await get('B1001', 'GET /Plan/query', { blurry: planCode }))[0]!.id
  itemId = (await itemOf()).id
  // Leaves 4.2 of the item free, which several tests issue to another team.
  await get('B1001', 'POST /Task/issueTask', allocation('6.3'))
  taskId = (await get('B1001', 'GET /Task/masterPageQuery', { planListId: itemId, isMaster: 1 })).content[0]!.id
})

test('two people of a district who give out the rest at once: one gets it', async () => {
  // Each asks for all of the 4.2 that is left of 10.5, so both cannot succeed.
  const answers = await Promise.all(
    ['B1001', 'B1002'].map(who => call(who, 'POST /Task/issueTask', allocation(4.2, 'team-1-2'))),
  )
  // Sorted, because it does not matter who wins: the empty message of the winner comes first, and
  // the other is told that 0 is left.
  expect(answers.map(({ msg }) => msg).sort()).toEqual(['', '分派数量不能大于待分配数量（剩余0米）'])
  expect(await itemOf()).toMatchObject({ allocatedNum: 10.5, operationStatus: 1 })
  expect(await get('B1001', 'GET /Plan/findById', { id: planId })).toMatchObject({ planStatus: 1 })
})

test('teams that join in see the task, others do not, and a foreign team gets none', async () => {
  // The responsible team is also named among those that join in. It must appear once, as the
  // partners below show.
  await get('B1001', 'POST /Task/issueTask', allocation(1, 'team-1-2', [{ orgId: 'team-1-3' }, { orgId: 'team-1-2' }]))
  await get('B1001', 'POST /Task/issueTask', allocation(1, 'team-1-3', [{ orgId: 'team-1-2' }, { orgId: 'team-1-1' }]))
  const seen = async (who: string) =>
    (await get(who, 'GET /Task/pageQuery', { size: 100 })).content.filter(found => found.planId === planId).length
  // The first team sees the task from the setup and the one it joins; the second and third see the
  // two new ones, each being responsible for one and joining the other.
  expect([await seen('C1001'), await seen('C1002'), await seen('C1003')]).toEqual([2, 2, 2])
  // In the order in which they were chosen.
  const joined = (await get('C1002', 'GET /Task/pageQuery')).content.filter(found => found.planId === planId)
  // Puts the responsible team in front of the others. The order inside each text is not sorted, so
  // it proves that the order of choice was kept.
  const partners = joined.map(({ orgId, jointOrgList }) => [orgId, ...jointOrgList.map(({ orgId }) => orgId)].join())
  expect(partners.sort()).toEqual(['team-1-2,team-1-3', 'team-1-3,team-1-2,team-1-1'])
  // Compares two ways of counting the same tasks, so that the number shown for the year agrees
  // with the list.
  expect((await get('C1001', 'GET /Task/countYear')).yearNum).toBe(
    (await get('C1001', 'GET /Task/pageQuery')).totalElements,
  )
  const found = async (blurry: string) =>
    (await get('B1001', 'GET /Task/masterPageQuery', { planId, blurry })).totalElements
  // In turn: the task's name finds all three, two teams are found where they are responsible or
  // join in, the name of whoever issued them finds three, and a team without a part finds none.
  const named = ['清理', '生产一班', '检修班', '王建国', '生产三班'].map(found)
  expect(await Promise.all(named)).toEqual([3, 2, 2, 3, 0])
  expect(await call('C1002', 'GET /Task/findById', { id: taskId })).toMatchObject({ msg: '任务不存在' })
  expect(await call('B1001', 'POST /Task/issueTask', allocation(1, 'team-2-1'))).toMatchObject({
    msg: '请选择本区队的班组',
  })
})

test('sub-tasks share the weight and the quantity of their task to the hundredth', async () => {
  // Three times 33.33 makes 99.99 of the weight, and three times 2.1 uses up the 6.3.
  await get(
    'C1001',
    'POST /SubTask/add',
    [33.33, 33.33, 33.33].map(weight => row({ weight })),
  )
  expect((await task()).weight).toBe(0.01)
  // Either row alone would fit into the 0.01 that is left. They are refused because they are
  // judged together.
  expect(await call('C1001', 'POST /SubTask/add', [row({ weight: 0.01 }), row({ weight: 0.01 })])).toMatchObject({
    msg: '所有任务占比之和大于剩余任务占比，请重新分配（剩余0.01%）',
  })
  // The weight fits exactly here, so the refusal comes from the quantity.
  expect(await call('C1001', 'POST /SubTask/add', [row({ weight: 0.01, taskNum: 0.01 })])).toMatchObject({
    msg: '所有任务数量之和大于未分派数量，请重新分配（未分派0米）',
  })
  const [first, second] = await waiting()
  // The surplus weight of a sub-task includes its own: 33.33 and the free 0.01.
  expect([await waiting().then(rows => rows.length), first!.surplusWeight]).toEqual([3, 33.34])

  // Splits one sub-task in two within a single request. Its 33.33 becomes 30 and 3.34, using the
  // last hundredth, and its 2.1 becomes 1 and 1.1. The empty id marks the copy as new.
  await get('C1001', 'POST /SubTask/add', [
    { ...first!, weight: 30, taskNum: 1 },
    { ...first!, id: '', weight: 3.34, taskNum: 1.1 },
  ])
  expect(await task()).toMatchObject({ weight: 0, surplusNum: 0 })
  await get('C1001', 'POST /SubTask/updateType', { planId: second!.id, planStatus: 5 })
  // Nothing was done on the stopped one, so its whole share returns.
  expect(await task()).toMatchObject({ weight: 33.33, surplusNum: 2.1 })
})

test('what one team takes of a joint task leaves the others what they can be given', async () => {
  await get('B1001', 'POST /Task/issueTask', allocation(4, 'team-1-1', [{ orgId: 'team-1-2' }]))
  // From here the helpers follow the joint task. The other task of the plan is the one made in the
  // setup.
  taskId = (await get('B1001', 'GET /Task/masterPageQuery', { planId })).content.find(({ id }) => id !== taskId)!.id
  const left = (who: string) => get(who, 'GET /Task/findById', { id: taskId }).then(({ weight }) => weight)
  const shares = () => db.select().from(subTasks).where(eq(subTasks.teamTaskId, taskId)).all()
  const weights = () =>
    shares()
      .map(({ weight }) => weight)
      .sort((a, b) => a - b)
  const others = { directorId: 'user-A1011', memberList: [] }
  // One team puts all its weight on a single metre out of four.
  await get('C1002', 'POST /SubTask/addFromApp', [row({ ...others, weight: 100, taskNum: 1 })])
  // For the others that work counts by its quantity, 1 of 4, so 75 can still be given out. The
  // team itself has 0 left, and the stored weight is still 100.
  expect([await left('C1001'), await left('B1001'), await left('C1002'), weights()]).toEqual([75, 75, 0, [100]])
  // From here on weights count, not quantities.
  expect((await call('C1001', 'POST /SubTask/add', [row({ weight: 75.01, unit: '处' })])).msg).toContain('（剩余75%）')
  // By the time of the refusal the weight of 100 had already been lowered to make room. It must be
  // back, or a request that failed would have changed another team's work.
  expect(weights()).toEqual([100])
  await get('C1001', 'POST /SubTask/add', [row({ weight: 75, unit: '处' })])
  // Now the weight of the first team is stored as 25, its real part of the quantity, and together
  // with 75 the task is full.
  expect([await left('C1001'), await left('C1002'), weights()]).toEqual([0, 0, [25, 75]])
})

test('a task of the own team cannot become smaller than what was given out of it', async () => {
  const own = { taskName: '铺轨枕', ...days, unit: '米' }
  await get('C1001', 'POST /Task/selfBuidPlan', { ...own, taskNum: 10 })
  taskId = (await get('C1001', 'GET /Task/pageQuery', { blurry: '铺轨枕' })).content[0]!.id
  await get('C1001', 'POST /SubTask/add', [row({ taskNum: 4 }), row({ taskNum: 3 })])
  const change = (taskNum: number | string) => call('C1001', 'PUT /Task/update', { ...own, id: taskId, taskNum })
  // 4 and 3 are given out, so 6.99 is one hundredth short.
  expect(await change(6.99)).toMatchObject({ msg: '数量不能小于已分派数量7米' })
  // The refused change has left both the quantity and the rest as they were.
  expect(await task()).toMatchObject({ taskNum: 10, surplusNum: 3 })
  expect(await change(7)).toMatchObject({ msg: '' })
  // An empty quantity removes the limit altogether, which is allowed even though work was given
  // out.
  expect(await change('')).toMatchObject({ msg: '' })
})

test('whoever has left gets no work, and what he had waits to be issued again', async () => {
  // This path saves the sub-tasks and issues them for the day at once, which is why nothing waits
  // afterwards.
  await get('C1001', 'POST /SubTask/addFromApp', [
    row({ directorId: 'user-A1009', memberList: [] }),
    row({ taskName: '洒水', taskNum: 1 }),
  ])
  expect(await waiting()).toEqual([])
  // Disabling the account closes the open daily task of that person, so the sub-task returns to
  // the waiting list.
  await get('A1009', 'PUT /User/accountUpdate', { id: 'user-A1009', isDisabled: 1 })
  // Everybody else goes on with his own.
  expect((await dailyTasks()).map(({ taskName, status }) => [taskName, status]).sort()).toEqual([
    ['洒水', 1],
    ['清理浮煤', 5],
  ])
  // The same person is a helper in one row and the director in the other, to show that leaving has
  // different results for the two.
  await get('C1001', 'POST /SubTask/add', [
    row({ taskName: '维护', taskNum: 1, memberList: [{ membersId: 'user-A1002' }, { membersId: 'user-A1008' }] }),
    row({ taskName: '铺轨', taskNum: 1, directorId: 'user-A1008', memberList: [] }),
  ])
  // Others move in the database itself.
  const move = (orgId: string) => db.update(users).set({ orgId }).where(eq(users.id, 'user-A1008')).run()
  // Goes round the endpoints, so nothing reacts to the move. Whatever the following lines see is
  // worked out when it is read.
  move('team-1-2')
  const rows = await waiting()
  // What has to be settled comes first.
  expect(rows.map(({ taskName, hasLeft }) => [taskName, hasLeft])).toEqual([
    ['清理浮煤', true],
    ['铺轨', true],
    ['维护', false],
  ])
  const issue = (names: string[]) =>
    call(
      'C1001',
      'POST /DailyTask/add',
      names.map(name => ({ subTaskId: rows.find(({ taskName }) => taskName === name)!.id })),
    )
  // A helper who has left is dropped when the sub-task is read; a director who has left stays and
  // is marked, because somebody has to take over.
  const helped = await get('C1001', 'GET /SubTask/findById', { id: rows[2]!.id })
  expect(helped.memberList).toMatchObject([{ membersId: 'user-A1002' }])
  const loaded = [{ ...helped }]
  // Sends back what was read, together with a changed note and the values as they were loaded. The
  // save must pass although the stored record still names the helper who left.
  await get('C1001', 'POST /SubTask/add', [{ ...helped, note: '停机闭锁', loaded }])
  // One of the three could be issued. The request is refused as a whole, and the next one can
  // still issue that one.
  expect(await issue(['清理浮煤', '维护', '铺轨'])).toMatchObject({
    msg: '“清理浮煤”、“铺轨”的负责人员已离开本班组，请先修改',
  })
  expect(await issue(['维护'])).toMatchObject({ msg: '' })
  expect((await dailyTasks()).find(({ taskName }) => taskName === '维护')).toMatchObject({
    memberList: [{ membersId: 'user-A1002' }],
  })
  // Puts the person back, since later tests use the same people.
  move('team-1-1')
  // The names of people are matched by a pattern, so the test depends on the reason and the number
  // of the row, not on the name.
  expect(await call('C1001', 'POST /SubTask/add', [row({ memberList: [{ membersId: 'user-A1009' }] })])).toMatchObject({
    msg: expect.stringMatching(/^任务1的.+已注销，请重新选择人员$/),
  })
  expect(await call('C1001', 'POST /SubTask/add', [row({ directorId: 'user-C1002' })])).toMatchObject({
    msg: expect.stringMatching(/^任务1的.+不在本班组，请重新选择人员$/),
  })
})

test('rows taken from earlier tasks join the task of the first row', async () => {
  await get('B1001', 'POST /Task/issueTask', allocation(1))
  const other = (await get('B1001', 'GET /Task/masterPageQuery', { planId })).content.find(({ id }) => id !== taskId)!
  // The second row looks like a copy from an earlier task: it names that task, has an old status
  // and an empty id.
  await get('C1001', 'POST /SubTask/addFromApp', [row(), row({ teamTaskId: other.id, status: 4, id: '' })])
  // Both daily tasks are found under the first task and are open, so neither the other task nor
  // the status 4 was taken over from the row.
  expect((await dailyTasks()).map(({ status }) => status)).toEqual([1, 1])
})

test('a sub-task is issued once at a time, and all or none are', async () => {
  await get('C1001', 'POST /SubTask/add', [row(), row()])
  const [first, second] = await waiting()
  await get('C1001', 'POST /DailyTask/add', [{ subTaskId: first!.id }])
  // The one that can be issued comes first, so it would already be written when the second is
  // refused.
  expect(
    await call('C1001', 'POST /DailyTask/add', [{ subTaskId: second!.id }, { subTaskId: first!.id }]),
  ).toMatchObject({ msg: '“清理浮煤”已下发，请勿重复下发' })
  // The second still waits, which shows that nothing of the refused request has remained.
  expect((await waiting()).map(({ id }) => id)).toEqual([second!.id])
  expect(await task()).toMatchObject({ status: 1 })

  const [daily] = await dailyTasks()
  const issued = await get('C1001', 'GET /DailyTask/queryApp', { assignId: 'user-C1001', status: 1 })
  expect(issued.map(({ id }) => id)).toContain(daily!.id)
  // Closing the daily task does not end its sub-task, which can then be issued again.
  await get('C1001', 'POST /DailyTask/updateType', { planId: daily!.id, planStatus: 5 })
  expect(await waiting()).toHaveLength(2)
  await get('C1001', 'DELETE /SubTask/deleteById', { id: first!.id })
  expect(await call('C1001', 'POST /DailyTask/add', [{ subTaskId: first!.id }])).toMatchObject({ msg: '任务不存在' })
  // One of two sub-tasks is left with its weight of 20, so 80 is free. The closed daily task of
  // the deleted one stays in the list.
  expect([(await waiting()).length, (await task()).weight, (await dailyTasks()).length]).toEqual([1, 80, 1])
})

test('what is confirmed moves sub-task, task, item and plan as a calculator would', async () => {
  await get('C1001', 'POST /SubTask/addFromApp', [row()])
  // The leader confirms less than was reported. Both numbers are kept, but just the confirmed 0.7
  // counts for the sub-task, which stays in progress.
  expect(await work('2.1', '0.7')).toMatchObject({
    status: 4,
    completedNum: 2.1,
    verifyCompletedNum: 0.7,
    completedHours: 8,
    verifyCompletedHours: 7.5,
    subTaskVo: { completedNum: 0.7, status: 1 },
  })
  expect([await waiting(), (await waiting('otherWaitDailyIssuedSubTask')).length]).toEqual([[], 1])

  await get('C1001', 'POST /DailyTask/add', [{ subTaskId: (await waiting('otherWaitDailyIssuedSubTask'))[0]!.id }])
  // Plain addition of 0.7 and 1.4 gives 2.0999999999999996, which is less than 2.1. The sub-task
  // is finished only if sums are made to the hundredth.
  expect(await work('1.4', '1.4')).toMatchObject({ subTaskVo: { completedNum: 2.1, status: 2 } })
  // 2.1 of 6.3 is 33.33 per cent.
  expect(await task()).toMatchObject({ completedNum: 2.1, schedule: 33.33, status: 1 })
  expect(await itemOf()).toMatchObject({ completedNum: 2.1, operationStatus: 1 })
  // 2.1 of 10.5 is 20 per cent of an item that weighs 60, hence 12 for the plan.
  expect(await get('B1001', 'GET /Plan/findById', { id: planId })).toMatchObject({ planSchedule: 12, planStatus: 1 })
})

test('what a finished sub-task left undone can be given out again, and nothing after the last of it', async () => {
  // All of the weight goes to a third of the quantity.
  await get('C1001', 'POST /SubTask/addFromApp', [row({ weight: 100 })])
  await work('2.1')
  // Once finished, the sub-task counts by its quantity: 33.33 of the weight is used, and 66.67 can
  // be given out again.
  expect(await task()).toMatchObject({ completedNum: 2.1, weight: 66.67 })
  const [done] = await dailyTasks()
  // What it could be given more is not what others could.
  expect(await get('C1001', 'GET /SubTask/findById', { id: done!.subTaskId })).toMatchObject({
    surplusWeight: 66.67,
  })
  await get('C1001', 'POST /SubTask/addFromApp', [row({ weight: 60, taskNum: 4.2 })])
  await work('4.2')
  // Nothing is left although the second sub-task weighed just 60, because 2.1 and 4.2 make up the
  // whole 6.3.
  expect(await task()).toMatchObject({ completedNum: 6.3, status: 2, weight: 0, surplusNum: 0 })
  // Both ways of giving out work must refuse, since each saves sub-tasks.
  for (const path of ['POST /SubTask/add', 'POST /SubTask/addFromApp'] as const)
    expect(await call('C1001', path, [row({ weight: 1, taskNum: 0.01 })])).toMatchObject({ msg: '该任务已完成' })
  expect(await itemOf()).toMatchObject({ completedNum: 6.3, operationStatus: 1 })
  // The finished task covers 6.3 of the item's 10.5. The rest must still go to another team, and
  // get would fail here if it did not.
  await get('B1001', 'POST /Task/issueTask', allocation(4.2, 'team-1-2'))
})

test('a task whose sub-tasks have different units advances with their weights, and its plan with it', async () => {
  // This takes the full quantity but not the full weight. The second sub-task has another unit, so
  // the quantity alone can no longer tell how far the task is.
  await get('C1001', 'POST /SubTask/addFromApp', [row({ taskNum: 6.3, weight: 60 })])
  await get('C1001', 'POST /SubTask/add', [row({ taskNum: 1, unit: '处', weight: 40 })])
  await work('6.3')
  // All 6.3 metres are done, yet the task goes on, because work with a weight of 40 is open.
  expect(await task()).toMatchObject({ schedule: 60, completedNum: 6.3, status: 1, weight: 0 })
  expect(await itemOf()).toMatchObject({ completedNum: 6.3, operationStatus: 1 })
  // The task adds 60 per cent of its 6.3, that is 3.78. Of 10.5 this is 36 per cent, and with the
  // item's weight of 60 it makes 21.6.
  expect(await get('B1001', 'GET /Plan/findById', { id: planId })).toMatchObject({ planSchedule: 21.6 })

  const [rest] = await waiting()
  await get('C1001', 'POST /DailyTask/add', [{ subTaskId: rest!.id }])
  await work('1')
  // The single piece in the other unit raises the progress to 100 but is not added to the metres.
  expect(await task()).toMatchObject({ schedule: 100, completedNum: 6.3, status: 2 })
  expect(await itemOf()).toMatchObject({ completedNum: 6.3 })
  // The full 6.3 of 10.5 is 60 per cent, times the weight of 60.
  expect(await get('B1001', 'GET /Plan/findById', { id: planId })).toMatchObject({ planSchedule: 36 })
})

test('what is confirmed stays what it is when other work is given out, and when that ends the task', async () => {
  await get('B1001', 'POST /Task/issueTask', allocation(4.2, 'team-1-2'))
  // Gives out one sub-task at a time, with units that cannot be added up.
  const give = (taskNum: number, unit: string, weight: number) =>
    get('C1001', 'POST /SubTask/addFromApp', [row({ taskNum, unit, weight })])
  await give(3, '米', 30)
  await work('3')
  await give(40, '根', 40)
  // Work in another unit has just been given out, so progress goes by weight and reads 30, where 3
  // of 6.3 would be 47.62. The metres confirmed and given out stay at 3.
  expect(await task()).toMatchObject({ completedNum: 3, schedule: 30, givenNum: 3 })
  expect(await itemOf()).toMatchObject({ completedNum: 3 })
  await work('40')
  await give(1, '处', 30)
  // The weights of the two finished sub-tasks, 30 and 40.
  expect(await task()).toMatchObject({ completedNum: 3, schedule: 70, status: 1 })
  await work('1')
  // The weights are complete and end the task, though 3 of 6.3 metres were done. That number must
  // not be raised to the full quantity.
  expect(await task()).toMatchObject({ completedNum: 3, schedule: 100, status: 2 })
  expect(await itemOf()).toMatchObject({ completedNum: 3, operationStatus: 1 })
  // For the plan the finished task counts with its whole 6.3, which gives 36, while the item still
  // shows the 3 that were done.
  expect(await get('B1001', 'GET /Plan/findById', { id: planId })).toMatchObject({ planSchedule: 36 })
})

// Both ways of ending a sub-task run through the same steps and must have the same effect on the
// numbers.
test.each([
  ['deleted', (id: string) => get('C1001', 'DELETE /SubTask/deleteById', { id })],
  ['stopped', (id: string) => get('C1001', 'POST /SubTask/updateType', { planId: id, planStatus: 5 })],
])('what is %s no longer counts for how far its task is, nor for the plan', async (_, end) => {
  await get('C1001', 'POST /SubTask/addFromApp', [row()])
  // As long as there is work in another unit, the weights count.
  await get('C1001', 'POST /SubTask/add', [row({ taskName: '洒水', unit: '处', weight: 80 })])
  await work('2.1')
  // By weight 20, although 2.1 of 6.3 would be more.
  expect(await task()).toMatchObject({ schedule: 20, completedNum: 2.1 })
  await end((await waiting()).find(({ taskName }) => taskName === '洒水')!.id)
  // With the other unit gone the quantity decides again: 2.1 of 6.3. Ending a sub-task therefore
  // has to recount the task, not just hide the row.
  expect(await task()).toMatchObject({ schedule: 33.33, completedNum: 2.1 })
  expect(await itemOf()).toMatchObject({ completedNum: 2.1 })
})

test('what a team does beyond its part of a plan is not taken from the part of others, and ends its task', async () => {
  // As long as there is work in another unit, any quantity can be given out.
  await get('C1001', 'POST /SubTask/add', [
    row({ taskName: '洒水', unit: '处', weight: 40 }),
    row({ taskName: '冲洗', taskNum: 2 }),
  ])
  // 10 is more than the 6.3 of the task. It passes because the sub-task in another unit makes the
  // weights count.
  await get('C1001', 'POST /SubTask/addFromApp', [row({ taskNum: 10, weight: 40 })])
  await work('10')
  expect(await task()).toMatchObject({ schedule: 40, completedNum: 10, status: 1 })
  const idOf = async (name: string) => (await waiting()).find(({ taskName }) => taskName === name)!.id
  // Read now, because the sub-task is no longer in the waiting list once the task has ended.
  const rest = await idOf('冲洗')
  await get('C1001', 'DELETE /SubTask/deleteById', { id: await idOf('洒水') })
  // Deleting the last work in another unit brings the quantity back as the measure. 10 covers 6.3,
  // so the deletion itself finishes the task and sets its finish time.
  expect(await task()).toMatchObject({ schedule: 100, completedNum: 10, status: 2, finishTime: expect.any(String) })
  // The item is credited with the task's part, 6.3 and not 10; otherwise the team's extra work
  // would use up what others are to do.
  expect(await itemOf()).toMatchObject({ completedNum: 6.3 })
  expect(await waiting()).toEqual([])
  // The remaining sub-task ended together with its task, so it can no longer be issued, even by an
  // id that was read earlier.
  expect(await call('C1001', 'POST /DailyTask/add', [{ subTaskId: rest }])).toMatchObject({
    msg: '“冲洗”已结束，不能下发',
  })
})

test('whatever ends with a task stays on record, with who has ended it and why', async () => {
  // Made without a quantity. Its sub-task and daily task are open when it is ended, so three
  // records are due.
  await get('C1001', 'POST /Task/selfBuidPlan', { taskName: '回收锚杆', ...days, operationList: [] })
  const [made] = (await get('C1001', 'GET /Task/pageQuery', { blurry: '回收锚杆' })).content
  await get('C1001', 'POST /SubTask/addFromApp', [row({ teamTaskId: made!.id })])
  await get('C1001', 'POST /Task/updateType', { planId: made!.id, planStatus: 3, remark: '巷道封闭' })
  const by = { userId: 'user-C1001' }
  // Earlier tests have left records too. The last three belong to this one as long as later ids
  // sort behind earlier ones. They come from the top down: the task, its sub-task, then the daily
  // task.
  expect(db.select().from(statusChanges).orderBy(statusChanges.id).all().slice(-3)).toMatchObject([
    { ...by, sourceId: made!.id, fromStatus: 1, toStatus: 3, remark: '巷道封闭' },
    { ...by, fromStatus: 1, toStatus: 5, remark: '巷道封闭' },
    { ...by, fromStatus: 1, toStatus: 5 },
  ])
})

test('a sub-task that is stopped ends the work that was given out of it, and whoever has that is told', async () => {
  await get('C1001', 'POST /SubTask/addFromApp', [row()])
  const [daily] = await dailyTasks()
  const { subTaskId } = daily!
  await get('C1001', 'POST /SubTask/updateType', { planId: subTaskId, planStatus: 5, remark: '巷道封闭' })
  // The daily task is closed but stays in the list.
  expect(await dailyTasks()).toMatchObject([{ id: daily!.id, status: 5 }])
  expect(await get('C1001', 'GET /SubTask/findById', { id: subTaskId })).toMatchObject({ status: 5 })
  // Read as the director of the daily task, who has to learn that nothing needs to be reported any
  // more.
  const { content } = await get('A1001', 'GET /StationMessage/pageQuery', { type: 1, size: 1000 })
  expect(content.map(({ context }) => context)).toContain('朱庆丰已将任务“清理浮煤”关闭，您无需再处理。')
  // A second stop is refused, so no further change is recorded for it.
  expect(await call('C1001', 'POST /SubTask/updateType', { planId: subTaskId, planStatus: 5 })).toMatchObject({
    msg: '该任务已结束',
  })
})

test('what was stopped stays so, even if all of it turns out to be done', async () => {
  await get('C1001', 'POST /Task/selfBuidPlan', { taskName: '封堵漏风', ...days, taskNum: 4, unit: '米' })
  taskId = (await get('C1001', 'GET /Task/pageQuery', { blurry: '封堵漏风' })).content[0]!.id
  await get('C1001', 'POST /SubTask/addFromApp', [row({ taskNum: 4, weight: 100 })])
  const [daily] = await dailyTasks()
  const report = { id: daily!.id, completedNum: 4, completedHours: 1 }
  // Reported before the task is stopped. This is what keeps the daily task open for confirmation
  // afterwards.
  await get('A1001', 'POST /DailyTask/submitDailyTask', report)
  await get('C1001', 'POST /Task/updateType', { planId: taskId, planStatus: 3 })
  expect(await call('C1001', 'POST /SubTask/add', [row()])).toMatchObject({ msg: '该任务已终止' })
  // Confirming still works on a stopped task, because the work was done before its end.
  await get('C1001', 'POST /DailyTask/confirmDailyTask', report)
  // The progress reaches 100, but the status stays 3 and does not become 2. Nothing is free
  // either, so the numbers cannot suggest that more could be given out.
  expect(await task()).toMatchObject({ status: 3, schedule: 100, weight: 0, surplusNum: 0 })
  expect(await get('C1001', 'GET /SubTask/findById', { id: daily!.subTaskId })).toMatchObject({ status: 5 })
})

test('what was given out too much can be corrected step by step, but not made worse', async () => {
  // As long as there is work in another unit, any quantity can be given out.
  await get('C1001', 'POST /SubTask/add', [row({ taskName: '洒水', unit: '处' }), row({ taskNum: 10 })])
  // The waiting list returns them in the order of the request, which the two names rely on.
  const [water, much] = await waiting()
  await get('C1001', 'DELETE /SubTask/deleteById', { id: water!.id })
  // 6.3 less 10. The rest may fall below zero when the measure changes, so code that reads it
  // cannot assume a positive number.
  expect(await task()).toMatchObject({ surplusNum: -3.7 })
  const change = async (taskNum: number) => (await call('C1001', 'POST /SubTask/add', [{ ...much!, taskNum }])).code
  // Changing to 8 leaves -1.7, better than -3.7, and passes. 9 would leave -2.7, worse than the
  // -1.7 reached by then, and is refused. 6.3 leaves exactly 0.
  expect([await change(8), await change(9), await change(6.3)]).toEqual([0, 1, 0])
})

test('the last of a quantity can always be given out', async () => {
  await get('C1001', 'POST /Task/selfBuidPlan', { taskName: '运料', ...days, taskNum: 300, unit: '米' })
  taskId = (await get('C1001', 'GET /Task/pageQuery', { blurry: '运料' })).content[0]!.id
  // One hundredth is missing from the quantity, while the weight is given out completely.
  await get('C1001', 'POST /SubTask/addFromApp', [row({ weight: 100, taskNum: 299.99 })])
  await work('299.99')
  // 299.99 of 300 is 99.9967 per cent, which would round to 100 and leave no weight for the rest.
  // As long as some quantity is missing, at least 0.01 has to stay free.
  expect(await task()).toMatchObject({ weight: 0.01, status: 1 })
  await get('C1001', 'POST /SubTask/addFromApp', [row({ weight: 0.01, taskNum: 0.01 })])
  await work('0.01')
  expect(await task()).toMatchObject({ completedNum: 300, status: 2 })
})

test('what waits for confirmation is neither cut off nor given out again', async () => {
  await get('C1001', 'POST /SubTask/addFromApp', [row({ taskNum: 6.3, weight: 100 })])
  const [daily] = await dailyTasks()
  const subTask = await get('C1001', 'GET /SubTask/findById', { id: daily!.subTaskId })
  // Reported but not confirmed, so the sub-task's own completed number does not include these 5
  // yet.
  await get('A1001', 'POST /DailyTask/submitDailyTask', { id: daily!.id, completedNum: 5, completedHours: 1 })
  // 4.99 is one hundredth below what was reported. If it were accepted, the report could not be
  // confirmed in full.
  expect(await call('C1001', 'POST /SubTask/add', [{ ...subTask, taskNum: 4.99 }])).toMatchObject({
    msg: '任务1数量不能小于已完成数量5',
  })
  expect(await call('C1001', 'POST /SubTask/add', [{ ...subTask, unit: '吨' }])).toMatchObject({
    msg: '任务1已有完成数量，不能修改计量单位',
  })
  // A sub-task with a report waiting cannot be stopped by itself, whereas a whole task can be,
  // with the report still open.
  expect(await call('C1001', 'POST /SubTask/updateType', { planId: subTask.id, planStatus: 5 })).toMatchObject({
    msg: '该任务有待确认的日常任务，请先确认',
  })
  // The confirmation goes through in full, which the refusals above were there to protect.
  await get('C1001', 'POST /DailyTask/confirmDailyTask', { id: daily!.id, completedNum: 5, completedHours: 1 })
  expect(await task()).toMatchObject({ completedNum: 5, weight: 0 })
})

test('a task that is edited keeps the work that was planned for it, and loses with it what stood for that', async () => {
  // Two operations from the library: one will get a sub-task, the other will not.
  const [used, unused] = db.select().from(operations).limit(2).all()
  const own = { taskName: '换绳', ...days, taskNum: 10, unit: '米' }
  await get('C1001', 'POST /Task/selfBuidPlan', {
    ...own,
    operationList: [used!, unused!].map(({ id }) => ({ operationId: id })),
  })
  taskId = (await get('C1001', 'GET /Task/pageQuery', { blurry: '换绳' })).content[0]!.id
  const offered = async () =>
    (await get('C1001', 'GET /Task/operationTree', { taskId })).map(({ operationId }) => operationId).sort()
  expect(await offered()).toEqual([used!.id, unused!.id].sort())
  // The tree can also be searched by an operation's code.
  expect(await get('C1001', 'GET /Task/operationTree', { taskId, blurry: unused!.operationCode })).toMatchObject([
    { operationId: unused!.id },
  ])
  // A row that is not custom must name an operation of the task. An unknown one is refused before
  // anything is stored.
  expect(await call('C1001', 'POST /SubTask/add', [row({ type: 0, operationId: 'none' })])).toMatchObject({
    msg: '请先选择工序',
  })
  await get('C1001', 'POST /SubTask/add', [
    row({ type: 0, operationId: used!.id, taskNum: 5, weight: 50 }),
    row({ taskNum: 1, unit: '处', weight: 10 }),
  ])
  // The edit changes the unit and sends no operations at all, as if both had been removed.
  await get('C1001', 'PUT /Task/update', { ...own, id: taskId, taskNum: 20, unit: '吨', operationList: [] })
  const rows = await waiting()
  // The sub-task in the task's old unit follows to the new one, while the one with a unit of its
  // own keeps it.
  expect(rows.map(({ unit }) => unit)).toEqual(['吨', '处'])
  // The operation with a sub-task stays although the edit left it out, since that sub-task works
  // by it. The other one is gone.
  expect(await offered()).toEqual([used!.id])

  const standardsOf = async (sourceId: string) =>
    (await get('C1001', 'GET /PlanOperation/findBySourceId', { sourceId })).map(({ operationId }) => operationId)
  // The task and its sub-task each hold their own copy of the standards, so both have to be looked
  // at.
  const sources = [taskId, rows[0]!.id]
  expect(await Promise.all(sources.map(standardsOf))).toEqual([[used!.id], [used!.id]])
  await get('C1001', 'DELETE /Task/deleteById', { id: taskId })
  // Deleting the task also removes the copy that belongs to its sub-task.
  expect(await Promise.all(sources.map(standardsOf))).toEqual([[], []])
  expect(await waiting()).toEqual([])
})

test('a team without a leader gets no work, and its last one stays while reports wait for him', async () => {
  // This leader has daily tasks that nobody else could confirm, so the account cannot be disabled
  // yet.
  expect(await call('C1005', 'PUT /User/accountUpdate', { id: 'user-C1005', isDisabled: 1 })).toMatchObject({
    msg: '有日常任务只能由您确认，请先确认或关闭',
  })
  // Changes the role in the database itself, so the checks on leaving do not get in the way.
  const leadTeam = (role: Role) => db.update(users).set({ role }).where(eq(users.id, 'user-C1002')).run()
  leadTeam(Role.member)
  expect(await call('B1001', 'POST /Task/issueTask', allocation(1, 'team-1-2'))).toMatchObject({
    msg: '责任班组没有班组长，请选择其他班组',
  })
  // Given back before the last check, which also leaves the team with its leader for later tests.
  leadTeam(Role.leader)
  expect(await call('B1001', 'POST /Task/issueTask', allocation(1, 'team-1-2'))).toMatchObject({ code: 0 })
})

test('what a team leaves behind without a leader is free for the others', async () => {
  await get('B1001', 'POST /Task/issueTask', allocation(1, 'team-1-1', [{ orgId: 'team-1-2' }]))
  taskId = (await get('B1001', 'GET /Task/masterPageQuery', { planId })).content.find(({ id }) => id !== taskId)!.id
  // The whole quantity and the whole weight go to the second team, so the first has nothing left
  // to give out.
  await get('C1002', 'POST /SubTask/add', [row({ directorId: 'user-A1011', memberList: [], weight: 100, taskNum: 1 })])
  expect((await task()).weight).toBe(0)
  const make = (role: Role, ...who: string[]) => db.update(users).set({ role }).where(inArray(users.id, who)).run()
  // Calls the function itself instead of leaving through an endpoint. The cast passes a user with
  // just an id and a team, which is enough for this call.
  const leave = () => passOnShares({ id: 'user-C1002', orgId: 'team-1-2' } as Me)
  // The second team still has its leader at this point, so nothing may be passed on; the next
  // check on the weight covers this call too.
  leave()
  make(Role.member, 'user-C1001', 'user-C1002')
  // Nobody could take it over.
  leave()
  // Without a leader in either team the work stays where it is, or it would be lost with nobody to
  // give it out again.
  expect((await task()).weight).toBe(0)
  make(Role.leader, 'user-C1001')
  leave()
  // Now the first team can take over, and the full 100 is free for it.
  expect((await task()).weight).toBe(100)
  // Restores the second leader; the first got the role back above.
  make(Role.leader, 'user-C1002')
})

test('a plan is finished with its last item, and its tasks with their quantity', async () => {
  for (const { id, taskNum, allocatedNum } of await get('B1001', 'GET /PlanList/query', { planId })) {
    // Rounded to hundredths, because the difference of two decimals may carry a tiny error. The
    // loop issues 4.2 of the first item and all 3 of the second.
    const rest = Math.round((taskNum - allocatedNum) * 100) / 100
    await get('B1001', 'POST /Task/issueTask', { ...allocation(rest), planListId: id })
  }
  const given = (await get('B1001', 'GET /Task/masterPageQuery', { planId })).content
  for (const { id, taskNum } of given) {
    // Checked before each of the three tasks, so the plan may not count as finished while one of
    // them is open.
    expect(await get('B1001', 'GET /Plan/findById', { id: planId })).toMatchObject({ planStatus: 1 })
    // The leader is the director here, so the same person reports and confirms.
    await get('C1001', 'POST /SubTask/addFromApp', [
      row({ teamTaskId: id, taskNum, weight: 100, directorId: 'user-C1001' }),
    ])
    // Picked by quantity, which works because 6.3, 4.2 and 3 all differ.
    const daily = (
      await get('C1001', 'GET /DailyTask/queryApp', { directorId: 'user-C1001', status: 1, blurry: '' })
    ).find(({ taskNum: num }) => num === taskNum)!
    const report = { id: daily.id, completedNum: taskNum, completedHours: 1, goodsList: [] }
    await get('C1001', 'POST /DailyTask/submitDailyTask', report)
    // Moves the last daily task and the end of the plan to yesterday, after the report and before
    // the confirmation.
    if (id === given.at(-1)!.id) {
      // The work of the last day is confirmed on the morning after.
      db.update(dailyTaskTable)
        .set({ dailyTime: addDays(today(), -1) })
        .where(eq(dailyTaskTable.directorId, 'user-C1001'))
        .run()
      db.update(plans)
        .set({ endTime: addDays(today(), -1) })
        .where(eq(plans.id, planId))
        .run()
    }
    await get('C1001', 'POST /DailyTask/confirmDailyTask', report)
    expect(await get('C1001', 'GET /Task/findById', { id })).toMatchObject({
      status: 2,
      schedule: 100,
      completedNum: taskNum,
    })
  }
  // The plan still reaches its final state, although its end date has passed when the last work is
  // confirmed.
  expect(await get('B1001', 'GET /Plan/findById', { id: planId })).toMatchObject({ planStatus: 4, planSchedule: 100 })
})

// With 8 as the quantity, 4 done gives 50 and 6 gives 75. Without one, the first sub-task adds its
// full weight of 20 and the second half of its 20, so 20 becomes 30.
test.each([
  [
    'with a quantity but no unit, by all that was done',
    { taskNum: 8 },
    { completedNum: 4, schedule: 50, status: 1 },
    { schedule: 75, status: 3 },
  ],
  ['without a quantity, by the weights', {}, { schedule: 20, status: 1 }, { schedule: 30, status: 3 }],
])('the progress of a task %s; what was reported before its end still counts', async (_, values, before, after) => {
  await get('C1001', 'POST /Task/selfBuidPlan', { taskName: `巷道刷白${++number}`, ...days, ...values })
  taskId = (await get('C1001', 'GET /Task/pageQuery', { blurry: `巷道刷白${number}` })).content[0]!.id
  await get('C1001', 'POST /SubTask/addFromApp', [row({ taskNum: 4 }), row({ taskNum: 4 })])
  // Both sub-tasks are alike, so it does not matter which daily task comes first: one is reported
  // with 4 of 4, the other with 2 of 4.
  const reports = (await dailyTasks()).map(({ id }, index) => ({ id, completedNum: index ? 2 : 4, completedHours: 1 }))
  // Both reports are in before the task is stopped, so the second can still be confirmed after
  // that.
  for (const report of reports) await get('A1001', 'POST /DailyTask/submitDailyTask', report)
  await get('C1001', 'POST /DailyTask/confirmDailyTask', reports[0]!)
  expect(await task()).toMatchObject(before)
  await get('C1001', 'POST /Task/updateType', { planId: taskId, planStatus: 3 })
  await get('C1001', 'POST /DailyTask/confirmDailyTask', reports[1]!)
  // The progress moves on, while the status stays at 3.
  expect(await task()).toMatchObject(after)
})

test('of a sub-task no more is done than is left, and what is done stays as it is', async () => {
  await get('C1001', 'POST /SubTask/addFromApp', [row({ taskNum: 4 })])
  const [{ id, subTaskId }] = (await dailyTasks()) as [Awaited<ReturnType<typeof dailyTasks>>[number]]
  const report = (id: string, completedNum: number) => ({ id, completedNum, completedHours: 1 })
  await get('A1001', 'POST /DailyTask/submitDailyTask', report(id, 3))
  await get('C1001', 'POST /DailyTask/confirmDailyTask', report(id, 3))
  // The sub-task is issued again for the 1 that is left after 3 of 4.
  await get('C1001', 'POST /DailyTask/add', [{ subTaskId }])
  const next = (await dailyTasks()).find(({ status }) => status === 1)!
  // The limit is what is left of the sub-task, not its full 4, and it is kept to the hundredth.
  expect(await call('A1001', 'POST /DailyTask/submitDailyTask', report(next.id, 1.01))).toMatchObject({
    msg: '完成数量不能大于剩余数量1米',
  })

  const subTask = await get('C1001', 'GET /SubTask/findById', { id: subTaskId })
  const change = (values: object) => call('C1001', 'POST /SubTask/add', [{ ...subTask, ...values }])
  expect(await change({ unit: '吨' })).toMatchObject({ msg: '任务1已有完成数量，不能修改计量单位' })
  expect(await change({ taskNum: 2.99 })).toMatchObject({ msg: '任务1数量不能小于已完成数量3' })
  // Exactly what is done is allowed, unlike 2.99. With that nothing is left, so saving the row
  // finishes the sub-task.
  expect(await change({ taskNum: 3 })).toMatchObject({ code: 0 })
  // The second daily task had nothing reported yet and would ask for work that no longer exists,
  // so it is closed.
  expect(await get('C1001', 'GET /DailyTask/findById', { id: next.id })).toMatchObject({
    status: 5,
    subTaskVo: { status: 2, completedNum: 3 },
  })
})

test('a leader changes, stops and deletes tasks of his own only', async () => {
  const own = { taskName: '修缮休息硐室', ...days, taskNum: '', operationList: [] }
  const find = async () => (await get('C1001', 'GET /Task/pageQuery', { blurry: '休息硐室', type: 1 })).content
  await get('C1001', 'POST /Task/selfBuidPlan', own)
  const [made] = await find()
  // Sends a creation time, a status and a type that a form must not be able to set.
  await get('C1001', 'PUT /Task/update', {
    ...made!,
    taskName: '修缮休息硐室和水沟',
    createdTime: '',
    status: 2,
    type: 0,
  })
  // Just the name has changed. The empty quantity is stored as null, and with no work given out
  // the whole weight is free.
  expect(await find()).toMatchObject([
    { taskName: '修缮休息硐室和水沟', createdTime: made!.createdTime, status: 0, type: 1, weight: 100, taskNum: null },
  ])
  // This task was issued from a plan, so its own team cannot delete it.
  expect(await call('C1001', 'DELETE /Task/deleteById', { id: taskId })).toMatchObject({
    msg: '只能删除班组创建的未开始任务',
  })
  // Another team gets the answer for a task that does not exist.
  expect(await call('C1002', 'DELETE /Task/deleteById', { id: made!.id })).toMatchObject({ msg: '任务不存在' })

  await get('C1001', 'POST /SubTask/addFromApp', [row({ teamTaskId: made!.id }), row({ teamTaskId: made!.id })])
  const [reported, open] = (await get('C1001', 'GET /DailyTask/queryApp', { status: 1 })).filter(({ teamTaskLabel }) =>
    teamTaskLabel.includes('休息硐室'),
  )
  await get('A1001', 'POST /DailyTask/submitDailyTask', { id: reported!.id, completedNum: 1, completedHours: 1 })
  await get('C1001', 'POST /Task/updateType', { planId: made!.id, planStatus: 3, remark: '' })
  const stateOf = async (id: string) => (await get('C1001', 'GET /DailyTask/findById', { id })).status
  // The daily task with a report keeps waiting at 3 so that it can still be confirmed; the one
  // without is closed.
  expect([(await find())[0]!.status, await stateOf(reported!.id), await stateOf(open!.id)]).toEqual([3, 3, 5])
  // What was closed before anything was reported was no work.
  const worked = (await get('C1001', 'GET /DailyTask/query', {})).map(({ id }) => id)
  // The list of work done leaves out what was closed without a report, though the record can still
  // be read by its id.
  expect([worked.includes(reported!.id), worked.includes(open!.id)]).toEqual([true, false])
})

test('the work of people under a plan: each once, as director or member, on the days of its period', async () => {
  await get('C1001', 'POST /SubTask/addFromApp', [
    row({ taskName: '清煤' }),
    row({ taskName: '洒水', directorId: 'user-A1003', memberList: [] }),
  ])
  const daily = (await dailyTasks()).find(({ taskName }) => taskName === '清煤')!
  const work = async (userIds: string[], date = today()) =>
    (await get('C1001', 'GET /TaskHandover/getSubTaskInfo', { userIds, planId, date })).map(({ taskName, status }) => [
      taskName,
      status,
    ])
  // Director and helper of the same daily task are both asked for, and it must not appear twice.
  expect(await work(['user-A1001', 'user-A1002'])).toEqual([['清煤', 1]])
  await get('A1001', 'POST /DailyTask/submitDailyTask', { id: daily.id, completedNum: 1, completedHours: 1 })
  // One is found through its helper and the other through its director. The status follows the
  // report that was just made.
  expect((await work(['user-A1002', 'user-A1003'])).sort()).toEqual([
    ['洒水', 1],
    ['清煤', 3],
  ])
  // The day after the period and the day before it, to check both ends.
  expect([await work(['user-A1001'], addDays(today(), 6)), await work(['user-A1001'], addDays(today(), -1))]).toEqual([
    [],
    [],
  ])
})

test('whoever carries out a standard operation of a plan works by its standard, and others by their own words', async () => {
  const [operation] = db.select().from(operations).where(eq(operations.rank, 2)).limit(1).all()
  const words = { operationStandard: '先洒水', safetyStandard: '滑倒', note: '穿防滑靴', description: '带铁锹' }
  const item = { ...days, taskNum: 5, unit: '米', weight: 50, operationLabel: '铺设水管' }
  // One item works by a standard of the library and the other by texts of its own; otherwise they
  // are alike, with equal weights.
  await get('B1001', 'POST /Plan/add', {
    planCode: 'STD',
    planName: '标准作业',
    directorList: [{ id: 'user-B1001' }],
    ...days,
    planListList: [
      { ...item, isStandard: 1, operationId: operation!.id },
      { ...item, isStandard: 0, ...words },
    ],
  })
  const [plan] = await get('B1001', 'GET /Plan/query', { blurry: 'STD' })
  const items = await get('B1001', 'GET /PlanList/query', { planId: plan!.id })
  // The spaces around the introduction must be gone when the task is read below.
  for (const { id } of items)
    await get('B1001', 'POST /Task/issueTask', { ...allocation(5), planListId: id, introduction: ' 小心 ' })
  const given = async (planListId: string) =>
    (await get('C1001', 'GET /Task/masterPageQuery', { planListId })).content[0]!
  const [standard, own] = [await given(items[0]!.id), await given(items[1]!.id)]
  // A task for a standard operation is named after the operation's code and label, not after the
  // text in the item; the other takes the item's text.
  expect([standard.taskName, own.taskName]).toEqual([`${operation!.operationCode}-${operation!.label}`, '铺设水管'])
  const ofPlan = { planId: plan!.id, planCode: 'STD', planLabel: '标准作业', planListLabel: '铺设水管' }
  const unit = { orgId: 'team-1-1', orgName: '综采一队生产一班' }
  expect(own).toMatchObject({ ...words, ...ofPlan, ...unit, introduction: '小心', createdByName: '王建国' })
  expect(standard.operationList).toMatchObject([{ id: operation!.id }])

  // The tree names a task's own record of the operation, older forms that of the library.
  const [choice] = await get('C1001', 'GET /Task/operationTree', { taskId: standard.id })
  // The same operation is named once by the task's record and once by the library's id. Both rows
  // must lead to the same standards.
  await get('C1001', 'POST /SubTask/addFromApp', [
    row({ teamTaskId: standard.id, type: 0, operationId: choice!.id, taskNum: 2 }),
    row({ teamTaskId: standard.id, type: 0, operationId: operation!.id, taskNum: 2 }),
  ])
  // The note differs from the item's, to show that a sub-task's own words win over those it was
  // given.
  await get('C1001', 'POST /SubTask/addFromApp', [row({ teamTaskId: own.id, ...words, note: '戴口罩' })])
  const { label: _, ...texts } = (
    await get('C1001', 'GET /PlanOperation/findBySourceId', { sourceId: items[0]!.id })
  )[0]!
  const { timeQuota, goodsList, fileList, operationStandard, safetyStandard, note, description } = texts
  const shown = { operationStandard, safetyStandard, note, description }
  // Makes sure that the operation has texts, goods and time at all. With empty ones the
  // comparisons below would prove nothing.
  expect([operationStandard, goodsList.length, timeQuota].every(Boolean)).toBe(true)
  // Read as the person who carries out the work, since that is who needs the standards.
  const dailyOf = async (id: string) => {
    const { content } = await get('A1001', 'GET /DailyTask/pageQuery', { size: 1000 })
    const found = content.filter(({ teamTaskId }) => teamTaskId === id)
    return Promise.all(found.map(({ id }) => get('A1001', 'GET /DailyTask/findById', { id })))
  }
  const works = {
    type: 0,
    ...shown,
    subTaskVo: { ...shown, timeQuota, goodsList, fileList, operationId: operation!.id },
  }
  // Two equal results, one for each way of naming the operation.
  expect(await dailyOf(standard.id)).toMatchObject([works, works])
  const byHimself = { type: 1, ...words, note: '戴口罩' }
  // Custom work has no operation to take goods or time from, so these are empty and 0, not
  // missing.
  expect(await dailyOf(own.id)).toMatchObject([
    { ...byHimself, subTaskVo: { ...byHimself, goodsList: [], timeQuota: 0 } },
  ])
  const [first] = (await get('C1001', 'GET /DailyTask/pageQuery', { size: 1000 })).content.filter(
    ({ teamTaskId }) => teamTaskId === own.id,
  )
  // Checks a sub-task together with the plan, team, task and people it is shown with. A missing
  // operation reads as an empty id and an empty object, so pages need not handle null.
  expect(await get('C1001', 'GET /SubTask/findById', { id: first!.subTaskId })).toMatchObject({
    ...{ ...ofPlan, ...unit, taskSource: 0, teamTaskLabel: '铺设水管', taskName: '清理浮煤', ...days },
    ...{
      directorName: '梁宏伟-A1001',
      subTaskMembers: '邓金山',
      memberList: [{ id: 'user-A1002', jobNumber: 'A1002' }],
    },
    ...{ taskNum: 2.1, unit: '米', weight: 20, completedNum: 0, status: 1, operationId: '', operation: {} },
  })
})

test.each([
  ['a task', 'POST /Task/updateType'],
  ['a sub-task', 'POST /SubTask/updateType'],
  ['a daily task', 'POST /DailyTask/updateType'],
] as const)('%s can be ended, and brought into no other state', async (_, path) => {
  await get('C1001', 'POST /SubTask/addFromApp', [row()])
  const [daily] = await dailyTasks()
  // One request shape serves three kinds of records, so planId holds the id of whichever kind the
  // path stands for.
  const planId = path.includes('Daily') ? daily!.id : path.includes('Sub') ? daily!.subTaskId : taskId
  // Leaves out 3 and 5, the states that the other tests use to end a task and its parts. Progress
  // alone may lead to the rest.
  for (const planStatus of [0, 1, 2, 4])
    expect(await call('C1001', path, { planId, planStatus })).toMatchObject({ msg: '不支持该状态变更' })
})

// Each case breaks one rule and keeps the default row otherwise, so the message shows which check
// refused it.
test.each([
  ['more than all of the task', { weight: 100.01 }, '任务1任务占比必须为0.01~100'],
  ['no share of it', { weight: 0 }, '任务1任务占比必须为0.01~100'],
  ['no quantity', { taskNum: 0 }, '任务1数量必须为0.01~9999999999.99'],
  ['no unit', { unit: ' ' }, '任务1请选择计量单位'],
  ['no name', { taskName: ' ' }, '任务1请输入任务内容'],
  ['an end before its beginning', { endTime: addDays(today(), -1) }, '任务1开始时间不能大于结束时间'],
])('a sub-task with %s is refused', async (_, values, msg) => {
  // The message starts with the number of the row, counted from 1, so a leader who sends several
  // rows can find the wrong one.
  expect(await call('C1001', 'POST /SubTask/add', [row(values)])).toMatchObject({ msg })
})

test('a plan of another district is neither given out nor followed', async () => {
  const taskNum = 1
  const [foreign] = await get('B1003', 'GET /Plan/query')
  const [item] = await get('B1003', 'GET /PlanList/query', { planId: foreign!.id })
  // The item exists in its own district, yet the answer is that it does not, so nothing is told
  // about foreign plans.
  expect(await call('B1001', 'POST /Task/issueTask', { ...allocation(taskNum), planListId: item!.id })).toMatchObject({
    msg: '计划任务不存在',
  })
  // Naming a plan in a task of the team's own is a second way to reach it and needs the same
  // check.
  const own = { taskName: '换绳', ...days, planId: foreign!.id }
  expect(await call('C1001', 'POST /Task/selfBuidPlan', own)).toMatchObject({ msg: '所选计划不存在' })
})
