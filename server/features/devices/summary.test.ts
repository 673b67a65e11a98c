/*
 * Tests that the monthly list, the daily grid and the PDF reports agree on what was found and by
 * whom. No PDF is made: `storeReport` is replaced, and the tests read the report that it was last
 * called with. They share one server and one clock and depend on their order, since the second one
 * reads the visits that the first one enters for June.
 */
import { expect, test, vi } from 'vitest'
import type { Report } from '../../core/reportLayout'
import { moveTo, testServer } from '../../testing'

/**
 * Vitest moves `vi.mock` above the imports, so the function that its factory returns has to be
 * hoisted as well.
 */
const storeReport = vi.hoisted(() => vi.fn<(report: Report) => Promise<string>>(async () => '/files/report.pdf'))
vi.mock('../../core/reports', async original => ({ ...(await original<object>()), storeReport }))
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
  // What was abnormal was so that day, whatever a colleague finds later.
  moveTo('2027-06-02T12:10')
  await look('A1001', oil!, 0)
  moveTo('2027-06-04T08:10')

  const month = async (query: object) => {
    const search = { deviceId, yearMonth: '2027-06', ...query }
    const [device] = (await get('B1001', 'GET /DeviceCheckRecord/summaryPageApp', search)).content
    const grid = await get('B1001', 'GET /DeviceCheckRecord/summaryDetailApp', search)
    const counts = device!.children.map(row => [row.checkedNum - row.abnormalNum, row.abnormalNum, row.omitNum])
    // The list counts abnormal ones among the checked, the grid keeps them apart, hence the
    // subtraction.
    expect(grid.map(({ normal, abnormal, omit }) => [normal, abnormal, omit])).toEqual(counts)
    return counts.slice(0, 2)
  }
  // The bolts were normal on the 1st and 2nd and missed on the 3rd. The oil was missed on the 1st,
  // abnormal on the 2nd despite the later normal look, and missed on the 3rd. The 4th is not over
  // yet.
  expect(await month({})).toEqual([
    [2, 0, 1],
    [0, 1, 2],
  ])
  // What A1001 did drops out, and with a checker nothing counts as missed.
  expect(await month({ checkUserId: 'user-C1001' })).toEqual([
    [1, 0, 0],
    [0, 1, 0],
  ])
})

test('a report of a month names whoever has looked at each thing, and nobody where nobody has', async () => {
  const search = { deviceId: 'device-1-6', yearMonth: '2027-06' }
  await get('B1001', 'GET /DeviceCheckRecord/exportSummaryPdf', search)
  const lines = await get('B1001', 'GET /DeviceCheckRecord/summaryDetailApp', search)
  const names = lines.map(({ checkUserName }) => checkUserName)
  // Just the first two items were looked at in the first test, so all further lines have an empty
  // name.
  expect(names.map(Boolean)).toEqual([true, true, ...names.slice(2).map(() => false)])
  // The first cell names the device, which the lines of the grid do not carry.
  expect(storeReport.mock.lastCall![0].tables![0]!.rows.map(row => row.slice(1))).toEqual(
    lines.map(line => [line.checkUserName, line.checkBody, line.checkCycle, line.normal, line.abnormal, line.omit]),
  )
})

test('a report of several days holds all signatures, and one of days without checks says so', async () => {
  const reportOf = async (checkTimeStart: string, checkTimeEnd: string) => {
    const range = { deviceId: 'device-1-1', checkTimeStart, checkTimeEnd }
    const { deviceCheckResultVos: checks } = await get('C1001', 'GET /DeviceCheckRecord/findDetailList', range)
    await get('C1001', 'GET /DeviceCheckResult/exportPdfByDevice', range)
    const { tables, pictures } = storeReport.mock.lastCall![0]
    // The endpoint gives complete URLs and the report takes paths, so they are compared by path.
    return {
      signed: checks.flatMap(({ signatureVo }) => (signatureVo ? new URL(signatureVo.signatureUrl).pathname : [])),
      tables,
      pictures,
    }
  }
  const { signed, pictures } = await reportOf('2027-05-01', '2027-05-11')
  // Without this, a range with one signature or none would pass the next comparison and prove
  // little.
  expect(signed.length).toBeGreaterThan(1)
  expect(pictures!.map(({ url }) => url)).toEqual(signed)
  expect((await reportOf('2027-06-03', '2027-06-03')).tables).toMatchObject([{ rows: [] }])
})
