/*
 * Tests that a device which is scrapped or taken off checks stops asking for them, is not charged
 * with missed ones afterwards, and asks again once the change is undone. The state is written
 * straight into the database, so the trigger of `watchRetired` has to react, and the results are
 * read through the endpoints that users call.
 */
import { expect, test, vi } from 'vitest'
import { client } from '../../core/database'
import { moveTo, testServer } from '../../testing'

// A Wednesday. A1001 looks after the first two machines of his team.
vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-05-12T08:10:00+08:00') })
const { get } = await testServer()

const asksFor = async (deviceId: string) => {
  const tasks = await get('A1001', 'GET /DeviceCheckRecord/deviceTask/query', { isHandle: 0, liableId: 'me' })
  const { deviceCode } = await get('A1001', 'GET /Device/find', { id: deviceId })
  const plans = await get('A1001', 'GET /DeviceMaintainPlan/page', { isHandle: 0, size: 100 })
  return {
    checks: tasks.some(task => task.deviceCode === deviceCode && task.taskType === '1'),
    maintenance: tasks.some(task => task.deviceCode === deviceCode && task.taskType === '0'),
    isDue: plans.content.some(plan => plan.deviceId === deviceId),
  }
}
const missed = async (deviceId: string) => {
  const lines = await get('B1001', 'GET /DeviceCheckRecord/summaryDetailApp', { deviceId, yearMonth: '2027-05' })
  return lines.map(({ omit }) => omit)
}

test.each([
  ['is scrapped', 'device-1-1', 'device_status = 4', 'device_status = 0', false],
  ['is no longer checked', 'device-1-2', 'is_check = 0', 'is_check = 1', true],
])('a machine that %s has missed nothing since, and asks again if that was a slip', async (_, id, set, back, lasts) => {
  // The case before has left the clock in June, so each one goes back to the same morning and
  // works on a device of its own.
  moveTo('2027-05-12T08:10')
  client.exec(`DELETE FROM due_check WHERE device_id = '${id}'; DELETE FROM device_visit WHERE device_id = '${id}'`)
  // A due day in the past makes maintenance due, whatever the test data says.
  client.exec(`UPDATE maintain_plan SET due_day = '2027-05-01' WHERE device_id = '${id}'`)
  moveTo('2027-05-13T08:10')
  expect(await asksFor(id)).toEqual({ checks: true, maintenance: true, isDue: true })
  const before = await missed(id)
  client.exec(`UPDATE device SET ${set} WHERE id = '${id}'`)
  // Scrapping ends maintenance as well, while a device that is merely no longer checked goes on
  // being maintained.
  const retired = { checks: false, maintenance: lasts, isDue: lasts }
  expect(await asksFor(id)).toEqual(retired)
  // The week and the month end, too.
  moveTo('2027-06-02T12:10')
  expect(await asksFor(id)).toEqual(retired)
  expect(await missed(id)).toEqual(before)
  client.exec(`UPDATE device SET ${back} WHERE id = '${id}'`)
  moveTo('2027-06-03T08:10')
  expect(await asksFor(id)).toEqual({ checks: true, maintenance: true, isDue: true })
})
