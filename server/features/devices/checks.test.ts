/*
 * Plays the life of one device's checks through the server's endpoints, from the first entry over
 * missed days to faults put right and maintenance recorded. The tests share one server and one
 * clock that moves on from 13 May to 1 June, so they build on each other and must run in this
 * order. Most expectations compare what different pages say about the same event.
 */
import { expect, test, vi } from 'vitest'
import { moveTo, testServer } from '../../testing'

// A Thursday in the middle of a month and of a week.
vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-05-13T08:00:00+08:00') })
/**
 * The server starts only after the clock is set, so that a date it takes at the start is already
 * 13 May. Only Date is faked; timers run as usual.
 */
const { get, call } = await testServer()

const device = 'device-1-1'
const signatureVo = { signatureUrl: '/files/demo-signature-1.png' }
const current = (deviceId = device) => get('A1001', 'GET /DeviceCheckRecord/findDetailMergeCycle', { deviceId })
const due = async (deviceId = device) =>
  (await get('A1001', 'GET /DeviceCheckRecord/pageQueryMerge', { checkTime: '', size: 100 })).content.find(
    row => row.deviceId === deviceId,
  )!
/** Everything is normal but what is named. */
async function entry(faults: Record<string, string> = {}, deviceId = device) {
  // Fills in the form just as the server hands it out. A thing named in faults gets isNormal 1,
  // which stands for a fault, with its text as the result; the rest get 0, so nothing is left as
  // not looked at.
  const checks = await current(deviceId)
  return checks.map(({ id, details }) => ({
    id,
    signatureVo,
    details: details.map(item => ({
      ...item,
      handleBy: undefined,
      isNormal: Number(item.checkBody in faults),
      checkResult: faults[item.checkBody] ?? '',
    })),
  }))
}
/**
 * Gives back the text of the refusal, or an empty one when the entry was taken.
 */
const send = async (who: string, sent: Awaited<ReturnType<typeof entry>>) =>
  (await call(who, 'POST /DeviceCheckRecord/updateList', sent)).msg

test('what is wrong with a check is said in one message, and nothing of it is kept', async () => {
  const before = await current()
  const sent = await entry()
  expect(await send('C1002', sent)).toBe('只能点检本班组的设备')
  expect(await send('B1001', sent)).toBe('只能点检本班组的设备')
  const lost = sent.map(check => ({ ...check, signatureVo: { signatureUrl: '/files/lost.png' } }))
  expect(await send('A1001', lost)).toBe('签名图片无法读取，请重新签名')
  // The last cycle of five is wrong: the others must not be done either.
  const wordless = await entry({ 主要受力部件探伤: ' ' })
  // A blank does not count as a description.
  expect(await send('A1001', wordless)).toBe('点检异常的异常描述不能为空')
  // The four cycles before the faulty one were in order, so this would differ if they had been
  // stored one by one.
  expect(await current()).toEqual(before)

  expect(await send('A1001', sent)).toBe('')
  // Even the person who did the check cannot send it again unchanged.
  expect(await send('A1001', sent)).toBe('该设备已完成点检，请勿重复提交')
  // The merged row counts as checked only now that all five cycles are done; a day later the daily
  // one alone turns it back to 0.
  expect(await due()).toMatchObject({ isChecked: 1, cycleList: ['每天', '每周', '每月', '每季度', '每年'] })
})

test('the next day the daily check is due again, and the weekly one stays as it was done', async () => {
  moveTo('2027-05-14T00:01')
  expect(await due()).toMatchObject({ isChecked: 0 })
  expect((await current()).map(({ isChecked }) => isChecked)).toEqual(['0', '1', '1', '1', '1'])
  // The lubrication belongs to the daily check, which is due, but the electrical part to the
  // weekly one done the day before. The entry thus also adds a fault to a check that was already
  // finished.
  expect(await send('A1001', await entry({ 润滑系统: '渗油', 电气部分: '按钮失灵' }))).toBe('')
  const [today, yesterday] = (
    await get('A1001', 'GET /DeviceCheckRecord/findDetailList', { deviceId: device, checkTimeStart: '2027-05-13' })
  ).deviceCheckResultVos
  expect(today!.details.map(({ checkBody, checkResult }) => [checkBody, checkResult])).toEqual([
    ['外观及连接螺栓', ''],
    ['润滑系统', '渗油'],
    ['运行声音与温度', ''],
    // Of what was done before, only the new fault.
    ['电气部分', '按钮失灵'],
  ])
  // Three daily things, two weekly ones and one each for month, quarter and year make eight.
  expect(yesterday!.details).toHaveLength(8)
})

test('after a week without the server every missed day is there, and the month adds up', async () => {
  // Checks of the day before may arrive until eight in the morning. One minute earlier the 22nd is
  // already missed, while the 23rd is still undecided and has no entry.
  moveTo('2027-05-24T07:59')
  const month = { deviceId: device, yearMonth: '2027-05' }
  const [, early] = await get('A1001', 'GET /DeviceCheckRecord/summaryDetailApp', month)
  expect(early).toMatchObject({ day22: 'omit' })
  expect(early).not.toHaveProperty('day23')
  moveTo('2027-05-24T08:00')
  const lines = await get('A1001', 'GET /DeviceCheckRecord/summaryDetailApp', month)
  const [, oil, , electric, , monthly] = lines
  expect(oil).toMatchObject({ day13: 'normal', day14: 'abnormal', day15: 'omit', day23: 'omit' })
  // Today's check may still be done, and so may the week's and the month's.
  expect(oil).not.toHaveProperty('day24')
  // The week from the 10th to the 16th was done on the 13th and got its fault on the 14th. The
  // week after it was missed, which shows on its last day, the 23rd.
  expect(electric).toMatchObject({ checkCycle: '每周', day13: 'normal', day14: 'abnormal', day23: 'omit' })
  expect(monthly).toMatchObject({ checkCycle: '每月', normal: 1, abnormal: 0, omit: 0 })
  // The totals of a line must match the days marked in it, whatever its cycle.
  for (const line of lines)
    for (const outcome of ['normal', 'abnormal', 'omit'] as const)
      expect(Object.values(line).filter(value => value === outcome)).toHaveLength(line[outcome])

  const [summary] = (await get('A1001', 'GET /DeviceCheckRecord/summaryPageApp', month)).content
  // checkedNum includes the abnormal ones, so they are taken off to get the normal ones.
  expect(
    summary!.children.map(({ checkedNum, abnormalNum, omitNum }) => [checkedNum - abnormalNum, abnormalNum, omitNum]),
  ).toEqual(lines.map(({ normal, abnormal, omit }) => [normal, abnormal, omit]))

  // Whoever had the form open for a check that is over learns it.
  const tasks = await get('A1001', 'GET /DeviceCheckRecord/deviceTask/query', { isHandle: 0, liableId: 'user-A1001' })
  const mine = tasks.filter(({ taskType, deviceName }) => taskType === '1' && deviceName === summary!.deviceName)
  // The 24th is a Monday, so a new week and a new day begin together. The month's check is done,
  // and tasks for the missed days are gone.
  expect(mine.map(({ checkCycle, checkDate }) => [checkCycle, checkDate])).toEqual([
    ['每周', '2027-05-24'],
    ['每天', '2027-05-24'],
  ])
})

test('a fault found from the to-do list is put right from there, and every page tells the same', async () => {
  // The demo numbers devices across all teams, so a code ending in 001 belongs to the first device
  // alone.
  const tasks = async (taskType: string, isHandle = 0) =>
    (await get('A1001', 'GET /DeviceCheckRecord/deviceTask/query', { isHandle, liableId: 'user-A1001' })).filter(
      task => task.taskType === taskType && task.deviceCode.endsWith('001'),
    )
  const task = (await tasks('1')).find(({ checkCycle }) => checkCycle === '每天')!
  const items = await get('A1001', 'GET /DeviceCheckRecord/deviceTask/query', { sourceId: task.sourceId })
  // The three daily things cover the three possible answers: wrong, in order and not looked at.
  const details = items.map(({ checkBody = '', checkStandard = '' }, index) => ({
    checkBody,
    checkStandard,
    checkResult: ['1', '0', null][index]!,
    description: index ? '' : '护板螺栓缺失',
    imgList: [],
  }))
  await get('A1001', 'POST /DeviceTask/handleCheck', { id: task.id, details })
  expect((await call('A1001', 'POST /DeviceTask/handleCheck', { id: task.id, details })).msg).toBe(
    '该任务已处理，请勿重复提交',
  )

  const exception = (await tasks('2'))[0]!
  expect(exception).toMatchObject({ checkDate: '2027-05-24', expectNum: 1, createdBy: 'user-A1001' })
  const faulty = await get('A1001', 'GET /DeviceCheckRecord/findExceptionById', { id: exception.checkId, isHandle: 0 })
  expect(faulty.details).toMatchObject([{ checkBody: '外观及连接螺栓', checkResult: '护板螺栓缺失', isHandle: 0 }])
  expect((await current())[0]!.details.map(({ isNormal }) => isNormal)).toEqual([1, 0, null])

  const [{ id, userList }] = faulty.details as [(typeof faulty.details)[0]]
  const handling = {
    id,
    isHandle: 1,
    handleByName: userList[1]!.name,
    handleTime: '2027-05-24',
    handleResult: '已换垫',
  }
  const body = { id: exception.id, details: [handling] }
  // Not yet put right: it goes on waiting.
  await get('A1001', 'POST /DeviceCheckRecord/deviceTask/handleCheckException', { ...body, details: [{ id }] })
  // The second task is the one from 14 May, which still has a fault open.
  expect(await tasks('2')).toHaveLength(2)
  // The 14th left two faults, oil and electrics. Today the oil was found in order, which closed
  // its fault, and the missing bolt was added: 2 - 1 + 1 = 2. Putting the bolt right then leaves
  // 1.
  expect(await due()).toMatchObject({ exceptionNumber: 2 })
  await get('A1001', 'POST /DeviceCheckRecord/deviceTask/handleCheckException', body)
  expect(await due()).toMatchObject({ exceptionNumber: 1 })
  // What was found ten days ago waits on.
  expect(await tasks('2')).toMatchObject([{ checkDate: '2027-05-14', expectNum: 1 }])
  expect(await tasks('2', 1)).toContainEqual(expect.objectContaining({ id: exception.id }))

  // Somebody else had the same item open on another page.
  const late = { id: exception.checkId, details: [{ ...handling, handleByName: '张三', handleResult: '拧紧' }] }
  // The refusal names who was recorded first, and the record below must still show that person and
  // result.
  expect((await call('C1001', 'POST /DeviceCheckRecord/handle', late)).msg).toContain(`已由${userList[1]!.name}处理`)
  const [record] = (await get('B1001', 'GET /DeviceCheckRecord/findDetailList', { deviceId: device }))
    .deviceCheckResultVos
  expect(record!.details[0]).toMatchObject({ isHandle: 1, handleBy: userList[1]!.id, handleResult: '已换垫' })
})

test('maintenance is due until somebody records it, and then not before its next period', async () => {
  const waiting = async () =>
    (await get('A1001', 'GET /DeviceCheckRecord/deviceTask/query', { isHandle: 0, liableId: 'user-A1001' })).filter(
      ({ taskType, deviceCode }) => taskType === '0' && deviceCode.endsWith('001'),
    )
  const [task] = await waiting()
  expect(task).toMatchObject({ checkCycle: '每月' })
  const done = { id: task!.id, maintainTime: '2027-05-24', description: '加注润滑脂', imgList: [] }
  await get('A1001', 'POST /DeviceTask/handleMaintain', done)
  // A second record for the same task is refused, so a double click does not count as two
  // services.
  expect((await call('A1001', 'POST /DeviceTask/handleMaintain', done)).code).not.toBe(0)
  moveTo('2027-05-31T08:00')
  // The plan is monthly: recorded on 24 May, it rests through the 31st and is due again on 1 June.
  expect(await waiting()).toEqual([])
  moveTo('2027-06-01T08:00')
  expect(await waiting()).toHaveLength(1)
})
