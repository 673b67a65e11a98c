/*
 * Tests the roll call of one day: how people are grouped, what a row tells, how approved leave and
 * recorded types override each other, and how the daily and monthly figures follow from it. Plans
 * are changed directly in the database, while signing in and leave go through the endpoints as in
 * use. The tests share one database and a clock that moves forward, so most plan somebody of their
 * own.
 */
import { expect, test, vi } from 'vitest'
import { client } from '../../core/database'
import { moveTo, testServer } from '../../testing'
import { findUser } from '../directory/service'

vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-03-16T10:00:00+08:00') })
const { call, decide, get } = await testServer()

const [date, team] = ['2027-03-16', 'team-1-1']
const [ON_DUTY, LATE, ILL] = ['attendance-type-1', 'attendance-type-4', 'attendance-type-7']
/**
 * Looks up the id of a type that has no constant above.
 */
const typeNamed = (name: string) =>
  (client.prepare('select id from attendance_type where name = ?').get([name]) as { id: string }).id
const groups = () => get('A1001', 'GET /PersonSchedulingDetail/querySchedulingGroup', { orgId: team, date })
const rowOf = async (userId: string) =>
  (await get('C1001', 'GET /PersonSchedulingDetail/querySchedulingGroup', { orgId: team, date }))
    .flatMap(({ personSchedulingDetailList }) => personSchedulingDetailList)
    .find(row => row.userId === userId)!
/**
 * Uses call instead of get, so that a test can read the message of a refusal. What is given in
 * fields is sent along with the person and the day.
 */
const sign = (who: string, userId: string, fields: object = {}) =>
  call(who, 'POST /AttendanceDetail/add', [{ userId, date, ...fields }])
/**
 * Changes an entry that exists and adds none. It goes past the endpoint that moves shifts, so
 * records of the day stay untouched.
 */
const plan = (who: string, shiftType: string) =>
  client.exec(`update planned_shift set shift_type = '${shiftType}' where who_id = 'user-${who}' and date = '${date}'`)
// Starts the day without records, so that whoever is called below has been called by these tests.
client.exec(`delete from attendance where date = '${date}' and org_id = '${team}'`)

test('people are called by shift, then those without one, and a shift that is no longer offered stays', async () => {
  // Three ways to fall outside the regular shifts: a name the system does not offer keeps its own
  // group, a void entry counts as planned but without a shift and lands in 其他, and a missing entry
  // in 未排班.
  plan('A1001', '检修班')
  plan('A1002', '作废')
  client.exec(`delete from planned_shift where who_id = 'user-A1003' and date = '${date}'`)
  const called = await groups()
  const labels = called.map(({ shiftType }) => shiftType)
  // The regular shifts are left out because a group without people is not listed, and who works in
  // them is of no concern here.
  expect(labels.filter(label => !['早班', '中班', '夜班'].includes(label))).toEqual(['检修班', '休', '未排班', '其他'])
  // Four labels close the list, so the shift no longer offered has to stand directly behind the
  // regular ones.
  expect(labels.indexOf('检修班')).toBe(labels.length - 4)
  expect(
    ['检修班', '未排班', '其他'].map(label =>
      called.find(({ shiftType }) => shiftType === label)!.personSchedulingDetailList.map(({ code }) => code),
    ),
  ).toEqual([['A1001'], ['A1003'], ['A1002']])
})

test('a roll call tells of somebody what is planned, what was recorded, and by whom', async () => {
  plan('A1004', '早班')
  const userId = 'user-A1004'
  const { name, avatar, post } = findUser(userId)!
  // This part comes from the directory and the schedule and must be the same before and after
  // signing in.
  const planned = {
    ...{ userId, name, date, post, mapPath: avatar, code: 'A1004', orgId: team, orgName: '综采一队生产一班' },
    ...{ shiftType: '早班', schedulingId: expect.stringMatching(/./), isOpen: 1, tenantId: '' },
  }
  // Before the roll call these fields are empty strings, not null; only the state of mind is null,
  // as nobody has been asked.
  const nothing = { id: '', attendanceId: '', attendanceType: '', attendanceTypeId: '', mentalityRemark: '' }
  const unsigned = { createdBy: '', createdTime: '', updatedBy: '', updatedTime: '' }
  expect(await rowOf(userId)).toEqual({
    ...planned,
    ...nothing,
    ...unsigned,
    ...{ isAttendance: 0, mentalityIsNormal: null },
  })

  const { content: questions } = await get('C1001', 'GET /Mentality/pageQuery', { size: 100 })
  expect(questions.slice(0, 2).map(({ id }) => id)).toEqual(['mentality-1', 'mentality-2'])
  // One answer, the third, departs from the standard. That is enough for mentalityIsNormal to
  // become 1, which stands for 异常.
  const answers = questions.map((question, place) => ({ ...question, state: place === 2 ? 1 : question.state }))
  await sign('C1001', userId, { attendanceMentalityList: answers, mentalityRemark: '与家人争吵' })
  // Somebody else changes only how he is there.
  moveTo(`${date}T10:30`)
  // Sends nothing but the type. Answers and remark must survive, and the creator stays beside the
  // one who changed it.
  await sign('B1001', userId, { attendanceId: LATE })
  expect(await rowOf(userId)).toEqual({
    ...planned,
    ...{ id: expect.stringMatching(/./), isAttendance: 1, mentalityIsNormal: 1, mentalityRemark: '与家人争吵' },
    ...{ attendanceId: LATE, attendanceTypeId: LATE, attendanceType: '迟到' },
    ...{ createdBy: 'user-C1001', createdTime: `${date} 10:00:00` },
    ...{ updatedBy: 'user-B1001', updatedTime: `${date} 10:30:00` },
  })

  // Whoever has read something else learns what it is now, and from whom.
  const loaded = [{ attendanceId: ON_DUTY, attendanceMentalityList: [], mentalityRemark: '' }]
  // The form claims to have loaded 出勤 without answers, but the record now says 迟到 with an abnormal
  // state. Both differences are named in one refusal, together with the last editor, not the
  // creator.
  const late = { attendanceId: ILL, attendanceMentalityList: answers.slice(1), mentalityRemark: '', loaded }
  expect((await sign('C1001', userId, late)).msg).toBe(
    `在岗状态已改为迟到，安全状态已改为异常，最后由${findUser('user-B1001')!.name}修改，请核对后再提交`,
  )
  // Without a loaded state there is nothing to compare, so the unknown type itself is what gets
  // refused.
  expect((await sign('C1001', userId, { attendanceId: 'none' })).msg).toBe('考勤类型不存在')
})

test('whoever has leave on a day off is recorded as on leave, and not as resting', async () => {
  plan('A1006', '休')
  const resting = (await groups()).find(({ shiftType }) => shiftType === '休')!
  // Takes the first two of the group, whoever they are; A1006 was planned to rest so that there
  // are people in it.
  const [first, second] = resting.personSchedulingDetailList
  const leave = { leaveTypeId: ILL, beginTime: date, endTime: date, leaveReason: '发烧', fliePath: [] }
  await get(first!.code, 'POST /LeaveDetail/addAudit', leave)
  const { content } = await get(first!.code, 'GET /Apply/pageQuery', { flowClass: '请假申请' })
  await decide('C1001', content[0]!.sourceId)
  // The list was read before the leave was granted. That does no harm, as the server works out the
  // state of each person anew and prefers the leave to the rest day.
  await get('C1001', 'POST /AttendanceDetail/addAttendanceForRest', [resting])
  expect(await rowOf(second!.userId)).toMatchObject({ attendanceType: '休息' })
  expect(await rowOf(first!.userId)).toMatchObject({ attendanceType: '病假', isAttendance: 1 })
  // The day after, he is back.
  const month = await get('C1001', 'GET /AttendanceDetail/queryAllName', { userId: first!.userId, date })
  // The leave covers a single day, so the list has to end with it.
  expect(month.at(-1)).toMatchObject({ date, attendanceTypeName: '病假' })
})

// The outcome depends on the order of times. A recorded absence or other leave gives way if it is
// no later than the decision on the new leave, and stands if recorded after it.
test('leave that is granted after the roll call counts there, until it is corrected', async () => {
  const who = 'A1007'
  const userId = `user-${who}`
  const [ABSENT, PRIVATE, HOLIDAY] = [typeNamed('旷工'), typeNamed('事假'), typeNamed('年休假')]
  plan(who, '早班')
  const shown = async () => (await rowOf(userId)).attendanceType
  let minute = 0
  // Gives each step a minute of its own, from 11:10 to 11:21 over the twelve calls, since times
  // are compared as text and equal ones would blur which came first.
  const later = () => moveTo(`${date}T11:${10 + minute++}`)
  const grant = async (leaveTypeId: string) => {
    later()
    const leave = { leaveTypeId, beginTime: date, endTime: date, leaveReason: '探亲', fliePath: [] }
    await get(who, 'POST /LeaveDetail/addAudit', leave)
    const { content } = await get(who, 'GET /Apply/pageQuery', { flowClass: '请假申请' })
    later()
    await decide('C1001', content[0]!.sourceId)
  }
  // In the first round the absence is recorded at 11:10, the leave asked for at 11:11 and granted
  // at 11:12, so the leave wins. The second round does the same with another kind of leave.
  for (const recorded of [ABSENT, PRIVATE]) {
    later()
    await sign('C1001', userId, { attendanceId: recorded })
    await grant(ILL)
    expect(await shown()).toBe('病假')
  }
  // Several leaves now cover the day, and the one granted last has to count.
  await grant(HOLIDAY)
  expect(await shown()).toBe('年休假')
  // Recorded at 11:18 and 11:19, after the last decision at 11:17, so these corrections stand
  // against the leave.
  for (const name of ['事假', '旷工']) {
    later()
    await sign('C1001', userId, { attendanceId: typeNamed(name) })
    expect(await shown()).toBe(name)
  }
  // Whoever came all the same was there.
  await sign('C1001', userId, { attendanceId: LATE })
  // Being late is neither an absence nor plain duty, so leave does not replace it, even when
  // granted afterwards.
  await grant(ILL)
  expect(await shown()).toBe('迟到')
})

test('a day is told team by team, and people in it are found by their names', async () => {
  // The day before is used because the records of today were deleted and changed above.
  const ofDay = { queryDate: '2027-03-15' }
  const arrived = await get('B1001', 'GET /AttendanceDetail/countGroupDailyArrive', ofDay)
  expect(arrived.map(({ teamId }) => teamId)).toEqual(['team-1-1', 'team-1-2', 'team-1-3'])
  const foreign = { orgIds: team, ...ofDay }
  // Asking for a team that is not his yields an empty list, not a refusal.
  expect(await get('C1002', 'GET /AttendanceDetail/countGroupDailyArrive', foreign)).toEqual([])
  expect(await get('C1002', 'GET /PersonSchedulingDetail/querySchedulingGroup', { orgId: team, date })).toEqual([])
  const all = await get('B1001', 'GET /AttendanceDetail/countAttendanceTypeDetail', ofDay)
  // Three answers are checked against each other: the count of a team, its list of people, and the
  // names by type across teams.
  for (const { teamId, teamName, num, attendanceTypeCountMap } of arrived) {
    const people = await get('B1001', 'GET /AttendanceDetail/teamDailyArrive', { orgId: teamId, ...ofDay })
    expect(num).toBe(people.length)
    for (const [type, count] of Object.entries(attendanceTypeCountMap)) {
      const names = people.filter(({ attendanceTypeName }) => attendanceTypeName === type).map(({ name }) => ({ name }))
      expect(names).toHaveLength(count)
      expect(all[type]).toContainEqual({ teamName, attemdamceDetailVoList: names })
    }
  }
  const { name } = findUser('user-A1001')!
  // The space before the name is deliberate: the search must ignore it and still find one person,
  // under his type and team.
  const found = await get('B1001', 'GET /AttendanceDetail/countAttendanceTypeDetail', { ...ofDay, blurry: ` ${name}` })
  const ofName = await get('B1001', 'GET /AttendanceDetail/queryAllName', { ...ofDay, blurry: name })
  expect(Object.entries(found)).toEqual([
    [ofName[0]!.attendanceTypeName, [{ teamName: '综采一队生产一班', attemdamceDetailVoList: [{ name }] }]],
  ])
  expect(ofName).toMatchObject([{ date: '2027-03-15', code: 'A1001', name }])
  expect((await get('C1001', 'GET /Mentality/pageQuery', { blurry: '饮酒' })).content).toHaveLength(1)
})

test('a team that no longer works with schedules is called as a whole', async () => {
  // Stays in force for the tests that follow; the next one concerns somebody of another team.
  client.exec("update org set is_schedule = 0 where id = 'team-1-2'")
  const called = await get('C1002', 'GET /PersonSchedulingDetail/querySchedulingGroup', { orgId: 'team-1-2', date })
  expect(called.map(({ shiftType }) => shiftType)).toEqual(['全员'])
})

test("a month adds up somebody's overtime of all its days, and lists only days of which something is known", async () => {
  const ofPerson = { userId: 'user-A1005', queryDate: date }
  const before = await get('A1001', 'GET /AttendanceMonthly/queryOne', ofPerson)
  // The first and the last day of the month, the latter still to come on the 16th, must both be in
  // the sum. Each lasts two and a half hours, together 5.
  for (const day of ['2027-03-01', '2027-03-31']) {
    const times = { beginTime: `${day} 18:00`, endTime: `${day} 20:30` }
    await get('A1005', 'POST /OvertimeDetai/addAudit', { ...times, overtimeReason: '抢修', fliePath: [] })
    const { content } = await get('A1005', 'GET /Apply/pageQuery', { flowClass: '加班申请' })
    await decide('C1001', content[0]!.sourceId)
  }
  const overtimeHours = before.overtimeHours + 5
  // Apart from the overtime nothing in the month may have changed.
  expect(await get('A1001', 'GET /AttendanceMonthly/queryOne', ofPerson)).toEqual({ ...before, overtimeHours })
  const days = await get('A1001', 'GET /AttendanceDetail/queryAllName', { userId: 'user-A1005', date })
  // Makes sure that the list has entries, as the check below would also pass on an empty one.
  expect(days.length).toBeGreaterThan(9)
  expect(days.filter(({ attendanceTypeName }) => !attendanceTypeName)).toEqual([])
})
