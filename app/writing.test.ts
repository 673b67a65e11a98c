// @vitest-environment happy-dom
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { answerWith, asked, open, record, reply, sent, startWholeApp, tap, told, type Fields } from '../tests/wholeApp'
import { today } from './core/dates'
import { storage } from './platform/storage'
import { soon, top } from './testing'

beforeAll(startWholeApp)
// Both arrays are shared with the helpers that fill them, so they are emptied in place. Without
// this a test would also count the requests of the one before it.
beforeEach(() => void (asked.length = sent.length = 0))

test('a roll call signs in those who are ticked, and nobody who is on leave or signed in already', async () => {
  const path = '/PersonSchedulingDetail/querySchedulingGroup'
  const [person] = record(path).personSchedulingDetailList as Fields[]
  // The three differ only in what decides about signing in; the remaining fields come from one
  // recorded person, laid under each row below.
  const people = [
    { userId: 'here', isAttendance: 0, attendanceTypeId: '' },
    { userId: 'on leave', isAttendance: 0, attendanceTypeId: '7' },
    { userId: 'signed in', isAttendance: 1, attendanceTypeId: '1' },
  ]
  const list = people.map(row => ({ ...person, ...row, shiftType: '早班', date: today(), isOpen: 1 }))
  answerWith(path, [{ shiftType: '早班', personSchedulingDetailList: list }])
  await open('/pagesC/vpagesA/signIn/index')
  await tap('批量签到')
  // Emptied once more after the page has loaded, so that the two paths expected at the end can
  // only come from loading again after the save.
  asked.length = 0
  await tap('保存为出勤状态(1)')
  expect(sent).toMatchObject([{ name: 'POST /AttendanceDetail/add', body: [{ userId: 'here', attendanceId: '' }] }])
  expect(asked).toEqual(expect.arrayContaining([path, '/PersonSchedulingDetail/querySchedulingPerson']))
})

test('a paper is handed in as the attempt that it is, and no second time', async () => {
  // Gives key 0 the label A and key 1 the label B. Tapping `B. 乙` must therefore send `myanswer`
  // with key 1.
  const options = ['甲', '乙'].map((value, key) => ({ key: String(key), label: 'AB'[key], value }))
  const question = record('/ExaminationPaperQuestions/getList', { type: 0, questionoption: JSON.stringify(options) })
  // The start and the attempt that this one follows come from the server's answer and have to
  // return unchanged in the paper that is handed in.
  const attempt = { startedTime: `${today()} 00:00:00`, follows: '7' }
  record('/ExaminationPaper/begin', { ...attempt, secondsLeft: 600 })
  Object.assign(reply, { data: record('/ExaminationUserPaperQuestions/findUserPaperQuestionsList') })
  await open('/pagesD/qualityImprovement/person/exam/examing', { paperId: '1', duration: 10 })
  await tap('B. 乙', '提交', '是的')
  // An array matches only at equal length, so a second request would fail here too.
  expect(sent).toMatchObject([
    {
      name: 'POST /ExaminationUserPaperQuestions/add',
      body: { ...attempt, paperId: '1', finishStatus: 1, examList: [{ id: question.id, myanswer: [{ key: '1' }] }] },
    },
  ])
  expect(storage.get('outbox') || []).toEqual([])
  Object.assign(reply, { data: null })
})

test.each([
  ['2', '/pagesA/vpageD/release/myRelease', '/ActivityPhotos/pageQuery?', 'createdBy=1'],
  ['1', '/pagesA/vpageA/message/index', '/StationMessage/queryCount?', 'isRead=0'],
])('for role %s %s asks for what is his own', async (role, page, path, wanted) => {
  // `asked` is compared with bare paths elsewhere, whereas this test needs the query behind them,
  // so it listens to `fetch` itself.
  const questions = vi.spyOn(globalThis, 'fetch')
  localStorage.authType = role
  await open(page)
  const all = questions.mock.calls.map(([address, init]) => `${String(address)} ${String(init?.body)}`).join()
  // Cuts the text from the path up to the next blank or quote, which leaves one address with its
  // query. If the path was not asked for, `indexOf` gives -1, only the last character remains and
  // the check fails.
  expect(all.slice(all.indexOf(path)).split(/[ "]/)[0]).toContain(wanted)
  localStorage.authType = '2'
})

test('the icon of the app has the number of unread messages', async () => {
  const setAppBadge = vi.fn(async () => undefined)
  Object.assign(navigator, { setAppBadge })
  answerWith('/StationMessage/queryCount', 4)
  await open('/pagesC/vpagesA/message/index')
  expect(setAppBadge).toHaveBeenCalledWith(4)
})

const refused = { sourceId: '1', applyState: '4' }

test.each([
  ['ten hours of overtime', 'overtime', '加班时长不能超过 8 小时'],
  ['leave that ends before it begins', 'leave', '请假需要大于一天'],
])('%s is not sent, and the form says why', async (_, folder, reason) => {
  // From 08:00 to 18:00 is ten hours, above the limit of eight, and the leave ends a day before it
  // begins. Both are recorded in either case; the folder decides which form opens.
  record('/OvertimeDetai/findById', { beginTime: '2024-05-06 08:00', endTime: '2024-05-06 18:00' })
  record('/LeaveDetail/findById', { beginTime: '2024-05-06', endTime: '2024-05-05' })
  await open(`/pagesC/vpagesB/myCreation/${folder}/detail`, refused)
  await tap('重新编辑', '确定')
  // The reason has to show before `sent` is checked, otherwise the check could pass before the
  // form has dealt with the tap.
  await vi.waitFor(() => expect(top().textContent).toContain(reason))
  expect(sent).toEqual([])
})

test.each([
  ['驳回', '不同意'],
  ['同意', '同意'],
])('%s decides as it says', async (button, result) => {
  await open('/pagesC/vpagesB/check/leaveApplication', { processInstanceId: '7', taskId: '8', applyId: '9' })
  await tap(button, '确认')
  expect(sent).toMatchObject([{ name: 'POST /Process/completeTask', body: { result } }])
})

test('work whose report waits for the leader can be confirmed, and not be stopped', async () => {
  const path = '/SubTask/otherWaitDailyIssuedSubTask'
  const running = { ...record(path), status: 1, beginTime: today(), endTime: today() }
  answerWith(path, [{ ...running, openTask: { id: '1', status: 3, dailyTime: '2024-05-06' } }])
  await open('/pagesC/vpagesA/task/wait/index')
  await tap('其他未下发')
  expect(top().textContent).toContain('去确认')
  expect(top().textContent).not.toContain('终止任务')
})

test.each([
  [1, '/pagesD/deviceManagement/maintenance/detail'],
  [0, '/pagesD/deviceManagement/maintenance/index'],
])('a device that is due is maintained by its own unit only: %i', async (isOwner, expected) => {
  // The same tap on the same card leads to the detail page for `isOwner` 1 and leaves the list on
  // top for 0.
  record('/DeviceMaintainPlan/page', { isOwner })
  await open('/pagesD/deviceManagement/maintenance/index')
  top().querySelector<HTMLElement>('button.card')!.click()
  await vi.waitFor(() => expect(top().dataset.path).toBe(expected))
})

test.each([
  ['/pagesD/deviceManagement/maintenance/detail', '/DeviceTask/find', { isHandle: 0 }, { isHandle: 1 }],
  ['/pagesC/vpagesA/equipmenTmaint/indexChoose', '/DeviceTask/find', { isHandle: 0 }, { isHandle: 1 }],
  ['/pagesC/vpagesB/task/maintenance/handle', '/DeviceTask/find', { isHandle: 0 }, { isHandle: 1 }],
  ['/pagesC/vpagesB/task/hiddenProblem/toAllocate', '/HiddenDangerRecord/findById', { status: 0 }, { status: 1 }],
  ['/pagesC/vpagesB/task/hiddenProblem/handle', '/HiddenDangerRecord/findById', { status: 1 }, { status: 3 }],
])('%s ends once a colleague has done it, and keeps what was typed', async (page, path, waiting, done) => {
  record(path, waiting)
  await open(page, { id: '7', taskId: '7', problemId: '7' })
  // Looked up anew at each call, because the button is expected to vanish. The text field below is
  // held on to instead, so that the value checked is that of the very element typed into.
  const button = () => top().querySelector('.page-footer button')
  await soon(() => expect(button()).toBeTruthy())
  const field = top().querySelector('textarea')!
  field.value = '已更换'
  // Setting `value` from a script fires no event, so the page would not learn of the text without
  // this one.
  field.dispatchEvent(new Event('input'))
  // The record changes only after the page has shown its button; the event that follows makes the
  // page ask again, as on return to the app.
  record(path, done)
  document.dispatchEvent(new Event('visibilitychange'))
  await soon(() => expect(top().textContent).toContain('该任务已处理'))
  expect([button(), field.value]).toEqual([null, '已更换'])
})

test('whoever issues all of it again after a lost answer learns that it was done', async () => {
  const path = '/SubTask/waitDailyIssuedSubTask'
  await open('/pagesC/vpagesA/task/wait/index')
  // The request is noted in `sent` although its answer is an error, which is how a lost answer
  // looks to the app.
  Object.assign(reply, { code: 500, msg: '系统繁忙' })
  await tap('一键下发')
  answerWith(path, [])
  document.dispatchEvent(new Event('visibilitychange'))
  await soon(() => expect(top().textContent).toContain('您还没收到任务'))
  Object.assign(reply, { code: 0, msg: '' })
  await tap('一键下发')
  await soon(() => expect(document.body.textContent).toContain('下发成功'))
  // Says that there were exactly two requests and that the second equals the first, although the
  // list had become empty in between.
  expect(sent).toEqual([sent[0], sent[0]])
})

test('as many parts are registered as were fitted, also when a colleague has taken of them since', async () => {
  const part = { id: '7', name: '截齿', goodsCode: 'WZ', price: 68, replaceNum: 4, unit: '个' }
  record('/StockGoods/query', { id: '7', num: 9, lockNum: 0 })
  await open('/pagesD/deviceManagement/deviceReplace/index', {}, [part])
  asked.length = 0
  // Now fewer are in stock than the four already fitted: adding one more is refused with the
  // number 2, yet the four are submitted as they are.
  record('/StockGoods/query', { num: 2 })
  document.dispatchEvent(new Event('visibilitychange'))
  await soon(() => expect(asked).toContain('/StockGoods/query'))
  await tap('增加截齿数量')
  expect(told()).toBe('可用数量为2个')
  await tap('提交')
  expect(sent).toMatchObject([{ body: { deviceReplaceGoods: [{ id: '7', replaceNum: 4 }] } }])
})
