/*
 * Sends requests and orders through a test server and checks, under a clock set by hand, in whose
 * task lists they turn up as leave begins and ends, people change units and steps are decided.
 * Approved leave is what makes somebody count as away, so the tests first have it requested and
 * decided, then move the clock into it. They share one database and one clock: rows and role
 * changes outlast the test that made them.
 */
import { afterAll, expect, test, vi } from 'vitest'
import { client } from '../../core/database'
import { moveTo, testServer } from '../../testing'

// Only Date is faked, so real timers go on working for whatever the server awaits.
vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-12-28T08:00:00+08:00') })
afterAll(() => void vi.useRealTimers())
const { get, decide } = await testServer()

const kind = client.prepare("select id from attendance_type where name = '事假'").get() as { id: string }
/**
 * The id is looked up by the reason, which is made of the person and the first day, so nobody may
 * ask twice for the same first day.
 */
async function ask(who: string, first: string, last = first): Promise<string> {
  const sent = { leaveTypeId: kind.id, beginTime: first, endTime: last, leaveReason: `${who} ${first}`, fliePath: [] }
  await get(who, 'POST /LeaveDetail/addAudit', sent)
  return (client.prepare('select id from leave where leave_reason = ?').get([sent.leaveReason]) as { id: string }).id
}
const isAsked = async (who: string, id: string) =>
  (await get(who, 'GET /userTask/taskListByCategorySearchList')).some(({ businessKey }) => businessKey === id)
/**
 * The answer keeps the order of the arguments, not the order in which people are asked.
 */
const asked = async (id: string, ...people: string[]) => {
  const found = await Promise.all(people.map(who => isAsked(who, id)))
  return people.filter((_, index) => found[index])
}

test('while a leader is on leave the next ones are asked as well, and he may still decide', async () => {
  const away = await ask('C1001', '2026-12-29', '2026-12-30')
  await decide('B1001', away)
  const [first, second] = [await ask('A1001', '2027-01-20'), await ask('A1002', '2027-01-21')]
  expect(await asked(first, 'C1001', 'B1001')).toEqual(['C1001'])
  moveTo('2026-12-29T08:00')
  // The leave began on the 29th. With nobody present in the team, the district is added to the
  // leader rather than replacing him.
  expect(await asked(first, 'C1001', 'B1001')).toEqual(['C1001', 'B1001'])
  await decide('C1001', first)
  await decide('B1001', second)
  const third = await ask('A1003', '2027-01-22')
  // A second decider in the team is present, so the search stops there and B1001 is not reached.
  client.exec("update user set role = 2 where id = 'user-A1004'")
  expect(await asked(third, 'C1001', 'A1004', 'B1001')).toEqual(['C1001', 'A1004'])
  moveTo('2026-12-31T08:00')
  client.exec("update user set role = 1 where id = 'user-A1004'")
  expect(await asked(third, 'C1001', 'B1001')).toEqual(['C1001'])
})

test('whoever changes teams has his coming days decided by the new one, and earlier days by the old one', async () => {
  moveTo('2027-01-04T08:00')
  const [before, after] = [await ask('A1006', '2027-01-03'), await ask('A1006', '2027-01-12')]
  // These days span the 8th, when the applicants move. The last one, the 10th, is still to come
  // then, so the whole request goes to the new unit.
  const spanning = [await ask('A1007', '2027-01-06', '2027-01-10'), await ask('A1008', '2027-01-06', '2027-01-10')]
  moveTo('2027-01-08T08:00')
  await get('A1006', 'GET /Banner/query')
  client.exec("update user set org_id = 'team-1-2' where id = 'user-A1006'")
  expect([await asked(before, 'C1001', 'C1002'), await asked(after, 'C1001', 'C1002')]).toEqual([['C1001'], ['C1002']])
  client.exec("update user set org_id = 'team-1-2' where id = 'user-A1007'")
  client.exec("update user set org_id = 'district-1', role = 3 where id = 'user-A1008'")
  const askedFor = await Promise.all(spanning.map(id => asked(id, 'C1001', 'C1002', 'B1001')))
  expect(askedFor).toEqual([['C1002'], ['B1001']])
  await decide('C1002', after)
  await decide('C1001', before)
})

test('an order does not wait for somebody on leave when whoever has decided could take the next step, too', async () => {
  const { id: goods } = client.prepare("select id from stock_goods where org_id = 'team-1-3' and num > 10").get() as {
    id: string
  }
  // Reads member, which is declared further down, so it can be called only after that declaration
  // has run.
  const returned = async (name: string) => {
    const lines = { returnStorageGoodsBoList: [{ id: goods, num: 1 }] }
    await get(member, 'POST /ReturnStorageOrder/add', {
      returnStorageName: name,
      returnedId: `user-${member}`,
      ...lines,
    })
    return (client.prepare('select id from return_order where name = ?').get([name]) as { id: string }).id
  }
  const stateOf = async (id: string) => (await get(member, 'GET /ReturnStorageOrder/query', { id }))[0]!.orderStatus
  const { member } = client
    .prepare("select job_number as member from user where org_id = 'team-1-3' and role = 1 and is_disabled = 0")
    .get() as { member: string }

  // The district has two people.
  client.exec("update user set is_disabled = 1 where org_id = 'district-1' and id not in ('user-B1001', 'user-B1002')")
  moveTo('2027-02-01T08:00')
  await decide('B1001', await ask('C1003', '2027-02-02', '2027-02-03'))
  await decide('B1001', await ask('B1002', '2027-02-03', '2027-02-04'))
  moveTo('2027-02-02T08:00')
  const [first, second] = [await returned('锚杆'), await returned('锚索')]
  await decide('B1001', first)
  // B1001 stood in for the absent leader. B1002 is still present for the district's step, so that
  // step opens and the order stays at 2.
  expect([await stateOf(first), await asked(first, 'B1001', 'B1002')]).toEqual([2, ['B1002']])
  moveTo('2027-02-03T08:00')
  await decide('B1001', second)
  // B1002 is now away too, so the search falls through to those who have decided. That includes
  // B1001, and his one decision completes both steps.
  expect(await stateOf(second)).toBe(3)
  // The other one has gone on leave since.
  expect(await asked(first, 'B1001', 'B1002')).toEqual(['B1001', 'B1002'])
  moveTo('2027-02-05T08:00')
  expect(await asked(first, 'B1001', 'B1002')).toEqual(['B1002'])
  // Back to the last day of B1002's leave, when B1001 may take the second step as well.
  moveTo('2027-02-04T08:00')
  await decide('B1001', first)
  expect(await stateOf(first)).toBe(3)

  // A leader's decision does not stand for that of the district.
  const third = await returned('托盘')
  // C1003 is back since the 4th. B1001 is present in the district, so the search ends before it
  // reaches those who have decided.
  await decide('C1003', third)
  expect(await stateOf(third)).toBe(2)
})
