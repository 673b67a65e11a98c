/*
 * Plays approvals through from submission to the last decision, with requests to a test server and
 * direct calls to the service. One kind is registered with hooks that write down what they hear,
 * and small helpers submit, decide and ask who has something waiting. The tests share one
 * database, one clock and the `heard` list, so each uses record ids of its own, and changes to
 * people carry over into the tests below.
 */
import { expect, test, vi } from 'vitest'
import type { Kind } from '../../../contract/approvals/kinds'
import { client, db } from '../../core/database'
import { moveTo, testServer } from '../../testing'
import { findUser } from '../directory/service'
import { leaves } from '../leave/tables'
import { applicationOf, giveUp, recordsOf, registerFamily, submitForApproval, type Step } from './service'

// Only `Date` is replaced, so real timers still run while requests are awaited. The clock stands
// still until `moveTo`, which is why times can be compared exactly.
vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-03-16T08:00:00+08:00') })
const { call, get } = await testServer()

const kind: Kind = '物料退库申请'
/** What the feature that owns the records has heard. */
let heard: unknown[][] = []
registerFamily(kind, {
  summary: id => `锚杆 ${id}`,
  // The two ids name somebody who did the work and so may not decide; for all other records this
  // gives undefined.
  worker: id => ({ 'of-another': 'user-C1001', 'of-the-last': 'user-B1001' })[id],
  // A1003 takes no part in any approval here and can read a history only through this hook.
  isShownTo: (_, { id }) => id === 'user-A1003',
  onSubmitted: id => heard.push(['submitted', id]),
  onPassed: (id, { name }) => heard.push(['passed', id, name]),
  onRefused: (id, { name }, reason) => heard.push(['refused', id, name, reason]),
  onRevoked: id => heard.push(['revoked', id]),
})

const nameOf = (who: string) => findUser(`user-${who}`)!.name
const submit = (who: string, id: string, steps?: Step[]) => submitForApproval(kind, id, findUser(`user-${who}`)!, steps)
const waiting = async (who: string, id: string) =>
  (await get(who, 'GET /userTask/taskListByCategorySearchList')).filter(({ businessKey }) => businessKey === id)
async function decide(who: string, id: string, result = '同意', message = '') {
  // When nothing waits for this person, empty ids are sent, so the server refuses the request and
  // the helper does not fail on a missing entry.
  const [
    { taskId, processInstanceId: instanceId, vars } = { taskId: '', processInstanceId: '', vars: { applyId: '' } },
  ] = await waiting(who, id)
  return call(who, 'POST /Process/completeTask', { result, message, taskId, instanceId, applyId: vars.applyId })
}
/** Who of these finds the application among what waits for him. */
async function asked(id: string, people = ['A1002', 'C1001', 'C1002', 'B1001', 'B1002', 'B1003']): Promise<string[]> {
  // The answers keep the order of `people`, so the place in one list fits the other.
  const lists = await Promise.all(people.map(who => waiting(who, id)))
  return people.filter((_, place) => lists[place]!.length)
}
/**
 * The tests expect 1 after submission, 2 when the first of two steps is agreed to, 3 when passed,
 * 4 when refused and 5 when taken back.
 */
const stateOf = (id: string) => applicationOf(id)!.applyState
const historyOf = (who: string, id: string) => call(who, 'GET /Apply/findProcess', { id: applicationOf(id)!.id })

test('refused by the district and sent again: everybody reads the same story, with its times', async () => {
  heard = []
  submit('A1001', 'order')
  const { id: applyId, instanceId } = applicationOf('order')!
  // The first time is when the step was opened, the second when the round was submitted. After
  // C1001 agrees at 08:10 they differ: the district's step dates from 08:10, the submission still
  // from 08:00.
  const step = (createTime: string, submitted: string) => ({
    ...{ processInstanceId: instanceId, businessKey: 'order', preTaskAssignee: nameOf('A1001') },
    taskId: expect.any(String),
    createTime: `2027-03-16 ${createTime}:00`,
    vars: {
      ...{ applyId, type: kind, businessForm: '/check/materialReturn' },
      CURRENT_CREATETIME: `2027-03-16 ${submitted}:00`,
    },
  })
  expect(await waiting('C1001', 'order')).toEqual([step('08:00', '08:00')])
  moveTo('2027-03-16T08:10')
  await decide('C1001', 'order')
  expect([stateOf('order'), await waiting('B1001', 'order')]).toEqual([2, [step('08:10', '08:00')]])
  moveTo('2027-03-16T08:20')
  await decide('B1001', 'order', '不同意', '数量不对')
  expect([stateOf('order'), await asked('order')]).toEqual([4, []])
  // His colleague was asked, too.
  expect(await historyOf('B1002', 'order')).toMatchObject({ code: 0 })

  moveTo('2027-03-16T08:30')
  // A new round begins with the team again, although C1001 had already agreed in the first one.
  submit('A1001', 'order')
  const again = { statusText: '重新提交' }
  expect(await waiting('C1001', 'order')).toEqual([{ ...step('08:30', '08:30'), ...again }])
  moveTo('2027-03-16T08:40')
  await decide('C1001', 'order')
  expect(await waiting('B1002', 'order')).toEqual([{ ...step('08:40', '08:30'), ...again }])
  await decide('B1002', 'order', '同意', '可以')

  // C1001's two agreements are missing because hooks hear only of a final result, not of a step in
  // between.
  expect(heard).toEqual([
    ['submitted', 'order'],
    ['refused', 'order', nameOf('B1001'), '数量不对'],
    ['submitted', 'order'],
    ['passed', 'order', nameOf('B1002')],
  ])
  const { content } = await get('A1001', 'GET /Apply/pageQuery', { blurry: '锚杆 order' })
  expect(content).toEqual([
    {
      ...{ id: applyId, instanceId, sourceId: 'order', flowClass: kind, applyState: 3 },
      ...{ createdBy: 'user-A1001', createdName: nameOf('A1001'), createdTime: '2027-03-16 08:00:00' },
    },
  ])
  const event = (time: string, who: string, result: string, comments = '') => ({
    ...{ userNameNow: nameOf(who), avatarPath: findUser(`user-${who}`)!.avatar },
    ...{ endTime: `2027-03-16 ${time}:00`, result, comments },
  })
  // The first submission is no event and shows only as the start time. The second is one, with an
  // empty result. Two decisions share 08:40, so their order rests on the event ids.
  const story = {
    userNameStart: nameOf('A1001'),
    userAvatarPath: findUser('user-A1001')!.avatar,
    startTime: '2027-03-16 08:00:00',
    historyList: [
      event('08:10', 'C1001', '同意'),
      event('08:20', 'B1001', '不同意', '数量不对'),
      event('08:30', 'A1001', '', '重新提交'),
      event('08:40', 'C1001', '同意'),
      event('08:40', 'B1002', '同意', '可以'),
    ],
  }
  // A colleague to whom the record is shown reads it, too, and nobody else.
  for (const who of ['A1001', 'A1003', 'C1001', 'B1001'])
    expect(await historyOf(who, 'order'), who).toMatchObject({ code: 0, data: story })
  for (const who of ['A1002', 'C1002', 'B1003']) expect((await historyOf(who, 'order')).code, who).toBe(1)
})

test('to whom a record is shown without a part in it reads it together with its history', async () => {
  // This registers the leave kind with an `isShownTo` hook of its own. Only `read` is used, so the
  // form functions can pass records through unchanged.
  const { read } = recordsOf(
    '请假申请',
    leaves,
    (leave: typeof leaves.$inferSelect) => leave,
    ({ leaveReason }) => leaveReason,
    { formOf: leave => leave, parts: {} },
    { isShownTo: (_, { id }) => id === 'user-A1003' },
  )
  const id = 'leave-shown'
  const days = { beginTime: '2027-03-20', endTime: '2027-03-20', leaveDays: 1 }
  const leave = { id, userId: 'user-A1001', leaveTypeId: '', ...days, leaveReason: '复查', fliePath: [] }
  // The row is written directly to give it a known id. It then has to be submitted by hand, since
  // `read` takes state and creation time from the application.
  db.insert(leaves).values(leave).run()
  submitForApproval('请假申请', id, findUser('user-A1001')!)

  expect(read(id, findUser('user-A1003')!)).toMatchObject(leave)
  expect(await historyOf('A1003', id)).toMatchObject({ code: 0 })
  expect(() => read(id, findUser('user-A1002')!)).toThrow('没有查看')
  expect(await historyOf('A1002', id)).toMatchObject({ code: 1 })
})

test('whoever did the work decides on no step of it', async () => {
  submit('A1001', 'of-another')
  // C1001 leads the team but did the work, so the first step falls to the district. B1001 decides
  // it and is then barred from the second, which leaves B1002.
  expect(await asked('of-another')).toEqual(['B1001', 'B1002'])
  await decide('B1001', 'of-another')
  expect(await asked('of-another')).toEqual(['B1002'])
  // Both steps ask the same team. C1001 decides the first, may not decide again in this round, and
  // the second goes up to the district.
  submit('A1001', 'of-both', [{ orgId: 'team-1-1' }, { orgId: 'team-1-1' }])
  await decide('C1001', 'of-both')
  expect(await asked('of-both')).toEqual(['B1001', 'B1002'])
})

test('what was refused to somebody who has left is over, until others take it on under his name', async () => {
  heard = []
  // The change is made in the database itself, so no code of the application reacts to it at that
  // moment.
  const leave = (who: string) => client.exec(`update user set is_disabled = 1 where id = 'user-${who}'`)
  submit('A1004', 'left')
  submit('A1004', 'agreed')
  leave('A1004')
  await decide('C1001', 'left', '不同意')
  // Only the refused application is taken back. The other still waits for an answer and stays at
  // 1, although its applicant has left, too.
  expect([stateOf('left'), stateOf('agreed')]).toEqual([5, 1])
  expect(heard.at(-1)).toEqual(['revoked', 'left'])

  // A1005 takes it on, leaves and is refused, and then A1006 takes it on. The history names A1004
  // both times, because `startedBy` is set at the first handover and kept at the second.
  for (const who of ['A1005', 'A1006']) {
    submit(who, 'left')
    expect([applicationOf('left')!.createdBy, stateOf('left'), await asked('left')]).toEqual([
      ...[`user-${who}`, 1, ['C1001']],
    ])
    const { data } = await historyOf(who, 'left')
    expect(data.userNameStart).toBe(nameOf('A1004'))
    leave(who)
    if (who === 'A1005') await decide('C1001', 'left', '不同意')
  }
})

test('what was refused is given up for others to take it on, and nothing else is', async () => {
  submit('A1001', 'given-up')
  expect([giveUp('given-up'), stateOf('given-up')]).toEqual([false, 1])
  await decide('C1001', 'given-up', '不同意')
  // A refusal alone does not free the record: it still belongs to A1001 until `giveUp` moves it
  // from 4 to 5.
  expect(() => submit('A1002', 'given-up')).toThrow('只能提交自己的申请')
  expect([giveUp('given-up'), stateOf('given-up')]).toEqual([true, 5])
  submit('A1002', 'given-up')
  expect(applicationOf('given-up')).toMatchObject({ createdBy: 'user-A1002', applyState: 1 })
})

test('somebody who is named decides alone, until he has moved or left', async () => {
  submit('A1001', 'named', [{ orgId: 'district-1', userId: 'user-B1002' }])
  submit('A1001', 'named-leader', [{ orgId: 'team-1-1', userId: 'user-C1001' }])
  expect([await asked('named'), await asked('named-leader')]).toEqual([['B1002'], ['C1001']])

  client.exec("update user set org_id = 'team-1-2' where id = 'user-C1001'")
  client.exec("update user set is_disabled = 1 where id = 'user-B1002'")
  const left = ['C1001', 'B1001']
  // B1002 has left, so another decider of the district steps in for him. C1001 now belongs to
  // another team, and his old team's step goes up to the district.
  expect([await asked('named', left), await asked('named-leader', left)]).toEqual([['B1001'], ['B1001']])
  // Whoever steps in also reads what he decides on.
  expect([await historyOf('B1001', 'named-leader'), await historyOf('C1001', 'named-leader')]).toMatchObject([
    { code: 0 },
    { code: 1 },
  ])
  const district = [{ orgId: 'district-1' }]
  // B1001 did the work on this record and B1002 was disabled above, so nobody in the district is
  // left to ask and the submission itself is refused.
  expect(() => submit('A1001', 'of-the-last', district)).toThrow('未找到审批人')
})
