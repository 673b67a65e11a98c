import { eq } from 'drizzle-orm'
import { expect, test } from 'vitest'
import { db } from '../../core/database'
import { testServer } from '../../testing'
import { deviceCheckItems, deviceChecks } from './tables'

const { get } = await testServer()

test('a device is abnormal until its faults are handled, or a newer check finds nothing', async () => {
  const abnormal = async (who: string, query = {}) =>
    (await get(who, 'GET /DeviceCheckResult/deviceAbnormal', query)).map(({ id }) => id)
  const [handled, checkedAgain, ...others] = await abnormal('C1001')
  expect(others).toEqual([])
  expect(await abnormal('B1001')).toHaveLength(6)
  expect(await abnormal('B1001', { orgId: 'team-1-1' })).toEqual([handled, checkedAgain])
  expect(await abnormal('C1001', { orgId: 'team-2-1' })).toEqual([])

  const check = (deviceId: string) => db.select().from(deviceChecks).where(eq(deviceChecks.deviceId, deviceId)).get()!
  db.update(deviceCheckItems)
    .set({ isHandle: 1 })
    .where(eq(deviceCheckItems.checkId, check(handled!).id))
    .run()
  expect(await abnormal('C1001')).toEqual([checkedAgain])

  const old = check(checkedAgain!)
  const items = db.select().from(deviceCheckItems).where(eq(deviceCheckItems.checkId, old.id)).all()
  db.insert(deviceChecks)
    .values({ ...old, id: 'newer', checkDate: '2099-01-01', isChecked: 0 })
    .run()
  db.insert(deviceCheckItems)
    .values(
      items.map(item => ({ ...item, id: `newer-${item.sort}`, checkId: 'newer', isNormal: null, description: '' })),
    )
    .run()
  expect(await abnormal('C1001')).toEqual([checkedAgain])
  db.update(deviceCheckItems).set({ isNormal: 0 }).where(eq(deviceCheckItems.checkId, 'newer')).run()
  expect(await abnormal('C1001')).toEqual([])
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
  const [check] = await get('A1001', 'GET /DeviceCheckRecord/findDetailMergeCycle', { id: sourceId })
  expect(check).toMatchObject({ id: sourceId, deviceCode, isChecked: '0', uncheckNum: items.length })
  expect(items.map(({ checkBody }) => checkBody)).toEqual(check!.details.map(({ checkBody }) => checkBody))
  expect(await get('A1001', 'GET /DeviceCheckRecord/findDetailMergeCycle', { deviceId: check!.deviceId })).toEqual([
    check,
  ])
})
