/*
 * Tests the handover endpoints through a test server, acting as different users. The top-level
 * code builds one valid form from existing plans and shifts, and add sends variants of it. The
 * tests share one database: some clear the handovers first, others leave schedules, absences or
 * tasks behind, so a new test should not count on an untouched start.
 */
import { and, eq } from 'drizzle-orm'
import { expect, test } from 'vitest'
import { isShift, VOID } from '../../../contract/scheduling/shifts'
import { db } from '../../core/database'
import { addDays, today } from '../../core/dates'
import { testServer } from '../../testing'
import { users } from '../directory/tables'
import { plannedShifts } from '../scheduling/tables'
import { handovers } from './tables'

const { call, get, decide } = await testServer()

/** A shift of the team on that day, and who is on it. */
async function shiftOf(orgId: string, date = today()) {
  const rows = await get('C1001', 'GET /TaskHandover/findClassByOrgIdAndDate', { orgId, date })
  const names = [...new Set(rows.map(({ shiftType }) => shiftType))].filter(isShift)
  return names.map(name => ({ name, userIds: rows.filter(row => row.shiftType === name).map(({ userId }) => userId) }))
}
const task = { body: '割煤', unit: '刀', taskNum: 6, completedNum: 5, taskStatus: 1 }
const tool = {
  toolsId: 'tool-GJ010101',
  code: 'GJ010101',
  name: '多参数气体检测仪',
  specsModel: 'CD4',
  unit: '台',
  num: 2,
}

const plans = await get('C1001', 'GET /Plan/findByOrgIdAndPlanStatusList', { statusList: '1,2,3', orgId: 'team-1-1' })
/**
 * Valid as it stands: the plan belongs to the district, both classes are shifts that the teams
 * work today, and C1002 is in team-1-2. The refusal cases each change a single field.
 */
const form = {
  planId: plans[0]!.id,
  onDutyDate: today(),
  onDutyClass: (await shiftOf('team-1-1'))[0]!.name,
  nextShiftDate: today(),
  nextShiftClass: (await shiftOf('team-1-2'))[0]!.name,
  nextShiftTeamId: 'team-1-2',
  nextShiftDirectorId: 'user-C1002',
  description: '',
  taskList: [task],
  toolList: [tool],
}
/**
 * call gives back the whole answer with code and msg, where get gives the data, so refusals are
 * read through call.
 */
const add = (changes = {}) => call('C1001', 'POST /TaskHandover/add', { ...form, ...changes })

test('on any day of this week somebody of each team has work to hand over', async () => {
  for (const [who, orgId] of [
    ['C1001', 'team-1-1'],
    ['C1002', 'team-1-2'],
  ] as const) {
    const own = await get(who, 'GET /Plan/findByOrgIdAndPlanStatusList', { statusList: '1,2,3', orgId })
    for (const date of [-1, 0, 1].map(days => addDays(today(), days))) {
      // One sub-task in any plan and shift of the day is enough; the label below names the user
      // and the date that had none.
      const found = []
      for (const { id: planId } of own)
        for (const { userIds } of await shiftOf(orgId, date))
          found.push(...(await get(who, 'GET /TaskHandover/getSubTaskInfo', { 'userIds[]': userIds, planId, date })))
      expect(found.length, `${who} ${date}`).toBeGreaterThan(0)
    }
  }
})

test('only the next director confirms, and once', async () => {
  expect(await add()).toMatchObject({ code: 0 })
  const [newest] = await get('C1002', 'GET /TaskHandover/queryMin', {
    nextShiftDirectorId: 'user-C1002',
    taskStatus: 0,
  })
  const { id } = newest!
  const finish = (who: string) => call(who, 'GET /TaskHandover/finish', { id })
  expect((await finish('C1001')).msg).toBe('只有下一班负责人可以确认')
  // A1012 is in the team that takes over, so find lets him through and it is the director check
  // that refuses him.
  expect((await finish('A1012')).code).toBe(1)
  expect(await get('C1001', 'GET /TaskHandover/findById', { id })).toMatchObject({
    taskStatus: 0,
    planName: plans[0]!.planName,
    createdByName: '朱庆丰',
    onDutyTeam: '综采一队生产一班',
    nextShiftTeam: '综采一队生产二班',
    nextShiftDirectorName: '贺国庆',
    taskList: [task],
    toolList: [tool],
  })
  expect((await finish('C1002')).code).toBe(0)
  expect((await finish('C1002')).msg).toBe('该交接班已确认')
  expect(await get('C1001', 'GET /TaskHandover/findById', { id })).toMatchObject({ taskStatus: 1 })
  // C1004 neither made it nor takes it, and his unit holds neither team, so find refuses him.
  expect((await call('C1004', 'GET /TaskHandover/findById', { id })).code).toBe(1)
})

test('what is handed over again stands beside it, and the same once more is one until it is confirmed', async () => {
  db.delete(handovers).run()
  const waiting = async (who: string) =>
    (await get(who, 'GET /TaskHandover/queryMin', { nextShiftDirectorId: `user-${who}`, taskStatus: 0 })).map(
      ({ id }) => id,
    )
  const toAnother = { nextShiftDirectorId: 'user-A1012' }
  // Five sendings make three rows. The second {} equals a waiting row, and so does the last
  // toAnother, although others came between; the empty toolList differs and stands as a row of its
  // own.
  for (const changes of [toAnother, {}, {}, { toolList: [] }, toAnother])
    expect(await add(changes)).toMatchObject({ code: 0, msg: '' })
  // The same form from another maker is no repeat, as isWaiting looks at the sender's own rows:
  // C1002 now has three waiting, A1012 one.
  await get('A1001', 'POST /TaskHandover/add', form)
  const [mine, his] = [await waiting('C1002'), await waiting('A1012')]
  expect([mine.length, his.length]).toEqual([3, 1])
  await get('A1012', 'GET /TaskHandover/finish', { id: his[0]! })
  // The equal row has been confirmed and no longer counts as waiting, so this one is stored anew
  // and A1012 is back at one.
  await add(toAnother)
  expect([await waiting('C1002'), (await waiting('A1012')).length]).toEqual([mine, 1])
})

const ofToday = and(eq(plannedShifts.whoId, 'user-A1009'), eq(plannedShifts.date, today()))
// Runs while the file is loaded, before the first test. It marks a planned shift of today as VOID,
// for the case below of a shift that no longer counts.
db.update(plannedShifts).set({ shiftType: VOID }).where(ofToday).run()

// add checks in a fixed order and stops at the first failure. As the rest of the form stays valid,
// the message shows which check refused.
test.each([
  ['no tasks', { taskList: [] }, /任务进度/],
  ['none of a tool', { toolList: [{ ...tool, num: 0 }] }, /交接数量/],
  ["another district's plan", { planId: 'plan' }, /所属计划/],
  ['a shift that the team does not work', { onDutyClass: '休' }, /本班组当天没有/],
  ['a shift that no longer counts', { onDutyClass: VOID }, /本班组当天没有/],
  ['a shift that the next team does not work', { nextShiftClass: '四班' }, /下一班班组当天没有/],
  ['a team of another district', { nextShiftTeamId: 'team-2-1' }, /本区队/],
  ['a director of another team', { nextShiftDirectorId: 'user-C1001' }, /不在下一班班组/],
])('a handover is refused: %s', async (_, changes, message) => {
  expect(await add(changes)).toMatchObject({ code: 1, msg: expect.stringMatching(message) })
})

test('the schedules tell who takes over from whom', async () => {
  const likely = (chosen = {}) => get('C1001', 'GET /TaskHandover/findLikely', chosen)
  const ofToday = (onDutyClass: string) => likely({ onDutyDate: today(), onDutyClass })
  const found = await Promise.all((await shiftOf('team-1-1')).map(({ name }) => ofToday(name)))
  const complete = found.find(({ planId }) => planId)!
  // likelyHandover fills in an empty string for what it could not find.
  expect(Object.values(complete)).not.toContain('')
  const userIds = (await shiftOf('team-1-1', complete.onDutyDate)).find(
    ({ name }) => name === complete.onDutyClass,
  )!.userIds
  const of = { userIds, planId: complete.planId, date: complete.onDutyDate }
  // Progress and form have different names for the same values: taskName becomes body, status
  // becomes taskStatus.
  const taskList = (await get('C1001', 'GET /TaskHandover/getSubTaskInfo', of)).map(
    ({ taskName, status, ...done }) => ({
      ...done,
      body: taskName,
      taskStatus: status,
    }),
  )
  db.delete(handovers).run()
  expect(await add({ ...complete, taskList })).toMatchObject({ code: 0 })

  // What is chosen stays, and the rest follows it.
  const evening = await likely({ onDutyDate: today(), onDutyClass: '中班', nextShiftTeamId: 'team-1-2' })
  expect(evening).toMatchObject({
    onDutyClass: '中班',
    nextShiftTeamId: 'team-1-2',
    nextShiftDate: today(),
    nextShiftClass: '晚班',
  })
  // nextTurn drops turns that end no later than the one handed over, so 中班 can't follow itself and
  // the team's next shift is tomorrow's 夜班.
  const later = await likely({ onDutyDate: today(), onDutyClass: '中班', nextShiftTeamId: 'team-1-1' })
  expect(later).toMatchObject({ nextShiftDate: addDays(today(), 1), nextShiftClass: '夜班' })
})

test('who is on leave takes over no shift', async () => {
  await get('C1002', 'POST /PersonScheduling/cover', {
    ...{ orgId: 'team-1-2', beginTime: today(), endTime: today() },
    personSchedulingDetailList: [{ userId: 'user-C1002', date: today(), shiftType: '晚班' }],
  })
  const nextDirector = async () => {
    const chosen = { onDutyDate: today(), onDutyClass: '中班', nextShiftTeamId: 'team-1-2' }
    return (await get('C1001', 'GET /TaskHandover/findLikely', chosen)).nextShiftDirectorId
  }
  expect(await nextDirector()).toBe('user-C1002')
  const days = { beginTime: today(), endTime: today() }
  const leave = { leaveTypeId: 'attendance-type-7', ...days, leaveReason: '发烧', fliePath: [] }
  await get('C1002', 'POST /LeaveDetail/addAudit', leave)
  const { content } = await get('C1002', 'GET /Apply/pageQuery', { flowClass: '请假申请' })
  await decide('B1001', content[0]!.sourceId)
  // likelyHandover leaves out those whom onLeave names for the day. Another id or an empty one
  // passes here.
  expect(await nextDirector()).not.toBe('user-C1002')
})

test('without schedules nothing is guessed but the day', async () => {
  // Without a turn of his own team there is no ending shift, so the date falls back to today, and
  // class and plan to an empty string.
  expect(await get('C1003', 'GET /TaskHandover/findLikely', {})).toMatchObject({
    onDutyDate: today(),
    onDutyClass: '',
    planId: '',
  })
})

test('tools are found by category and name', async () => {
  const categories = await get('A1001', 'GET /ToolsCategory/query', { blurry: '', size: '', page: '' })
  const top = categories.find(({ label }) => label === '作业工具')!
  const below = categories.filter(({ parentId }) => parentId === top.id).map(({ id }) => id)
  const find = async (query: object) => (await get('A1001', 'GET /tools/pageQuery', { size: 100, ...query })).content
  // A top category finds the tools of the kinds below it, in the same order as when asked kind by
  // kind.
  expect((await Promise.all(below.map(typeId => find({ typeId })))).flat()).toEqual(await find({ typeId: top.id }))
  expect((await find({ typeId: top.id, blurry: '扳手' })).map(({ name }) => name)).toEqual(['扭矩扳手', '活动扳手'])
})

/** Work for somebody on a day, given out by his leader. */
const give = async (userId: string, taskName: string, planId = plans[0]!.id, date = today()) => {
  // A team task is made, found again by its name and given one sub-task that userId leads. The
  // search takes the first hit, so task names have to differ between calls.
  const work = { taskName, beginTime: date, endTime: date, taskNum: 3, unit: '米' }
  await get('C1001', 'POST /Task/selfBuidPlan', { ...work, planId })
  const teamTaskId = (await get('C1001', 'GET /Task/pageQuery', { blurry: taskName })).content[0]!.id
  const row = { ...work, teamTaskId, type: 1, directorId: userId, memberList: [], weight: 100 }
  await get('C1001', 'POST /SubTask/addFromApp', [row])
}

test('the plan that is proposed is the one that the shift was given work for', async () => {
  const onDutyDate = addDays(today(), 1)
  for (const { name, userIds } of await shiftOf('team-1-1', onDutyDate)) {
    // Work given out for the day outweighs sub-tasks that merely cover it, because workedOn counts
    // given-out work first.
    await give(userIds[0]!, `修整巷帮${name}`, plans[1]!.id, onDutyDate)
    expect(await get('C1001', 'GET /TaskHandover/findLikely', { onDutyDate, onDutyClass: name })).toMatchObject({
      planId: plans[1]!.id,
    })
  }

  // Once he has handed that over, the rest comes first.
  const [{ name: onDutyClass, userIds } = { name: '', userIds: [] }] = await shiftOf('team-1-1', onDutyDate)
  await give(userIds[0]!, '更换托辊', plans[1]!.id, onDutyDate)
  await give(userIds[0]!, '冲洗巷道', plans[0]!.id, onDutyDate)
  const proposed = async (who: string) =>
    (await get(who, 'GET /TaskHandover/findLikely', { onDutyDate, onDutyClass })).planId
  // Of the work given here, plans[1] has two pieces for this shift, 修整巷帮 and 更换托辊, and plans[0]
  // has one.
  expect(await proposed('C1001')).toBe(plans[1]!.id)
  await add({ planId: plans[1]!.id, onDutyDate, onDutyClass })
  // C1001 has handed over plans[1], so it falls behind for him; A1001 has handed over nothing for
  // this shift, so for him it still leads.
  expect([await proposed('C1001'), await proposed('A1001')]).toEqual([plans[0]!.id, plans[1]!.id])
  await add({ planId: plans[0]!.id, onDutyDate, onDutyClass })
  // With both handed over nothing is left, and workedOn counts all the work again: two to one.
  expect(await proposed('C1001')).toBe(plans[1]!.id)
})

test('work of somebody who is called in on his day off is handed over, too', async () => {
  const [date, orgId, planId] = [today(), 'team-1-1', plans[0]!.id]
  const rest = { userId: 'user-A1008', date, shiftType: '休' }
  await get('C1001', 'POST /PersonScheduling/cover', {
    ...{ orgId, beginTime: date, endTime: date },
    personSchedulingDetailList: [rest],
  })
  await get('C1001', 'POST /AttendanceDetail/add', [{ userId: 'user-A1008', date }])
  const [first, second] = await shiftOf(orgId)
  await give('user-A1008', '清理水沟')
  await give(first!.userIds[0]!, '整理管线')
  const handedOver = async ({ userIds }: { userIds: string[] }) =>
    (await get('C1001', 'GET /TaskHandover/getSubTaskInfo', { 'userIds[]': userIds, planId, date }))
      .map(({ taskName }) => taskName)
      .filter(name => ['清理水沟', '整理管线'].includes(name))
  // A1008 is on no shift this day, so both shifts get his task, while 整理管线 goes to the shift of
  // its director. Other work may turn up, hence the filter for these two names.
  expect(await handedOver(first!)).toEqual(['清理水沟', '整理管线'])
  expect(await handedOver(second!)).toEqual(['清理水沟'])
})

test('both teams and their districts read a handover, and those who made and took it wherever they work now', async () => {
  db.delete(handovers).run()
  await add()
  // Another value would do for createdBy as well: own only looks whether there is one and compares
  // with the asker.
  const { id } = (await get('C1001', 'GET /TaskHandover/queryMin', { createdBy: 'me' }))[0]!
  const read = async (who: string) => !(await call(who, 'GET /TaskHandover/findById', { id })).code
  const move = (who: string, orgId: string) =>
    db
      .update(users)
      .set({ orgId })
      .where(eq(users.id, `user-${who}`))
      .run()
  const readers = async () => {
    const all = ['C1001', 'A1002', 'C1002', 'A1012', 'B1001', 'C1003', 'B1003']
    const may = await Promise.all(all.map(read))
    return all.filter((_, place) => may[place]).join()
  }
  expect(await readers()).toBe('C1001,A1002,C1002,A1012,B1001')
  for (const who of ['C1001', 'C1002', 'A1012']) move(who, 'team-2-1')
  // C1001 still reads it as maker and C1002 as next director; A1012 had access only through his
  // team and loses it.
  expect(await readers()).toBe('C1001,A1002,C1002,B1001')
  // Puts the three back, since the next test relies on C1001's district.
  move('C1001', 'team-1-1')
  for (const who of ['C1002', 'A1012']) move(who, 'team-1-2')
})

test('the shifts of another district are not told', async () => {
  const shifts = (orgId: string) => get('C1001', 'GET /TaskHandover/findClassByOrgIdAndDate', { orgId, date: today() })
  // Another district gives an empty list, not a refusal.
  expect([(await shifts('team-1-2')).length > 0, await shifts('team-2-1')]).toEqual([true, []])
})
