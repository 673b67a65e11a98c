// @vitest-environment happy-dom
import { beforeAll, beforeEach, expect, test } from 'vitest'
import {
  afresh,
  answerWith,
  asked,
  late,
  open,
  record,
  reply,
  sent,
  startWholeApp,
  tap,
  told,
  write,
  type Fields,
} from '../tests/wholeApp'
import { today } from './core/dates'
import { back } from './platform/navigator'
import { settled, top } from './testing'

beforeAll(startWholeApp)
beforeEach(afresh)

/** All that makes a page read again what it rests on. */
const returns = {
  'another page': async () => {
    await open('/start')
    back()
    await settled()
  },
  'a phone call': async () => {
    document.dispatchEvent(new Event('visibilitychange'))
    await settled()
  },
}
const footer = async () => {
  top().querySelector<HTMLElement>('.page-footer button:last-child')!.click()
  await settled()
}

const shiftsPath = '/PersonSchedulingDetail/querySchedulingGroup'
const [person] = record(shiftsPath).personSchedulingDetailList as Fields[]
const shift = (shiftType: string, ...people: string[]) => ({
  shiftType,
  personSchedulingDetailList: people.map(userId => ({
    ...{ ...person, userId, name: userId, shiftType, date: today() },
    ...{ isOpen: 1, isAttendance: 0, attendanceTypeId: '' },
  })),
})
const signed = () => (sent.at(-1)!.body as Fields[]).map(({ userId }) => userId)

test.each(Object.entries(returns))('who was unticked in a roll call is not signed in after %s', async (_, comeBack) => {
  answerWith(shiftsPath, [shift('早班', '甲'), shift('中班', '乙', '丙')])
  await open('/pagesC/vpagesA/signIn/index')
  await tap('中班', '批量签到', '乙', '早班', '中班')
  // One shift is gone, and somebody has joined this one.
  answerWith(shiftsPath, [shift('中班', '乙', '丙', '丁')])
  await comeBack()
  Object.assign(reply, { code: 1, msg: '暂不能提交' })
  await tap('保存为出勤状态(1)')
  expect([signed(), told()]).toEqual([['丙'], '暂不能提交'])
  Object.assign(reply, { code: 0 })
  await new Promise(resolve => setTimeout(resolve, 3000))
  await tap('保存为出勤状态(1)')
  expect(signed()).toEqual(['丙'])
})

test('nobody is ticked in another shift when his own is gone', async () => {
  answerWith(shiftsPath, [shift('早班', '甲'), shift('中班', '乙')])
  await open('/pagesC/vpagesA/signIn/index')
  await tap('批量签到')
  answerWith(shiftsPath, [shift('中班', '乙')])
  await returns['a phone call']()
  await tap('保存为出勤状态(0)')
  expect([sent.length, told()]).toEqual([0, '请选择签到人员'])
})

test('a roll call of many that was begun before its people were there has them ticked once', async () => {
  late.add(shiftsPath)
  answerWith(shiftsPath, [shift('早班', '甲', '乙')])
  await open('/pagesC/vpagesA/signIn/index')
  await tap('批量签到')
  late.clear()
  await returns['a phone call']()
  await tap('甲')
  await returns['a phone call']()
  await tap('保存为出勤状态(1)')
  expect(signed()).toEqual(['乙'])
})

test('what somebody does today stays as it was chosen when the record of it arrives late', async () => {
  const [type, path] = ['/bAttendanceType/pageQuery', '/AttendanceDetail/findByUserIdAndDateAndShiftType']
  const types = ['出勤', '旷工'].map(name => ({ ...record(type), id: name, name }))
  answerWith(type, types)
  record(path, { attendanceId: '出勤' })
  late.add(path)
  await open('/pagesC/vpagesA/signIn/edit', { userId: '甲', date: today(), attendanceTypeId: '出勤' })
  await tap('旷工')
  late.clear()
  await returns['a phone call']()
  await tap('保存')
  expect(sent).toMatchObject([{ body: [{ attendanceId: '旷工' }] }])
})

test.each(Object.entries(returns))('a score that was deleted is missing also after %s', async (_, comeBack) => {
  const fields = { taskStatus: true, isMonthlyAssess: false, score: null, description: '', assessDate: today() }
  answerWith('/DailyAssess/query', [{ ...record('/DailyAssess/query'), ...fields, membersId: '甲', membersName: '甲' }])
  await open('/pagesC/vpagesA/assessmentToday/assessmentToday')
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
    record('/Exam/random', { type: 1, sourceType: 0, questionOption: JSON.stringify(options) })
    await open('/pagesD/qualityImprovement/person/dailyQuestion/index')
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
  expect(top().textContent).toContain('早班')
  answerWith(path, [])
  await returns['a phone call']()
  expect(top().textContent).not.toContain('早班')
})
