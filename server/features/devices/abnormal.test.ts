/*
 * Follows abnormal findings from the check that reports them through messages, to-dos, lists and
 * the PDF report until they are put right. The tests share one server and database and move the
 * clock forward, so their order matters: a fault left open on the second machine in one test is
 * expected again in the next. Requests go through get where the data is wanted, and through call
 * where the message of a refusal is compared, an empty message meaning success.
 */
import { expect, test, vi } from 'vitest'
import { DeviceStatus } from '../../../contract/core/checkModel'
import { MessageType } from '../../../contract/messages/types'
import { client } from '../../core/database'
import { storeFile } from '../../core/demo'
import type { Report } from '../../core/reportLayout'
import { moveTo, testServer } from '../../testing'

/**
 * The factory given to vi.mock runs before the ordinary constants of this module exist, so the
 * mock has to be made by vi.hoisted. It replaces the storing of reports alone, and keeps the
 * layout it was called with for the test to read.
 */
const storeReport = vi.hoisted(() => vi.fn<(report: Report) => Promise<string>>(async () => '/files/report.pdf'))
vi.mock('../../core/reports', async original => ({ ...(await original<object>()), storeReport }))
vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-05-13T10:00:00+08:00') })
const { get, call } = await testServer()
moveTo('2027-05-13T10:01')

// A1002 looks after the first of these, the leader after the other.
const [his, hers] = ['device-1-4', 'device-1-6']
client.exec(`UPDATE device SET liable_id = 'user-A1002' WHERE id = '${his}'`)
const { deviceCode, deviceName } = await get('A1002', 'GET /Device/find', { id: his })

/** Looks at the first things of a machine. What has words is not normal, what has none is, and null was left out. */
async function check(who: string, deviceId: string, found: (string | null)[]) {
  // Descriptions are matched to the standards by position, so the order of this answer decides
  // which item gets which words.
  const standards = await get(who, 'GET /DeviceCheckStandard/search', { deviceId })
  // The words give the result: "渗油" becomes 1, an empty string 0, and null stays null. Items
  // beyond the end of the list are not sent at all.
  const details = found.map((description, index) => ({
    ...{ standardId: standards[index]!.id, description: description ?? '', imgList: [] },
    checkResult: description === null ? null : Number(!!description),
  }))
  await get(who, 'POST /DeviceCheckRecord/add', { deviceId, details })
}
/**
 * Keeps the texts of messages about abnormal devices, so that two calls can be compared to see
 * what was added in between.
 */
const newsOf = async (who: string) =>
  (await get(who, 'GET /StationMessage/pageQuery', { type: MessageType.spotCheck, size: 100 })).content
    .filter(({ title }) => title === '设备异常')
    .map(({ context }) => context)
const tasksOf = (who: string, query: object) => get(who, 'GET /DeviceCheckRecord/deviceTask/query', query)

test('what somebody finds is told to whoever looks after the machine, and waits for him', async () => {
  const before = [await newsOf('A1002'), await newsOf('A1001'), await newsOf('C1001')]
  // One item is abnormal, one normal and one left out. The second call repeats the first fault and
  // adds one on the item that was left out.
  await check('A1001', his, ['护板松动', '', null])
  await check('A1001', his, ['护板松动', '', '异响'])
  // Both new messages speak of one fault, so the repeated one was not announced again. The finder
  // and the leader get nothing, since neither is liable for this machine.
  expect([await newsOf('A1002'), await newsOf('A1001'), await newsOf('C1001')]).toEqual([
    [`${deviceName}点检发现1项异常，请在待办中处理。`, `${deviceName}点检发现1项异常，请在待办中处理。`, ...before[0]!],
    ...before.slice(1),
  ])

  // An empty rest shows that the second check added to the open to-do and did not make another.
  // Its expectNum of 2 is one fault from each call, and as both belong to the daily cycle, that
  // cycle is named once.
  const [task, ...others] = (await tasksOf('A1002', { isHandle: 0 })).filter(({ taskType }) => taskType === '2')
  expect([task, others]).toMatchObject([
    { deviceCode, isHandle: 0, expectNum: 2, checkCycle: '每天', checkDate: '2027-05-13', liableName: '邓金山' },
    [],
  ])
  // Whoever has found it follows it, too.
  expect((await tasksOf('A1001', { createdBy: 'user-A1001' })).map(({ id }) => id)).toContain(task!.id)
  // Without createdBy the list goes by who is liable, so the finder does not have this task among
  // his own.
  expect((await tasksOf('A1001', { isHandle: 0 })).map(({ id }) => id)).not.toContain(task!.id)
  const codes = async (query: object) => new Set((await tasksOf('A1002', query)).map(row => row.deviceCode))
  // There must be several machines to begin with, or the search below would pass without filtering
  // anything.
  expect((await codes({})).size).toBeGreaterThan(1)
  expect(await codes({ blurry: deviceCode })).toEqual(new Set([deviceCode]))
  // An empty list would give an empty set, so this also proves that some handled task was found.
  expect(new Set((await tasksOf('A1002', { isHandle: 1 })).map(({ isHandle }) => isHandle))).toEqual(new Set([1]))
  // A to-do about a fault is no check, so its kind is refused before the empty details matter.
  expect(await call('A1002', 'POST /DeviceTask/handleCheck', { id: task!.id, details: [] })).toMatchObject({
    msg: '任务类型不正确',
  })
})

test('abnormal machines are counted and listed alike, the newest first, until each thing has been put right', async () => {
  // A minute after the other machine's checks, which puts this one first in the lists ordered by
  // time.
  moveTo('2027-05-13T10:02')
  await check('C1001', hers, ['渗油', null])
  const { content } = await get('B1001', 'GET /DeviceCheckRecord/exceptionDevicePageQuery', { size: 100 })
  // The rows after these two come from the demo data, so they are cut off.
  expect(content.slice(0, 2)).toMatchObject([
    { deviceId: hers, checkUserName: '朱庆丰', exceptionNumber: 1 },
    { deviceId: his, checkUserName: '梁宏伟', exceptionNumber: 2 },
  ])
  const listed = async (who: string, query = {}) =>
    (await get(who, 'GET /DeviceCheckResult/deviceAbnormal', query)).map(({ deviceId }) => deviceId)
  // The last two machines were abnormal in the demo data already. Together they make the 4 that
  // the count below must give.
  expect(await listed('C1001')).toEqual([hers, his, 'device-1-3', 'device-1-2'])
  // Somebody from another unit gets an empty list for this team, not a refusal.
  expect(await listed('C1002', { orgId: 'team-1-1' })).toEqual([])
  expect(await get('C1001', 'GET /DeviceCheckResult/countDeviceAbnormal')).toEqual({
    ...{ num: 4, deviceAbnormal: { 综采一队生产一班: 4 } },
  })
  // The parameter takes device ids, joined by a comma. Two faults of the first machine and one of
  // the second make the 3 details.
  const recordIds = `${his},${hers}`
  expect(await get('C1002', 'GET /DeviceCheckResult/deviceAbnormalDetail', { recordIds })).toHaveLength(3)

  const [record] = (await get('C1001', 'GET /DeviceCheckRecord/pageQueryRecent', { blurry: deviceCode })).content
  // Puts the number of faults before their words, so that one comparison covers both the total and
  // what the filter lets through.
  const found = (query = {}) =>
    get('A1002', 'GET /DeviceCheckRecord/findExceptionById', { id: record!.id, ...query }).then(
      ({ exceptionNumber, details }) => [exceptionNumber, ...details.map(({ checkResult }) => checkResult)],
    )
  const [loose] = (await get('A1002', 'GET /DeviceCheckRecord/findExceptionById', { id: record!.id })).details
  // Valid as it stands. The refusals below change one field or the sender, so each has a single
  // cause.
  const handling = {
    ...{ id: loose!.id, isHandle: 1, handleByName: '邓金山', handleTime: '2027-05-13', handleResult: '已紧固' },
    handleImgList: [{ fileName: 'a.png', filePath: '/files/demo-signature-1.png' }],
  }
  const handle = async (who: string, change = {}) =>
    (await call(who, 'POST /DeviceCheckRecord/handle', { id: record!.id, details: [{ ...handling, ...change }] })).msg
  // In turn: a sender from another unit, no name of who handled it, and a date two days after the
  // 13th on which the clock stands.
  expect([
    await handle('C1002'),
    await handle('A1002', { handleByName: '' }),
    await handle('A1002', { handleTime: '2027-05-15' }),
  ]).toEqual(['只能处理本单位设备的异常', '处理人员不能为空', '处理时间不能晚于今天'])
  // Both faults are still open, so the three refused calls have changed nothing.
  expect(await found({ isHandle: 0 })).toEqual([2, '护板松动', '异响'])
  expect(await handle('A1002')).toBe('')
  // The total stays 2 whatever the filter, while the list splits into the one still open and the
  // one put right.
  expect([await found(), await found({ isHandle: 0 }), await found({ isHandle: 1 })]).toEqual([
    [2, '护板松动', '异响'],
    [2, '异响'],
    [2, '护板松动'],
  ])
  // The request sends a name but no handleBy, which has to come out as the id of a user.
  const { details } = await get('C1001', 'GET /DeviceCheckRecord/findDetailById', { id: record!.id })
  expect(details[0]).toMatchObject({ handleBy: 'user-A1002', handleImgList: [{ fileName: 'a.png' }] })

  // The export is awaited first, because the layout is read from the latest call of the mock. Two
  // exports at once could mix up their tables. Trimming removes the spaces that empty cells at the
  // end of a row leave behind.
  const reportOf = async (deviceId: string) => {
    const range = { deviceId, checkTimeStart: '2027-05-13', checkTimeEnd: '2027-05-13' }
    await get('B1001', 'GET /DeviceCheckResult/exportPdfByDevice', range)
    const [table] = storeReport.mock.lastCall![0].tables!
    return [table!.heading, ...table!.rows.slice(0, 3).map(row => row.join(' ').trim())]
  }
  // Both checks of the first machine appear as one table under the first time, 10:01. An item that
  // was left out is printed as 未检, unlike one found normal, and the handling stands in the row of
  // its fault.
  expect([await reportOf(his), (await reportOf(hers)).slice(0, 3)]).toEqual([
    [
      '2027-05-13 10:01:00  点检人：梁宏伟',
      '外观及连接螺栓 每天 异常 护板松动 邓金山 2027-05-13 已紧固',
      '润滑系统 每天 正常',
      '运行声音与温度 每天 异常 异响',
    ],
    ['2027-05-13 10:02:00  点检人：朱庆丰', '外观及连接螺栓 每天 异常 渗油', '润滑系统 每天 未检'],
  ])
})

test('a signed check with a fault that was put right on the spot troubles nobody, and stays as it was signed', async () => {
  moveTo('2027-05-14T10:00')
  const form = () => get('A1001', 'GET /DeviceCheckRecord/findDetailMergeCycle', { deviceId: hers })
  const [daily] = await form()
  const { id, checkTime } = daily!
  const signatureUrl = storeFile('drawn.png', 'drawn')
  // Here isNormal is 1 for the abnormal item, against its name. The third item has a fault that is
  // already handled, the others have neither words nor fault.
  const details = daily!.details.map(({ standardId }, place) => ({
    ...{ id: standardId, standardId, isNormal: Number(place === 2), checkResult: place === 2 ? '异响' : '' },
    isHandle: Number(place === 2),
  }))
  const send = async (...checks: object[]) => (await call('A1001', 'POST /DeviceCheckRecord/updateList', checks)).msg
  const [other] = await get('A1001', 'GET /DeviceCheckRecord/findDetailMergeCycle', { deviceId: his })
  const sent = { id, checkTime, details, signatureVo: { signatureUrl } }
  // A missing signature is refused, and so are two forms of different machines sent together.
  expect([await send({ ...sent, signatureVo: {} }), await send(sent, { ...sent, id: other!.id })]).toEqual([
    ...['签名不能为空', '一次只能点检一台设备'],
  ])

  // Read again after signing, to compare the same check before and after. Now it must still be
  // unchecked, which shows that the refused calls stored nothing.
  const record = () => get('C1001', 'GET /DeviceCheckRecord/findDetailById', { id })
  expect(await record()).toMatchObject({ isChecked: 0, checkUserId: '', checkUserName: '' })
  // A machine that stands idle goes on doing so, whatever is found.
  client.exec(`UPDATE device SET device_status = ${DeviceStatus.IDLE.value} WHERE id = '${hers}'`)
  // Taken before the signed form is sent, so that the comparison below would show a new message.
  const news = await newsOf('C1001')
  expect(await send(sent)).toBe('')
  expect(await get('C1001', 'GET /Device/find', { id: hers })).toMatchObject({ deviceStatus: DeviceStatus.IDLE.value })
  const [signed] = await form()
  // The form gives isChecked as the string "1", while the record further down gives the number 1.
  expect(signed).toMatchObject({ isChecked: '1', checkUserName: '梁宏伟' })
  expect(signed!.signatureVo.signatureUrl).toContain(signatureUrl)
  // Who handled the fault was not sent; the name of the one who signed is filled in.
  expect(signed!.details[2]).toMatchObject({ isNormal: 1, checkResult: '异响', isHandle: 1, handleByName: '梁宏伟' })
  expect(await newsOf('C1001')).toEqual(news)
  const open = await get('C1001', 'GET /DeviceCheckResult/queryExceptionByDeviceId', { deviceId: hers })
  // What is left is the fault from the test before. The one handled on the spot does not count as
  // open.
  expect(open.map(({ checkResult }) => checkResult)).toEqual(['渗油'])
  const [due] = (await get('C1001', 'GET /DeviceCheckRecord/pageQueryMerge', { blurry: signed!.deviceCode })).content
  // One of five cycles is done, so the machine as a whole still counts as unchecked.
  expect(due).toMatchObject({
    ...{ isChecked: 0, doneList: ['每天'], cycleList: ['每天', '每周', '每月', '每季度', '每年'], exceptionNumber: 1 },
  })
  // The next form begins with the same signature.
  expect((await get('A1001', 'GET /User/findById', { id: 'user-A1001' })).signatureUrl).toContain(signatureUrl)

  expect(await record()).toMatchObject({
    ...{ cycleName: '每天', isChecked: 1, checkUserId: 'user-A1001', teamName: '综采一队生产一班' },
  })

  // The to-do still shows what was looked at. Nothing is added to what is signed, and nobody else corrects it.
  expect(await tasksOf('C1001', { sourceId: id })).toHaveLength(3)
  const ofDay = { deviceId: hers, checkTime: '2027-05-14' }
  expect(await get('A1001', 'GET /DeviceCheckRecord/findByCheckDevice', ofDay)).toBeNull()
  const [visit] = (await get('C1001', 'GET /DeviceCheckRecord/pageQueryApp', { underTeam: 'team-1-1' })).content
  // Even the leader, who is liable for this machine, can't change a check that another has signed.
  expect(await call('C1001', 'POST /DeviceCheckRecord/update', { id: visit!.id, details })).toMatchObject({
    msg: '只能修改本人的点检记录',
  })
})

test('a day counts the checks that somebody had to do, and a fault for the one that it belongs to', async () => {
  // The week begins as well. His other machine waits.
  moveTo('2027-05-17T10:00')
  // The fourth of five items is abnormal. This single visit completes two checks, so
  // actualCheckNum is 2, and the third planned one is still open. The fault must be counted once,
  // not once for each check completed.
  await check('A1001', 'device-1-1', ['', '', '', '按钮失灵', ''])
  const day = { membersId: 'user-A1001', assessDate: '2027-05-17' }
  expect((await get('C1001', 'GET /DailyAssess/dailyAssessDetail', day)).deviceCheckRecord).toEqual({
    ...{ planCheckNum: 3, actualCheckNum: 2, exceptionNum: 1, exceptionFlag: 1 },
  })
})

test('a fault is one also where its words stand beside a mere code', async () => {
  const deviceId = 'device-1-5'
  const [daily] = await get('A1001', 'GET /DeviceCheckRecord/findDetailMergeCycle', { deviceId })
  const { standardId } = daily!.details[0]!
  // The code says that something is abnormal, the description says what. The open fault must show
  // the words and not "1".
  const details = [{ standardId, checkResult: '1', description: '漏油' }]
  await get('A1001', 'POST /DeviceCheckRecord/update', { id: daily!.id, details })
  const open = await get('A1001', 'GET /DeviceCheckResult/queryExceptionByDeviceId', { deviceId })
  expect(open).toMatchObject([{ standardId, checkResult: '漏油', foundByName: '梁宏伟' }])
})

test('whoever looks after a machine of another district sees it, and what waits there', async () => {
  const other = 'device-2-1'
  const see = async (who: string) => (await call(who, 'GET /Device/find', { id: other })).msg
  // Taken from the database, since A1001 can't look up the tasks of this machine yet. The demo
  // data has to hold at least one.
  const waiting = client.prepare('SELECT id FROM device_task WHERE device_id = ?').all(other) as { id: string }[]
  const wait = async (who: string) => (await call(who, 'GET /DeviceTask/find', { id: waiting[0]!.id })).msg
  // Both tables need the change: the to-do is found by its own liable_id, not by that of the
  // device. The device is matched by id, its tasks by device_id.
  for (const table of ['device', 'device_task'])
    client.exec(
      `UPDATE ${table} SET liable_id = 'user-A1001' WHERE ${table === 'device' ? 'id' : 'device_id'} = '${other}'`,
    )
  expect([await see('A1001'), await wait('A1001')]).toEqual(['', ''])
  // A colleague who is not liable gets the same messages as for something that does not exist.
  expect([await see('A1002'), await wait('A1002')]).toEqual(['设备不存在', '任务不存在'])
})
