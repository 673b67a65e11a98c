/*
 * Checks who gets the machines and handovers of people who are disabled or change teams, and that
 * reports on past days do not change with it. The clock is fixed, and the tests move it on from 16
 * to 22 March, asking the server again after each step. They share one database and build on each
 * other: the leader who passes on his work in the third test has received that of others in the
 * first two. Their order and the rising dates must therefore be kept.
 */
import { eq } from 'drizzle-orm'
import { expect, test, vi } from 'vitest'

// A Tuesday in the morning, when yesterday's checks are over.
vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-03-16T08:10:00+08:00') })
/**
 * Loaded with await after the clock is set, so that code which reads the date while loading
 * already finds the fixed morning.
 */
const { moveTo, testServer } = await import('./testing')
const { client, db } = await import('./core/database')
const { users } = await import('./features/directory/tables')
const { call, get } = await testServer()

/**
 * Sorted, so that lists from different requests can be compared without regard to the order of the
 * rows.
 */
const ids = (rows: { id: string }[]) => rows.map(({ id }) => id).sort()
const machinesOf = async (who: string) =>
  ids(await get(who, 'GET /DeviceCheckRecord/deviceTask/query', { isHandle: 0, liableId: 'me' }))
const handoversOf = async (who: string) => ids(await get(who, 'GET /TaskHandover/queryMin', { taskStatus: 0 }))
/**
 * A day without a deviceCheckRecord counts as 0, which lets the sums below work for either person.
 */
const checksOn = async (who: string, day: string) =>
  (await get('C1001', 'GET /DailyAssess/dailyAssessDetail', { membersId: `user-${who}`, assessDate: `2027-03-${day}` }))
    .deviceCheckRecord?.planCheckNum ?? 0

test('the machines and handovers of somebody who leaves wait for his leader, and his past days stay his', async () => {
  const [machines, handovers] = [await machinesOf('A1001'), await handoversOf('A1001')]
  const [taken] = await get('A1001', 'GET /TaskHandover/queryMin', { taskStatus: 1 })
  const takenBy = async () => (await get('C1001', 'GET /TaskHandover/findById', { id: taken!.id })).nextShiftDirectorId
  const [ownMachines, ownHandovers] = [await machinesOf('C1001'), await handoversOf('C1001')]
  const past = async () => [await checksOn('A1001', '15'), await checksOn('C1001', '15')]
  const before = await past()
  const today = [await checksOn('A1001', '16'), await checksOn('C1001', '16')] as const
  // With nothing to pass on, the comparisons below would hold for empty lists and prove nothing.
  expect([machines.length, handovers.length, before[0], today[0]].every(Boolean)).toBe(true)

  // After the messages of the morning.
  moveTo('2027-03-16T08:11')
  await get('A1001', 'PUT /User/accountUpdate', { id: 'user-A1001', isDisabled: 1 })
  // The joined lists must match exactly, so nothing gets lost, doubled or added on the way to the
  // leader.
  expect(await machinesOf('C1001')).toEqual([...machines, ...ownMachines].sort())
  expect(await handoversOf('C1001')).toEqual([...handovers, ...ownHandovers].sort())
  // A handover that he had already taken over keeps his name, unlike the waiting ones.
  expect(await takenBy()).toBe('user-A1001')
  for (const id of handovers) expect(await call('C1001', 'GET /TaskHandover/finish', { id })).toMatchObject({ msg: '' })
  expect((await get('C1001', 'GET /StationMessage/pageQuery', { type: 5 })).content[0]).toMatchObject({
    title: '设备移交',
    context: expect.stringContaining('采煤机'),
  })
  expect(await past()).toEqual(before)
  // What he has done this morning counts for him, and the rest of the day for the leader.
  const [done, open] = [await checksOn('A1001', '16'), await checksOn('C1001', '16')]
  // The total of the day stays the same. Had the two 5 and 2 checks before, they might have 3 and
  // 4 now, but not 3 and 2.
  expect([done < today[0], done + open]).toEqual([true, today[0] + today[1]])
})

test('what still belongs to an account that was cancelled otherwise is passed on with the next day', async () => {
  const [machines, before] = [await machinesOf('A1002'), await machinesOf('C1001')]
  const refused = client.prepare(
    "SELECT count(*) AS rows FROM application WHERE created_by = 'user-A1002' AND apply_state = 4",
  )
  // Makes sure that A1002 has refused applications, whose number has to be 0 after the change of
  // day.
  client.exec("UPDATE application SET apply_state = 4 WHERE created_by = 'user-A1002' AND apply_state = 1")
  expect(refused.get()).not.toEqual({ rows: 0 })
  expect(machines.length).toBeGreaterThan(0)
  // Written straight into the table, past the account request of the first test, so nothing is
  // passed on until the clock reaches the next day.
  db.update(users).set({ isDisabled: 1 }).where(eq(users.id, 'user-A1002')).run()
  expect(await machinesOf('C1001')).toEqual(before)
  moveTo('2027-03-17T08:10:00')
  // Yesterday's daily checks are over.
  const lasting = machines.filter(id => !/-d\d+$/.test(id))
  expect(lasting.length).toBeGreaterThan(0)
  expect(await machinesOf('C1001')).toEqual(expect.arrayContaining(lasting))
  expect(refused.get()).toEqual({ rows: 0 })
})

test('a leader who changes teams leaves machines and handovers to the next one, but may be given some later', async () => {
  const [machines, handovers] = [await machinesOf('C1001'), await handoversOf('C1001')]
  expect([machines.length, handovers.length].every(Boolean)).toBe(true)
  client.exec("UPDATE user SET org_id = 'team-1-2' WHERE id = 'user-C1001'")
  client.exec("UPDATE user SET role = 2 WHERE id = 'user-A1003'")
  moveTo('2027-03-18T08:10')
  expect([await machinesOf('C1001'), await handoversOf('C1001')]).toEqual([[], []])
  expect(await handoversOf('A1003')).toEqual(expect.arrayContaining(handovers))
  expect((await get('A1003', 'GET /StationMessage/pageQuery', { type: 5 })).content).toContainEqual(
    expect.objectContaining({ context: expect.stringMatching(/已调离本班组.*采煤机/) }),
  )

  // Given to him after his things were passed on. The next change of day must not take the machine
  // away again, although he is still in the other team.
  client.exec("UPDATE device SET liable_id = 'user-C1001' WHERE device_name = '采煤机' AND team_id = 'team-1-1'")
  moveTo('2027-03-19T08:10')
  expect(await machinesOf('C1001')).not.toEqual([])
})

test('a fitter who goes to another district hands over the machines that he kept for other teams, too', async () => {
  const keeperOf = () => client.prepare("SELECT liable_id FROM device WHERE id = 'device-1-4'").get()
  const keep = (who: string) => client.exec(`UPDATE device SET liable_id = 'user-${who}' WHERE id = 'device-1-4'`)
  keep('C1003')
  client.exec("UPDATE user SET org_id = 'team-1-2' WHERE id = 'user-C1003'")
  moveTo('2027-03-20T08:10')
  // The answer is not used. The request comes after the clock has moved and before the table is
  // read directly.
  await machinesOf('C1003')
  expect(keeperOf()).toEqual({ liable_id: 'user-C1003' })

  client.exec("UPDATE user SET org_id = 'team-2-1' WHERE id = 'user-C1003'")
  moveTo('2027-03-21T08:10')
  expect(await machinesOf('C1003')).toEqual([])
  // The first move, to team-1-2, left the machine with him. The second, to team-2-1, gives it to
  // A1003, who got role 2 in the test before.
  expect(keeperOf()).toEqual({ liable_id: 'user-A1003' })
  const { content } = await get('A1003', 'GET /StationMessage/pageQuery', { type: 5 })
  expect(content.map(({ context }) => context)).toContainEqual(expect.stringContaining('已调离本区队'))

  // Whoever gives it back to him means it.
  keep('C1003')
  moveTo('2027-03-22T08:10')
  await machinesOf('C1003')
  expect(keeperOf()).toEqual({ liable_id: 'user-C1003' })
})
