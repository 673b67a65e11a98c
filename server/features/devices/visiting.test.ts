/*
 * Plays the daily check of a device from the phone to the stored record, through the routes of a
 * test server and with a clock that the tests move by hand. Forms are opened with `open`, held
 * back or altered, and handed in with `sign`, and then the open faults, the to-do list and the
 * month are asked what came of it. The server is shared and the dates run only forward from test
 * to test, so a new test belongs behind the last date used. Several tests use the same device and
 * first clear what may still be open there.
 */
import { expect, test, vi } from 'vitest'
import { MessageType } from '../../../contract/messages/types'
import { moveTo, testServer } from '../../testing'

// A Tuesday. A1001 and C1001 are of one team.
vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-05-11T08:10:00+08:00') })
/**
 * `get` gives what an answer carries. `call` gives the answer itself with `code` and `msg`, for
 * steps where the message or a refusal matters.
 */
const { get, call } = await testServer()

const signatureVo = { signatureUrl: '/files/demo-signature-1.png' }
type Form = Awaited<ReturnType<typeof open>>

/** The form for one cycle of a device, as the phone keeps it until it is sent. */
async function open(deviceId: string, who = 'A1001', cycle = '每天') {
  // The server answers with one form for each cycle of the device, and each is handed in on its
  // own. A cycle that the device does not have ends in undefined here, and the test fails at the
  // first use of the form.
  const checks = await get(who, 'GET /DeviceCheckRecord/findDetailMergeCycle', { deviceId })
  return checks.find(({ cycleName }) => cycleName === cycle)!
}
/** What nobody touches is sent as it was shown. `changes`: words for what is abnormal, nothing for what is normal. */
async function sign(who: string, { id, checkTime, details }: Form, changes: Record<string, string> = {}) {
  // `isNormal` is 1 for a fault and 0 for what is fine, against its name. With `{ 润滑系统: '渗油' }`
  // the oil goes out as 1 with these words, with `{ 润滑系统: '' }` as 0 without any. An item that is
  // not named keeps what the form showed, and null, where nobody has looked yet, becomes 0.
  const looks = details.map(({ id, standardId, checkBody, isNormal, checkResult, imgList }) => {
    // Undefined and the empty string mean different things from here on, so a test for truth would
    // not do: a fault that was shown would then be sent on instead of being put right.
    const words = changes[checkBody]
    return words === undefined
      ? { id, standardId, isNormal: isNormal ?? 0, checkResult, imgList }
      : { id, standardId, isNormal: words ? 1 : 0, checkResult: words, imgList }
  })
  // Refusals and remarks on what was saved both arrive as `msg`. An empty one means that the form
  // was taken without a remark.
  return (await call(who, 'POST /DeviceCheckRecord/updateList', [{ id, checkTime, signatureVo, details: looks }])).msg
}
const openFaults = (deviceId: string, who = 'A1001') =>
  get(who, 'GET /DeviceCheckResult/queryExceptionByDeviceId', { deviceId })
const wordsAt = async (deviceId: string) => (await openFaults(deviceId)).map(({ checkResult }) => checkResult)
/**
 * The query knows no device, so the list of A1001 is narrowed by the device code. Type '2' are
 * tasks to put a fault right, type '1' the checks themselves. `isHandle` 0 asks for what is open,
 * 1 for what is finished.
 */
const tasksAt = async (deviceId: string, isHandle = 0) => {
  const { deviceCode } = await get('A1001', 'GET /Device/find', { id: deviceId })
  const all = await get('A1001', 'GET /DeviceCheckRecord/deviceTask/query', { isHandle, liableId: 'user-A1001' })
  return all.filter(task => task.taskType === '2' && task.deviceCode === deviceCode)
}

test('a fault stays through the days until it is put right, and is a new one when it comes back', async () => {
  const device = 'device-1-1'
  expect(await sign('A1001', await open(device), { 外观及连接螺栓: '螺栓松动' })).toBe('')

  // The next morning a colleague signs without looking closely.
  moveTo('2027-05-12T08:10')
  // The form already shows the open fault, so sending it back untouched confirms the fault. It
  // must not look like a new one: time and finder stay those of the 11th.
  const before = await open(device, 'C1001')
  expect(before.details[0]).toMatchObject({ isNormal: 1, checkResult: '螺栓松动' })
  expect(await sign('C1001', before)).toBe('')
  expect(await openFaults(device)).toMatchObject([
    { checkResult: '螺栓松动', foundTime: '2027-05-11 08:10:00', foundByName: before.liableName },
  ])

  // Found again it is the same fault in other words, and the same task.
  moveTo('2027-05-13T08:10')
  expect(await sign('C1001', await open(device), { 外观及连接螺栓: '螺栓脱落2个' })).toBe('')
  expect(await wordsAt(device)).toEqual(['螺栓脱落2个'])
  // `others` has to be empty, which shows that the second find made no task of its own. The one
  // that is left still bears the date of the first find.
  const [task, ...others] = await tasksAt(device)
  expect([task, others]).toMatchObject([{ checkDate: '2027-05-11', expectNum: 1 }, []])
  // Putting right needs the id of the fault's own entry, and the task only knows its check. This
  // answer leads from the one to the other.
  const faulty = await get('A1001', 'GET /DeviceCheckRecord/findExceptionById', { id: task!.checkId, isHandle: 0 })
  const handling = { isHandle: 1, handleByName: '王建国', handleTime: '2027-05-13', handleResult: '已补齐' }

  // While the to-do list has it put right, the same form is still open on another phone.
  const details = [{ id: faulty.details[0]!.id, ...handling }]
  await get('A1001', 'POST /DeviceCheckRecord/deviceTask/handleCheckException', { id: task!.id, details })
  expect(await wordsAt(device)).toEqual([])
  expect(await tasksAt(device, 1)).toContainEqual(expect.objectContaining({ id: task!.id, expectNum: 1 }))
  // The newest day comes first. All three entries are marked as handled, because they tell of one
  // fault, while the words of the 11th and 12th are not overwritten by those of the 13th.
  const records = await get('B1001', 'GET /DeviceCheckRecord/findDetailList', {
    deviceId: device,
    checkTimeStart: '2027-05-11',
  })
  // Each day keeps its own words.
  expect(records.deviceCheckResultVos.map(({ details: [bolts] }) => [bolts!.checkResult, bolts!.isHandle])).toEqual([
    ['螺栓脱落2个', 1],
    ['螺栓松动', 1],
    ['螺栓松动', 1],
  ])

  const standardId = faulty.details[0]!.standardId
  // On this route `checkResult` is the mark, 1 for a fault, and the words stand in `description`.
  // `found` is spread last, so that it can add the id of the entry that the form had shown.
  const add = (found: object) =>
    get('A1001', 'POST /DeviceCheckRecord/add', {
      deviceId: device,
      details: [{ standardId, checkResult: 1, description: '螺栓脱落2个', imgList: [], ...found }],
    })
  // With the id the server can tell that this is the fault that was just put right, seen on a form
  // from before, so it stays closed. The same words without an id, two lines on, are a new find
  // and open a new fault.
  await add({ id: faulty.details[0]!.id })
  expect(await wordsAt(device)).toEqual([])
  await add({})
  expect(await wordsAt(device)).toEqual(['螺栓脱落2个'])
  expect((await tasksAt(device)).map(({ id }) => id)).not.toContain(task!.id)

  // However often somebody was there on one day, it is one day of the month.
  const month = { deviceId: device, yearMonth: '2027-05' }
  // The 13th has had one signed form and two additions by now, and must still be a single abnormal
  // day in the line of this item.
  const [line] = await get('B1001', 'GET /DeviceCheckRecord/summaryDetailApp', month)
  expect(line).toMatchObject({ day11: 'abnormal', day12: 'abnormal', day13: 'abnormal' })
  // The total of the line has to equal the number of its days with that state. The summary is then
  // held against the same totals, so that both views of the month agree.
  expect(Object.values(line!).filter(state => state === 'abnormal')).toHaveLength(line!.abnormal)
  const [summary] = (await get('A1001', 'GET /DeviceCheckRecord/summaryPageApp', month)).content
  expect(summary!.children[0]).toMatchObject({
    checkedNum: line!.normal + line!.abnormal,
    abnormalNum: line!.abnormal,
    omitNum: line!.omit,
  })
})

test('a colleague is faster: what is new counts, and what is not shown is not put right', async () => {
  moveTo('2027-05-14T08:10')
  const device = 'device-1-4'
  // Three copies from before the colleague signs. None of them shows the oil leak that he is about
  // to report.
  const [mine, late, same] = [await open(device), await open(device), await open(device)]
  expect(await sign('C1001', await open(device, 'C1001'), { 润滑系统: '渗油' })).toBe('')

  // Nothing in this form is new, so it is refused with the name of whoever was faster. The next
  // one brings a loose bolt and is accepted, but its untouched oil item does not close the leak.
  expect(await sign('A1001', same)).toMatch(/^该设备已由.+完成点检，请勿重复提交$/)
  expect(await sign('A1001', mine, { 外观及连接螺栓: '螺栓松动' })).toBe('')
  // Sorted, because the order of the faults does not matter here.
  expect((await wordsAt(device)).sort()).toEqual(['渗油', '螺栓松动'])
  // This form says that the oil is fine, but it was opened before the leak was known. It cannot
  // put right what it did not show, and with nothing else new it is refused like the first.
  expect(await sign('A1001', late, { 润滑系统: '' })).toMatch('完成点检')
  expect(await wordsAt(device)).toHaveLength(2)
  // It says so as soon as the form opens.
  expect(await open(device)).toMatchObject({ isChecked: '1', checkUserName: expect.stringMatching(/./) })

  // Who knows of it decides.
  moveTo('2027-05-15T08:10')
  // Now the form was opened with both faults on it. Calling the oil normal closes the leak, and
  // the bolts, sent as shown, stay open.
  expect(await sign('A1001', await open(device), { 润滑系统: '' })).toBe('')
  expect(await wordsAt(device)).toEqual(['螺栓松动'])
})

test('a check of Tuesday that is corrected on Thursday stays one of Tuesday', async () => {
  const device = 'device-1-3'
  moveTo('2027-05-18T08:10')
  // Each item is called normal by name, so that no older fault at this device is merely passed on
  // and the later finds are new.
  expect(
    await sign('C1001', await open(device, 'C1001'), { 外观及连接螺栓: '', 润滑系统: '', 运行声音与温度: '' }),
  ).toBe('')
  // Opened after the signing, so it carries the ids of Tuesday's record, which the correction on
  // Thursday refers to.
  const tuesday = await open(device)
  moveTo('2027-05-19T08:10')
  const [, oil] = (await open(device)).details
  // Only the oil is looked at on Wednesday, and found normal. This one look decides how the two
  // corrected items differ below.
  const found = [{ standardId: oil!.standardId, checkResult: 0, description: '', imgList: [] }]
  await get('A1001', 'POST /DeviceCheckRecord/add', { deviceId: device, details: found })

  moveTo('2027-05-20T08:10')
  // The first two items, bolts and oil, become faults, and the third stays normal. `Number(index <
  // 2)` gives the mark 1 or 0.
  const details = tuesday.details.map(({ id, standardId }, index) => ({
    ...{ id, standardId, isNormal: Number(index < 2), checkResult: index < 2 ? '异响' : '' },
  }))
  await get('C1001', 'POST /DeviceCheckRecord/update', { id: tuesday.id, details })
  // Somebody has looked at the oil since, and at nothing else.
  expect(await openFaults(device)).toMatchObject([
    { standardId: details[0]!.standardId, foundTime: '2027-05-18 08:10:00' },
  ])
  const { deviceCode } = tuesday
  // Correcting on the 20th does not make a visit of the 20th: the newest one is still that of
  // Wednesday.
  const [newest] = (await get('C1001', 'GET /DeviceCheckRecord/pageQueryRecent', { blurry: deviceCode })).content
  expect(newest).toMatchObject({ actualCheckTime: '2027-05-19 08:10:00' })
  const lines = await get('C1001', 'GET /DeviceCheckRecord/summaryDetailApp', {
    deviceId: device,
    yearMonth: '2027-05',
  })
  // The oil was a fault on the 18th and normal on the 19th. It is kept as found and already over,
  // which is why it is missing among the open faults above.
  expect(lines.slice(0, 2)).toMatchObject([{ day18: 'abnormal' }, { day18: 'abnormal', day19: 'normal' }])
})

const checkTasks = async () =>
  (await get('A1001', 'GET /DeviceCheckRecord/deviceTask/query', { isHandle: 0, liableId: 'user-A1001' })).filter(
    ({ taskType, checkCycle }) => taskType === '1' && checkCycle === '每天',
  )

test('what was begun before midnight counts for its day until eight', async () => {
  const device = 'device-1-1'
  moveTo('2027-05-25T23:50')
  // Both forms are opened ten minutes before midnight. One is sent within the time allowed, the
  // other after it.
  const [form, other] = [await open(device), await open('device-1-5')]
  const yesterday = (await checkTasks())[0]!
  // `exceptionFlag` is a number, planned checks less those done, and stays 0 as long as something
  // may still arrive. Any check of that day left undone makes this true.
  const missed = async () => {
    const day = { membersId: 'user-A1001', assessDate: '2027-05-25' }
    return !!(await get('C1001', 'GET /DailyAssess/dailyAssessDetail', day)).deviceCheckRecord!.exceptionFlag
  }
  moveTo('2027-05-26T00:30')
  // It may be on its way, and is not missed yet.
  expect((await get('A1001', 'GET /DeviceTask/find', { id: yesterday.id })).checkDate).toBe('2027-05-25')
  expect(await missed()).toBe(false)
  expect(await sign('A1001', form)).toBe('')
  // Nobody has to begin what is over.
  expect((await checkTasks()).map(({ checkDate }) => checkDate)).not.toContain(yesterday.checkDate)
  // The form sent at 00:30 went to the 25th, so the check of the new day is still open.
  expect((await open(device)).isChecked).toBe('0')
  // Eight o'clock sharp is already too late.
  moveTo('2027-05-26T08:00')
  // A late form without a fault holds nothing that could count, so it is refused as a whole.
  expect(await sign('A1001', other)).toBe('点检周期已结束，请重新进入点检')
  // What he has found counts all the same. The day stays missed, and today is still to be looked at.
  expect(await sign('A1001', other, { 运行声音与温度: '异响' })).toBe('每天的点检周期已结束，其中只有发现的异常已保存')
  expect(await wordsAt('device-1-5')).toContain('异响')
  // The fault is saved without counting as a look for today: all three items are still asked for,
  // also the one with the fault.
  expect(await open('device-1-5')).toMatchObject({ isChecked: '0', uncheckNum: 3 })
  expect(await missed()).toBe(true)
  // The second line is the oil, of which neither form says anything bad. It therefore shows only
  // whether the day was done or left out.
  const dayOf = async (deviceId: string) =>
    (await get('C1001', 'GET /DeviceCheckRecord/summaryDetailApp', { deviceId, yearMonth: '2027-05' }))[1]!.day25
  expect([await dayOf(device), await dayOf('device-1-5')]).toEqual(['normal', 'omit'])
  // It is found by its day, by the date that it shows, and by its time.
  const sent = '2027-05-26 00:30:00'
  // With one argument the range starts and ends at the same value, be it a day or an exact time.
  // Only the visit sent at 00:30 is counted.
  const foundAt = async (checkTimeStart: string, checkTimeEnd = checkTimeStart) => {
    const range = { deviceId: device, checkTimeStart, checkTimeEnd }
    const { deviceCheckResultVos } = await get('C1001', 'GET /DeviceCheckRecord/findDetailList', range)
    return deviceCheckResultVos.filter(({ checkTime }) => checkTime === sent).length
  }
  // The visit belongs to the 25th and shows a time of the 26th, so both days find it once. The
  // days around them do not.
  expect(
    await Promise.all(['2027-05-24', '2027-05-25', '2027-05-26', '2027-05-27', sent].map(day => foundAt(day))),
  ).toEqual([0, 1, 1, 0, 1])
})

test('what the to-do list leaves out stays to be done, and a fault without words stands in nobody’s way', async () => {
  const device = 'device-1-2'
  moveTo('2027-06-01T08:10')
  const { deviceCode } = await get('A1001', 'GET /Device/find', { id: device })
  const waiting = async () =>
    (await get('A1001', 'GET /DeviceCheckRecord/deviceTask/query', { isHandle: 0, liableId: 'user-A1001' })).filter(
      task => task.taskType === '1' && task.checkCycle === '每天' && task.deviceCode === deviceCode,
    )
  const [task] = await waiting()
  const items = await get('A1001', 'GET /DeviceCheckRecord/deviceTask/query', { sourceId: task!.sourceId })
  // One item of this device has to have a known fault from the start, otherwise the last part of
  // the test has nothing to look at.
  const known = items.find(({ fault }) => fault)!
  // One result for each item, in the order of the list: '1' is a fault, '0' is normal and null is
  // left out. No words go along, as `description` stays empty.
  const found = (results: (string | null)[]) =>
    items.map(({ checkBody = '', checkStandard = '' }, index) => ({
      ...{ id: '', checkBody, checkStandard, checkResult: results[index]!, description: '', imgList: [] },
    }))
  // The id is taken from the task of the first day unless another task is given, as is done for
  // the next day below.
  const send = (results: (string | null)[], { id } = task!) =>
    call('A1001', 'POST /DeviceTask/handleCheck', { id, details: found(results) })

  // A form in which no item has a result is refused before anything is saved.
  expect((await send([null, null, null])).msg).toBe('点检结果不能为空')
  expect((await send(['1', null, null])).code).toBe(0)
  // The task leaves the list of A1001 after one item of three. The check of the device does not
  // end with it, as the two open items show.
  expect(await waiting()).toEqual([])
  const left = await open(device, 'C1001')
  expect(left).toMatchObject({ isChecked: '0', uncheckNum: 2 })
  // Items nobody has looked at are null, unless a known fault is open there, which is shown as 1.
  expect(left.details.map(({ isNormal }) => isNormal)).toEqual([1, known.checkBody === '润滑系统' ? 1 : null, null])
  const state = async () =>
    (await get('C1001', 'GET /DeviceCheckRecord/summaryDetailApp', { deviceId: device, yearMonth: '2027-06' })).map(
      ({ day1 }) => day1,
    )
  // The day is still running, so the other two items have no state yet and are not left out.
  expect((await state()).slice(0, 3)).toEqual(['abnormal', undefined, undefined])

  expect(await sign('C1001', left, { 外观及连接螺栓: '' })).toBe('')
  // It is the check of both.
  expect(await open(device)).toMatchObject({
    isChecked: '1',
    uncheckNum: 0,
    checkUserName: `${left.checkUserName}、朱庆丰`,
  })
  moveTo('2027-06-02T08:10')
  expect((await state())[2]).toBe('normal')

  // Ticked once more without a word, a fault keeps those that it has.
  const results = items.map(item => (item === known ? '1' : null))
  // The id of the new day is needed here, as the first task is finished. Only the item with the
  // known fault is ticked.
  expect((await send(results, (await waiting())[0])).code).toBe(0)
  expect((await open(device)).details.find(({ checkBody }) => checkBody === known.checkBody)).toMatchObject({
    isNormal: 1,
    checkResult: known.fault!.checkResult,
  })
})

test('a spot check asks for what nobody has looked at, and ends for whoever says the same as a colleague', async () => {
  const device = 'device-1-1'
  moveTo('2027-06-03T08:10')
  const { deviceCode } = await get('A1001', 'GET /Device/find', { id: device })
  const task = (await checkTasks()).find(task => task.deviceCode === deviceCode)!
  // Asks anew each time and keeps only what a form sends back, so that the lists can be compared
  // before and after the colleague's look.
  const items = async () =>
    (await get('A1001', 'GET /DeviceCheckRecord/deviceTask/query', { sourceId: task.sourceId })).map(
      ({ checkBody = '', checkStandard = '' }) => ({ checkBody, checkStandard, description: '', imgList: [] }),
    )
  const [bolts, oil, noise] = await items()
  const standards = await get('C1001', 'GET /DeviceCheckStandard/search', { deviceId: device })
  const found = standards
    .slice(0, 2)
    .map(({ id: standardId }) => ({ standardId, checkResult: 0, description: '', imgList: [] }))
  await get('C1001', 'POST /DeviceCheckRecord/add', { deviceId: device, details: found })
  // Two of three items were seen by the colleague, so the spot check asks only for the noise.
  expect(await items()).toEqual([noise])

  // His form was open before that.
  const details = [bolts, oil].map(item => ({ ...item, id: '', checkResult: '0' }))
  // Sends the same old form each time it is called. It tells nothing new, yet the first time it is
  // accepted and ends the task for A1001, while the noise is still to be checked.
  const send = () => call('A1001', 'POST /DeviceTask/handleCheck', { id: task.id, details })
  expect(await send()).toMatchObject({ code: 0 })
  expect((await checkTasks()).map(({ id }) => id)).not.toContain(task.id)
  expect(await open(device)).toMatchObject({ isChecked: '0', uncheckNum: 1 })
  expect(await sign('C1001', await open(device, 'C1001'))).toBe('')
  // By now the colleague has completed the check, and the same form is turned away.
  expect((await send()).msg).toBe('该任务已处理，请勿重复提交')
})

test('one item that a colleague has put right does not hold up the others, and the card counts what is left', async () => {
  const device = 'device-1-1'
  moveTo('2027-06-08T08:10')
  const faults = { 外观及连接螺栓: '护板变形', 润滑系统: '油位低', 运行声音与温度: '异响' }
  // Calls everything normal first, since earlier tests have left faults at this device. The three
  // of the next day are then new and share one task.
  expect(await sign('A1001', await open(device), { 外观及连接螺栓: '', 润滑系统: '', 运行声音与温度: '' })).toBe('')
  moveTo('2027-06-09T08:10')
  expect(await sign('C1001', await open(device, 'C1001'), faults)).toBe('')
  const [task] = await tasksAt(device)
  expect(task).toMatchObject({ expectNum: 3 })
  const { details } = await get('A1001', 'GET /DeviceCheckRecord/findExceptionById', { id: task!.checkId, isHandle: 0 })
  // Marks the given entries as put right, in the name of `handleByName`. `who` is the account that
  // sends it, and need not bear that name.
  const handle = (who: string, handleByName: string, ...sent: typeof details) =>
    call(who, 'POST /DeviceCheckRecord/deviceTask/handleCheckException', {
      id: task!.id,
      details: sent.map(({ id }) => ({ id, isHandle: 1, handleByName, handleTime: '2027-06-09', handleResult: '' })),
    })
  expect(await handle('C1001', '王建国', details[0]!)).toMatchObject({ code: 0, msg: '' })
  expect(await tasksAt(device)).toMatchObject([{ id: task!.id, expectNum: 2 }])
  // The first entry was finished by the colleague before, the second is still open. The second is
  // saved and the message names the first, instead of the whole form being refused.
  expect(await handle('A1001', '李志强', details[0]!, details[1]!)).toMatchObject({
    ...{ code: 0, msg: '异常“护板变形”已由王建国处理，其余已保存' },
  })
  expect(await wordsAt(device)).toEqual(['异响'])

  // The message leads to the record that it is about, also when today's check is open.
  const { content } = await get('A1001', 'GET /StationMessage/pageQuery', { type: MessageType.spotCheck, size: 20 })
  // `keyExtend` holds the id of the record in which the fault was found, not that of the device.
  const { keyExtend } = content.find(
    ({ title, sendTime }) => title === '设备异常' && sendTime.startsWith('2027-06-09'),
  )!
  moveTo('2027-06-10T08:10')
  // Asked by id, the server has to give the finished record of the 9th and not the open form of
  // the 10th.
  const [record] = await get('A1001', 'GET /DeviceCheckRecord/findDetailMergeCycle', { id: keyExtend })
  expect(record).toMatchObject({ id: keyExtend, isChecked: '1', deviceId: device })
})

test('what was found underground is not lost, however late it arrives', async () => {
  moveTo('2027-06-15T23:50')
  const [task] = await checkTasks()
  const [first] = await get('A1001', 'GET /DeviceCheckRecord/deviceTask/query', { sourceId: task!.sourceId })
  const { checkBody, checkStandard } = first!
  // Two days on the phone, which was the first to ask the server for anything on each of them.
  moveTo('2027-06-16T09:00')
  // The answer is not used. What counts is that a request comes in on this day, after the check of
  // the 15th has run out and before the fault arrives.
  await checkTasks()
  moveTo('2027-06-17T09:00')
  const found = { id: '', checkBody, checkStandard, checkResult: '1', description: '护板开裂', imgList: [] }
  // Far too late for the check, yet accepted because it holds a fault. The remark says that only
  // this was saved.
  expect(await call('A1001', 'POST /DeviceTask/handleCheck', { id: task!.id, details: [found] })).toMatchObject({
    ...{ code: 0, msg: '每天的点检周期已结束，其中只有发现的异常已保存' },
  })
  const [device] = (await get('A1001', 'GET /DeviceCheckResult/deviceAbnormal')).filter(
    ({ deviceCode }) => deviceCode === task!.deviceCode,
  )
  expect(device!.deviceCheckResultList).toContainEqual({ checkBody, description: '护板开裂' })
  // It was missed all the same.
  const done = await get('A1001', 'GET /DeviceCheckRecord/deviceTask/query', { isHandle: 1, liableId: 'user-A1001' })
  expect(done.map(({ id }) => id)).not.toContain(task!.id)
})
