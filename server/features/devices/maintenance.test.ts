/*
 * Runs one device through several maintenance periods on a faked clock, and checks which tasks are
 * open and which records exist after each entry. The server and its data are shared, so order
 * matters: the entry of 21 June in the first test moves the due day to 1 July, and the second test
 * starts from there.
 */
import { expect, test, vi } from 'vitest'
import { moveTo, testServer } from '../../testing'

// The first of these devices is maintained every month, and due.
vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-06-21T08:10:00+08:00') })
const { get, call } = await testServer()

const deviceId = 'device-1-1'
const planAt = (who = 'A1001') => get(who, 'GET /DeviceMaintainPlan/findByDeviceId', { id: deviceId })
const record = async (who: string, form: object) =>
  (await call(who, 'POST /DeviceMaintainRecord/saveAndHandel', { deviceId, description: '更换滤芯', ...form })).msg
/**
 * It reads `name`, which is declared further down; that works because nothing calls this before
 * the declaration has run.
 */
const tasks = async (isHandle: number) =>
  (await get('A1001', 'GET /DeviceCheckRecord/deviceTask/query', { isHandle, liableId: 'user-A1001' })).filter(
    ({ taskType, deviceName }) => taskType === '0' && deviceName === name,
  )
const name = (await planAt()).deviceBo.deviceName

test('two phones with the same maintenance open make one record', async () => {
  // Both phones send the same task id. The first entry closes that task, so the second id no
  // longer matches an open one and is refused with the name from the newest record.
  const { taskId } = await planAt()
  expect(await record('C1001', { taskId, maintainTime: '2027-06-21' })).toBe('')
  expect(await record('A1001', { taskId, maintainTime: '2027-06-21' })).toMatch(/^该设备已由.+完成保养，请勿重复提交$/)
  const late = { id: taskId, maintainTime: '2027-06-21', description: '更换滤芯', imgList: [] }
  expect((await call('A1001', 'POST /DeviceTask/handleMaintain', late)).msg).toMatch('完成保养')
  expect(
    await get('A1001', 'GET /DeviceMaintainRecord/list', { deviceId, maintainTimeBegin: '2027-06-21' }),
  ).toHaveLength(1)
})

test('maintenance is due in the period after the one in which it was done', async () => {
  moveTo('2027-07-01T09:00')
  const [june, ...others] = await tasks(0)
  expect([june?.createdTime, others]).toEqual(['2027-07-01 09:00:00', []])

  // It was done yesterday, so that of July is still to come.
  moveTo('2027-07-01T10:00')
  // The entry is of 30 June, so the next period starts on 1 July. That day has come already, and
  // July's task opens at once, at 10:00.
  expect(await record('A1001', { taskId: june!.id, maintainTime: '2027-06-30' })).toBe('')
  expect(await tasks(1)).toContainEqual(expect.objectContaining({ id: june!.id }))
  const [july, ...more] = await tasks(0)
  expect([july?.createdTime, more]).toEqual(['2027-07-01 10:00:00', []])

  // What has not happened yet counts from today, and the next maintenance is the last one again.
  expect(await record('A1001', { taskId: july!.id, maintainTime: '2036-01-01' })).toBe('')
  // Two endpoints report the last maintenance, and they have to agree.
  const last = async () => {
    const { lastMaintainTime, deviceBo } = await planAt()
    const search = { blurry: deviceBo.deviceCode }
    const [row] = (await get('A1001', 'GET /DeviceMaintainRecord/pageGroupByDeviceId', search)).content
    expect(row!.lastMaintainTime).toBe(lastMaintainTime)
    return lastMaintainTime
  }
  expect(await last()).toBe('2027-07-01 10:00:00')
  // The record keeps the date that was entered, although the last maintenance counts as 2027-07-01
  // 10:00.
  const [newest] = await get('A1001', 'GET /DeviceMaintainRecord/list', { deviceId })
  expect(newest!.maintainTime).toMatch(/^2036-01-01/)
  moveTo('2027-07-02T09:00')
  // No task is open now, and none is named, so the entry is taken as an extra one.
  expect(await record('A1001', { maintainTime: '2027-07-02 08:30:00' })).toBe('')
  expect(await last()).toBe('2027-07-02 08:30:00')
  moveTo('2027-07-20T09:00')
  // The earlier of 2036-01-01 and 1 July was counted, so the plan is due on 1 August. The extra
  // entry of 2 July leads to the same day.
  expect(await tasks(0)).toEqual([])
  moveTo('2027-08-01T09:00')
  expect(await tasks(0)).toHaveLength(1)
})
