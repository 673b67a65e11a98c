import { expect, test, vi } from 'vitest'
import { moveTo, testServer } from '../../testing'

vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-05-11T08:10:00+08:00') })
const { get } = await testServer()

test('the month of one checker counts what he has looked at, in the list as in the grid', async () => {
  const deviceId = 'device-1-6'
  const standards = await get('C1001', 'GET /DeviceCheckStandard/search', { deviceId })
  const [bolts, oil] = standards.map(({ id }) => id)
  const look = (who: string, standardId: string, checkResult: number) =>
    get(who, 'POST /DeviceCheckRecord/add', {
      deviceId,
      details: [{ standardId, checkResult, description: checkResult ? '渗油' : '', imgList: [] }],
    })
  moveTo('2027-06-01T08:10')
  await look('A1001', bolts!, 0)
  moveTo('2027-06-02T08:10')
  await look('C1001', bolts!, 0)
  await look('C1001', oil!, 1)
  moveTo('2027-06-04T08:10')

  const month = async (query: object) => {
    const search = { deviceId, yearMonth: '2027-06', ...query }
    const [device] = (await get('B1001', 'GET /DeviceCheckRecord/summaryPageApp', search)).content
    const grid = await get('B1001', 'GET /DeviceCheckRecord/summaryDetailApp', search)
    const counts = device!.children.map(row => [row.checkedNum - row.abnormalNum, row.abnormalNum, row.omitNum])
    expect(grid.map(({ normal, abnormal, omit }) => [normal, abnormal, omit])).toEqual(counts)
    return counts.slice(0, 2)
  }
  expect(await month({})).toEqual([
    [2, 0, 1],
    [0, 1, 2],
  ])
  expect(await month({ checkUserId: 'user-C1001' })).toEqual([
    [1, 0, 0],
    [0, 1, 0],
  ])
})
