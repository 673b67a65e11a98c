/*
 * Follows issues through refusal, repetition and changes of staff, using the endpoints as the
 * users would and reading the outcome from task lists, messages and daily assessments. The tests
 * share one database and one faked clock, which they set with on; what a test changes in the users
 * table stays changed until it is put back. Most issues come from C1001 and go to A1001, with
 * A1002 as helper and 17 March as the deadline.
 */
import { eq } from 'drizzle-orm'
import { expect, test, vi } from 'vitest'
import { users } from '../directory/tables'

// A Monday in the morning.
vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-03-15T09:00:00+08:00') })
/**
 * Loaded only after the clock is faked; a static import would be hoisted above that.
 */
const { db } = await import('../../core/database')
const { moveTo, testServer } = await import('../../testing')
const { call, get, decide } = await testServer()

/**
 * The day goes into the string unpadded, so it needs two digits.
 */
const on = (day: number) => moveTo(`2027-03-${day}T09:00`)
const report = {
  type: '1',
  urgencyDegree: '2',
  checkLevel: '1',
  rectifyWayState: 2,
  teamRectifyPeriod: '2027-03-17',
  teamRectifyRequire: '补网',
  rectifyLeaderId: 'user-A1001',
  rectifyHelperList: ['user-A1002'],
}

/** C1001 gives something to A1001. */
async function given(description: string, checkDate?: string): Promise<string> {
  await get('C1001', 'POST /HiddenDangerRecord/add', { ...report, description, checkDate })
  // Takes the first row, counting on the list to put the newest issue first.
  return (await get('C1001', 'GET /HiddenDangerRecord/pageQuery')).content[0]!.id
}
const waitingFor = async (who: string, problemId: string) =>
  (await get(who, 'GET /ProblemRectification/queryHelper', { status: 0 })).filter(task => task.problemId === problemId)
/**
 * Uses call instead of get so that refusals can be read from msg and code; an empty msg means
 * success. Leaving out taskId repeats a refused result.
 */
const send = (who: string, problemId: string, rectifyTime: string, taskId?: string) =>
  call(who, 'POST /HiddenDangerRecord/submitReview', { problemId, taskId, rectifyTime, rectifyResult: '已装网' })
const newsOf = async (who: string) =>
  (await get(who, 'GET /StationMessage/pageQuery', { type: 6 })).content.map(({ title, context }) => title + context)

/** How a day's assessment tells of it: not at all, done, or missed. */
async function told(who: string, description: string, days: number[]): Promise<(string | undefined)[]> {
  const rows = days.map(async day => {
    const found = await get('C1001', 'GET /DailyAssess/dailyAssessDetail', {
      membersId: `user-${who}`,
      assessDate: `2027-03-${day}`,
    })
    const row = found.hiddenDangerRecordFectify?.find(issue => issue.description === description)
    // The flag outranks the status: a row with status 5 and exceptionFlag set reads 'missed', not
    // 'open'. No row at all stays undefined.
    return row && (row.exceptionFlag ? 'missed' : row.status === 1 || row.status === 5 ? 'open' : 'done')
  })
  return Promise.all(rows)
}

test.each(['2027-03-14', '2027-03-16'])('on the 15th a phone that is a day off says %s, and means today', async day => {
  const id = await given('锚杆松动')
  const [task] = await waitingFor('A1001', id)
  expect(await send('A1001', id, day, task!.id)).toMatchObject({ msg: '' })
  expect(await get('C1001', 'GET /HiddenDangerRecord/findById', { id })).toMatchObject({ rectifyTime: '2027-03-15' })
})

test('what was put right before it was reported keeps its day', async () => {
  const id = await given('漏油', '2027-03-12')
  const [task] = await waitingFor('A1001', id)
  // Checked on the 12th, so the 14th lies within the allowed days and is stored as sent. In the
  // test above the same 14th became the 15th, because the check was on the 15th.
  expect(await send('A1001', id, '2027-03-14', task!.id)).toMatchObject({ msg: '' })
  expect(await get('C1001', 'GET /HiddenDangerRecord/findById', { id })).toMatchObject({ rectifyTime: '2027-03-14' })
})

test('a refused result is no result: it waits for whoever sent it, and his days tell so', async () => {
  const id = await given('护网缺失')
  on(16)
  const [task] = await waitingFor('A1001', id)
  // One day off is tolerated, two are not: the 13th is two days before the check on the 15th, and
  // the 18th two days after today, the 16th.
  expect(await send('A1001', id, '2027-03-13', task!.id)).toMatchObject({ msg: '整改时间不能早于检查时间' })
  expect(await send('A1001', id, '2027-03-18', task!.id)).toMatchObject({ msg: '整改时间不能晚于今天' })
  expect(await send('A1001', id, '2027-03-16', task!.id)).toMatchObject({ msg: '' })
  on(18)
  expect(await waitingFor('A1001', id)).toEqual([])
  // Nothing before the report on the 15th, open that day, done on the 16th, and nothing
  // afterwards.
  expect(await told('A1001', '护网缺失', [14, 15, 16, 17])).toEqual([undefined, 'open', 'done', undefined])

  await decide('C1001', id, '不同意')
  expect(await waitingFor('A1001', id)).toMatchObject([{ workerId: 'user-A1001', problemStatus: 5 }])
  // The helper sees the same task, which still names A1001 as its worker.
  expect(await waitingFor('A1002', id)).toMatchObject([{ workerId: 'user-A1001' }])
  expect((await newsOf('A1001'))[0]).toMatch(/^整改驳回（隐患）护网缺失[^]*业务待办/)
  // The refusal changes days already past: the 16th turns from done to open, and the 17th, the
  // deadline, turns to missed. The helper's days read the same.
  for (const who of ['A1001', 'A1002'])
    expect(await told(who, '护网缺失', [14, 15, 16, 17, 18, 19])).toEqual([
      undefined,
      'open',
      'open',
      'missed',
      'open',
      'open',
    ])

  // He says once more that it was done long ago.
  on(19)
  expect(await send('A1001', id, '2027-03-16')).toMatchObject({ msg: '' })
  // The first call closed the task, so there is nothing left to repeat.
  expect(await send('A1001', id, '2027-03-16')).toMatchObject({ code: 1 })
  expect(await waitingFor('A1001', id)).toEqual([])
  await decide('C1001', id)
  // Claiming the 16th does not restore that day: it stays open and the 17th missed, while the work
  // counts as done on the 18th, the day of the refusal.
  expect(await told('A1001', '护网缺失', [16, 17, 18, 19])).toEqual(['open', 'missed', 'done', undefined])
})

test.each([
  ['whoever gave the order', 'B1001', 0],
  ['once he has left, his colleagues', 'B1002', 1],
])('a district learns why its order is not carried out: %s', async (_, told, isDisabled) => {
  // The workers named in report play no part here: a district's order waits for the team's leader
  // to decide.
  const order = { ...report, description: '管线乱', teamId: 'team-1-1', rectifyPeriod: '2027-03-30' }
  await get('B1001', 'POST /StandardIssues/add', { ...order, rectifyRequire: '吊挂' })
  const { id } = (await get('C1001', 'GET /StandardIssues/pageQuery')).content[0]!
  const [task] = await waitingFor('C1001', id)
  const kept = { isRectify: 1, keepReason: '巷道下周封闭', taskId: task!.id, problemId: id }
  const reporter = eq(users.id, 'user-B1001')
  // Done between order and decision, because those to be told are looked up when the leader
  // decides.
  db.update(users).set({ isDisabled }).where(reporter).run()
  await get('C1001', 'POST /StandardIssues/assignTask', kept)
  expect((await newsOf(told))[0]).toMatch(/^不予整改（标准化问题）管线乱[^]*巷道下周封闭/)
  // The users table is shared, so B1001 is enabled again for the tests that follow.
  db.update(users).set({ isDisabled: 0 }).where(reporter).run()
})

test.each([
  ['before he leaves', 'A1007'],
  ['after it', 'A1006'],
  ['before he is moved to another district', 'A1005'],
])('a result that is refused %s goes back to the leader, who gives the work to somebody else', async (when, who) => {
  const description = `积水 ${who}`
  // Each case sets the clock back, as the one before ended on the 20th. The issues thus share a
  // time of creation and are told apart by description.
  on(19)
  const isMoved = when.includes('moved')
  // The move is written straight to the table, so no handler runs at that moment; what is expected
  // on the 20th must come about without one.
  const leave = () =>
    isMoved
      ? db
          .update(users)
          .set({ orgId: 'team-2-1' })
          .where(eq(users.id, `user-${who}`))
          .run()
      : get(who, 'PUT /User/accountUpdate', { id: `user-${who}`, isDisabled: 1 })
  await get('C1001', 'POST /HiddenDangerRecord/add', { ...report, description, rectifyLeaderId: `user-${who}` })
  const { content } = await get('C1001', 'GET /HiddenDangerRecord/pageQuery')
  const { id } = content.find(issue => issue.description === description)!
  const [task] = await waitingFor(who, id)
  await send(who, id, '2027-03-19', task!.id)
  // A1006 leaves while his result still awaits acceptance, the other two once the refused task is
  // theirs again.
  if (when === 'after it') await leave()
  await decide('C1001', id, '不同意')
  if (when !== 'after it') await leave()

  on(20)
  const find = () => get('C1001', 'GET /HiddenDangerRecord/findById', { id })
  const nothing = { rectifyResult: '', rectifyTime: null, rectifyUserId: '', rectifyFileList: [], rectifyType: null }
  const undone = { teamRectifyPeriod: null, teamRectifyRequire: '', rectifyLeaderName: '', rectifyHelpers: [] }
  // The issue is back to undecided: the assignment and everything the former worker entered are
  // gone.
  expect(await find()).toMatchObject({ status: 0, applyStatus: null, ...undone, ...nothing })
  const [assignment] = await waitingFor('C1001', id)
  await get('C1001', 'POST /HiddenDangerRecord/assignTask', { ...report, taskId: assignment!.id, problemId: id })
  expect(await waitingFor('A1001', id)).toHaveLength(1)
  // An open result task exists, but the new assignment has taken the issue out of the refused
  // state, so the task must be named.
  expect(await send('A1001', id, '2027-03-19')).toMatchObject({ msg: '该问题没有可重新提交的整改结果' })
  const [again] = await waitingFor('A1001', id)
  expect(await send('A1001', id, '2027-03-20', again!.id)).toMatchObject({ msg: '' })

  // What is refused to the successor is his task, not that of whoever was there before him.
  await decide('C1001', id, '不同意')
  const tasks = await get('A1001', 'GET /ProblemRectification/queryHelper')
  expect(tasks.filter(task => task.problemId === id)).toMatchObject([{ id: again!.id, status: 0 }])
  // The successors answer for the issue only from the 20th, when they got it.
  for (const successor of ['A1001', 'A1002'])
    expect(await told(successor, description, [18, 19, 20])).toEqual([undefined, undefined, 'open'])
  // Whoever was disabled keeps his 19th; which of the words it shows is left open.
  if (!isMoved) expect(await told(who, description, [18, 19])).toEqual([undefined, expect.any(String)])
  expect(await send('A1001', id, '2027-03-20')).toMatchObject({ msg: '' })
  await decide('C1001', id)

  const { status, applyId } = await find()
  expect(status).toBe(4)
  const { historyList } = await get('C1001', 'GET /Apply/findProcess', { id: applyId! })
  // One application spans both workers. Entries without a result show their comment, such as the
  // withdrawal after the first worker left.
  expect(historyList.map(({ result, comments }) => result || comments)).toEqual([
    '不同意',
    '撤销申请',
    '重新提交',
    '不同意',
    '重新提交',
    '同意',
  ])
})

test('what a leader has others put right is followed by the next leader of the team once he leads another one', async () => {
  on(21)
  // With way 1 the work is done by others, and the task of reporting the result falls to C1001
  // himself.
  await get('C1001', 'POST /HiddenDangerRecord/add', { ...report, description: '风筒破损', rectifyWayState: 1 })
  const { id } = (await get('C1001', 'GET /HiddenDangerRecord/pageQuery')).content[0]!
  const change = (who: string, values: object) =>
    db
      .update(users)
      .set(values)
      .where(eq(users.id, `user-${who}`))
      .run()
  on(22)
  expect(await waitingFor('C1001', id)).toHaveLength(1)
  change('C1001', { orgId: 'team-1-2' })
  change('A1003', { role: 2 })
  on(23)
  // The result task does not move along with C1001: the issue returns to undecided, and A1003 is
  // asked to assign it anew.
  expect(await waitingFor('C1001', id)).toEqual([])
  expect(await waitingFor('A1003', id)).toMatchObject([{ problemStatus: 0 }])
  expect((await newsOf('A1003'))[0]).toMatch(/^问题上报（隐患）风筒破损[^]*原整改人员已离开，请重新下发/)
  change('A1003', { role: 1 })
  change('C1001', { orgId: 'team-1-1' })
})
