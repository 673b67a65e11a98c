import { eq } from 'drizzle-orm'
import { expect, test } from 'vitest'
import { db } from '../../core/database'
import type { Me } from '../../core/session'
import { testServer } from '../../testing'
import { findUser } from '../directory/service'
import { currentChecks, finishCheck, handleFaults, itemsOf } from './service'
import { devices, faults } from './tables'

const { get } = await testServer()

const me = (jobNumber: string): Me => findUser(`user-${jobNumber}`)!
const daily = (deviceId: string) => currentChecks(deviceId)[0]!

test('a device is abnormal until its faults are handled, or a newer check finds nothing', async () => {
  const abnormal = async (who: string, query = {}) =>
    (await get(who, 'GET /DeviceCheckResult/deviceAbnormal', query)).map(({ deviceId }) => deviceId)
  const [first, second, ...others] = await abnormal('C1001')
  expect(others).toEqual([])
  expect(await abnormal('B1001')).toHaveLength(6)
  expect(await abnormal('B1001', { orgId: 'team-1-1' })).toEqual([first, second])
  expect(await abnormal('C1001', { orgId: 'team-2-1' })).toEqual([])

  const stateOf = (id: string) => db.select().from(devices).where(eq(devices.id, id)).get()!.deviceStatus
  expect([first, second].map(id => stateOf(id!))).toEqual([1, 1])
  const check = daily(first!)
  const [fault] = itemsOf([check])
    .get(check.id)!
    .filter(({ isNormal }) => isNormal)
  const handling = {
    id: fault!.id,
    handleByName: '王建国',
    handleTime: '2026-01-01',
    handleResult: '已处理',
    handleImgList: [],
  }
  handleFaults(check, [handling], me('A1001'))
  expect(await abnormal('C1001')).toEqual([second])
  expect(stateOf(first!)).toBe(0)

  // Somebody else finds a fault where one was put right before; it ends when the same thing is found normal.
  expect(() => handleFaults(check, [{ ...handling, handleByName: '李志强' }], me('C1001'))).toThrow('已由王建国处理')
  const look = (standardId: string, isNormal: 0 | 1) => ({
    standardId,
    isNormal,
    description: '',
    imgList: [],
    isHandle: 0,
  })
  const [again] = db
    .select()
    .from(faults)
    .where(eq(faults.deviceId, second!))
    .all()
    .filter(({ isOpen }) => isOpen)
  const before = daily(second!)
  finishCheck(before, [look(again!.standardId, 0)], findUser(before.checkUserId!)!)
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
  const check = checks.find(({ id }) => id === sourceId)!
  expect(check).toMatchObject({ deviceCode, isChecked: '0', uncheckNum: items.length })
  expect(items.map(({ checkBody }) => checkBody)).toEqual(check.details.map(({ checkBody }) => checkBody))
  expect(await get('A1001', 'GET /DeviceCheckRecord/findDetailMergeCycle', { deviceId: check.deviceId })).toEqual(
    checks,
  )
})

test('checked devices are found by who was there last', async () => {
  const found = async (blurry: string) =>
    (await get('C1001', 'GET /DeviceCheckRecord/pageQueryRecent', { blurry, size: 100 })).content
  const all = await found('')
  const name = all[0]!.checkUserName
  const byName = await found(name)
  expect(byName).toEqual(all.filter(({ checkUserName }) => checkUserName === name))
  expect(byName.length).toBeLessThan(all.length)
})
