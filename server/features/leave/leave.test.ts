/*
 * Plays leaves through from filing to absence, calling the server as different people. One server
 * and its demo data serve the whole file, so what a test changes stays for those after it; most
 * tests therefore file for an applicant of their own. Filing returns no id that is used here:
 * newest fetches the record again through the list of applications.
 */
import { expect, test } from 'vitest'
import { client } from '../../core/database'
import { testServer } from '../../testing'
import { findUser } from '../directory/service'
import { onLeave } from './service'

const { call, decide, get } = await testServer()

/**
 * The 99 days and the status 3 are wrong on purpose: the server has to store 3 days, as 2028 has a
 * 29 February, and status 1.
 */
const form = {
  leaveTypeId: 'attendance-type-7',
  beginTime: '2028-02-28',
  endTime: '2028-03-01',
  leaveReason: '复查',
  leaveDays: 99,
  status: 3,
  fliePath: [{ name: '证明.jpg', url: 'http://phone.example/files/a.jpg' }],
}
const newest = async (who: string) => {
  // Takes the first application of the list for the newest one, and finds the leave by its
  // sourceId.
  const {
    content: [application],
  } = await get(who, 'GET /Apply/pageQuery', { flowClass: '请假申请' })
  return get(who, 'GET /LeaveDetail/findById', { id: application!.sourceId })
}

// Covers a leap day, a change of year, a month and day without leading zeros, and an end before
// the beginning, for which undefined stands for a refusal.
test.each([
  ['2028-02-28', '2028-03-01', 3],
  ['2029-12-31', '2030-01-01', 2],
  ['2030-3-5', '2030-03-05', 1],
  ['2030-03-05', '2030-03-04', undefined],
])('the server counts the days itself: %s to %s', async (beginTime, endTime, days) => {
  const { code, msg } = await call('A1002', 'POST /LeaveDetail/addAudit', { ...form, beginTime, endTime })
  if (!days) return expect([code, msg]).toEqual([1, '请假需要大于一天'])
  expect(await newest('A1002')).toMatchObject({
    leaveDays: days,
    status: 1,
    type: '病假',
    fliePath: [{ name: '证明.jpg', url: expect.stringMatching(/\/files\/a\.jpg$/) }],
  })
})

// The first id matches no kind at all, the second one an existing kind that is no leave. The
// reason consists of white space only, so it is empty once trimmed.
test.each([
  ['no kind of leave', { leaveTypeId: '' }, '请选择请假类型'],
  ['being at work', { leaveTypeId: 'attendance-type-1' }, '请选择请假类型'],
  ['no reason', { leaveReason: ' \n' }, '请输入请假事由'],
])('a leave is refused: %s', async (_, changes, msg) => {
  expect(await call('A1002', 'POST /LeaveDetail/addAudit', { ...form, ...changes })).toMatchObject({ code: 1, msg })
})

test("the applicant and his approvers read a leave, nobody else, and nobody changes another's", async () => {
  await get('A1003', 'POST /LeaveDetail/addAudit', form)
  const { id } = await newest('A1003')
  expect(await get('C1001', 'GET /LeaveDetail/findById', { id })).toMatchObject({ id })
  // A colleague of the applicant and somebody else who does not decide on this leave.
  for (const who of ['A1002', 'C1002']) {
    expect((await call(who, 'GET /LeaveDetail/findById', { id })).code).not.toBe(0)
    expect((await call(who, 'GET /LeaveDetail/cancel', { id })).msg).toBe('只能撤销自己的申请')
  }
  // Without a third argument the decision is an approval, hence the status 3 below.
  await decide('C1001', id)
  // Compares the whole record, so a field that is added to the answer makes this fail.
  expect(await get('C1001', 'GET /LeaveDetail/findById', { id })).toEqual({
    ...{ id, name: findUser('user-A1003')!.name, status: 3, createdTime: expect.stringMatching(/^20/) },
    ...{ leaveTypeId: 'attendance-type-7', type: '病假', leaveReason: '复查', leaveDays: 3 },
    ...{ beginTime: '2028-02-28', endTime: '2028-03-01', fliePath: [{ name: '证明.jpg', url: expect.any(String) }] },
  })
  // Whoever decides finds it by its reason.
  const { content } = await get('A1003', 'GET /Apply/pageQuery', { blurry: '复查' })
  expect(content.map(({ sourceId }) => sourceId)).toContain(id)
})

test('kinds of leave are offered in their order, without the other ways to spend a day', async () => {
  const names = async (query: object) =>
    (await get('A1001', 'GET /bAttendanceType/query', query)).map(({ name }) => name)
  const kinds = ['事假', '病假', '年休假', '调休', '婚假', '丧假', '工伤假']
  expect(await names({ isDefault: 0 })).toEqual(kinds)
  expect(await names({ isDefault: 0, blurry: '病' })).toEqual(['病假'])
  // Moves the first kind to the end. The change stays in the database, which is why 事假 also comes
  // last in the page below.
  client.exec("update attendance_type set sort = 99 where name = '事假'")
  expect(await names({ isDefault: 0 })).toEqual([...kinds.slice(1), '事假'])
  const { content } = await get('A1001', 'GET /bAttendanceType/pageQuery', { blurry: '假', size: 100 })
  // 调休 is missing because its name does not contain the text that was searched for.
  expect(content.map(({ name }) => name)).toEqual(['病假', '年休假', '婚假', '丧假', '工伤假', '事假'])
  expect(await get('A1001', 'GET /bAttendanceType/findById', { id: content[0]!.id })).toEqual(content[0])
})

test('a leave that was changed elsewhere says what it is now', async () => {
  await get('A1006', 'POST /LeaveDetail/addAudit', form)
  const record = await newest('A1006')
  await decide('C1001', record.id, '不同意')
  const { leaveTypeId, beginTime, endTime, leaveReason, fliePath } = record
  const known = { leaveTypeId, beginTime, endTime, leaveReason, fliePath }
  // Each call claims to have loaded the record as it was at first, even after it has been changed.
  const send = (changes: object) =>
    call('A1006', 'PUT /LeaveDetail/update', { ...known, id: record.id, ...changes, loaded: [known] })
  const [first, second] = [
    { leaveTypeId: 'attendance-type-6', endTime: '2028-03-02', leaveReason: '探亲', fliePath: [] },
    {
      leaveTypeId: 'attendance-type-8',
      endTime: '2028-03-05',
      leaveReason: '搬家',
      fliePath: [...fliePath, ...fliePath],
    },
  ]
  // Accepted, because what was loaded still matches what is stored. The leave is sent again by
  // this, so it has to be refused once more before the next change.
  expect(await send(first)).toMatchObject({ code: 0 })
  await decide('C1001', record.id, '不同意')
  // Names the values stored by the first change, not those of the second. The period is given in
  // full although only its end has changed.
  expect((await send(second)).msg).toBe(
    '请假类型已改为事假，请假时间已改为2028-02-28~2028-03-02，请假事由已改为探亲，附件已改为0张，请核对后再提交',
  )
})

test('several are deleted together or not at all', async () => {
  const { content } = await get('A1001', 'GET /Apply/pageQuery', { flowClass: '请假申请', size: 100 })
  // State 0 is a draft, which may be deleted, and state 1 is still waiting, which may not.
  const [draft, waiting] = [0, 1].map(state => content.find(row => row.applyState === state)!.sourceId)
  expect((await call('A1001', 'DELETE /LeaveDetail/delete', [draft, waiting])).code).not.toBe(0)
  // The draft was first in the refused request and must have survived it.
  expect(await get('A1001', 'GET /LeaveDetail/findById', { id: draft })).toMatchObject({ status: 0 })
  await get('A1001', 'DELETE /LeaveDetail/delete', [draft])
  expect((await call('A1001', 'GET /LeaveDetail/findById', { id: draft })).code).not.toBe(0)
})

test.each([
  [1, false],
  [2, false],
  [3, true],
  [4, false],
  [5, false],
])('an application in state %i keeps somebody away: %s', async (state, isAway) => {
  await get('A1007', 'POST /LeaveDetail/addAudit', form)
  const { id } = await newest('A1007')
  // Writes the state directly, so that each one can be tried without the steps that lead to it.
  client.prepare('update application set apply_state = ? where source_id = ?').run([state, id])
  expect(onLeave(['user-A1007'], '2028-02-29').size).toBe(Number(isAway))
  // Otherwise the leave approved in the case of state 3 would still keep him away in the cases of
  // 4 and 5.
  client.prepare('delete from leave where id = ?').run([id])
})

test('somebody is on leave from the first to the last day, once it is approved', async () => {
  await get('A1004', 'POST /LeaveDetail/addAudit', form)
  // Asks for two people at once, so the answer has to be assigned to the right one.
  const isAway = (day: string) => onLeave(['user-A1004', 'user-A1005'], day).get('user-A1004')?.name
  expect(isAway('2028-02-29')).toBeUndefined()
  await decide('C1001', (await newest('A1004')).id)
  // The days just before and after the leave show that both of its ends are included, and nothing
  // beyond them.
  expect(['2028-02-27', '2028-02-28', '2028-03-01', '2028-03-02'].map(isAway)).toEqual([
    undefined,
    '病假',
    '病假',
    undefined,
  ])
})

test('of two for one day the one that was sent last counts, in whichever order they are granted', async () => {
  const ask = async (leaveTypeId: string) => {
    await get('A1008', 'POST /LeaveDetail/addAudit', { ...form, leaveTypeId })
    return (await newest('A1008')).id
  }
  // Sent one after the other, so the marriage leave is the later one.
  const [ill, married] = [await ask('attendance-type-7'), await ask('attendance-type-10')]
  const kind = () => onLeave(['user-A1008'], '2028-02-29').get('user-A1008')?.id
  // Granted in the opposite order: if the last decision counted, the sick leave,
  // attendance-type-7, would win.
  await decide('C1001', married)
  await decide('C1001', ill)
  expect(kind()).toBe('attendance-type-10')
})
