/*
 * Tests the way of an application from draft to passed, refused or revoked, who may decide at each
 * step, and what lists and history show of it. Most tests build an application in a given state
 * with leaveAt, act through the server's routes as some job number, and compare what kept reads
 * from the database before and after. All tests share one server and its data, so those that close
 * accounts or move people use districts of their own.
 */
import { desc, eq } from 'drizzle-orm'
import { expect, test } from 'vitest'
import type { Kind } from '../../../contract/approvals/kinds'
import { client, db } from '../../core/database'
import { now } from '../../core/dates'
import { newId } from '../../core/ids'
import { refuse } from '../../core/refusal'
import { testServer } from '../../testing'
import { findUser, usersOf } from '../directory/service'
import { users } from '../directory/tables'
import { leaves } from '../leave/tables'
import { applicationOf, demoApplication, registerFamily, submitForApproval, type ApplyState } from './service'
import { decidersOf, stepsFor } from './approvers'
import { events, openedSteps } from './tables'

const { call, get } = await testServer()
/**
 * Serves both as the stored columns of a leave and as the body of a request. The 5th to the 6th,
 * both counted, are the two leaveDays that leaveAt stores.
 */
const form = {
  leaveTypeId: 'attendance-type-6',
  beginTime: '2030-03-05',
  endTime: '2030-03-06',
  leaveReason: '探亲',
  fliePath: [],
}

/**
 * A leave that has come this far on its way past these people; by default past the applicant's leader and the district.
 */
function leaveAt(
  state: ApplyState,
  by = 'user-A1008',
  steps = [{ orgId: 'team-1-1' }, { orgId: 'district-1' }],
): string {
  // As the tests below use them, 0 is a draft, 1 waits for the first step, 2 for the second, 3 is
  // passed, 4 refused and 5 revoked.
  const id = newId()
  db.insert(leaves)
    .values({ id, userId: by, ...form, leaveDays: 2 })
    .run()
  // States 2, 3 and 4 are reached by decisions: state 2 takes one yes, 3 takes two, 4 takes one
  // no. The others have none, and since decisions cannot tell 0 and 5 from 1, those two are passed
  // on as they are.
  const results = ({ 2: ['同意'], 3: ['同意', '同意'], 4: ['不同意'] } as const)[state as 2 | 3 | 4] ?? []
  demoApplication({
    kind: '请假申请',
    sourceId: id,
    by,
    createdTime: now(),
    steps,
    decisions: results.map(result => ({ result, message: '', time: now() })),
    ...((state === 0 || state === 5) && { state }),
  })
  return id
}

/** Everything that is kept about a leave and its approval. */
function kept(sourceId: string) {
  // The application may be gone, as after a delete, while the leave is still looked up by its own
  // id. Steps come newest first, which decision and deciders rely on.
  const application = applicationOf(sourceId)
  const of = application?.id ?? ''
  return {
    application,
    leave: db.select().from(leaves).where(eq(leaves.id, sourceId)).get(),
    tasks: db
      .select()
      .from(openedSteps)
      .where(eq(openedSteps.applicationId, of))
      .orderBy(desc(openedSteps.taskId))
      .all(),
    events: db.select().from(events).where(eq(events.applicationId, of)).all(),
  }
}

/** What the page of the newest step sends. */
function decision(sourceId: string, result = '同意', message = '') {
  // Built from what is stored at this moment, so a test that keeps the result holds a page that
  // can go out of date. A draft has no step and sends a task id that does not exist.
  const { application, tasks } = kept(sourceId)
  return {
    result,
    message,
    instanceId: application!.instanceId,
    applyId: application!.id,
    taskId: tasks[0]?.taskId ?? 'none',
  }
}
const decide = (who: string, body: object) => call(who, 'POST /Process/completeTask', body)
/** The job numbers of those who may decide now, on the newest step. */
function deciders(sourceId: string): string[] {
  // Worked out anew on each call, so it follows changes of role, team and closed accounts.
  const [step] = kept(sourceId).tasks
  return step ? decidersOf(step, step.involved).map(id => findUser(id)!.jobNumber) : []
}
/**
 * Where no step was ever opened, somebody still has to send the request that is to be refused.
 */
const currentApprover = (sourceId: string) => deciders(sourceId)[0] ?? 'C1001'

const actions = {
  // The first two are done by whoever may decide now, the other three by the applicant, A1008, to
  // whom leaveAt gives its leaves by default.
  agree: (id: string) => decide(currentApprover(id), decision(id)),
  refuse: (id: string) => decide(currentApprover(id), decision(id, '不同意', '请改期')),
  revoke: (id: string) => call('A1008', 'GET /LeaveDetail/cancel', { id }),
  send: (id: string) => call('A1008', 'PUT /LeaveDetail/update', { ...form, id, leaveReason: '探望父母', status: 3 }),
  delete: (id: string) => call('A1008', 'DELETE /LeaveDetail/delete', [id]),
}

// Each action lists the states it may start from and where it leads: agree turns 1 into 2 and 2
// into 3. An undefined target means that the application is gone.
test.each<[keyof typeof actions, Partial<Record<ApplyState, ApplyState | undefined>>]>([
  ['agree', { 1: 2, 2: 3 }],
  ['refuse', { 1: 4, 2: 4 }],
  ['revoke', { 1: 5 }],
  ['send', { 0: 1, 4: 1 }],
  ['delete', { 0: undefined }],
])('%s leads on from some states and changes nothing in the others', async (action, ways) => {
  // Every state gets a leave of its own, so one action cannot spoil the next case.
  for (const state of [0, 1, 2, 3, 4, 5] as const) {
    const id = leaveAt(state)
    const before = kept(id)
    const { code, msg } = await actions[action](id)
    const after = kept(id)
    // Asks for the key, not the value: delete has the key 0 with the value undefined, and that is
    // an allowed way.
    if (!(state in ways)) {
      expect([code, msg], `${action} at ${state}`).toEqual([1, expect.stringMatching(/./)])
      expect(after).toEqual(before)
      continue
    }
    expect([code, after.application?.applyState], `${action} at ${state}`).toEqual([0, ways[state]])
    const isOpen = ways[state] === 1 || ways[state] === 2
    // Exactly one step is open while the application waits in state 1 or 2, and none after it has
    // ended. Distinct task ids are counted, so several rows with the same one count once.
    expect(new Set(after.tasks.filter(task => task.isOpen).map(task => task.taskId)).size).toBe(Number(isOpen))
    // Sending again or deciding keeps both ids, so links to the application stay valid. After a
    // delete there is nothing to compare.
    if (after.application)
      expect(after.application).toMatchObject({
        id: before.application!.id,
        instanceId: before.application!.instanceId,
      })
  }
})

// Each case names the message expected and prepares who sends what. All start from state 2, where
// C1001 has agreed and B1001 or B1002 may decide.
test.each<[string, string, (id: string) => Promise<[string, object]> | [string, object]]>([
  [
    'somebody else has decided',
    '该审批已处理',
    async id => {
      // Taken before B1001 decides, so B1002 sends the task id of a step that has since been
      // closed.
      const seen = decision(id)
      await decide('B1001', seen)
      return ['B1002', seen]
    },
  ],
  [
    'a second tap',
    '该审批已处理',
    async id => {
      const seen = decision(id)
      await decide('B1001', seen)
      return ['B1001', seen]
    },
  ],
  [
    'a page of an earlier round',
    '该审批已处理',
    async id => {
      // The refusal ends the first round and sending again opens a new step. The old page still
      // names the old step, so its yes must not count for the new round.
      const seen = decision(id, '不同意')
      await decide('B1001', seen)
      await actions.send(id)
      return ['B1001', { ...seen, result: '同意' }]
    },
  ],
  ['somebody who was not asked', '您不是当前审批人', id => ['B1003', decision(id)]],
  ['whoever decided the step before', '您不是当前审批人', id => ['C1001', decision(id)]],
  ['the applicant himself', '您不是当前审批人', id => ['A1008', decision(id)]],
  [
    'a step of another application',
    '审批任务不存在',
    id => ['B1001', { ...decision(id), taskId: decision(leaveAt(2)).taskId }],
  ],
  [
    "another application's id",
    '审批任务不存在',
    id => ['B1001', { ...decision(id), applyId: decision(leaveAt(2)).applyId }],
  ],
  ['neither yes nor no', '请选择同意或不同意', id => ['B1001', decision(id, 'agree')]],
])('a decision is refused: %s', async (_, msg, prepare) => {
  const id = leaveAt(2)
  const [who, body] = await prepare(id)
  // Read after prepare, whose own decisions are meant to change things; only the refused one must
  // leave no trace.
  const before = kept(id)
  expect(await decide(who, body)).toMatchObject({ code: 1, msg })
  expect(kept(id)).toEqual(before)
})

test('what was revoked is not approved, even from a page opened before', async () => {
  const id = leaveAt(1)
  // The page is read while the step is still open; the answer then names the revocation instead of
  // a decision by somebody else.
  const seen = decision(id)
  await actions.revoke(id)
  expect(await decide('C1001', seen)).toMatchObject({ code: 1, msg: '申请已撤销' })
})

test('a refusing hook undoes the whole decision, and the approver reads why', async () => {
  const states: number[] = []
  const kind = '物料出库申请'
  registerFamily(kind, {
    summary: () => '锚杆',
    mirror: (_, state) => void states.push(state),
    // Called at the last yes; its refusal has to take back the decision that led to it.
    onPassed: () => refuse('库存不足'),
  })
  demoApplication({
    kind,
    sourceId: 'order-1',
    by: 'user-A1008',
    createdTime: now(),
    decisions: [{ result: '同意', message: '', time: now() }],
  })
  const before = kept('order-1')
  expect(await decide('B1001', decision('order-1'))).toMatchObject({ code: 1, msg: '库存不足' })
  expect(kept('order-1')).toEqual(before)
  // This array is not in the database, so it keeps the 3 that mirror was told before onPassed
  // refused, while the stored application is back where it was.
  expect(states).toEqual([1, 2, 3])
})

// The last column holds one list of people for each step. A leader's own order skips the step of
// his team, and B1001 does not decide on his own overtime, which leaves B1002.
test.each<[string, Kind, string, string[][]]>([
  ["a member's leave", '请假申请', 'A1001', [['C1001']]],
  ["a member's order", '物料退库申请', 'A1001', [['C1001'], ['B1001', 'B1002']]],
  ["a leader's order", '物料退库申请', 'C1001', [['B1001', 'B1002']]],
  ['of the district itself', '加班申请', 'B1001', [['B1002']]],
])('who decides: %s', async (_, kind, who, expected) => {
  registerFamily('物料退库申请', { summary: () => '' })
  const applicant = findUser(`user-${who}`)!
  // An order needs only a new id here, while leave and overtime use a draft that the applicant
  // already has.
  const sourceId =
    kind === '物料退库申请'
      ? newId()
      : (await get(who, 'GET /Apply/pageQuery', { flowClass: kind, applyState: '0' })).content[0]!.sourceId
  submitForApproval(kind, sourceId, applicant)
  expect(stepsFor(kind, applicant)).toHaveLength(expected.length)
  // The first of each group agrees, which has to open the step for the next group; after the last
  // group the application is passed.
  for (const people of expected) {
    expect(deciders(sourceId)).toEqual(people)
    await decide(people[0]!, decision(sourceId))
  }
  expect(applicationOf(sourceId)!.applyState).toBe(3)
})

// Roles in this test are 1 for a member, 2 for a team's leader and 3 for the district.
test('the district steps in for a leader who is gone; with nobody left nothing is submitted', async () => {
  const [applicant] = usersOf(['team-4-1'], 1)
  const close = ({ id }: { id: string }) => db.update(users).set({ isDisabled: 1 }).where(eq(users.id, id)).run()
  const who = applicant!.jobNumber
  const own = async () => (await get(who, 'GET /Apply/pageQuery')).content

  // With the team's only leader closed, the step goes to everybody with role 3 in the district.
  close(usersOf(['team-4-1'], 2)[0]!)
  await get(who, 'POST /LeaveDetail/addAudit', form)
  const [application] = await own()
  expect(deciders(application!.sourceId)).toEqual(usersOf(['district-4'], 3).map(({ jobNumber }) => jobNumber))

  const [last, ...others] = usersOf(['district-4'], 3)
  others.forEach(close)
  // Both steps belong to the same district, where one person is left. His single yes leads from
  // state 1 straight to 3: he is not asked a second time.
  const twoSteps = leaveAt(1, applicant!.id, [{ orgId: 'district-4' }, { orgId: 'district-4' }])
  await decide(last!.jobNumber, decision(twoSteps))
  expect(applicationOf(twoSteps)!.applyState).toBe(3)

  close(last!)
  const before = await own()
  expect(await call(who, 'POST /LeaveDetail/addAudit', form)).toMatchObject({
    code: 1,
    msg: '未找到审批人，请联系管理员为本区队增设审批人',
  })
  // The request is refused as a whole: no draft and no half-made application is left in his list.
  expect(await own()).toEqual(before)
})

test('what waits is decided by whoever has the role, not by whoever had it', async () => {
  const move = (who: string, values: Partial<typeof users.$inferInsert>) =>
    db
      .update(users)
      .set(values)
      .where(eq(users.id, `user-${who}`))
      .run()
  // Members come first and leaders last, so this keeps the first two members and the last leader:
  // of eight members and one leader, places 0, 1 and 8.
  const [member, second, leader] = [...usersOf(['team-2-1'], 1), ...usersOf(['team-2-1'], 2)]
    .map(({ jobNumber }) => jobNumber)
    .filter((_, place, { length }) => place < 2 || place === length - 1) as [string, string, string]
  const [first, other] = usersOf(['district-2'], 3).map(({ jobNumber }) => jobNumber) as [string, string]
  const id = leaveAt(1, `user-${member}`, [{ orgId: 'team-2-1' }])
  // Used to the end of the test: the step and its task id stay the same while the people who may
  // decide it change.
  const seen = decision(id)
  const waits = async (who: string) =>
    (await get(who, 'GET /userTask/taskListByCategorySearchList')).some(({ businessKey }) => businessKey === id)
  // Asks each of the four for his own waiting list and returns those who see this leave, in the
  // order of people.
  const asked = async () => {
    const people = [second, leader, first, other]
    const found = await Promise.all(people.map(waits))
    return people.filter((_, place) => found[place])
  }
  expect(await asked()).toEqual([leader])

  // A second leader is asked as soon as there is one, and one who has moved no more.
  move(second, { role: 2 })
  expect(await asked()).toEqual([second, leader])
  move(leader, { orgId: 'team-3-1' })
  expect(await asked()).toEqual([second])
  expect(await decide(leader, seen)).toMatchObject({ msg: '您不是当前审批人' })
  // Having moved without deciding, he may no longer read the leave either.
  expect((await call(leader, 'GET /LeaveDetail/findById', { id })).code).not.toBe(0)

  // The district steps in only while the team has no leader.
  move(second, { role: 1 })
  expect(await asked()).toEqual([first, other])
  move(second, { role: 2 })
  expect(await asked()).toEqual([second])
  // The district was asked for a while, but that gives no lasting right once the team has a leader
  // again.
  expect(await decide(first, seen)).toMatchObject({ msg: '您不是当前审批人' })
  expect(await decide(second, seen)).toMatchObject({ code: 0 })
  // He may still read what he has decided.
  move(second, { orgId: 'team-3-1' })
  expect((await call(second, 'GET /LeaveDetail/findById', { id })).code).toBe(0)
})

test('an account stays open while something waits that nobody else could decide, and he reads what', async () => {
  const [first, second] = usersOf(['district-3'], 3)
  const [applicant] = usersOf(['team-3-2'], 2)
  const id = leaveAt(1, applicant!.id, [{ orgId: 'district-3' }])
  const leave = ({ id, jobNumber }: { id: string; jobNumber: string }) =>
    call(jobNumber, 'PUT /User/accountUpdate', { id, isDisabled: 1 })
  // The first may go because the second can still decide what waits.
  expect(await leave(first!)).toMatchObject({ code: 0 })
  expect(deciders(id)).toEqual([second!.jobNumber])
  // One application is named and the whole number given, since others wait in this district
  // besides the one made here.
  expect((await leave(second!)).msg).toMatch(/^有申请只能由您审批，请先处理：.+的.+等\d+项$/)
  // The refused request has not closed the account after all, so he is still the one who decides.
  expect(deciders(id)).toEqual([second!.jobNumber])
})

test('what somebody has applied for himself does not keep him, and one thing that waits for him is named', async () => {
  // Closes all steps left by the test data and earlier tests, so that exactly one thing waits and
  // the message gives no number.
  client.exec('update approval_step set is_open = 0')
  const [first, second] = usersOf(['district-5'], 3)
  const leave = ({ id, jobNumber }: { id: string; jobNumber: string }) =>
    call(jobNumber, 'PUT /User/accountUpdate', { id, isDisabled: 1 })
  // The first cannot decide on his own leave, so it waits for the second alone.
  leaveAt(1, first!.id, [{ orgId: 'district-5' }])
  const refused = leaveAt(4, first!.id, [{ orgId: 'district-5' }])
  expect((await leave(second!)).msg).toBe(`有申请只能由您审批，请先处理：${first!.name}的请假申请`)
  // Written directly, past the check that has just refused him, so that the first is the only one
  // left in the district.
  db.update(users).set({ isDisabled: 1 }).where(eq(users.id, second!.id)).run()
  expect((await leave(first!)).msg).toBe('')
  // Nor can he send again what was refused.
  expect(applicationOf(refused)!.applyState).toBe(5)
})

test.each<[Kind, 'LeaveDetail' | 'OvertimeDetai', object]>([
  ['请假申请', 'LeaveDetail', { ...form, beginTime: '2030-04-01', endTime: '2030-04-02', leaveReason: '复查' }],
  [
    '加班申请',
    'OvertimeDetai',
    { beginTime: '2030-04-01 08:00:00', endTime: '2030-04-01 10:00:00', overtimeReason: '抢修' },
  ],
])('what is written again after a refusal is stored whole: %s', async (flowClass, family, changes) => {
  // Takes an application that the test data holds as refused, with its history, instead of
  // building one.
  const [refused] = (await get('A1001', 'GET /Apply/pageQuery', { flowClass, applyState: '4' })).content
  const id = refused!.sourceId
  const fliePath = [{ name: '证明.jpg', url: '/files/a.jpg' }]
  await get('A1001', `PUT /${family}/update`, { id, ...changes, fliePath })
  const stored = JSON.stringify(await get('C1001', `GET /${family}/findById`, { id }))
  // Sixteen characters reach to the minute: 2030-04-01 08:00:00 is looked for as 2030-04-01 08:00,
  // so the answer may leave out the seconds. The flat call drops the empty file list of form.
  for (const value of ['证明.jpg', ...Object.values(changes).flat()]) expect(stored).toContain(value.slice(0, 16))
  // It is the same application, in a new round: also for whoever has refused it.
  const { content } = await get('A1001', 'GET /Apply/pageQuery', { flowClass, size: 100 })
  expect(content.find(({ sourceId }) => sourceId === id)!.createdTime).toBe(refused!.createdTime)
  expect(await get('C1001', 'GET /userTask/taskListByCategorySearchList', { applyId: refused!.id })).toMatchObject([
    { businessKey: id, statusText: '重新提交' },
  ])
})

test('all rounds are told in one history, drafts have none', async () => {
  const id = leaveAt(1)
  const { instanceId, id: applyId } = applicationOf(id)!
  // The markup characters have to come back from the history exactly as they were typed.
  await decide('C1001', decision(id, '不同意', '请改期 <b>&'))
  await actions.send(id)
  await actions.revoke(id)
  // The real path holds an id, while the types know only the pattern with its placeholder, hence
  // the cast.
  const history = await get(
    'A1008',
    `GET /monitoring/taskHistory/${instanceId}` as 'GET /monitoring/taskHistory/:instanceId',
  )
  expect(history.userNameStart).toBe(findUser('user-A1008')!.name)
  // The first submission is no entry of its own; sending again and revoking are, with an empty
  // result because nobody decided anything.
  expect(history.historyList.map(({ result, comments }) => [result, comments])).toEqual([
    ['不同意', '请改期 <b>&'],
    ['', '重新提交'],
    ['', '撤销申请'],
  ])
  expect(await get('A1008', 'GET /Apply/findProcess', { id: applyId })).toEqual(history)
  expect(await call('A1008', 'GET /Apply/findProcess', { id: applicationOf(leaveAt(0))!.id })).toMatchObject({
    code: 1,
    msg: '',
  })
})

test("lists hold one's own, and counts agree with them", async () => {
  // Asks for the applications of C1001 on purpose: the answer must still hold only those of A1001,
  // who is logged in.
  const started = await get('A1001', 'GET /Apply/pageQuery', { createdBy: 'user-C1001', applyState: '3,4', size: 100 })
  expect(started.content.length).toBeGreaterThan(3)
  expect(started.content.every(row => row.createdBy === 'user-A1001' && [3, 4].includes(row.applyState))).toBe(true)
  const counts = await get('A1001', 'GET /Apply/queryCount', { createdBy: 'user-A1001', applyState: '3,4' })
  expect(counts.reduce((sum, { value }) => sum + value, 0)).toBe(started.totalElements)

  for (const who of ['C1001', 'B1001']) {
    const waiting = await get(who, 'GET /userTask/taskListByCategorySearchList', { sort: 'DESC' })
    for (const { name, count } of await get(who, 'GET /userTask/countByAssigneeAndName')) {
      const rows = await get(who, 'GET /userTask/taskByCategorySearchList', { processName: name, size: 100 })
      // The page of one kind must equal that part of the full list, in the same order, and the
      // count in the menu must match it.
      expect(rows.content).toEqual(waiting.filter(({ vars }) => vars.type === name))
      expect(rows.totalElements).toBe(count)
    }
    const oldestFirst = await get(who, 'GET /userTask/taskByCategorySearchList', { sort: 'asc', size: 100 })
    // Asking for the other direction gives the exact reverse, so no two entries change places by
    // chance. toReversed leaves waiting as it is.
    expect(oldestFirst.content).toEqual(waiting.toReversed())
  }
})

test('menus may call a kind by its other name, and searches find applicant and reason', async () => {
  registerFamily('标准化整改确认', { summary: () => '电缆吊挂不齐' })
  demoApplication({ kind: '标准化整改确认', sourceId: 'issue-1', by: 'user-A1009', createdTime: now() })
  const found = async (processName: string) =>
    (await get('C1001', 'GET /userTask/taskByCategorySearchList', { processName, size: 100 })).content.map(
      ({ businessKey }) => businessKey,
    )
  // The four texts are the kind's other name, the kind itself, a part of the summary and the
  // applicant's name.
  for (const text of ['标准化问题整改', '标准化整改确认', '吊挂', findUser('user-A1009')!.name])
    expect(await found(text)).toContain('issue-1')
  // Another kind's menu name must not find it, although both names end in the same words.
  expect(await found('其他问题整改')).not.toContain('issue-1')
  registerFamily('其他整改确认', { summary: () => '水沟淤积' })
  demoApplication({ kind: '其他整改确认', sourceId: 'issue-2', by: 'user-A1009', createdTime: now() })
  expect(await found('其他问题整改')).toContain('issue-2')
})

test('somebody finds his own applications by their kind, their reason and his own name', async () => {
  const kinds = async (blurry: string) =>
    (await get('A1001', 'GET /Apply/pageQuery', { blurry, size: 100 })).content.map(({ flowClass }) => flowClass)
  // An empty search filters nothing, and his own name matches everything he has applied for, so
  // both give the same list.
  const all = await kinds('')
  expect(await kinds(findUser('user-A1001')!.name)).toEqual(all)
  expect(await kinds('加班')).toEqual(all.filter(kind => kind === '加班申请'))
  // The search stays within his own applications, so the name of a colleague finds nothing.
  expect(await kinds(findUser('user-A1002')!.name)).toEqual([])
})
