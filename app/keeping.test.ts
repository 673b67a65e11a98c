// @vitest-environment happy-dom
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import {
  afresh,
  answerWith,
  asked,
  late,
  open,
  record,
  reply,
  returns,
  sent,
  startWholeApp,
  tap,
  told,
  write,
  type Fields,
} from '../tests/wholeApp'
import { dateFormat, today } from './core/dates'
import { settled, soon, top } from './testing'

beforeAll(startWholeApp)
beforeEach(afresh)

/**
 * Presses the last button in the footer of the top page, found by position and not by its label,
 * and waits for the page to settle. It throws when there is no such button.
 */
const footer = async () => {
  top().querySelector<HTMLElement>('.page-footer button:last-child')!.click()
  await settled()
}

const shiftsPath = '/PersonSchedulingDetail/querySchedulingGroup'
/**
 * The first person of the recorded answer is the template from which the made-up people take their
 * remaining fields.
 */
const [person] = record(shiftsPath).personSchedulingDetailList as Fields[]
/**
 * Builds one shift with the given people. The later spread wins over the template, and userId
 * equals name, so a test can tap a person and find the same string in the request: shift('中班',
 * '乙', '丙') gives two people with the ids 乙 and 丙.
 */
const shift = (shiftType: string, ...people: string[]) => ({
  shiftType,
  personSchedulingDetailList: people.map(userId => ({
    ...{ ...person, userId, name: userId, shiftType, date: today() },
    ...{ isOpen: 1, isAttendance: 0, attendanceTypeId: '' },
  })),
})
/**
 * User ids in the body of the latest request, in the order sent. It throws if nothing has been
 * sent, so a missing request fails the test as well.
 */
const signed = () => (sent.at(-1)!.body as Fields[]).map(({ userId }) => userId)

// Runs once for each way of coming back: the key of returns goes into the title, and its function
// is called as comeBack.
test.each(Object.entries(returns))('who was unticked in a roll call is not signed in after %s', async (_, comeBack) => {
  answerWith(shiftsPath, [shift('早班', '甲'), shift('中班', '乙', '丙')])
  await open('/pagesC/vpagesA/signIn/index')
  // Tapping 乙 takes him out again and leaves 丙 alone. Going to 早班 and back to 中班 must not tick him
  // anew.
  await tap('中班', '批量签到', '乙', '早班', '中班')
  // One shift is gone, and somebody has joined this one.
  answerWith(shiftsPath, [shift('中班', '乙', '丙', '丁')])
  // 丁 is new in the shift and must not be ticked by arriving: the button below has to read (1),
  // not (2).
  await comeBack()
  Object.assign(reply, { code: 1, msg: '暂不能提交' })
  await tap('保存为出勤状态(1)')
  expect([signed(), told()]).toEqual([['丙'], '暂不能提交'])
  Object.assign(reply, { code: 0 })
  // Timers are real here, so each of these cases lasts at least three seconds.
  await new Promise(resolve => setTimeout(resolve, 3000))
  await tap('保存为出勤状态(1)')
  // The refused attempt must not have changed the selection, so the second one carries the same
  // single person.
  expect(signed()).toEqual(['丙'])
})

test('nobody is ticked in another shift when his own is gone', async () => {
  answerWith(shiftsPath, [shift('早班', '甲'), shift('中班', '乙')])
  await open('/pagesC/vpagesA/signIn/index')
  await tap('批量签到')
  // Only 中班 is left, with 乙 in it. If the roll call moved on to that shift and ticked him, the
  // button would read (1) and a request would go out.
  answerWith(shiftsPath, [shift('中班', '乙')])
  await returns['a phone call']()
  await tap('保存为出勤状态(0)')
  expect([sent.length, told()]).toEqual([0, '请选择签到人员'])
})

test('a roll call of many that was begun before its people were there has them ticked once', async () => {
  // Has to come before the page is opened, so that the roll call is begun while the people are
  // still awaited.
  late.add(shiftsPath)
  answerWith(shiftsPath, [shift('早班', '甲', '乙')])
  await open('/pagesC/vpagesA/signIn/index')
  await tap('批量签到')
  late.clear()
  await returns['a phone call']()
  await tap('甲')
  await returns['a phone call']()
  // Both were ticked when they arrived, and the tap took 甲 out. If the second return ticked
  // everybody again, the button would read (2).
  await tap('保存为出勤状态(1)')
  expect(signed()).toEqual(['乙'])
})

test('what somebody does today stays as it was chosen when the record of it arrives late', async () => {
  const [type, path] = ['/bAttendanceType/pageQuery', '/AttendanceDetail/findByUserIdAndDateAndShiftType']
  // Id and name are the same string, so the label that is tapped is also the attendanceId expected
  // in the request.
  const types = ['出勤', '旷工'].map(name => ({ ...record(type), id: name, name }))
  answerWith(type, types)
  record(path, { attendanceId: '出勤' })
  // The record says 出勤 while the user picks 旷工 before it is there. Once it arrives, it must not
  // overwrite that choice.
  late.add(path)
  await open('/pagesC/vpagesA/signIn/edit', { userId: '甲', date: today(), attendanceTypeId: '出勤' })
  await tap('旷工')
  late.clear()
  await returns['a phone call']()
  await tap('保存')
  expect(sent).toMatchObject([{ body: [{ attendanceId: '旷工' }] }])
})

test('a shift can be changed again before the roll has been read anew', async () => {
  answerWith(shiftsPath, [shift('早班', '甲')])
  record('/Org/findById', { isSchedule: 1 })
  answerWith(
    '/Scheduling/schedulingTypeId',
    ['早班', '中班', '夜班'].map(scheduling => ({ ...record('/Scheduling/schedulingTypeId'), scheduling })),
  )
  await open('/pagesC/vpagesA/signIn/index')
  // Reads two shift types from the last request: the one being saved, and the one under loaded,
  // which is what the app took to be the shift before the change.
  const known = () => {
    const { personSchedulingDetailList: [day] = [] } = sent.at(-1)!.body as { personSchedulingDetailList: Fields[] }
    return [day!.shiftType, (day!.loaded as Fields[])[0]!.shiftType]
  }
  // Each pair is the new shift and the one it replaces. In the second pass the roll is held back
  // and its last answer still said 早班, yet the request must name 中班, the result of the first pass.
  for (const change of [
    ['中班', '早班'],
    ['夜班', '中班'],
  ]) {
    await tap('调整班次')
    await tap(change[0]!, '保存')
    expect(known()).toEqual(change)
    late.add(shiftsPath)
    // The next pass taps on the roll call page, so the loop waits until that page is on top again.
    await soon(() => expect(top().dataset.path).toBe('/pagesC/vpagesA/signIn/index'))
  }
  late.clear()
})

test('what is written to a decision stays when it becomes known late which step waits', async () => {
  const path = '/userTask/taskListByCategorySearchList'
  record(path, { taskId: '8' })
  // Holds back the answer about the waiting step until 同意 has been tapped.
  late.add(path)
  await open('/pagesC/vpagesB/check/leaveApplication', { processInstanceId: '7', taskId: '8', applyId: '9' })
  await tap('同意')
  late.clear()
  await returns['a phone call']()
  // 同意 is not tapped a second time: the decision made before the late answer must still be there
  // for the request to go out.
  await tap('确认')
  expect(sent).toMatchObject([{ name: 'POST /Process/completeTask', body: { taskId: '8' } }])
})

test('an issue of several kinds stays on the one that was opened', async () => {
  const path = '/ReDistributionResource/issuedForMeSkillDisclosePage'
  late.add(path)
  await open('/pagesC/vpagesD/myStudy/issuedForMe/index', { distributionId: '7' })
  // Looked up afresh on each call, since the tabs may be drawn again when the late answer arrives.
  const tabs = () => [...top().querySelectorAll<HTMLElement>('[role=tab]')]
  tabs().at(-1)!.click()
  late.clear()
  await returns['a phone call']()
  expect(tabs().at(-1)!.getAttribute('aria-selected')).toBe('true')
})

test.each(Object.entries(returns))('a score that was deleted is missing also after %s', async (_, comeBack) => {
  const fields = { taskStatus: true, isMonthlyAssess: false, score: null, description: '', assessDate: today() }
  answerWith('/DailyAssess/query', [{ ...record('/DailyAssess/query'), ...fields, membersId: '甲', membersName: '甲' }])
  await open('/pagesC/vpagesA/assessmentToday/assessmentToday')
  // Empties the score of 甲. The return reads the list again, and if that filled a score in, the
  // footer button would send it and not report a person without one.
  await write({ 甲的得分: '' })
  await comeBack()
  await footer()
  expect([sent.length, told()]).toEqual([0, '还有人员未考核'])
})

test.each(Object.entries(returns))(
  'what is ticked in the question of the day still is after %s',
  async (_, comeBack) => {
    answerWith('/ExamDetail/random', [])
    const options = ['甲', '乙', '丙'].map(key => ({ key, value: key }))
    // The options travel as JSON inside a string, and so does the answer, which is why examOption
    // is parsed before it is compared.
    record('/Exam/random', { type: 1, sourceType: 0, questionOption: JSON.stringify(options) })
    await open('/pagesD/qualityImprovement/person/dailyQuestion/index')
    // The letters follow the position of the options: A is 甲 at index 0 and C is 丙 at index 2, the
    // two expected in the request.
    await tap('A选项', 'C选项')
    await comeBack()
    await tap('提交')
    const { examOption } = sent.at(-1)!.body as { examOption: string }
    expect(JSON.parse(examOption)).toEqual([options[0], options[2]])
  },
)

test.each([
  ['/pagesC/vpagesD/scheduling/myScheduling', '/PersonSchedulingDetail/query'],
  ['/pagesC/vpagesA/salary/index', '/AttendanceDetail/teamDailyArrive'],
  ['/pagesC/vpagesA/salary/index', '/AttendanceDetail/countGroupDailyAttendance'],
  ['/pagesB/vpageA/salary/index', '/AttendanceDetail/countGroupDailyArrive'],
  ['/pagesB/vpageA/salary/weekindex', '/AttendanceDetail/teamDailyArrive'],
  ['/pagesB/vpageA/salary/detail', '/AttendanceDetail/countAttendanceTypeDetail'],
  ['/pagesC/vpagesD/attendance/myAttendance', '/AttendanceDetail/queryAllName'],
  ['/pagesB/vpageA/secondaryPage/assessmenToday/index', '/DailyAssess/dailyAssessNumForEveryTeam'],
  ['/pagesB/vpageA/secondaryPage/assessmenToday/weekindex', '/DailyAssess/queryAssessDetail'],
  ['/pagesB/vpageA/secondaryPage/equipmentAbnormality/index', '/DeviceCheckResult/deviceAbnormal'],
])('%s tells %s as it is when somebody comes back', async (page, path) => {
  await open(page, { orgId: '60' })
  // The page stays open while the ways of coming back are tried in turn. Emptying asked before
  // each one keeps the question of an earlier return from counting for a later one.
  for (const comeBack of Object.values(returns)) {
    asked.length = 0
    await comeBack()
    expect(asked).toContain(path)
  }
})

test('a shift that was taken away leaves the own calendar', async () => {
  const path = '/PersonSchedulingDetail/query'
  answerWith(path, [{ ...record(path), date: today(), shiftType: '早班' }])
  await open('/pagesC/vpagesD/scheduling/myScheduling')
  // Shows that the shift was there to begin with; otherwise its absence below would also hold for
  // a page that had drawn nothing.
  expect(top().textContent).toContain('早班')
  answerWith(path, [])
  await returns['a phone call']()
  expect(top().textContent).not.toContain('早班')
})

test.each([
  [[], '2027-03-11'],
  [['油位异常', '油位异常'], '2027-03-10'],
])('a machine check that was opened yesterday counts for it only if something was entered: %j', async (taps, day) => {
  // Only Date is replaced. Timers stay real, so the waits in this test still end, while the clock
  // runs on from ten in the evening. The time has no offset and is therefore local.
  vi.useFakeTimers({
    toFake: ['Date'],
    shouldAdvanceTime: true,
    advanceTimeDelta: 1,
    now: new Date('2027-03-10T22:00'),
  })
  const path = '/DeviceCheckRecord/findDetailById'
  const [item] = record(path).details as Fields[]
  record(path, { cycleName: '', isChecked: 0, details: [{ ...item, checkBody: '油位', isNormal: null }] })
  await open('/pagesD/deviceManagement/checkTask', { id: '7' })
  top().querySelector<HTMLElement>('h3')!.click()
  await tap(...taps)
  // The night passes with the page open. Without taps the check must then bear the 11th; with an
  // entry made before midnight it keeps the 10th.
  vi.setSystemTime(new Date('2027-03-11T07:00'))
  await returns['a phone call']()
  await soon(() => expect(top().textContent).toContain('油位'))
  await tap('提交')
  const { checkTime } = sent.at(-1)!.body as { checkTime: string }
  // The real clock is back before the comparison, so a wrong day does not leave the false one to
  // the tests that follow.
  vi.useRealTimers()
  expect(dateFormat(new Date(checkTime), 'yyyy-MM-dd')).toBe(day)
})

test('what was ticked for the question of yesterday is not ticked for that of today', async () => {
  answerWith('/ExamDetail/random', [])
  const options = ['甲', '乙', '丙'].map(value => ({ key: value, value }))
  const optionList = options.map(({ value }) => ({ label: value, optionValue: value }))
  record('/Exam/random', { id: '7', type: 1, sourceType: 0, questionOption: JSON.stringify(options), optionList })
  await open('/pagesC/vpagesA/perDay/questionDay')
  const ticked = () => top().querySelectorAll('.options [aria-pressed=true]').length
  for (const option of top().querySelectorAll<HTMLElement>('.options button')) {
    option.click()
    await settled()
  }
  expect(ticked()).toBe(3)
  Object.assign(reply, { code: 1, msg: '暂不能提交' })
  // This attempt is refused, and the question is still the one with id 7, so the three ticks have
  // to stay.
  await tap('确定')
  expect(ticked()).toBe(3)
  // The reply is still a refusal for the second attempt. What has changed is the id of the
  // question, and that alone must clear the ticks.
  record('/Exam/random', { id: '8' })
  await tap('确定')
  await soon(() => expect(ticked()).toBe(0))
})

test.each([
  ['leave', '/LeaveDetail/findById', { leaveTypeId: 'gone' }, '请选择请假类型'],
  ['overtime', '/OvertimeDetai/findById', { planId: 'gone' }, '请选择所属计划'],
])('%s that is written again goes to nothing that nobody has chosen', async (folder, path, changes, reason) => {
  // Both times are filled in, so the only thing left to complain about is the id 'gone'. The page
  // must ask for a choice and send nothing.
  const times = { beginTime: '2024-05-06 08:00', endTime: '2024-05-06 10:30' }
  record(path, { ...times, ...changes })
  await open(`/pagesC/vpagesB/myCreation/${folder}/detail`, { sourceId: '1', applyState: '4' })
  await tap('重新编辑', '确定')
  await soon(() => expect(top().textContent).toContain(reason))
  expect(sent).toEqual([])
})
