/*
 * Drives the roll call through its endpoints and checks that what one of them tells agrees with
 * the others. One server and one database serve the whole file, and several tests move or disable
 * people directly in the user table, so later tests run on the state left by earlier ones. The
 * helpers read the groups of a team, pick one person's row from them, and compare the head counts
 * of several endpoints. People are signed in for today, since another day is refused.
 */
import { expect, test } from 'vitest'
import { client } from '../../core/database'
import { addDays, today } from '../../core/dates'
import { testServer } from '../../testing'

const { call, decide, get } = await testServer()

const date = today()
const groups = (who: string, orgId: string, day = date) =>
  get(who, 'GET /PersonSchedulingDetail/querySchedulingGroup', { orgId, date: day })
/**
 * Flattens the groups and keeps the label of the group beside the row's own shiftType, as the two
 * can differ: an unplanned person has 未排班 as his group and an empty shiftType.
 */
const rowOf = async (who: string, orgId: string, userId: string) =>
  (await groups(who, orgId))
    .flatMap(({ shiftType, personSchedulingDetailList }) =>
      personSchedulingDetailList.map(row => ({ ...row, group: shiftType })),
    )
    .find(row => row.userId === userId)!

/** The same number, wherever it is shown. */
async function figures(orgId: string) {
  const [leader, district] = ['C1006', 'B1003']
  const counts = await get(leader, 'GET /PersonSchedulingDetail/querySchedulingPerson', { orgId, date })
  const daily = await get(leader, 'GET /AttendanceDetail/countDailyAttendance', { orgId, queryDate: date })
  const home = await get(leader, 'GET /TeamCulture/findByOrgId', { orgId })
  const teams = await get(district, 'GET /PersonSchedulingDetail/querySchedulingTeam', { orgId: 'district-2', date })
  const members = await get(leader, 'GET /AttendanceDetail/teamDailyArrive', { orgId, queryDate: date })
  const types = await get(district, 'GET /AttendanceDetail/countGroupDailyAttendance', {
    orgIds: orgId,
    queryDate: date,
  })
  // A set of equal numbers has size 1. A type that nobody has is missing from the counts, hence
  // the 0 for 出勤 before the first sign-in.
  expect(new Set([counts.requiredNumber, daily.normalNum, home.dutyNum, types['出勤'] ?? 0]).size).toBe(1)
  expect(new Set([counts.sumNumber, home.allNum, members.length, daily.normalNum + daily.unAttendanceNum]).size).toBe(1)
  expect(teams.find(team => team.orgId === orgId)).toMatchObject({
    sumNumber: counts.sumNumber,
    requiredNumber: counts.requiredNumber,
  })
  return { ...counts, types }
}

test('from an unplanned team to a called one, everybody reads the same figures', async () => {
  const team = 'team-2-3'
  const [unplanned] = await groups('C1006', team)
  expect(unplanned!.shiftType).toBe('未排班')
  const people = unplanned!.personSchedulingDetailList
  const [ill, first, second] = people.map(({ userId }) => userId)
  expect((await call('C1006', 'POST /AttendanceDetail/add', [people[1]])).msg).toBe('请先调整班次！')

  // Indexes 0 to 7 get 白班, eight people, and the others rest. The ill one is index 0, which leaves
  // seven to sign in.
  await get('C1006', 'POST /PersonScheduling/add', {
    orgId: team,
    beginTime: date,
    endTime: date,
    personSchedulingDetailList: people.map(({ userId }, index) => ({
      userId,
      date,
      shiftType: index > 7 ? '休' : '白班',
    })),
  })
  // Asks for leave as the person himself and has the team's leader approve it, relying on the new
  // application being the first in the list.
  const fallIll = async (userId: string) => {
    const leave = {
      leaveTypeId: 'attendance-type-7',
      beginTime: date,
      endTime: date,
      leaveReason: '发烧',
      fliePath: [],
    }
    const jobNumber = userId.replace('user-', '')
    await get(jobNumber, 'POST /LeaveDetail/addAudit', leave)
    const { content } = await get(jobNumber, 'GET /Apply/pageQuery', { flowClass: '请假申请' })
    await decide('C1006', content[0]!.sourceId)
  }
  await fallIll(ill!)
  // Approved leave shows as a type without a roll call record, which is why isAttendance stays 0.
  expect(await rowOf('C1006', team, ill!)).toMatchObject({ group: '白班', isAttendance: 0, attendanceType: '病假' })
  expect(await figures(team)).toMatchObject({ requiredNumber: 0, leaveNumber: 1, types: { 病假: 1 } })

  const dayShift = (await groups('C1006', team))[0]!.personSchedulingDetailList
  await get(
    'C1006',
    'POST /AttendanceDetail/add',
    dayShift.filter(({ userId }) => userId !== ill).map(row => ({ ...row, attendanceId: '' })),
  )
  expect(await figures(team)).toMatchObject({ requiredNumber: 7, leaveNumber: 1 })

  // Once more: whoever was marked as late meanwhile stays it.
  await get('B1003', 'POST /AttendanceDetail/add', [{ userId: first, date, attendanceId: 'attendance-type-5' }])
  // Signing in again without a type must not overwrite what the district entered, so the first one
  // keeps 旷工 and the seven at work become six.
  await get('C1006', 'POST /AttendanceDetail/add', [
    { userId: first, date },
    { userId: second, date },
  ])
  expect(await rowOf('C1006', team, first!)).toMatchObject({ attendanceType: '旷工' })
  expect(await figures(team)).toMatchObject({ requiredNumber: 6 })

  const rest = (await groups('C1006', team)).find(({ shiftType }) => shiftType === '休')!
  const { userId } = rest.personSchedulingDetailList[0]!
  await get('C1006', 'POST /AttendanceDetail/addAttendanceForRest', [rest])
  await get('C1006', 'POST /AttendanceDetail/add', [{ userId, date, attendanceId: 'attendance-type-7' }])
  // The second call must leave the 病假 that was entered between the two. With N people the types
  // then add up to 6 + 1 + 2 + (N - 9), which is N again.
  await get('C1006', 'POST /AttendanceDetail/addAttendanceForRest', [rest])
  expect((await figures(team)).types).toMatchObject({ 出勤: 6, 旷工: 1, 病假: 2, 休息: people.length - 9 })

  // His leave is approved at last.
  await fallIll(first!)
  // The leave replaces 旷工, so that type vanishes from the counts and 病假 goes from 2 to 3.
  const { types, ...counts } = await figures(team)
  expect(types).toEqual({ 出勤: 6, 病假: 3, 休息: people.length - 9 })
  expect(
    await get('C1006', 'GET /AttendanceDetail/findByUserIdAndDateAndShiftType', { userId: first, date }),
  ).toMatchObject({ attendanceId: 'attendance-type-7' })

  // Whoever has signed in today stays in its figures.
  client.exec(`update user set is_disabled = 1 where id = '${second}'`)
  // The ill one has leave but was not signed in here, so moving him takes him out of the team's
  // sums, whereas the disabled one stays because he has a record.
  client.exec(`update user set org_id = 'team-2-2' where id = '${ill}'`)
  const signedIn = { userId: second, date, orgId: team, attendanceId: 'attendance-type-1' }
  expect(await call('C1006', 'POST /AttendanceDetail/add', [signedIn])).toMatchObject({ code: 0 })
  expect(await figures(team)).toEqual({
    ...counts,
    types: { ...types, 病假: 2 },
    sumNumber: counts.sumNumber - 1,
    noAttendanceNumber: counts.noAttendanceNumber - 1,
    leaveNumber: 2,
  })
})

test('what was recorded goes along to another shift', async () => {
  const row = (await groups('C1001', 'team-1-1'))[0]!.personSchedulingDetailList.find(row => row.isAttendance)!
  const cover = (who: string, orgId: string, day: string, shiftType: string) =>
    call(who, 'POST /PersonScheduling/cover', {
      ...{ orgId, beginTime: day, endTime: day },
      personSchedulingDetailList: [{ userId: row.userId, date: day, shiftType }],
    })
  expect((await cover('C1001', 'team-1-1', date, '夜班')).code).toBe(0)
  expect(await rowOf('B1001', 'team-1-1', row.userId)).toMatchObject({ group: '夜班', isAttendance: 1, id: row.id })
  expect((await cover('A1001', 'team-1-1', date, '早班')).code).not.toBe(0)
  expect((await cover('C1002', 'team-1-1', date, '早班')).code).not.toBe(0)
  expect((await cover('C1001', 'team-1-1', addDays(date, -2), '早班')).code).not.toBe(0)
})

test('an answer other than the standard one makes the day abnormal', async () => {
  const row = (await groups('C1001', 'team-1-1'))[0]!.personSchedulingDetailList[0]!
  const { content } = await get('C1001', 'GET /Mentality/pageQuery', { size: 1000 })
  for (const [state, expected] of [
    [1, 1],
    [0, 0],
  ]) {
    // The first answer alone varies, the others keep the standard state. mentalityIsNormal reads 1
    // when an answer departs from the standard and 0 when none does, and the second pass shows
    // that signing in again resets it.
    const attendanceMentalityList = content.map((item, index) => ({
      ...item,
      state: index ? item.state : state!,
      remark: '夜里没睡好',
    }))
    await get('C1001', 'POST /AttendanceDetail/add', [
      { ...row, attendanceId: 'attendance-type-1', attendanceMentalityList },
    ])
    expect(await get(row.code, 'GET /AttendanceDetail/queryOne', { userId: row.userId, queryDate: date })).toEqual({
      attendanceTypeName: '出勤',
      mentalityIsNormal: expected,
    })
    // A colleague learns who is there, and not in which state.
    const colleague = row.code === 'A1001' ? 'A1002' : 'A1001'
    const told = [
      await get(colleague, 'GET /AttendanceDetail/queryOne', { userId: row.userId, queryDate: date }),
      await get(colleague, 'GET /AttendanceDetail/findByUserIdAndDateAndShiftType', { userId: row.userId, date }),
      await rowOf(colleague, 'team-1-1', row.userId),
    ]
    expect(told[2]).toMatchObject({ isAttendance: 1, mentalityIsNormal: null })
    // A null passes this pattern but a 0 or 1 does not, since even a normal state is not for
    // colleagues.
    expect(JSON.stringify(told)).not.toMatch(/夜里没睡好|"mentalityIsNormal":\d/)
  }
})

// The last case gets past the permission and fails on the team itself, because the person is not
// in the orgId that was sent.
test.each([
  ['another day', 'C1001', { userId: 'user-A1001', date: addDays(date, -5) }, `只能为当天签到，今天是${date}`],
  ['another team', 'C1002', { userId: 'user-A1001', date }, '您没有此操作的权限'],
  ['a member', 'A1001', { userId: 'user-A1001', date }, '您没有此操作的权限'],
  [
    'moved on',
    'B1001',
    { userId: 'user-A1001', name: '梁宏伟', orgId: 'team-1-2', date },
    '梁宏伟已不在本班组，请刷新后重试',
  ],
])('nobody is signed in: %s', async (_, who, sent, msg) =>
  expect(await call(who, 'POST /AttendanceDetail/add', [sent])).toMatchObject({ msg }),
)

test('figures of past days stay when somebody leaves the enterprise or his team', async () => {
  const yesterday = addDays(date, -1)
  const count = () =>
    get('C1002', 'GET /PersonSchedulingDetail/querySchedulingPerson', { orgId: 'team-1-2', date: yesterday })
  // Taken before the two changes below, because the day's figures have to come from what held then
  // and not from today's membership.
  const before = await count()
  client.exec("update user set is_disabled = 1 where id = 'user-A1012'")
  client.exec("update user set org_id = 'team-1-3' where id = 'user-A1013'")
  expect(await count()).toEqual(before)
})

test('a team without schedules is called as a whole', async () => {
  expect((await groups('C1003', 'team-1-3')).map(({ shiftType }) => shiftType)).toEqual(['全员'])
})

const idOf = (where: string) =>
  (client.prepare(`select id from attendance_type where ${where}`).all() as { id: string }[])[0]!.id

test("somebody's month counts the days on which he was at work", async () => {
  // The last day of the previous month, so that the month asked for is over: from 2027-03-16 it is
  // 2027-03-01 less one day, 2027-02-28.
  const day = addDays(`${date.slice(0, 7)}-01`, -1)
  const atWork = client.prepare('select name from attendance_type where at_work = 1').all() as { name: string }[]
  const known = await get('C1001', 'GET /AttendanceDetail/queryAllName', { userId: 'user-A1001', date: day })
  const worked = known.filter(row => atWork.some(({ name }) => name === row.attendanceTypeName))
  // Equal counts prove something only if the month has both days at work and other days.
  expect(worked.length).toBeGreaterThan(0)
  expect(worked.length).toBeLessThan(known.length)
  expect(await get('C1001', 'GET /AttendanceMonthly/queryOne', { userId: 'user-A1001', queryDate: day })).toMatchObject(
    { attendanceDays: worked.length },
  )
})

test.each([
  ['at work', '早班', "name = '出勤'", '中班', true],
  ['at work', '早班', "name = '出勤'", '休', false],
  ['on leave', '早班', 'is_default = 0', '休', true],
  ['resting', '休', "name = '休息'", '早班', false],
])('what was recorded of somebody %s in %s (%s) and moves to %s: %s', async (_, from, type, to, isKept) => {
  // One person runs through the four cases, so each sets its starting shift and record first. A
  // record survives if it fits the new shift: work fits another working shift but not a rest day,
  // rest does not fit a working shift, and leave fits even a rest day.
  const userId = 'user-A1007'
  const move = (shiftType: string) =>
    get('C1001', 'POST /PersonScheduling/cover', {
      ...{ orgId: 'team-1-1', beginTime: date, endTime: date },
      personSchedulingDetailList: [{ userId, date, shiftType }],
    })
  await move(from)
  await get('C1001', 'POST /AttendanceDetail/add', [{ userId, date, attendanceId: idOf(type) }])
  await move(to)
  expect(await rowOf('C1001', 'team-1-1', userId)).toMatchObject({ shiftType: to, isAttendance: Number(isKept) })
})

test('whoever has come from another team works none of its shifts', async () => {
  // A record of today would still tie him to the old team, so it goes first. The shifts planned
  // for him there do not follow him.
  client.exec(`delete from attendance where user_id = 'user-A1008' and date = '${date}'`)
  client.exec("update user set org_id = 'team-1-2' where id = 'user-A1008'")
  expect(await rowOf('C1002', 'team-1-2', 'user-A1008')).toMatchObject({ group: '未排班', shiftType: '' })
})
