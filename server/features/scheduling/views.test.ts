/*
 * Drives the scheduling endpoints of a test server as different users and compares the answers
 * with worked-out schedules: views, calendars, publishing, and moving one person. The clock stands
 * still at a fixed morning, so which days are past, called or open follows from the dates in each
 * request. States that no request here produces, such as a void entry or a person changing team,
 * are written to the database with SQL. The tests share that one database and run in order. What
 * one publishes, renames or deletes is still there for the next, and some expectations rest on it.
 */
import { expect, test, vi } from 'vitest'
import { client } from '../../core/database'
import { testServer } from '../../testing'
import { findUser } from '../directory/service'
import { scheduleOn } from './service'

// Only Date is replaced, so timers and promises run as usual while the server answers. It has to
// precede testServer(), so that whatever the server does with the date while starting already
// falls on 2027-03-16.
vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-03-16T10:00:00+08:00') })
/**
 * As used below, call gives the whole answer with its msg, which is empty on success, and get
 * gives the content alone. Refusals are therefore checked through call.
 */
const { call, decide, get } = await testServer()

const team = { orgId: 'team-1-1' }
const early = { shiftType: '早班', beginTime: '08:00', endTime: '16:00' }
const night = { shiftType: '夜班', beginTime: '00:00', endTime: '08:00' }
/**
 * The creation time is the frozen clock as local time at +08:00, so the comparison can be exact.
 */
const made = (who: string) => ({ createdBy: `user-${who}`, createdTime: '2027-03-16 10:00:00' })
/**
 * Matches any string that is not empty. As a schedulingId it therefore proves that a schedule is
 * named, which '' would not.
 */
const id = expect.stringMatching(/./)
const nameOf = (who: string) => findUser(`user-${who}`)!.name

/** Publishes a row of shifts for each of these people, from the first day on. */
const publish = (who: string, beginTime: string, endTime: string, shifts: Record<string, string[]>) =>
  call(who, 'POST /PersonScheduling/add', {
    ...{ ...team, beginTime, endTime },
    personSchedulingDetailList: Object.entries(shifts).flatMap(([person, names]) =>
      names.map((shiftType, day) => {
        // A date without a time is parsed as midnight UTC and toISOString writes UTC, so the
        // result does not depend on the time zone of the machine. From 2027-04-01, the name at
        // index 2 lands on 2027-04-03.
        const date = new Date(Date.parse(beginTime) + day * 86_400_000).toISOString().slice(0, 10)
        return { userId: `user-${person}`, date, shiftType }
      }),
    ),
  })

test('a team reads who works when, who is away, and how many there are in each shift', async () => {
  const leave = { leaveTypeId: 'attendance-type-7', leaveReason: '复查', fliePath: [] }
  await get('A1001', 'POST /LeaveDetail/addAudit', { ...leave, beginTime: '2027-04-02', endTime: '2027-04-02' })
  const { content } = await get('A1001', 'GET /Apply/pageQuery', { flowClass: '请假申请' })
  // The leave has to be decided before the view is read: the entry of 2027-04-02 is expected to
  // carry its type.
  await decide('C1001', content[0]!.sourceId)
  await publish('C1001', '2027-04-01', '2027-04-03', {
    A1002: ['夜班', '夜班', '休'],
    A1001: ['早班', '早班', '早班'],
    C1001: ['早班', '休', '夜班'],
  })
  // C1001 was published with 夜班 on this day. Once void, the entry must drop out of the counts,
  // which is why the third line below is 早班 1 休 1 without a 夜班.
  client.exec("update planned_shift set shift_type = '作废' where who_id = 'user-C1001' and date = '2027-04-03'")

  const range = { beginTime: '2027-04-01', endTime: '2027-04-03' }
  const { personSchedulingDetailList: people, resultList } = await get('A1003', 'GET /PersonScheduling/view', {
    ...team,
    ...range,
  })
  // A1002 was sent first, so this order is not that of the request.
  expect(Object.keys(people)).toEqual(['user-A1001', 'user-A1002', 'user-C1001'])
  const day = (date: string, attendanceTypeId = '') => ({
    ...{ id, schedulingId: id, date, attendanceTypeId, code: 'A1001', name: nameOf('A1001') },
    ...{ ...early, ...made('C1001'), classTypeId: 'shift-system-1' },
  })
  // Leave marks the entry but does not remove the shift: A1001 keeps 早班 on 2027-04-02 and is still
  // counted there, giving 早班 1 夜班 1 休 1.
  expect(people['user-A1001']).toEqual([day('2027-04-01'), day('2027-04-02', 'attendance-type-7'), day('2027-04-03')])
  // In the order in which shifts are offered.
  expect(Object.values(resultList).map(counts => Object.entries(counts).flat().join(' '))).toEqual([
    '早班 2 夜班 1',
    '早班 1 夜班 1 休 1',
    '早班 1 休 1',
  ])

  const ofPerson = { userId: 'user-A1002', createdStartTime: '2027-04-02', createdEndTime: '2027-04-03' }
  expect(await get('A1003', 'GET /PersonSchedulingDetail/query', ofPerson)).toEqual([
    { date: '2027-04-02', shiftType: '夜班' },
    { date: '2027-04-03', shiftType: '休' },
  ])
  // The answer depends on who asks: for the same person and days, C1002 gets an empty list.
  expect(await get('C1002', 'GET /PersonSchedulingDetail/query', ofPerson)).toEqual([])

  const ofDay = await get('A1003', 'GET /PersonSchedulingDetail/listSchedulingByDate', { date: '2027-04-01' })
  expect(ofDay.slice(0, 2)).toEqual([
    { scheduling: '早班', beginTime: '08:00', endTime: '16:00', persons: [nameOf('A1001'), nameOf('C1001')] },
    { scheduling: '夜班', beginTime: '00:00', endTime: '08:00', persons: [nameOf('A1002')] },
  ])
  // Whoever has no entry that day comes after the shifts, under a heading without times. The
  // persons are left out of the comparison.
  expect(ofDay[2]).toMatchObject({ scheduling: '未排班', beginTime: '', endTime: '' })

  // People of one name are told apart in whichever shifts they are.
  client.exec(`UPDATE user SET name = '${nameOf('A1001')}' WHERE id = 'user-A1002'`)
  const alike = await get('A1003', 'GET /PersonSchedulingDetail/listSchedulingByDate', { date: '2027-04-01' })
  expect(alike.slice(0, 2).map(({ persons }) => persons)).toEqual([
    [`${nameOf('A1001')}-A1001`, nameOf('C1001')],
    [`${nameOf('A1001')}-A1002`],
  ])
})

test('the calendar tells of each day whether it is planned, by which schedule, and whether it was called', async () => {
  const statuses = (
    who: string,
    kind: 'PersonSchedulingDetail' | 'GroupclientSchedulingDetail',
    first: string,
    last: string,
  ) => get(who, `GET /${kind}/lastMonthAndNextMonthSchedule`, { beginTime: first, endTime: last })
  await publish('C1001', '2027-05-02', '2027-05-03', { A1001: ['早班', '早班'] })
  const open = { isSchedule: false, isAttendance: 0, schedulingId: '' }
  // Differs from an open day in two fields that must agree: isSchedule is true exactly where a
  // schedulingId is given.
  const planned = { isSchedule: true, isAttendance: 0, schedulingId: id }
  expect(await statuses('C1001', 'PersonSchedulingDetail', '2027-05-01', '2027-05-04')).toEqual([
    { date: '2027-05-01', ...open },
    { date: '2027-05-02', ...planned },
    { date: '2027-05-03', ...planned },
    { date: '2027-05-04', ...open },
  ])
  for (const [who, kind] of [
    ['C1001', 'PersonSchedulingDetail'],
    ['B1001', 'GroupclientSchedulingDetail'],
  ] as const) {
    const days = await statuses(who, kind, '2027-03-15', '2027-03-17')
    // Yesterday and today have been called, tomorrow has not.
    expect(days.map(({ isAttendance }) => isAttendance)).toEqual([1, 1, 0])
  }
  // What other teams have called is no matter.
  client.exec("delete from attendance where org_id = 'team-1-1' and date = '2027-03-15'")
  const days = await statuses('C1001', 'PersonSchedulingDetail', '2027-03-15', '2027-03-15')
  // Losing the attendance rows changes isAttendance alone; the day stays planned.
  expect(days).toMatchObject([{ isSchedule: true, isAttendance: 0 }])
  const far = { beginTime: '2027-01-01', endTime: '2029-01-01' }
  expect((await call('C1001', 'GET /PersonSchedulingDetail/lastMonthAndNextMonthSchedule', far)).msg).toBe(
    '时间范围过大',
  )
})

test('a district reads what its groups work, and changes it until the first of its teams was called', async () => {
  // Moves this group behind the others, so that the order expected below can only come from sort.
  client.exec("update schedule_group set sort = 5 where id = 'group-team-1-2'")
  const groups = await get('B1001', 'GET /Schgroup/findSchTeam', { orgId: 'district-1' })
  expect(groups.map(({ id }) => id)).toEqual(['group-team-1-1', 'group-team-1-2-2', 'group-team-1-2'])
  expect(await get('B1003', 'GET /Schgroup/findSchTeam', { orgId: 'district-1' })).toEqual([])
  expect(groups[1]).toEqual({
    ...{ id: 'group-team-1-2-2', orgId: 'team-1-2', orgName: '综采一队生产二班' },
    ...{ schedulingTeamId: 'electricians', schedulingTeamName: '电工组' },
    ...{ classType: '两班制', classTypeId: 'shift-system-2' },
    detailList: [
      { scheduling: '白班', beginTime: '08:00', endTime: '20:00' },
      { scheduling: '晚班', beginTime: '20:00', endTime: '08:00' },
    ],
  })
  const range = { orgId: 'district-1', beginTime: '2027-04-01', endTime: '2027-04-01' }
  // Paired with the groups by position: group-team-1-1 gets 中班, group-team-1-2-2 gets 白班 and
  // group-team-1-2 gets 晚班.
  const shifts = ['中班', '白班', '晚班']
  await get('B1001', 'POST /GroupclientScheduling/add', {
    ...range,
    groupclientSchedulingDetails: groups.map(({ id }, place) => ({
      ...{ orgTeamId: id, date: range.beginTime, shiftType: shifts[place]! },
    })),
  })
  const { groupclientSchedulingDetailList: list } = await get('A1001', 'GET /GroupclientScheduling/view', {
    ...range,
    orgId: 'district-1',
  })
  expect(list).toEqual({})
  const seen = (await get('B1002', 'GET /GroupclientScheduling/view', range)).groupclientSchedulingDetailList
  expect(Object.keys(seen)).toEqual(groups.map(({ id }) => id))
  expect(seen['group-team-1-2-2']).toEqual([
    {
      ...{ id, schedulingId: id, date: '2027-04-01', ...made('B1001'), classTypeId: 'shift-system-2' },
      ...{ shiftType: '白班', beginTime: '08:00', endTime: '20:00' },
      ...{ orgTeamId: 'group-team-1-2-2', teamId: 'team-1-2', schedulingTeamId: 'electricians' },
      teamName: '综采一队生产二班-电工组',
    },
  ])
  const ofDay = await get('B1001', 'GET /GroupclientSchedulingDetail/listSchedulingByDate', { date: '2027-04-01' })
  // Ordered by shift, not by group, since the groups were given 中班, 白班, 晚班. A part of a team
  // appears as team name and part joined by a hyphen, a whole team under its name alone.
  expect(ofDay.map(({ scheduling, teamList }) => [scheduling, ...teamList])).toEqual([
    ['白班', '综采一队生产二班-电工组'],
    ['中班', '综采一队生产一班'],
    ['晚班', '综采一队生产二班'],
  ])

  const today = { ...range, beginTime: '2027-03-16', endTime: '2027-03-16' }
  const day = { orgTeamId: groups[0]!.id, date: '2027-03-16', shiftType: '夜班' }
  const changed = await call('B1001', 'PUT /GroupclientScheduling/update', {
    ...today,
    groupclientSchedulingDetails: [day],
  })
  // The calendar test has shown this day as called for B1001, and its SQL deleted attendance of
  // 2027-03-15 only.
  expect(changed.msg).toBe('2027-03-16已点名，不能再修改排班')
  expect(await get('A1001', 'GET /Scheduling/schedulingTypeId', { schedulingTypeId: 'shift-system-2' })).toEqual(
    groups[1]!.detailList.map(shift => ({
      ...{ ...shift, schedulingType: '两班制', schedulingTypeId: 'shift-system-2' },
    })),
  )
})

// The order of the rows matters. The 32 days from 2027-06-01 to 2027-07-02 are really published,
// and both overlap rows run into them. The message names the first day already covered: 2027-06-30
// for a range starting inside, 2027-06-01 for one starting on 2027-05-31.
test.each([
  ['from yesterday on, by a phone that is still there', '2027-03-15', '2027-03-15', ''],
  ['from the day before', '2027-03-14', '2027-03-14', '不能为已过去的日期排班'],
  ['32 days', '2027-06-01', '2027-07-02', ''],
  ['33 days', '2027-08-01', '2027-09-02', '请选择正确的时间范围'],
  ['over one that begins before it', '2027-06-30', '2027-07-03', '2027-06-30已有排班，请重新选择日期'],
  ['over one that begins later', '2027-05-31', '2027-06-02', '2027-06-01已有排班，请重新选择日期'],
])('a schedule is published %s: %s to %s', async (_, first, last, msg) => {
  // Removes the schedules of the team that touch 2027-03-14 to 2027-03-16, so that an overlap
  // cannot answer in place of the rule about past days. Dates written as YYYY-MM-DD compare
  // correctly as text. The schedule published for June begins later and survives.
  client.exec(
    "delete from schedule where begin_time < '2027-03-17' and end_time > '2027-03-13' and org_id = 'team-1-1'",
  )
  // Both ends count, hence the 1: 2027-06-01 to 2027-07-02 is 31 days apart and makes 32.
  const days = 1 + (Date.parse(last) - Date.parse(first)) / 86_400_000
  expect(await publish('C1001', first, last, { A1001: Array<string>(days).fill('早班') })).toMatchObject({ msg })
})

test('one person at a time is moved today, also where nothing is planned', async () => {
  const today = { beginTime: '2027-03-16', endTime: '2027-03-16' }
  const cover = (orgId: string, ...people: [string, string][]) =>
    call('B1001', 'POST /PersonScheduling/cover', {
      ...{ ...today, orgId },
      personSchedulingDetailList: people.map(([who, shiftType]) => ({
        ...{ userId: `user-${who}`, date: '2027-03-16', shiftType },
      })),
    })
  expect((await cover('team-1-1', ['A1001', '早班'], ['A1002', '早班'])).msg).toBe('请选择一名人员')
  expect((await cover('team-1-1', ['C1002', '早班'])).msg).toBe('所选人员或班组已变动，请重新选择')
  client.exec("delete from schedule where org_id = 'team-1-1'")
  // The entries are a table of their own and do not go with the schedule, so both must be emptied
  // before the day counts as unplanned.
  client.exec("delete from planned_shift where org_id = 'team-1-1'")
  expect(await cover('team-1-1', ['A1001', '夜班'])).toMatchObject({ msg: '' })
  expect(await cover('team-1-1', ['A1002', '夜班'])).toMatchObject({ msg: '' })
  const view = await get('C1001', 'GET /PersonScheduling/view', { ...team, ...today })
  const planned = Object.values(view.personSchedulingDetailList).flat()
  // The request named only the shift; its times were filled in from the shift system.
  expect(planned).toMatchObject([
    { ...night, code: 'A1001' },
    { ...night, code: 'A1002' },
  ])

  // The day is still open for a schedule, which leaves alone whoever is signed in.
  await get('C1001', 'POST /AttendanceDetail/add', [{ userId: 'user-A1002', date: '2027-03-16' }])
  const publishToday = (...shifts: string[]) =>
    publish('C1001', '2027-03-16', '2027-03-16', { A1001: [shifts[0]!], A1002: [shifts[1]!], A1003: ['早班'] })
  // A1002 signed in under 夜班, so a schedule giving him 早班 is refused as a whole. Had any of it
  // been kept, the next attempt would fail on an existing schedule.
  expect(await publishToday('早班', '早班')).toMatchObject({ msg: `${nameOf('A1002')}2027-03-16已按“夜班”签到` })
  // Agrees with the sign-in and goes through, although both people already have entries from being
  // moved: those do not make the day a published one. A1001 changes from 夜班 to 早班.
  expect(await publishToday('早班', '夜班')).toMatchObject({ msg: '' })
  expect(scheduleOn('team-1-1', '2027-03-16').map(({ userId, shiftType }) => userId + shiftType)).toEqual(
    expect.arrayContaining(['user-A1001早班', 'user-A1002夜班', 'user-A1003早班']),
  )
  expect(await publishToday('早班', '夜班')).toMatchObject({ msg: '2027-03-16已有排班，请重新选择日期' })

  // He is in the team until tonight.
  client.exec("update user set org_id = 'team-1-2' where id = 'user-A1002'")
  expect(await cover('team-1-1', ['A1002', '早班'])).toMatchObject({ msg: '' })
})

test('whoever has come from another team stands in the schedule of the new one alone', async () => {
  const ofPerson = { userId: 'user-A1013', createdStartTime: '2027-03-20', createdEndTime: '2027-03-20' }
  expect(await get('B1001', 'GET /PersonSchedulingDetail/query', ofPerson)).toHaveLength(1)
  client.exec("update user set org_id = 'team-1-1' where id = 'user-A1013'")
  // planned_shift allows one row per person and day, so the new entry has to take the place of the
  // one from the former team.
  expect(await publish('C1001', '2027-03-20', '2027-03-20', { A1013: ['夜班'] })).toMatchObject({ msg: '' })
  expect(await get('B1001', 'GET /PersonSchedulingDetail/query', ofPerson)).toEqual([
    { date: '2027-03-20', shiftType: '夜班' },
  ])
})

test('a team is scheduled shift by shift, in the order in which they are offered', async () => {
  // Sent out of order on purpose. scheduleOn ranks each entry by the position of its shift name in
  // shiftsOf, so neither the request nor the person decides the order.
  await publish('C1001', '2027-10-01', '2027-10-01', { A1001: ['夜班'], A1003: ['早班'], A1004: ['中班'] })
  expect(scheduleOn('team-1-1', '2027-10-01').map(({ shiftType }) => shiftType)).toEqual(['早班', '中班', '夜班'])
})
