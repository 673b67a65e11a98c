/*
 * Follows one machine and one of its readers through changes of team, and checks which entries he
 * can still read. Entries are numbered 1 to 4 in the order they are made, and each goes in both as
 * maintenance and as a check, so the two lists should always show the same numbers. Moves are
 * written straight to the database, on the day the clock shows, and each step builds on the stays
 * left by those before.
 */
import { afterAll, expect, test, vi } from 'vitest'

vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-01-11T09:00:00+08:00') })
afterAll(() => void vi.useRealTimers())
/**
 * Imported here and not at the top, because static imports are run before any other line and the
 * clock would not be faked yet.
 */
const { client } = await import('../../core/database')
const { moveTo, testServer } = await import('../../testing')
const { call, get } = await testServer()

const deviceId = 'device-1-4'
const who = 'A1004'
const { job_number: stranger } = client.prepare("SELECT job_number FROM user WHERE org_id = 'team-2-1'").get([]) as {
  job_number: string
}
/**
 * Changes only his team; the machine stays where it is.
 */
const moveHim = (team: string) => client.exec(`UPDATE user SET org_id = '${team}' WHERE id = 'user-${who}'`)
const moveMachine = (district: string, team: string) =>
  client.exec(`UPDATE device SET org_id = '${district}', team_id = '${team}' WHERE id = '${deviceId}'`)

/** The first question of a day opens it. */
async function begin(day: string) {
  moveTo(`2027-01-${day}T09:00`)
  await get('C1001', 'GET /Org/findById', { id: 'team-1-1' })
}

/** Somebody maintains the machine, and finds something wrong with it. The id of his check. */
async function enter(by: string, description: string): Promise<string> {
  const checkTime = new Date().toISOString()
  await get(by, 'POST /DeviceMaintainRecord/add', { deviceId, maintainTime: checkTime, description })
  const standards = await get(by, 'GET /DeviceCheckStandard/query', { deviceId })
  // The number goes into each description, which the list of checks later returns as the result.
  const details = standards.map(({ id, checkBody, checkCycle, checkStandard }) => ({
    ...{ id, standardId: id, checkBody, checkCycle, checkStandard, checkResult: 1, description, imgList: [] },
  }))
  await get(by, 'POST /DeviceCheckRecord/add', { deviceId, checkTime, details })
  // The answer to the entry is not used for the id; the newest visit by time is the one just made.
  const { id } = client
    .prepare(`SELECT id FROM device_visit WHERE device_id = '${deviceId}' ORDER BY check_time DESC`)
    .get([]) as { id: string }
  return id
}

/** What he reads, of the maintenance and of the checks. */
async function read(by = who) {
  const list = await get(by, 'GET /DeviceMaintainRecord/list', { deviceId, maintainTimeBegin: '2027-01-11' })
  const range = { deviceId, checkTimeStart: '2027-01-11 00:00:00', checkTimeEnd: '2027-01-31 23:59:59' }
  const { deviceCheckResultVos: checks } = await get(by, 'GET /DeviceCheckRecord/findDetailList', range)
  // Each list becomes one sorted string, such as "1 2", so the order of the rows does not matter.
  const found = [list.map(row => row.description), checks.map(({ details }) => details[0]!.checkResult)]
  return found.map(words => words.sort().join(' '))
}
const both = (words: string) => [words, words]

test('whoever has left a machine reads what was entered until then, and all of it once they are together again', async () => {
  // A keeper reads everything about his machine, so somebody else has to be its keeper for any
  // limit to show.
  client.exec(`UPDATE device SET liable_id = 'user-C1001' WHERE id = '${deviceId}'`)
  // This is also what lets his former team count later: past stays are looked up only for those
  // who have worked on the machine.
  const own = await enter(who, '1')
  await begin('12')
  const before = await enter('A1001', '2')
  await begin('13')
  // He leaves on the 13th, which puts his limit between the entries of the 12th and the 14th.
  moveHim('team-2-1')
  await begin('14')
  const after = await enter('A1001', '3')
  expect(await read()).toEqual(both('1 2'))
  const { content } = await get(who, 'GET /DeviceMaintainRecord/pageGroupByDeviceId', { maintainUserId: `user-${who}` })
  expect(content.find(row => row.deviceId === deviceId)!.lastMaintainTime).toMatch(/^2027-01-11/)
  expect((await get(who, 'GET /DeviceCheckRecord/findDetailById', { id: before })).checkUserId).toBe('user-A1001')
  expect(await get(who, 'GET /DeviceCheckRecord/findDetailMergeCycle', { id: before })).toHaveLength(1)
  // The same limit holds when a single check is asked for by its id, not just in the lists.
  expect((await call(who, 'GET /DeviceCheckRecord/findDetailById', { id: after })).code).toBe(1)
  expect((await call(who, 'GET /DeviceCheckResult/queryExceptionByDeviceId', { deviceId })).code).toBe(1)
  // His own check is not corrected any more.
  const { details } = await get(who, 'GET /DeviceCheckRecord/findDetailById', { id: own })
  const correct = () => call(who, 'POST /DeviceCheckRecord/update', { id: own, details })
  expect((await correct()).code).toBe(1)

  // With the machine's team within his reach again there is no limit, so entry 3 appears and his
  // own check can be corrected.
  moveHim('team-1-1')
  expect((await correct()).msg).toBe('')
  expect(await read()).toEqual(both('1 2 3'))

  await begin('15')
  // The database notes the 14th as the last day of the old team, unless parts were fitted on the
  // 15th. Entry 4 is of the 15th, so it stays hidden, also from A1002, who enters nothing here and
  // reads by his district alone.
  moveMachine('district-2', 'team-2-1')
  await enter(stranger, '4')
  expect([await read(), await read('A1002')]).toEqual([both('1 2 3'), both('1 2 3')])
  await begin('16')
  // The machine is back within reach, and what the other team entered meanwhile can be read too.
  moveMachine('district-1', 'team-1-1')
  expect(await read()).toEqual(both('1 2 3 4'))
})
