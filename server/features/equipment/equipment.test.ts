import { expect, test } from 'vitest'
import { today } from '../../core/dates'
import { testServer } from '../../testing'

const { call, get } = await testServer()

test('a check is done bit by bit, and keeps what was found before', async () => {
  const deviceId = 'device-1-4'
  const [first, second, third] = (await get('A1001', 'GET /DeviceCheckStandard/search', { deviceId })).filter(
    ({ checkCycle }) => checkCycle.includes('天'),
  )
  const found = (standard: { id: string }, checkResult: number | null, description = '') => ({
    standardId: standard.id,
    checkResult,
    description,
    imgList: [],
  })
  const send = (...details: object[]) => call('A1001', 'POST /DeviceCheckRecord/add', { deviceId, details })
  const saved = async () =>
    (await get('A1001', 'GET /DeviceCheckRecord/findByCheckDevice', { deviceId, checkTime: today() }))?.details.map(
      ({ standardId, checkResult, description }) => [standardId, checkResult, description],
    )

  expect(await saved()).toBeUndefined()
  expect(await send(found(first!, null))).toMatchObject({ code: 1, msg: '点检结果不能为空' })
  expect((await send(found(first!, 1, '螺栓松动'))).code).toBe(0)
  expect((await send(found(second!, 0), found(third!, 0))).code).toBe(0)
  expect(await saved()).toEqual([
    [first!.id, '1', '螺栓松动'],
    [second!.id, '0', ''],
    [third!.id, '0', ''],
  ])

  // What a colleague finds is a record of his own.
  expect(await get('C1001', 'GET /DeviceCheckRecord/findByCheckDevice', { deviceId, checkTime: today() })).toBeNull()

  const [record] = (await get('C1001', 'GET /DeviceCheckRecord/pageQueryApp', { underTeam: 'team-1-1' })).content
  expect(record).toMatchObject({ exNum: 1, isOwner: 1 })
  expect((await get('C1001', 'GET /DeviceCheckRecord/findDetailById', { id: record!.id })).details).toHaveLength(3)
  const [fault] = await get('B1001', 'GET /DeviceCheckResult/deviceAbnormalDetail', { recordIds: deviceId })
  expect(fault).toMatchObject({ checkBody: first!.checkBody, checkResult: '螺栓松动' })

  // Once it has been put right it can be found again.
  const details = [{ id: fault!.id, isHandle: 1, handleByName: '王建国' }]
  await get('A1001', 'POST /DeviceCheckRecord/handle', { id: record!.id, details })
  expect((await saved())!.map(([id]) => id)).toEqual([second!.id, third!.id])
})

test('a fault that was sent by a slip, without an answer, goes with its correction', async () => {
  const deviceId = 'device-1-5'
  const [standard] = await get('A1001', 'GET /DeviceCheckStandard/search', { deviceId })
  const faults = async () =>
    (await get('B1001', 'GET /DeviceCheckResult/deviceAbnormalDetail', { recordIds: deviceId })).length
  const before = await faults()
  const after: number[] = []
  for (const checkResult of [1, 0]) {
    const found = { id: standard!.id, standardId: standard!.id, checkResult, description: '', imgList: [] }
    await call('A1001', 'POST /DeviceCheckRecord/add', { deviceId, details: [found] }, 'slip')
    after.push(await faults())
  }
  expect(after).toEqual([before + 1, before])
})

test('a visit is one record with all its cycles', async () => {
  const deviceId = 'device-1-6'
  const standards = await get('C1001', 'GET /DeviceCheckStandard/search', { deviceId })
  const details = standards.map(({ id: standardId, checkCycle }) => ({
    standardId,
    checkResult: Number(checkCycle === '每周'),
    description: '',
    imgList: [],
  }))
  await get('C1001', 'POST /DeviceCheckRecord/add', { deviceId, details })
  const { deviceCode } = await get('C1001', 'GET /Device/find', { id: deviceId })
  const { content } = await get('C1001', 'GET /DeviceCheckRecord/pageQueryApp', { underTeam: 'team-1-1' })
  const [record, ...older] = content.filter(row => row.deviceCode === deviceCode)
  expect(older.every(({ updatedTime }) => updatedTime < record!.updatedTime)).toBe(true)
  const found = await get('C1001', 'GET /DeviceCheckRecord/findDetailById', { id: record!.id })
  expect(found.details).toHaveLength(standards.length)
  expect(found.details.filter(({ isNormal }) => isNormal === 1)).toHaveLength(record!.exNum!)
})

test('the district counts as many abnormal devices as it lists', async () => {
  const listed = await get('B1001', 'GET /DeviceCheckResult/deviceAbnormal')
  const { num, deviceAbnormal } = await get('B1001', 'GET /DeviceCheckResult/countDeviceAbnormal')
  expect(num).toBe(listed.length)
  expect(Object.values(deviceAbnormal).reduce((sum, count) => sum + count, 0)).toBe(num)
  expect(await get('B1001', 'GET /DeviceCheckRecord/countDeviceBy')).toBe(num)
})
