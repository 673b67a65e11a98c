/*
 * Follows a team through New Year's night and compares the figures of who is at work with the roll
 * call. Figures for today count people of the night shift until it ends, even after midnight,
 * while the roll call keeps to the day of the schedule. The steps run forward in time on one
 * database, and each expected pair builds on those signed in before.
 */
import { afterAll, expect, test, vi } from 'vitest'

vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-12-31T12:00:00+08:00') })
afterAll(() => void vi.useRealTimers())
/**
 * Imported only once the clock is set, since static imports would be evaluated before it and could
 * read the real date.
 */
const { moveTo, planShifts, testServer } = await import('../../testing')
const { client } = await import('../../core/database')
const { get } = await testServer()

const [last, first] = ['2026-12-31', '2027-01-01']
const team = 'team-1-2'
/**
 * No type is sent, so whoever has no record yet is signed in as on duty.
 */
const sign = (date: string, ...people: string[]) =>
  get(
    'C1002',
    'POST /AttendanceDetail/add',
    people.map(who => ({ userId: `user-${who}`, date })),
  )

/** How many are at work, wherever somebody reads it for a day. */
async function atWork(who: string, queryDate: string) {
  const types = await get(who, 'GET /AttendanceDetail/countGroupDailyAttendance', { queryDate, orgIds: team })
  const ofTeam = await get(who, 'GET /AttendanceDetail/countGroupDailyArrive', { queryDate, orgIds: team })
  const people = await get(who, 'GET /AttendanceDetail/teamDailyArrive', { queryDate, orgId: team })
  const byType = await get(who, 'GET /AttendanceDetail/countAttendanceTypeDetail', { queryDate })
  // This answer is grouped by type and then by team name, without ids, so the team is found by the
  // name from the answer before.
  const named = byType['出勤']?.find(({ teamName }) => teamName === ofTeam[0]!.teamName)?.attemdamceDetailVoList
  const { normalNum } = await get(who, 'GET /AttendanceDetail/countDailyAttendance', { queryDate, orgId: team })
  const listed = people.filter(({ attendanceTypeName }) => attendanceTypeName === '出勤').length
  const figures = [types['出勤'], ofTeam[0]!.attendanceTypeCountMap['出勤'], named?.length, listed, normalNum]
  // A type that nobody has may be missing from an answer and counts as 0. One value left in the
  // set means that the five figures agree.
  expect(new Set(figures.map(count => count ?? 0)).size).toBe(1)
  return normalNum
}

test('through the night figures of today show who is underground, and a roll call its day', async () => {
  client.exec(`delete from attendance where date >= '${last}'`)
  const everybody = (await get('C1002', 'GET /User/query', { orgId: team })).map(({ jobNumber }) => jobNumber)
  // The whole team gets the day shift first, then three of them the night shift; the other way
  // round the night would be overwritten.
  planShifts(team, { [last]: '白班', [first]: '白班' }, everybody)
  planShifts(team, { [last]: '晚班', [first]: '晚班' }, ['C1002', 'A1011', 'A1012'])
  moveTo(`${last}T07:50`)
  await sign(last, 'A1013', 'A1014', 'A1015', 'A1016')
  moveTo(`${last}T19:50`)
  await sign(last, 'C1002', 'A1011', 'A1012')

  const shown = async (time: string) => {
    moveTo(time)
    const day = time.slice(0, 10)
    const { dutyNum } = await get('B1001', 'GET /TeamCulture/findByOrgId', { orgId: team })
    // The figures must not depend on which of the two reads them.
    for (const who of ['B1001', 'C1002']) expect(await atWork(who, day)).toBe(dutyNum)
    const called = await get('B1001', 'GET /PersonSchedulingDetail/querySchedulingPerson', { orgId: team, date: day })
    return [dutyNum, called.requiredNumber]
  }
  // Four came for the day and three for the night, which makes 7 until midnight. Half an hour
  // later the three underground remain, and nobody has been called for the new day.
  expect(await shown(`${last}T23:59`)).toEqual([7, 7])
  expect(await shown(`${first}T00:30`)).toEqual([3, 0])
  // Whoever comes off the night signs in those who come for the day, and sees them come.
  moveTo(`${first}T07:45`)
  const { workingDay } = await get('C1002', 'GET /PersonSchedulingDetail/findWorkingDay', { orgId: team })
  await sign(workingDay, 'A1013', 'A1014')
  // Three of the night and two newcomers make 5, of whom the roll call of the new day knows 2. At
  // 08:00 the night shift ends and drops out.
  expect(await shown(`${first}T07:50`)).toEqual([5, 2])
  expect(await atWork('B1001', last)).toBe(7)
  expect(await shown(`${first}T08:00`)).toEqual([2, 2])
})
