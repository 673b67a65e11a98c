/*
 * Answers the requests about shift groups, roll calls, and daily and monthly attendance. Team
 * queries first narrow the teams asked for to those within the asker's own organisation, so ids
 * outside it drop out without an error, and then load the days of the people to count, group or
 * shape them. Queries about one person go through readable instead, and give empty values or a
 * refusal when he may not be seen. Fitness for work passes through one function, which decides who
 * may read it. Writing is left to signIn and recordRest.
 */
import { asc } from 'drizzle-orm'
import type { attendance } from '../../../contract/attendance/endpoints'
import { sum } from '../../../contract/core/amounts'
import { Role } from '../../../contract/core/roles'
import { monthOf } from '../../core/dates'
import { groupBy } from '../../core/groups'
import { pageOf } from '../../core/paging'
import { must, refuse } from '../../core/refusal'
import { contains } from '../../core/search'
import type { Handlers, Me } from '../../core/session'
import { findOrg, isWithin, readable, teamsOf, type Org } from '../directory/service'
import { attendanceTypesById } from '../leave/service'
import { approvedOvertime } from '../overtime/service'
import { isBeingCalled } from '../scheduling/service'
import { shownDay } from '../workDays/service'
import { countsOf, daysOf, isAtWork, rollCall, teamDay, type PersonDay } from './service'
import { recordRest, signIn } from './signing'
import { mentalities } from './tables'

const typeName = ({ type }: PersonDay) => type?.name ?? ''

/** People by the name of their attendance type, in the order of the types. Those without one are left out. */
function byType(days: PersonDay[]): [name: string, days: PersonDay[]][] {
  const groups = groupBy(days, typeName)
  return [...attendanceTypesById().values()].flatMap(({ name }) => {
    const group = groups.get(name)
    return group ? [[name, group]] : []
  })
}
/**
 * A type that nobody has gets no key, so a reader has to take a missing one as 0.
 */
const countByType = (days: PersonDay[]): Record<string, number> =>
  Object.fromEntries(byType(days).map(([name, { length }]) => [name, length]))

/** The teams that somebody asks about, as far as he may see them. Without any it is all of his district, or his own. */
const teamsFor = (me: Me, orgIds = [me.orgId]) => orgIds.filter(id => isWithin(id, me.orgId)).flatMap(id => teamsOf(id))

const idsOf = (teams: Org[]) => teams.map(({ id }) => id)
const byTeam = (days: PersonDay[]) => groupBy(days, ({ orgId }) => orgId)

/** How fit for work somebody was. Members learn it of themselves only. */
function fitnessOf(userId: string, record: PersonDay['record'], me: Me) {
  // A member asking about a colleague gets the same blanks as for somebody without a record, so
  // the answer does not even tell that something was withheld.
  const known = me.role === Role.member && userId !== me.id ? undefined : record
  return {
    mentalityIsNormal: known?.mentalityIsNormal ?? null,
    mentalityRemark: known?.mentalityRemark ?? '',
    attendanceMentalityList: known?.attendanceMentalityList ?? [],
  }
}

function row({ user, orgId, date, shiftType, planned, record, type }: PersonDay, me: Me) {
  const { mentalityIsNormal, mentalityRemark } = fitnessOf(user.id, record, me)
  // isAttendance tells that a record exists, not that somebody is at work. With approved leave and
  // no sign-in it is 0 and attendanceId is empty, while the type fields already name the leave.
  return {
    id: record?.id ?? '',
    attendanceId: record?.attendanceId ?? '',
    userId: user.id,
    name: user.name,
    code: user.jobNumber,
    post: user.post,
    mapPath: user.avatar,
    orgId,
    orgName: findOrg(orgId)?.label ?? '',
    date,
    shiftType,
    schedulingId: planned?.schedulingId ?? '',
    isAttendance: Number(!!record),
    attendanceType: type?.name ?? '',
    attendanceTypeId: type?.id ?? '',
    mentalityIsNormal,
    mentalityRemark,
    createdBy: record?.createdBy ?? '',
    createdTime: record?.createdTime ?? '',
    updatedBy: record?.updatedBy ?? '',
    updatedTime: record?.updatedTime ?? '',
    tenantId: '',
  }
}

export const attendanceHandlers: Handlers<typeof attendance> = {
  'GET /PersonSchedulingDetail/querySchedulingGroup'({ orgId, date }, me) {
    if (!isWithin(orgId, me.orgId)) return []
    const isOpen = Number(isBeingCalled(orgId, date))
    return rollCall(orgId, date).map(({ label, days }) => ({
      shiftType: label,
      personSchedulingDetailList: days.map(day => ({ ...row(day, me), isOpen })),
    }))
  },
  'GET /PersonSchedulingDetail/querySchedulingPerson': ({ orgId, date }, me) =>
    countsOf(teamDay(idsOf(teamsFor(me, [orgId])), date)),
  'GET /PersonSchedulingDetail/querySchedulingTeam'({ orgId, date }, me) {
    const teams = teamsFor(me, [orgId])
    const days = byTeam(teamDay(idsOf(teams), date))
    // Goes through the teams and not the days, so a team without people that day still appears,
    // with the counts of an empty list.
    return teams.map(({ id, label }) => ({
      orgId: id,
      orgName: label,
      ...countsOf(days.get(id) ?? []),
    }))
  },

  'POST /AttendanceDetail/add': signIn,
  'POST /AttendanceDetail/addAttendanceForRest': (groups, me) =>
    recordRest(
      groups.flatMap(({ personSchedulingDetailList }) => personSchedulingDetailList),
      me,
    ),
  'GET /AttendanceDetail/findByUserIdAndDateAndShiftType'({ userId, date }, me) {
    const user = readable(me, userId, date)
    const [{ record } = {}] = user ? daysOf([user], date) : []
    // The record holds the answers on fitness itself, so fitnessOf has to be spread after it. The
    // other way round its blanks would be overwritten and a colleague could read the answers.
    return record ? { ...record, ...fitnessOf(userId, record, me) } : null
  },
  'GET /Mentality/pageQuery': ({ blurry, ...paging }) =>
    pageOf(mentalities, contains(blurry, mentalities.name), paging, [asc(mentalities.sort)]),

  'GET /AttendanceDetail/teamDailyArrive': ({ orgId, queryDate }, me) =>
    shownDay(idsOf(teamsFor(me, [orgId])), queryDate, me).map(day => ({
      avatar: day.user.avatar,
      name: day.user.name,
      code: day.user.jobNumber,
      post: day.user.post,
      attendanceTypeName: typeName(day),
    })),
  'GET /AttendanceDetail/countGroupDailyAttendance': ({ queryDate, orgIds }, me) =>
    countByType(shownDay(idsOf(teamsFor(me, orgIds)), queryDate, me)),
  'GET /AttendanceDetail/countGroupDailyArrive'({ queryDate, orgIds }, me) {
    const teams = teamsFor(me, orgIds)
    const days = byTeam(shownDay(idsOf(teams), queryDate, me))
    return teams.map(({ id, label }) => {
      const team = days.get(id) ?? []
      return { teamId: id, teamName: label, num: team.length, attendanceTypeCountMap: countByType(team) }
    })
  },
  'GET /AttendanceDetail/countAttendanceTypeDetail'({ queryDate, blurry = '' }, me) {
    const teams = teamsFor(me)
    const names = new Map(teams.map(({ id, label }) => [id, label]))
    // A blank search text is trimmed to nothing and so keeps everybody.
    const found = shownDay([...names.keys()], queryDate, me).filter(({ user }) => user.name.includes(blurry.trim()))
    return Object.fromEntries(
      byType(found).map(([name, days]) => [
        name,
        [...groupBy(days, ({ orgId }) => orgId)].map(([orgId, team]) => ({
          teamName: names.get(orgId) ?? '',
          attemdamceDetailVoList: team.map(({ user }) => ({ name: user.name })),
        })),
      ]),
    )
  },
  'GET /AttendanceDetail/countDailyAttendance'({ orgId, queryDate }, me) {
    // Uses the same countsOf as the schedule queries and just renames two of its figures, so that
    // both follow one way of counting, though the days come from shownDay here and from teamDay
    // there.
    const { requiredNumber, noAttendanceNumber } = countsOf(shownDay(idsOf(teamsFor(me, [orgId])), queryDate, me))
    return { normalNum: requiredNumber, unAttendanceNum: noAttendanceNumber }
  },

  'GET /AttendanceDetail/queryAllName'({ userId, orgId, date, queryDate, blurry = '' }, me) {
    const show = (day: PersonDay) => ({
      date: day.date,
      code: day.user.jobNumber,
      name: day.user.name,
      attendanceTypeName: typeName(day),
    })
    // With a queryDate this lists one day of a team, and userId and date are ignored. Without it,
    // it lists one person's month, for which both are needed.
    if (queryDate)
      return shownDay(idsOf(teamsFor(me, [orgId ?? me.orgId])), queryDate, me)
        .filter(({ user }) => user.name.includes(blurry.trim()))
        .map(show)
    if (!userId || !date) return refuse('请选择日期')
    const { first, last } = monthOf(date)
    // Unlike the two queries below, this one refuses with a message if the person may not be read.
    const user = must(readable(me, userId, first, last), '人员不存在')
    // An empty name is falsy, so days without a type drop out of the month.
    return daysOf([user], first, last).filter(typeName).map(show)
  },
  'GET /AttendanceDetail/queryOne'({ userId, queryDate }, me) {
    const user = readable(me, userId, queryDate)
    // Without a readable person there is no day, and the answer is an empty type name and null.
    const [day] = user ? daysOf([user], queryDate) : []
    const { mentalityIsNormal } = fitnessOf(userId, day?.record, me)
    return { attendanceTypeName: day ? typeName(day) : '', mentalityIsNormal }
  },
  'GET /AttendanceMonthly/queryOne'({ userId, queryDate }, me) {
    // Any day of the month will do: 2027-02-28 asks for 2027-02-01 to 2027-02-28.
    const { first, last } = monthOf(queryDate)
    const user = readable(me, userId, first, last)
    if (!user) return { attendanceDays: 0, overtimeHours: 0 }
    return {
      attendanceDays: daysOf([user], first, last).filter(isAtWork).length,
      overtimeHours: sum(approvedOvertime([userId], first, last).map(({ overtime }) => overtime.overtimeHours)),
    }
  },
}
