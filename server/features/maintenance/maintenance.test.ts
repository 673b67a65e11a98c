/*
 * Runs the maintenance endpoints against a test server and its database. The first test follows
 * one device from the list of what is due, through a new record, to the lists by unit and by
 * person. The second follows one fitter whose unit changes between two identical readings. Where
 * the endpoints cannot bring about a situation, the tests write to the database directly, so the
 * steps within each test depend on their order.
 */
import { expect, test } from 'vitest'
import { notOurs } from '../../../contract/devices/rules'
import { client } from '../../core/database'
import { now } from '../../core/dates'
import { testServer } from '../../testing'
import { findUser } from '../directory/service'

/**
 * Both tests share this server. `get` hands back the content of an answer, `call` the whole answer
 * with `code` and `msg`, which is what a refusal needs.
 */
const { call, get } = await testServer()

test('a maintenance takes its device off the list of what is due, and is found by unit and by person', async () => {
  // `isHandle: 0` asks for plans that are due. The size of 100 is there to get the list on one
  // page, as it is compared whole further down.
  const due = async (who: string, query = {}) =>
    (await get(who, 'GET /DeviceMaintainPlan/page', { isHandle: 0, size: 100, ...query })).content
  // The first plan is the one to be worked off; `others` is what must remain of the list, in the
  // same order.
  const [plan, ...others] = await due('C1001', { orgId: 'team-1-1' })
  const { deviceId, deviceBo } = plan!
  // Whichever list names the device also names what is to be done.
  const machines = await get('C1001', 'GET /Device/pageQueryApp', { underTeam: 'team-1-1', size: 100 })
  // The task is reached once through the plan and once through the list of devices, and both must
  // lead to a maintenance of the same device.
  for (const taskId of [plan!.taskId, machines.content.find(({ id }) => id === deviceId)!.taskId])
    expect(await get('C1001', 'GET /DeviceTask/find', { id: taskId })).toMatchObject({
      deviceName: deviceBo.deviceName,
      taskType: '0',
    })
  // What was done before there were records stands in the plan.
  client.exec(`DELETE FROM maintain_record WHERE device_id = '${deviceId}'`)
  // With its records gone, the device falls back on the time in its plan, and the list must show
  // the same time as before.
  expect((await due('C1001', { orgId: 'team-1-1' }))[0]!.lastMaintainTime).toBe(plan!.lastMaintainTime)
  const record = { deviceId, maintainTime: now(), description: '更换滤芯' }
  // A description of one blank counts as missing.
  expect(
    await call('A1001', 'POST /DeviceMaintainRecord/saveAndHandel', { ...record, description: ' ' }),
  ).toMatchObject({
    code: 1,
    msg: '保养描述为必填项',
  })
  // The leader of another team is refused, so the device is still due when A1001 records his work
  // next.
  expect(await call('C1002', 'POST /DeviceMaintainRecord/add', record)).toMatchObject({ msg: notOurs.maintain })
  await get('A1001', 'POST /DeviceMaintainRecord/add', record)

  // Exactly the one device has gone; the rest is unchanged and in its old order.
  expect(await due('C1001', { orgId: 'team-1-1' })).toEqual(others)
  const mine = { maintainUserId: 'user-A1001', blurry: deviceBo.deviceCode }
  const find = async (who: string, query: object) =>
    (await get(who, 'GET /DeviceMaintainRecord/pageGroupByDeviceId', query)).content
  // Looked for by its code, the device is found by the person who maintained it.
  expect(await find('A1001', mine)).toMatchObject([{ deviceId, lastMaintainTime: record.maintainTime }])
  // A1002 names A1001 but is shown only his own work, and he has done none on this device in that
  // range.
  expect(await find('A1002', { ...mine, maintainTimeBegin: record.maintainTime })).toEqual([])
  const [newest] = await get('B1001', 'GET /DeviceMaintainRecord/list', { deviceId })
  expect(newest).toMatchObject({ description: '更换滤芯', maintainTime: record.maintainTime })

  // What a colleague has done since is the newest for him, too.
  client.exec(`UPDATE maintain_record SET maintain_time = '2020-01-01' WHERE maintain_user_id = 'user-A1001'`)
  // The record of A1001 now dates from 2020, so the time expected next can only come from this one
  // by C1001.
  await get('C1001', 'POST /DeviceMaintainRecord/add', record)
  expect(await find('A1001', mine)).toMatchObject([{ deviceId, lastMaintainTime: record.maintainTime }])
})

// The query picks a device of team-1-1 whose liable person belongs to another unit, so that his
// own unit alone would not lead to it.
test('a fitter finds what he has maintained, whichever team has the machine, and also after he has changed districts', async () => {
  const [{ id: deviceId, who } = { id: '', who: '' }] = client
    .prepare(
      `SELECT device.id, job_number AS who FROM device JOIN user ON user.id = liable_id
       WHERE team_id = 'team-1-1' AND user.org_id <> team_id`,
    )
    .all() as { id: string; who: string }[]
  // Without his earlier records, the list must hold exactly the one device he maintains next.
  client.exec(`DELETE FROM maintain_record WHERE maintain_user_id = 'user-${who}'`)
  await get(who, 'POST /DeviceMaintainRecord/add', { deviceId, maintainTime: now(), description: '更换密封' })
  // Read before he moves, so that both readings send the same query with his old unit in it.
  const { orgId } = findUser(`user-${who}`)!
  // Reads the work by all four ways: devices by person, records in the older list, records of the
  // device, and the single record. The last one takes its id from the older list, which therefore
  // has to give the id of the record and not of the device.
  const own = async () => {
    const query = { orgId, maintainUserId: `user-${who}` }
    const listed = (await get(who, 'GET /DeviceMaintainRecord/pageGroupByDeviceId', query)).content
    const older = (await get(who, 'GET /DeviceMaintainRecord/pageQueryApp')).content
    const [newest] = await get(who, 'GET /DeviceMaintainRecord/list', { deviceId })
    const { description } = await get(who, 'GET /DeviceMaintainRecord/findById', { id: older[0]!.id })
    return [listed.map(row => row.deviceId), newest!.description, description]
  }
  expect(await own()).toEqual([[deviceId], '更换密封', '更换密封'])
  // The move is written straight to the database; device and record stay as they are, and the
  // second reading must equal the first.
  client.exec(`UPDATE user SET org_id = 'team-2-1' WHERE id = 'user-${who}'`)
  expect(await own()).toEqual([[deviceId], '更换密封', '更换密封'])
})
