/*
 * Checks device faults and spot checks through the HTTP endpoints and, for changes, through the
 * service functions directly. One server serves all three tests. The first handles faults as it
 * goes, so each of its steps builds on the one before. The other two send nothing but GET requests
 * and compare what different queries say of the same records.
 */
import { eq } from 'drizzle-orm'
import { expect, test } from 'vitest'
import { db } from '../../core/database'
import { today } from '../../core/dates'
import type { Me } from '../../core/session'
import { testServer } from '../../testing'
import { findUser } from '../directory/service'
import { currentChecks, findRecord, handleItems, openFaultsAt, visitDevice, type Look } from './service'
import { devices } from './tables'

const { get } = await testServer()

const me = (jobNumber: string): Me => findUser(`user-${jobNumber}`)!

test('a device is abnormal until its faults are handled, or whoever knows of them finds nothing', async () => {
  const abnormal = async (who: string, query = {}) =>
    (await get(who, 'GET /DeviceCheckResult/deviceAbnormal', query)).map(({ deviceId }) => deviceId)
  const [first, second, ...others] = await abnormal('C1001')
  expect(others).toEqual([])
  expect(await abnormal('B1001')).toHaveLength(6)
  // Narrowed to team-1-1, the six devices of B1001 shrink to the two that C1001 gets unasked, in
  // the same order.
  expect(await abnormal('B1001', { orgId: 'team-1-1' })).toEqual([first, second])
  expect(await abnormal('C1001', { orgId: 'team-2-1' })).toEqual([])

  const stateOf = (id: string) => db.select().from(devices).where(eq(devices.id, id)).get()!.deviceStatus
  expect([first, second].map(id => stateOf(id!))).toEqual([1, 1])
  const handle = (deviceId: string, handleByName: string, who: string) => {
    // The map is declared further down and read only when this runs, so it has to be filled before
    // the first call.
    const { visitId, id } = known.get(deviceId)!
    const handling = { id, isHandle: 1, handleByName, handleTime: today(), handleResult: '已处理' }
    handleItems(findRecord(visitId, me(who)).visit!, [handling], me(who))
  }
  // Taken before anything is handled: openFaultsAt leaves out handled faults, so later it would
  // have nothing for the first device.
  const known = new Map([first, second].map(id => [id!, openFaultsAt(id!).values().next().value!]))
  handle(first!, '王建国', 'A1001')
  expect(await abnormal('C1001')).toEqual([second])
  expect(stateOf(first!)).toBe(0)
  // The same fault again under another name: handleItems finds it handled and nothing else open,
  // so it refuses with the name already stored.
  expect(() => handle(first!, '李志强', 'C1001')).toThrow('已由王建国处理')

  // Whoever knows of the other one finds it in order.
  const { id, standardId } = known.get(second!)!
  const look: Look = { id, standardId, isAbnormal: 0, description: '', imgList: [], isHandle: 0 }
  expect(visitDevice(currentChecks(second!), [look], me('C1001'))).toBe(true)
  expect(await abnormal('C1001')).toEqual([])
  expect(stateOf(second!)).toBe(0)
})

test('the task of a spot check, its message and the device itself lead to the same items', async () => {
  const [task] = (
    await get('A1001', 'GET /DeviceCheckRecord/deviceTask/query', { isHandle: 0, liableId: 'user-A1001' })
  ).filter(({ taskType }) => taskType === '1')
  const { sourceId, taskType, checkCycle, checkDate, deviceCode } = await get('A1001', 'GET /DeviceTask/find', {
    id: task!.id,
  })
  const items = await get('A1001', 'GET /DeviceCheckRecord/deviceTask/query', {
    isHandle: 0,
    taskType,
    orgId: 'team-1-1',
    sourceId,
    checkCycle,
    checkDate,
    checkTime: '',
  })
  const checks = await get('A1001', 'GET /DeviceCheckRecord/findDetailMergeCycle', { id: sourceId })
  const [check] = checks as [(typeof checks)[0]]
  // Nobody has visited this check yet, so uncheckNum counts all its items and not just skipped
  // ones.
  expect(check).toMatchObject({ deviceCode, isChecked: '0', uncheckNum: items.length })
  expect(items.map(({ checkBody }) => checkBody)).toEqual(check.details.map(({ checkBody }) => checkBody))
  const ofDevice = await get('A1001', 'GET /DeviceCheckRecord/findDetailMergeCycle', { deviceId: check.deviceId })
  expect(ofDevice).toHaveLength(checks.length)
  // Asked by device, checks come shortest cycle first and none is moved to the front, so only
  // presence is compared.
  expect(ofDevice).toContainEqual(check)
})

test('checked devices are found by who was there last', async () => {
  const found = async (blurry: string) =>
    (await get('C1001', 'GET /DeviceCheckRecord/pageQueryRecent', { blurry, size: 100 })).content
  const all = await found('')
  const name = all[0]!.checkUserName
  const byName = await found(name)
  expect(byName).toEqual(all.filter(({ checkUserName }) => checkUserName === name))
  // If everyone had the same name, the comparison above would hold even for a search that filters
  // nothing.
  expect(byName.length).toBeLessThan(all.length)
})
