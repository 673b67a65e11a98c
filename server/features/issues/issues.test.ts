/*
 * Drives the issue endpoints through a test server as members, leaders and people of the district,
 * from a report over allocation and result to acceptance, and on to the lists, counts and
 * registers. Small helpers send a form, read the newest record back and look up the open task, and
 * the tests compare what the different people may do and see. The tests share one database, so
 * records pile up and are picked out by their id. Several tests move, promote or disable people
 * and restore them at their end, so a failure halfway can upset the tests that follow.
 */
import { eq } from 'drizzle-orm'
import { expect, test } from 'vitest'
import type { IssueReport } from '../../../contract/issues/endpoints'
import { Role } from '../../../contract/core/roles'
import { rectifiedKinds, taskTypeOf, type Rectified } from '../../../contract/issues/kinds'
import { testServer } from '../../testing'
import { client, db } from '../../core/database'
import { today } from '../../core/dates'
import { findUser } from '../directory/service'
import { users } from '../directory/tables'
import { approvers } from './acceptance'
import type { Issue } from './records'

/**
 * Here call gives the whole reply, with code and msg, and so serves for refusals, while get gives
 * the data itself.
 */
const { call, get } = await testServer()
/**
 * The shared form sends Date.now() as the day of the check, so its issues fall into this year and
 * turn up in the yearly lists.
 */
const year = new Date().getFullYear()

const [plan] = await get('B1001', 'GET /Plan/query')
/**
 * This must be a plan that C1001 cannot use, as a report with it has to be refused below.
 */
const [foreignPlan] = await get('B1003', 'GET /Plan/query')
/**
 * Writes straight to the table, past the checks of the endpoints, so that a role or unit can
 * change while work is still open. The change stays until a second call takes it back.
 */
const lead = (jobNumber: string, changes: Partial<typeof users.$inferInsert>) =>
  db
    .update(users)
    .set(changes)
    .where(eq(users.id, `user-${jobNumber}`))
    .run()

/** What forms send: all that they hold, with the presets of what is not on the screen. */
const form = {
  planId: plan!.id,
  planName: '',
  type: '1',
  urgencyDegree: '2',
  checkLevel: '1',
  checkDate: Date.now(),
  checkTime: Date.now(),
  description: '顶网破损',
  dealResult: '',
  fileList: [{ fileName: 'a.jpg', filePath: 'http://phone.example/files/a.jpg' }],
  isRectify: 0,
  rectifyWayState: 2,
  rectifyType: 2,
  teamRectifyPeriod: Date.now(),
  teamRectifyRequire: '补网',
}
/**
 * A1001 stands both as the one responsible and among the helpers. The stored issue keeps only
 * A1002 as a helper, which a case further down checks.
 */
const byLeader = { ...form, rectifyLeaderId: 'user-A1001', rectifyHelperList: ['user-A1001', 'user-A1002'] }
/**
 * The teamRectify fields of the shared form are still sent along here. They must come back empty
 * until the leader has allocated.
 */
const byDistrict = { ...form, teamId: 'team-1-1', rectifyPeriod: Date.now(), rectifyRequire: '三天内完成' }
/**
 * Keyed by job number, so that reported() finds the body by its sender. The member leaves the
 * urgency blank, which would be refused if a leader did so.
 */
const reports: Record<string, Partial<IssueReport>> = {
  A1003: { ...form, urgencyDegree: '' },
  C1001: byLeader,
  B1001: byDistrict,
}

/**
 * Takes the first row of the first page, so it returns the issue just sent only as long as this
 * person sees nothing newer of the kind. C1001 leads team-1-1, so the issue must belong to that
 * team.
 */
const newest = async (kind: Rectified, who = 'C1001') => {
  const { content } = await get(who, `GET /${rectifiedKinds[kind].family}/pageQuery`)
  return get(who, `GET /${rectifiedKinds[kind].family}/findById`, { id: content[0]!.id })
}
/**
 * The changes are spread last and win over the preset form. Whoever reports, the result is read
 * back as C1001.
 */
const reported = async (kind: Rectified, who: string, changes: object = {}) => {
  await get(who, `POST /${rectifiedKinds[kind].family}/add`, { ...reports[who], ...changes })
  return newest(kind)
}
/**
 * Status 0 asks for open tasks and 1 for finished ones. The filter keeps out what other tests have
 * left with the same person.
 */
const tasksOf = async (who: string, problemId: string, status = 0) =>
  (await get(who, 'GET /ProblemRectification/queryHelper', { status })).filter(task => task.problemId === problemId)
/**
 * A fixed day in place of Date.now(), so that it can be compared exactly as it was written.
 */
const allocation = { ...byLeader, teamRectifyPeriod: '2030-03-05' }
/**
 * The person named here counts where a leader reports what others did. When A1001 hands in his own
 * work, his own id is stored although A1002 is sent.
 */
const result = {
  id: '',
  rectifyTime: today(),
  rectifyResult: '已整改',
  resultDes: '无遗留',
  rectifyUserId: 'user-A1002',
  rectifyUserName: '',
}

/** What people do with an issue on its way. */
const actions = {
  // Somebody without an open task sends 'none', so the call still reaches the server and its
  // refusal can be checked.
  async allocate(who: string, kind: Rectified, problemId: string) {
    const [task] = await tasksOf(who, problemId)
    return call(who, `POST /${rectifiedKinds[kind].family}/assignTask`, {
      ...allocation,
      taskId: task?.id ?? 'none',
      problemId,
    })
  },
  // A leader who has yet to allocate sends the id of that task here, and a helper the id of the
  // task he helps with. Both must be refused, so the server has to look at the stage and the
  // worker, not just at whether the task exists.
  async submit(who: string, kind: Rectified, problemId: string) {
    const [task] = await tasksOf(who, problemId)
    return call(who, `POST /${rectifiedKinds[kind].family}/submitReview`, {
      ...result,
      rectifyFileList: form.fileList,
      taskId: task?.id ?? 'none',
      problemId,
    })
  },
  // No taskId goes along: after a refusal the result is handed in again for the issue itself.
  resend: (who: string, kind: Rectified, problemId: string) =>
    call(who, `POST /${rectifiedKinds[kind].family}/submitReview`, {
      ...result,
      rectifyResult: '已重新整改',
      problemId,
    }),
  // Decisions ask for no kind. The unused parameter keeps the signature alike, so that the test
  // can call any action by its name.
  accept: (who: string, _: Rectified, problemId: string) => decide(who, problemId, '同意'),
  refuse: (who: string, _: Rectified, problemId: string) => decide(who, problemId, '不同意'),
}
/**
 * The approval step is found by businessKey, which holds the id of the issue, among up to 1000
 * entries. Whoever has no such step sends 'none' three times and gets the server's refusal instead
 * of an error in this helper. The message may stay empty, even when refusing.
 */
async function decide(who: string, problemId: string, answer: string, message = '') {
  const { content } = await get(who, 'GET /userTask/taskByCategorySearchList', { size: 1000 })
  const step = content.find(({ businessKey }) => businessKey === problemId)
  return call(who, 'POST /Process/completeTask', {
    result: answer,
    message,
    instanceId: step?.processInstanceId ?? 'none',
    taskId: step?.taskId ?? 'none',
    applyId: step?.vars.applyId ?? 'none',
  })
}

/**
 * Both numbers are what the issue shows after the step. An allocation gives 1 and null, a result 3
 * and 1, a refusal 5 and 4, the last acceptance 4 and 3. An acceptance that another has to follow
 * leaves the status at 3 and sets applyStatus to 2.
 */
type Step = [who: string, does: keyof typeof actions, status: number, applyStatus: number | null]
// Each kind goes the whole way once, by a different route. With rectifyWayState 1 the leader hands
// in the result himself, so the district accepts it and not he.
test.each<[string, Rectified, string, object, Step[]]>([
  [
    "a member's, refused once",
    'hidden',
    'A1003',
    {},
    [
      ['C1001', 'allocate', 1, null],
      ['A1001', 'submit', 3, 1],
      ['C1001', 'refuse', 5, 4],
      ['A1001', 'resend', 3, 1],
      ['C1001', 'accept', 4, 3],
    ],
  ],
  [
    "the district's, accepted by the leader and by who reported it",
    'quality',
    'B1001',
    {},
    [
      ['C1001', 'allocate', 1, null],
      ['A1001', 'submit', 3, 1],
      ['C1001', 'accept', 3, 2],
      ['B1001', 'accept', 4, 3],
    ],
  ],
  [
    "a leader's, put right by others and accepted by the district",
    'standard',
    'C1001',
    { rectifyWayState: 1 },
    [
      ['C1001', 'submit', 3, 1],
      ['B1001', 'accept', 4, 3],
    ],
  ],
  [
    "a leader's, put right by a member",
    'else',
    'C1001',
    {},
    [
      ['A1001', 'submit', 3, 1],
      ['C1001', 'accept', 4, 3],
    ],
  ],
])('from report to acceptance: %s', async (_, kind, reporter, changes, steps) => {
  const { id } = await reported(kind, reporter, changes)
  for (const [who, does, status, applyStatus] of steps) {
    // At every point only this step is open, and only to this person.
    const before = await newest(kind)
    // What somebody of the district has reported comes back to him, not to his colleagues.
    const colleagues = reporter === 'B1001' ? ['B1002'] : []
    // B1002 joins only where B1001 has reported. After a leader's report anybody suitable in the
    // district may accept, so a trial by B1002 would succeed and move the issue on.
    for (const other of ['A1001', 'A1002', 'C1001', 'B1001', ...colleagues]) {
      for (const action of Object.keys(actions) as (keyof typeof actions)[]) {
        // The right person must not try what would work, or the trial itself would change the
        // issue. Where a refusal is due he could accept as well, so he tries nothing, and where a
        // resend is due a plain submit would pass for one.
        const isSame = action === does || does === 'refuse' || (does === 'resend' && action === 'submit')
        // A refusal is not tried by anybody, as it takes the same path as accept and differs only
        // in its answer.
        if (action === 'refuse' || (other === who && isSame)) continue
        // Code 0 is success. The name and the action stand in the compared array so that a failure
        // tells who was able to do what.
        expect([other, action, (await actions[action](other, kind, id)).code]).not.toEqual([other, action, 0])
      }
    }
    // The rejected trials must leave no trace, not even in a field that the step itself does not
    // touch.
    expect(await newest(kind)).toEqual(before)

    // Comparing msg with an empty text shows the server's reason when a step fails, which a bare
    // code would not.
    expect(await actions[does](who, kind, id)).toMatchObject({ msg: '' })
    expect(await newest(kind)).toMatchObject({ id, status, applyStatus })
  }
  expect(await newest(kind)).toMatchObject({
    applyId: expect.any(String),
    rectifyTime: today(),
    rectifyFileList: [{ fileName: 'a.jpg' }],
    resultDes: '无遗留',
    // Where others put it right, its leader tells who.
    rectifyUserId: kind === 'standard' ? 'user-A1002' : 'user-A1001',
    rectifyUserName: kind === 'standard' ? '邓金山' : '梁宏伟',
  })
  // At status 4 the issue is closed, and a task left open would go on asking for work on it.
  expect(await tasksOf('C1001', id)).toEqual([])
  expect(await tasksOf('A1001', id)).toEqual([])
})

// The last number is the stage of the task: 0 waits for a leader to allocate, 1 for somebody to
// put the issue right. A leader allocates within his report, so his issue starts at status 1 and
// stage 1.
test.each([
  ['a member', 'A1003', 0, 'C1001', 0],
  ['the district', 'B1001', 0, 'C1001', 0],
  ['a leader, to his own people', 'C1001', 1, 'A1001', 1],
])('a report of %s gives the next task to whoever takes it', async (_, who, status, worker, stage) => {
  for (const kind of Object.keys(rectifiedKinds) as Rectified[]) {
    // The file was sent with the address of a phone. Only the end of the path is compared, so the
    // host in front of it may differ.
    const issue = await reported(kind, who)
    expect(issue).toMatchObject({
      status,
      teamId: 'team-1-1',
      description: '顶网破损',
      fileList: [{ filePath: expect.stringMatching(/\/files\/a\.jpg$/) }],
    })
    // The cast just meets the parameter type; at run time the stage is 0 or 1.
    expect(await tasksOf(worker, issue.id)).toMatchObject([
      { taskType: taskTypeOf(kind, stage as 0), workerId: `user-${worker}`, submitterId: `user-${who}` },
    ])
  }
})

// Two answers decide what is kept. With rectifyType 1 the leader, the helpers and the team's last
// day fall away, and with isRectify 1 the issue closes at once with status 4. In the second case a
// member sends a team, a status and a leader, and none of them may get through.
test.each([
  [
    'a member decides nothing',
    'A1003',
    {},
    { urgencyDegree: '', rectifyWayState: null, teamRectifyPeriod: null, rectifyLeaderName: '' },
  ],
  [
    'nor may he by force',
    'A1003',
    { ...byLeader, teamId: 'team-2-1', status: 4 },
    { status: 0, teamId: 'team-1-1', urgencyDegree: '', rectifyLeaderId: '', rectifyHelpers: [] },
  ],
  [
    'who is responsible does not help himself',
    'C1001',
    {},
    { rectifyLeaderId: 'user-A1001', rectifyHelpers: [{ userId: 'user-A1002' }] },
  ],
  [
    'others put it right',
    'C1001',
    { rectifyType: 1 },
    {
      status: 1,
      rectifyType: 1,
      rectifyLeaderId: '',
      rectifyHelpers: [],
      teamRectifyPeriod: null,
      teamRectifyRequire: '',
    },
  ],
  [
    'nobody does',
    'C1001',
    { isRectify: 1, keepReason: '即将停用' },
    {
      status: 4,
      isRectify: 1,
      keepReason: '即将停用',
      rectifyType: null,
      rectifyLeaderId: '',
      teamRectifyPeriod: null,
    },
  ],
])('what a form hides is not kept: %s', async (_, who, changes, kept) => {
  // Quality serves here because a hidden danger would not accept isRectify 1, as the next test
  // shows.
  expect(await reported('quality', who, changes)).toMatchObject(kept)
})

// All four kinds get the same form with isRectify 1. For 'hidden' it is turned back to 0, the
// reason is dropped and the work goes on at status 1, while the other three close with 4.
test.each<[Rectified, object]>([
  ['hidden', { status: 1, isRectify: 0, keepReason: '' }],
  ...(['quality', 'standard', 'else'] as const).map((kind): [Rectified, object] => [kind, { status: 4, isRectify: 1 }]),
])('hidden dangers are always put right, others may stay: %s', async (kind, kept) => {
  expect(await reported(kind, 'C1001', { isRectify: 1, keepReason: '即将停用' })).toMatchObject(kept)
})

// One field is wrong in each case, so the message shows which check answered. The date lies two
// days ahead, 172,800,000 ms, which is more than time zones can differ.
test.each([
  ['the day after tomorrow', { checkDate: Date.now() + 2 * 86_400_000 }, '检查时间不能晚于今天'],
  ['an unknown type', { type: '99' }, '所选选项不存在，请重新选择'],
  ['an unknown plan', { planId: 'plan-none' }, '所属计划不存在'],
  ["another district's plan", { planId: foreignPlan!.id }, '所属计划不存在'],
  ['no urgency', { urgencyDegree: '' }, '紧急程度不能为空'],
  ['no description', { description: ' ' }, '隐患描述不能为空'],
])('a report is refused: %s', async (_, changes, msg) => {
  expect(await call('C1001', 'POST /HiddenDangerRecord/add', { ...byLeader, ...changes })).toMatchObject({ msg })
})

// The district itself and a team of another district get the same answer as an empty team, so the
// reply does not tell them apart.
test.each([
  ['to no team', { teamId: '' }, '请选择整改班组'],
  ['to itself', { teamId: 'district-1' }, '请选择整改班组'],
  ['to a team of others', { teamId: 'team-2-1' }, '请选择整改班组'],
  ['without a last day', { rectifyPeriod: '' }, '整改期限不能为空'],
  ['without saying what to do', { rectifyRequire: ' ' }, '整改要求不能为空'],
  ['of quality without a plan', { planId: '' }, '所属计划不能为空'],
])('a district reports nothing %s', async (_, changes, msg) => {
  expect(await call('B1001', 'POST /QualityIssues/add', { ...byDistrict, ...changes })).toMatchObject({ msg })
})

/**
 * Holds the order of the district and the decisions of a leader at once. The last days differ,
 * 2030-03-06 for the order and 2030-03-05 for the team, so a mix-up would show. So do checkDate
 * and checkTime, which tells which of them a kind reads.
 */
const filledIn = {
  ...byDistrict,
  ...byLeader,
  rectifyHelperList: ['user-A1005', 'user-A1002'],
  checkDate: '2026-03-04',
  checkTime: '2026-03-05',
  dealResult: '已设警示',
  exDirectorName: '外委队',
  directorList: ['user-A1003'],
  rectifyPeriod: '2030-03-06',
  teamRectifyPeriod: '2030-03-05',
}
const typed = { type: '1', urgencyDegree: '2', checkLevel: '1', description: '顶网破损', planId: plan!.id }
/**
 * Helpers must come back in the order in which they were sent, A1005 before A1002, and their
 * joined names carry the job numbers.
 */
const byTeam = {
  rectifyHelpers: [{ userId: 'user-A1005' }, { userId: 'user-A1002' }],
  rectifyHelperName: expect.stringMatching(/-A1005,邓金山-A1002$/),
  rectifyLeaderName: '梁宏伟',
  rectifyLeaderId: 'user-A1001',
  teamRectifyPeriod: '2030-03-05',
  teamRectifyRequire: '补网',
}
const order = { rectifyPeriod: '2030-03-06', rectifyRequire: '三天内完成' }
/**
 * For kinds that do not ask who is answerable: the values are sent all the same and must come back
 * empty.
 */
const notAsked = { exDirectorName: '', directorUsers: [] }
// Quality takes its day from checkTime, 2026-03-05, and the others take theirs from checkDate,
// 2026-03-04. Hidden dangers drop dealResult. The empty type of the last two replaces the '1' of
// typed, because these values are spread after it.
test.each<[Rectified, object]>([
  ['hidden', { checkDate: '2026-03-04', dealResult: '', ...notAsked }],
  [
    'quality',
    {
      checkDate: '2026-03-05',
      dealResult: '已设警示',
      exDirectorName: '外委队',
      directorUsers: [{ userId: 'user-A1003' }],
    },
  ],
  ['standard', { type: '', checkDate: '2026-03-04', dealResult: '已设警示', ...notAsked }],
  ['else', { type: '', checkDate: '2026-03-04', dealResult: '已设警示', ...notAsked }],
])('an issue is read as it was written, by a leader and by the district: %s', async (kind, written) => {
  // The form sends an empty planName, so the name in the record has to come from the plan.
  const planName = (await get('B1001', 'GET /Plan/findById', { id: plan!.id })).planName
  const both = { ...typed, planName, ...written, teamId: 'team-1-1', teamName: '综采一队生产一班' }
  // The same body is sent twice and stored differently by sender. The leader's record ignores the
  // order of the district, and the district's record ignores leader and team period, which wait
  // for the allocation.
  await get('C1001', `POST /${rectifiedKinds[kind].family}/add`, filledIn)
  expect(await newest(kind)).toMatchObject({ ...both, ...byTeam, rectifyPeriod: null, rectifyRequire: '', client: 2 })
  await get('B1001', `POST /${rectifiedKinds[kind].family}/add`, filledIn)
  const nobodyYet = { rectifyLeaderId: '', teamRectifyPeriod: null, teamRectifyRequire: '' }
  expect(await newest(kind)).toMatchObject({ ...both, ...order, ...nobodyYet, client: 3, submitterId: 'user-B1001' })
})

test('whoever sent a result that is refused is told why', async () => {
  const { id } = await reported('else', 'C1001')
  await actions.submit('A1001', 'else', id)
  expect(await decide('C1001', id, '不同意', '桶盖未装')).toMatchObject({ msg: '' })
  const { content } = await get('A1001', 'GET /StationMessage/pageQuery', { type: 6, size: 1000 })
  // The list holds messages about other issues too, hence the filter by keyExtend. In the pattern
  // [^]* also runs across line breaks, which a dot would not.
  expect(
    content.filter(({ keyExtend }) => keyExtend === id).map(({ title, context }) => title + context),
  ).toContainEqual(expect.stringMatching(/^整改驳回（其他问题）[^]*驳回意见：桶盖未装/))
})

test('who helps from another team sees what he helps with, and his colleagues do not', async () => {
  // This list replaces the usual one, so A1011 is the only helper and nothing else links him to
  // the issue.
  const { id } = await reported('else', 'C1001', { rectifyHelperList: ['user-A1011'] })
  const read = async (who: string) => (await call(who, 'GET /UnStandardIssues/findById', { id })).msg
  // A record that somebody may not read gives the same message as one that does not exist.
  expect([await read('A1011'), await read('A1012')]).toEqual(['', '记录不存在'])
})

test('a picked day is the day of the enterprise', async () => {
  // Months count from 0, so this is the start of 5 March in local time. In a zone ahead of UTC
  // that instant is still 4 March in UTC, and a day cut from an ISO string would be one too early.
  const midnight = new Date(2026, 2, 5).getTime()
  expect(await reported('quality', 'A1003', { checkTime: midnight })).toMatchObject({
    checkTime: '2026-03-05',
    checkDate: '2026-03-05',
  })
})

// Runs while the tests are being collected, before the first one starts, and is not undone. A1013
// therefore counts as gone for the whole run.
lead('A1013', { isDisabled: 1 })
// Each case spoils one thing in an allocation that would otherwise pass. The urgency is demanded
// because a member's report has none; after a district's report it may stay blank, as the next
// test does.
test.each([
  ['another worker', 'C1002', {}, '该任务不属于您'],
  ['a member', 'A1003', {}, '您没有此操作的权限'],
  ['a task of another issue', 'C1001', { problemId: 'other' }, '任务与问题不符'],
  ["no urgency for a member's report", 'C1001', { urgencyDegree: '' }, '紧急程度不能为空'],
  ['nobody responsible', 'C1001', { rectifyLeaderId: '' }, '负责人不能为空'],
  [
    'somebody of another district responsible',
    'C1001',
    { rectifyLeaderId: 'user-A1050' },
    '整改人员须为本区队班组人员',
  ],
  ['somebody who has left', 'C1001', { rectifyLeaderId: 'user-A1013' }, '整改人员须为本区队班组人员'],
  ['the district as a helper', 'C1001', { rectifyHelperList: ['user-B1001'] }, '整改人员须为本区队班组人员'],
  ['a requirement of white space', 'C1001', { teamRectifyRequire: '  ' }, '整改要求不能为空'],
  ['no reason to leave it', 'C1001', { isRectify: 1, keepReason: ' ' }, '不整改原因不能为空'],
])('an allocation is refused and changes nothing: %s', async (_, who, changes, msg) => {
  const issue = await reported('standard', 'A1003')
  // The task is looked up as C1001 and then sent by whomever the case names, so a refusal concerns
  // the person and not a missing task.
  const [task] = await tasksOf('C1001', issue.id)
  expect(
    await call(who, 'POST /StandardIssues/assignTask', {
      ...allocation,
      taskId: task!.id,
      problemId: issue.id,
      ...changes,
    }),
  ).toMatchObject({ msg })
  // The record and the task are both compared in full, so an allocation that was refused halfway
  // through writing would be noticed.
  expect(await newest('standard')).toEqual(issue)
  expect(await tasksOf('C1001', issue.id)).toEqual([task])
})

test('a second tap allocates nothing twice', async () => {
  const issue = await reported('else', 'B1001')
  const [task] = await tasksOf('C1001', issue.id)
  const body = { ...allocation, urgencyDegree: '', taskId: task!.id, problemId: issue.id }
  // Both requests start before either reply is awaited. Promise.all keeps their order, so the
  // first one sent must win and the second find the task done.
  const replies = await Promise.all([1, 2].map(() => call('C1001', 'POST /UnStandardIssues/assignTask', body)))
  expect(replies.map(({ msg }) => msg)).toEqual(['', '该任务已处理'])
  // The blank urgency in the body does not wipe out the '2' that the district has set.
  expect(await newest('else')).toMatchObject({ status: 1, urgencyDegree: '2', teamRectifyPeriod: '2030-03-05' })
  expect(await tasksOf('A1001', issue.id)).toHaveLength(1)
})

test('what waits for a leader waits for whoever leads the team', async () => {
  // In these counts the field status holds the type of the task, not its state.
  const countOrders = async () =>
    (await get('B1001', 'GET /ProblemRectification/countGroupBy')).find(
      ({ status }) => status === taskTypeOf('else', 0),
    )!.num
  const before = await countOrders()
  // Team-1-1 now has two leaders. The order must still be a single task, so the count below rises
  // by 1 and not by 2.
  lead('A1004', { role: 2 })
  const { id } = await reported('else', 'B1001')
  expect(await tasksOf('C1001', id)).toMatchObject([{ workerId: 'user-C1001' }])
  expect(await countOrders()).toBe(before + 1)

  // The task bears the id of C1001, who now leads another team. It has to leave his list and be
  // open to A1004, who still leads this one.
  lead('C1001', { orgId: 'team-1-2' })
  expect(await tasksOf('C1001', id)).toEqual([])
  expect(await actions.allocate('A1004', 'else', id)).toMatchObject({ msg: '' })
  expect(await tasksOf('A1004', id, 1)).toHaveLength(1)
  // Back in his team, C1001 finds nothing open, because A1004 has finished the task meanwhile.
  lead('C1001', { orgId: 'team-1-1' })
  expect(await tasksOf('C1001', id)).toEqual([])
  lead('A1004', { role: 1 })
})

test('what somebody leaves undone goes to others', async () => {
  // Goes through the endpoint and not the table, since that is where open work is checked before
  // somebody is disabled.
  const leave = (who: string) => get(who, 'PUT /User/accountUpdate', { id: `user-${who}`, isDisabled: 1 })
  db.update(users).set({ role: 2 }).where(eq(users.id, 'user-A1009')).run()
  // Two issues are brought to different points before people leave: one waits for the work, the
  // other for its acceptance.
  const toWork = await reported('hidden', 'A1003')
  const toAccept = await reported('hidden', 'A1003')
  const allocate = async ({ id }: { id: string }, rectifyLeaderId: string) => {
    const [task] = await tasksOf('A1009', id)
    return get('A1009', 'POST /HiddenDangerRecord/assignTask', {
      ...allocation,
      rectifyLeaderId,
      taskId: task!.id,
      problemId: id,
    })
  }
  await allocate(toWork, 'user-A1008')
  await allocate(toAccept, 'user-A1001')
  expect(await actions.submit('A1001', 'hidden', toAccept.id)).toMatchObject({ msg: '' })

  // With C1001 a mere member, A1009 is the last leader who could take over, so he may not leave.
  // This relies on the previous test having set A1004 back to role 1.
  lead('C1001', { role: 1 })
  expect(await call('A1009', 'PUT /User/accountUpdate', { id: 'user-A1009', isDisabled: 1 })).toMatchObject({
    msg: '有问题只能由您处理，请先处理',
  })
  lead('C1001', { role: 2 })
  await leave('A1008')
  await leave('A1009')
  // The work of A1008 comes back to a leader to be allocated anew, and it falls to C1001 because
  // A1009 has left too.
  expect(await tasksOf('C1001', toWork.id)).toMatchObject([{ workerId: 'user-C1001' }])
  expect(await actions.allocate('C1001', 'hidden', toWork.id)).toMatchObject({ msg: '' })
  expect(await actions.submit('A1001', 'hidden', toWork.id)).toMatchObject({ msg: '' })
  expect(await actions.accept('C1001', 'hidden', toWork.id)).toMatchObject({ msg: '' })
  // This acceptance was waiting when A1009 left, and C1001 can give it in his place.
  expect(await actions.accept('C1001', 'hidden', toAccept.id)).toMatchObject({ msg: '' })
})

test.each([
  ["on a leader's own report", 'C1001'],
  ['on his own order', 'B1001'],
])('whoever has put something right for others does not accept it: %s', async (_, reporter) => {
  const { id: problemId } = await reported('else', reporter, { rectifyWayState: 1 })
  const [order] = await tasksOf('C1001', problemId)
  // His own report is the leader's task from the start, but an order must be allocated first. With
  // rectifyWayState 1 he keeps the handling instead of naming a member.
  if (reporter === 'B1001')
    await get('C1001', 'POST /UnStandardIssues/assignTask', {
      ...allocation,
      rectifyWayState: 1,
      taskId: order!.id,
      problemId,
    })
  // Read again because allocating the order finishes its task and opens another. On the leader's
  // own report it is the same task as before.
  const [task] = await tasksOf('C1001', problemId)
  // B1001 is named as the one who did the work, which bars him from accepting it.
  const submit = () =>
    call('C1001', 'POST /UnStandardIssues/submitReview', {
      ...result,
      rectifyUserId: 'user-B1001',
      taskId: task!.id,
      problemId,
    })
  const setOther = (isDisabled: number) => db.update(users).set({ isDisabled }).where(eq(users.id, 'user-B1002')).run()

  // With B1002 disabled nobody in the district is left to accept. The result is refused, and the
  // task stays open, so the same call passes once he is back.
  setOther(1)
  expect(await submit()).toMatchObject({ msg: '未找到审批人，请联系管理员为本区队增设审批人' })
  setOther(0)
  expect(await submit()).toMatchObject({ msg: '' })
  expect(await actions.accept('B1001', 'else', problemId)).toMatchObject({ code: 1 })
  expect(await actions.accept('B1002', 'else', problemId)).toMatchObject({ msg: '' })
  // He reads what he has decided on wherever he works now.
  lead('B1002', { orgId: 'district-2' })
  expect(await call('B1002', 'GET /UnStandardIssues/findById', { id: problemId })).toMatchObject({ msg: '' })
  lead('B1002', { orgId: 'district-1' })
})

test("a helper sees the task of the person whom he helps, as that person's", async () => {
  const { id } = await reported('hidden', 'C1001')
  expect(await tasksOf('A1002', id)).toMatchObject([{ workerId: 'user-A1001' }])
  expect(await tasksOf('A1004', id)).toEqual([])
  // The id belongs to a hidden danger. Asked for under quality it is not found, even by a leader
  // who may read it.
  expect(await call('C1001', 'GET /QualityIssues/findById', { id })).toMatchObject({ msg: '记录不存在' })

  // How it came to that is none of his business.
  const { id: given } = await reported('hidden', 'A1003')
  await actions.allocate('C1001', 'hidden', given)
  // One task is open and none finished in his view, although the allocation by C1001 is a finished
  // task of the same issue.
  expect([(await tasksOf('A1002', given)).length, await tasksOf('A1002', given, 1)]).toEqual([1, []])
})

test('a team without a leader can report nothing that would wait for ever', async () => {
  // C1002 leads team-1-2. The direct write avoids the endpoint's own check of what he would leave
  // behind.
  db.update(users).set({ isDisabled: 1 }).where(eq(users.id, 'user-C1002')).run()
  const before = await get('B1001', 'GET /HiddenDangerRecord/pageQuery')
  expect(await call('B1001', 'POST /HiddenDangerRecord/add', { ...byDistrict, teamId: 'team-1-2' })).toMatchObject({
    msg: '该班组没有班组长，无法分派整改，请联系管理员指定班组长',
  })
  // The whole page must be equal to the one before, so a refused report may not leave an issue
  // without a task.
  expect(await get('B1001', 'GET /HiddenDangerRecord/pageQuery')).toEqual(before)
  // Later tests act as C1002 again and need him enabled.
  db.update(users).set({ isDisabled: 0 }).where(eq(users.id, 'user-C1002')).run()
})

test('registers keep who, when and where, in either form of a date', async () => {
  // The date has no leading zeros and must come back as 2026-03-05. The other form, milliseconds,
  // is tried with a day in the future, which can only be refused as such if it was understood.
  const report = {
    type: '1',
    accidentTime: '2026-3-5',
    reason: '矿车掉道',
    disposeRes: '已复轨',
    description: '',
    teamId: 'team-1-2',
    planId: plan!.id,
    fileList: form.fileList,
  }
  await get('B1001', 'POST /AccidentRecord/add', report)
  expect(
    await call('B1001', 'POST /AccidentRecord/add', { ...report, accidentTime: Date.now() + 2 * 86_400_000 }),
  ).toMatchObject({ msg: '事故时间不能晚于今天' })
  expect(await call('B1001', 'POST /AccidentRecord/add', { ...report, teamId: '' })).toMatchObject({
    msg: '请选择事故班组',
  })
  const {
    content: [accident],
  } = await get('B1001', 'GET /AccidentRecord/pageQuery')
  // C1002 leads the team that had the accident and may read it. C1001, from another team of the
  // same district, may not.
  expect(await get('C1002', 'GET /AccidentRecord/findById', { id: accident!.id })).toMatchObject({
    accidentTime: '2026-03-05',
    reason: '矿车掉道',
    disposeRes: '已复轨',
    planId: plan!.id,
    fileList: [{ fileName: 'a.jpg' }],
    teamName: '综采一队生产二班',
  })
  expect(await call('C1001', 'GET /AccidentRecord/findById', { id: accident!.id })).toMatchObject({ msg: '记录不存在' })

  const violation = {
    nature: '1',
    type: '2',
    checkLevel: '1',
    occurTime: Date.now(),
    description: '未戴安全帽',
    disposeResult: '罚款',
  }
  expect(await call('C1001', 'POST /ThreeViolateRecord/add', { ...violation, userList: [] })).toMatchObject({
    msg: '请选择违规人员',
  })
  await get('C1001', 'POST /ThreeViolateRecord/add', { ...violation, userList: ['user-A1002', 'user-A1003'] })
  const {
    content: [entry],
  } = await get('C1001', 'GET /ThreeViolateRecord/pageQuery')
  expect(entry!.userNames.split(',')).toHaveLength(2)
  // C1002 can read this id as an accident, so the refusal shows that one register does not give
  // out entries of another.
  expect(await call('C1002', 'GET /ThreeViolateRecord/findById', { id: accident!.id })).toMatchObject({
    msg: '记录不存在',
  })
})

test('what was found on a day stands in the day of whom it names, and in no other', async () => {
  const [day, next] = ['2026-03-05', '2026-03-06']
  const entry = {
    ...{ nature: '1', type: '2', checkLevel: '1', description: '未戴安全帽', planId: plan!.id, occurTime: day },
    ...{ disposeResult: '罚款', punishBasis: '第三条', userList: ['user-A1004'], fileList: form.fileList },
  }
  await get('C1001', 'POST /ThreeViolateRecord/add', entry)
  // The later keys win: the day of the check and the person answerable replace those of filledIn,
  // while A1005 stays a helper.
  const issue = { ...filledIn, checkTime: day, directorList: ['user-A1004'] }
  await get('C1001', 'POST /QualityIssues/add', issue)
  const foundOn = async (who: string, assessDate: string) => {
    const asked = { membersId: `user-${who}`, assessDate }
    const { threeViolateRecord, qualityIssues } = await get('C1001', 'GET /DailyAssess/dailyAssessDetail', asked)
    return [threeViolateRecord, qualityIssues]
  }
  // The people, the plan and the files are taken out because they are not compared in the form in
  // which they were sent. The remaining words must come back unchanged.
  const { userList: _, planId: __, fileList: ___, ...words } = entry
  const about = {
    orgName: '综采一队生产一班',
    createdName: '朱庆丰',
    userNames: (await get('A1004', 'GET /User/query', { orgId: 'team-1-1' })).find(({ id }) => id === 'user-A1004')!
      .name,
  }
  expect(await foundOn('A1004', day)).toMatchObject([
    [{ ...words, ...about, fileList: [{ fileName: 'a.jpg' }] }],
    [{ ...about, description: '顶网破损', checkTime: day, exDirectorName: '外委队', dealResult: '已设警示' }],
  ])
  // A part with nothing in it is left out of the reply, so undefined is expected and not an empty
  // list.
  const nothing = [undefined, undefined]
  // Tries the same person a day later and another person on the same day. A1005 helps with that
  // issue, and helping does not bring it into his day.
  expect([await foundOn('A1004', next), await foundOn('A1005', day)]).toEqual([nothing, nothing])
})

test('a record names the unit of whoever has made it, and tells people of one name apart', async () => {
  const occurTime = '2026-03-10'
  // A1005 takes over the name of A1004 and keeps it for the rest of the run.
  client.exec("UPDATE user SET name = (SELECT name FROM user WHERE id = 'user-A1004') WHERE id = 'user-A1005'")
  const { name } = findUser('user-A1004')!
  const entry = {
    ...{ nature: '1', type: '2', checkLevel: '1', description: '未戴安全帽', planId: plan!.id, occurTime },
    ...{ disposeResult: '罚款', teamId: 'team-1-1', userList: ['user-A1004', 'user-A1005'], fileList: form.fileList },
  }
  await get('B1001', 'POST /ThreeViolateRecord/add', entry)
  const asked = { membersId: 'user-A1004', assessDate: occurTime }
  const read = async () => (await get('C1001', 'GET /DailyAssess/dailyAssessDetail', asked)).threeViolateRecord
  // With equal names only the job number behind each tells the two apart.
  const made = { orgName: '综采一队', userNames: `${name}-A1004,${name}-A1005` }
  expect(await read()).toMatchObject([made])
  // He did so as somebody of the district, wherever he goes tomorrow.
  client.exec("INSERT INTO stay VALUES ('user-B1001', 'district-1', date('now', '+1 day'))")
  // The row in stay names district-1 with tomorrow's date, while the user himself now belongs to
  // district-2. The record must keep the unit of its own day.
  client.exec("UPDATE user SET org_id = 'district-2' WHERE id = 'user-B1001'")
  expect(await read()).toMatchObject([made])
  // Both changes are undone, as later tests need B1001 in district-1.
  client.exec(
    "UPDATE user SET org_id = 'district-1' WHERE id = 'user-B1001'; DELETE FROM stay WHERE user_id = 'user-B1001'",
  )
})

test('the lists of a year have as many rows as are asked for, and the newest', async () => {
  const teamIdList = 'team-1-1'
  // One path reads the issues and the other a register, so the limit is checked for both.
  for (const path of ['GET /HiddenDangerRecord/queryInYearApp', 'GET /ThreeViolateRecord/queryInYearApp'] as const) {
    // No size is sent here. More than one row must come back, or the cut to a single row would
    // prove nothing.
    const all = await get('C1001', path, { year, teamIdList })
    expect(all.length).toBeGreaterThan(1)
    expect(await get('C1001', path, { year, teamIdList, size: 1 })).toEqual(all.slice(0, 1))
  }
})

const denied = '您没有此操作的权限'
const strange = expect.stringContaining('不在本单位')
// The last three columns are the expected messages for a violation, an accident and a quality
// issue, and an empty one means success. The accident names no person, so only the member is
// turned away there, whereas he may well report an issue of quality that names a colleague.
test.each([
  ['a member names nobody in the registers', 'A1001', 'user-A1002', denied, denied, ''],
  ['a leader names his team', 'C1001', 'user-A1002', '', '', ''],
  ['and no other team', 'C1001', 'user-C1002', strange, '', strange],
  ['a district names any of its teams', 'B1001', 'user-C1002', '', '', ''],
  ['and no other district', 'B1001', 'user-C1004', strange, '', strange],
])('who enters whom: %s', async (_, who, named, violation, accident, quality) => {
  // One body serves three endpoints, which get the fields of the others along with their own.
  const entry = { ...byDistrict, ...byLeader, nature: '1', occurTime: Date.now(), disposeResult: '罚款' }
  const entries = async () => (await get('B1001', 'GET /ThreeViolateRecord/pageQuery')).totalElements
  const before = await entries()
  expect(await call(who, 'POST /ThreeViolateRecord/add', { ...entry, userList: [named] })).toMatchObject({
    msg: violation,
  })
  // Number(!violation) is 1 for an empty message and 0 for a refusal, so a refused entry must not
  // raise the total.
  expect(await entries()).toBe(before + Number(!violation))
  expect(
    await call(who, 'POST /AccidentRecord/add', {
      ...entry,
      accidentTime: Date.now(),
      reason: '掉道',
      disposeRes: '已复轨',
    }),
  ).toMatchObject({ msg: accident })
  expect(await call(who, 'POST /QualityIssues/add', { ...entry, directorList: [named] })).toMatchObject({
    msg: quality,
  })
})

test.each([
  ['all teams of a district', 'B1001', 'team-1-1,team-1-2,team-1-3', true],
  ['no teams', 'B1001', '', false],
  ['a team of others', 'C1001', 'team-2-1', false],
])('the overview of the year counts what it lists: %s', async (_, who, teams, hasSome) => {
  const counts = await get(who, 'GET /InspectionReport/group/countWithYear', { year, orgIdList: teams })
  // The size has to exceed the number of hidden dangers in the list, or the list would be cut and
  // fall short of the count.
  const listed = await get(who, 'GET /HiddenDangerRecord/queryInYearApp', { year, teamIdList: teams, size: 200 })
  expect(counts.hidden).toBe(listed.length)
  expect(counts.hidden > 0).toBe(hasSome)
  // The home page adds up the asker's own teams whatever was asked for here, so its total can be
  // compared only where the case names all of them.
  if (!hasSome) return
  const total = Object.values(counts).reduce((sum, num) => sum + num)
  expect(await get(who, 'GET /InspectionScreen/countInspection', { countType: 1 })).toEqual({ total })
})

test('who reports an issue follows what is done about it, the newest first, and finds it by its text', async () => {
  // This text must occur in no other issue, as the search for part of it has to yield exactly one
  // row.
  const { id } = await reported('hidden', 'B1001', { description: '联轴器护罩缺失' })
  const followed = async (query: object) =>
    (await get('B1001', 'GET /ProblemRectification/pageQuery', { size: 500, ...query })).content
  const all = await followed({})
  expect(all[0]).toMatchObject({ problemId: id, submitterId: 'user-B1001', description: '联轴器护罩缺失' })
  expect((await followed({ blurry: '护罩缺失' })).map(({ problemId }) => problemId)).toEqual([id])
  // Rows are found by the name of the reporter too. B1001 follows what he has reported himself, so
  // his name brings back the whole list.
  expect(await followed({ blurry: all[0]!.submitterName })).toEqual(all)
  // An exact mirror image is demanded, so rows of the same time need a fixed order among
  // themselves that turns round as well.
  expect(await followed({ orderBy: 'submitTime_ASC' })).toEqual(all.toReversed())

  // It stands there once, with the step that it has come to.
  expect(await actions.allocate('C1001', 'hidden', id)).toMatchObject({ msg: '' })
  // The issue has two tasks by now, the finished order and the open work, and just the later one
  // may be listed.
  const steps = (await followed({})).filter(({ problemId }) => problemId === id)
  expect(steps).toMatchObject([{ taskType: taskTypeOf('hidden', 1), status: 0 }])

  // What was given back to be given out anew is counted and listed once.
  for (const who of ['A1003', 'B1001', 'C1001']) {
    const tasks = (await get(who, 'GET /ProblemRectification/pageQuery', { size: 500 })).content
    const counts = await get(who, 'GET /ProblemRectification/countGroupBy')
    // Open and finished tasks have status 0 and 1, so a higher one would be a task that should no
    // longer show.
    expect(tasks.filter(({ status }) => status > 1)).toEqual([])
    for (const { status: taskType, num } of counts)
      expect(tasks.filter(task => task.taskType === taskType)).toHaveLength(num)
    // The loop above checks only types that have a count. Comparing the sums also finds listed
    // tasks whose type was not counted.
    expect(counts.reduce((sum, { num }) => sum + num, 0)).toBe(tasks.length)
  }
})

// The last column gives the units that accept, in their order. A member's work on an order of the
// district passes his team first and then the district. When a leader did the work, the step of
// the team falls away, even if another leader gave it out.
test.each<[string, Role, string, Role, string[]]>([
  ['a member', Role.leader, 'user-C1001', Role.member, ['team-1-1']],
  ['the leader who gave it out', Role.leader, 'user-C1001', Role.leader, ['district-1']],
  ['a member', Role.district, 'user-C1001', Role.member, ['team-1-1', 'district-1']],
  ['the leader who gave it out', Role.district, 'user-C1001', Role.leader, ['district-1']],
  ['another leader', Role.district, 'user-C1002', Role.leader, ['district-1']],
])('what %s puts right, reported by a %i, is accepted by whom it should be', (_, client, allocatorId, role, units) => {
  // The person follows from the role. In the last row C1001 did the work while C1002 had allocated
  // it.
  const id = role === Role.member ? 'user-A1001' : 'user-C1001'
  // The cast lets four fields pass for a whole issue. If approvers comes to read another field, it
  // would be undefined here without a type error.
  const issue = { client, allocatorId, teamId: 'team-1-1', submitterId: 'user-B1001' } as Issue
  expect(approvers(issue, { id, role }).map(({ orgId }) => orgId)).toEqual(units)
})
