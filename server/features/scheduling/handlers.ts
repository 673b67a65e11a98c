/*
 * Answers the requests about shifts and schedules, for teams that plan their people and for
 * districts that plan their groups. Both kinds of entries are brought into one form, with whoId
 * for the person or group, so that publish and republish serve both. What may be planned comes
 * from the crew that is passed along. Reading turns the stored rows back into the form that the
 * caller expects, keyed by person or group.
 */
import { groupName, REST, VOID } from '../../../contract/scheduling/shifts'
import type { GroupclientScheduling, PersonScheduling, scheduling } from '../../../contract/scheduling/endpoints'
import { tellApart } from '../../../contract/core/people'
import { Role } from '../../../contract/core/roles'
import { today } from '../../core/dates'
import { groupBy } from '../../core/groups'
import { refuse } from '../../core/refusal'
import { findRow } from '../../core/rows'
import { onlyFor, type Handlers } from '../../core/session'
import { moveRecord, rollCall } from '../attendance/service'
import { isWithin, mustLead, readable, teamsOf, usersById } from '../directory/service'
import { approvedLeave } from '../leave/service'
import { calledDay, shiftDay } from '../workDays/service'
import { dayStatuses } from './days'
import { groupsOf } from './groups'
import { crewOfDistrict, crewOfTeam, publish, replaceDay, republish, type Sent } from './publishing'
import { isBeingCalled, lastCalledDay, peoplePlannedIn, plannedIn, scheduledOf, shiftsOf, systemOf } from './service'
import { shiftSystems } from './tables'

/**
 * Fields other than userId pass through unchanged, among them id and loaded, by which republish
 * and publish recognise what the sender has seen.
 */
const byPerson = (days: PersonScheduling['personSchedulingDetailList']): Sent[] =>
  days.map(({ userId, ...day }) => ({ whoId: userId, ...day }))
/**
 * The name of the team travels as name, which editedDay uses to label a conflict.
 */
const byGroup = (days: GroupclientScheduling['groupclientSchedulingDetails']): Sent[] =>
  days.map(({ orgTeamId, teamName, ...day }) => ({ whoId: orgTeamId, name: teamName, ...day }))

const teamIdsOf = (orgId: string) => teamsOf(orgId).map(({ id }) => id)

/** The same with the ids of people as keys: in the order of their job numbers. */
function viewOfTeam(orgId: string, first: string, last: string) {
  const rows = peoplePlannedIn(orgId, first, last)
  // Everybody in the rows must be found here: the lookups of job number and name below rely on it
  // and would throw otherwise.
  const people = usersById(rows.map(({ userId }) => userId))
  const away = approvedLeave([...people.keys()], first, last)
  const jobNumberOf = (id: string) => people.get(id)!.jobNumber
  // The first approved leave that covers the day gives attendanceTypeId, and without one it is
  // empty. The sort goes by job number, and as it is stable, the days of one person stay in the
  // order in which they were read.
  const details = rows
    .map(({ whoId, ...row }) => ({
      ...row,
      code: jobNumberOf(whoId),
      name: people.get(whoId)!.name,
      attendanceTypeId:
        away.find(({ userId, ...days }) => userId === whoId && days.first <= row.date && row.date <= days.last)?.type
          .id ?? '',
    }))
    .sort((a, b) => a.code.localeCompare(b.code))
  // The counts follow the order of the team's current shifts, with rest last. A name that is not
  // in this list has index -1 and so comes first.
  const order = [...shiftsOf(systemOf(orgId) ?? '').map(({ name }) => name), REST]
  const counts = [...groupBy(rows, ({ date }) => date)].map(([date, ofDay]) => {
    // Void entries stay in the list of people but are not counted.
    const names = ofDay.map(({ shiftType }) => shiftType).filter(name => name !== VOID)
    return [date, countBy(names.sort((a, b) => order.indexOf(a) - order.indexOf(b)))]
  })
  return {
    personSchedulingDetailList: Object.fromEntries(groupBy(details, ({ userId }) => userId)),
    resultList: Object.fromEntries(counts),
  }
}

/**
 * For example, 早班, 早班, 休 becomes 早班: 2, 休: 1.
 */
const countBy = (names: string[]): Record<string, number> =>
  Object.fromEntries([...groupBy(names, name => name)].map(([name, all]) => [name, all.length]))

export const schedulingHandlers: Handlers<typeof scheduling> = {
  'GET /Scheduling/schedulingTypeId'({ schedulingTypeId }) {
    // An unknown system does not fail here: its name is given as empty text.
    const system = findRow(shiftSystems, schedulingTypeId)
    return shiftsOf(schedulingTypeId).map(({ name, beginTime, endTime }) => ({
      scheduling: name,
      schedulingType: system?.name ?? '',
      schedulingTypeId,
      beginTime,
      endTime,
    }))
  },
  'GET /Schgroup/findSchTeam': ({ orgId }, me) => (isWithin(orgId, me.orgId) ? groupsOf(orgId) : []),

  'POST /PersonScheduling/add': onlyFor(Role.leader, ({ personSchedulingDetailList: days, ...range }, me) =>
    publish(me.orgId, range, byPerson(days), crewOfTeam(me.orgId), me),
  ),
  'POST /PersonScheduling/updateApp': onlyFor(Role.leader, ({ personSchedulingDetailList: days, ...range }, me) =>
    republish(me.orgId, range, [me.orgId], byPerson(days), crewOfTeam(me.orgId), me),
  ),
  'POST /PersonScheduling/cover'({ orgId, personSchedulingDetailList }, me) {
    mustLead(orgId, me)
    // One call moves one person on one day, so an empty list and a list of two are both refused.
    const [day] = byPerson(personSchedulingDetailList)
    if (!day || personSchedulingDetailList.length > 1) return refuse('请选择一名人员')
    // Past and future days are turned down here; they are changed by publishing.
    if (!isBeingCalled(orgId, day.date)) refuse(`只能调整当天的班次，今天是${today()}`)
    // The argument is worked out first: replaceDay changes the plan and answers the shift that now
    // holds, and moveRecord then gets that shift for the attendance record.
    moveRecord(day.whoId, day.date, replaceDay(orgId, day, me))
  },
  'GET /PersonScheduling/view': ({ orgId, beginTime, endTime }, me) =>
    isWithin(orgId, me.orgId)
      ? viewOfTeam(orgId, beginTime, endTime)
      : { personSchedulingDetailList: {}, resultList: {} },
  'GET /PersonSchedulingDetail/lastMonthAndNextMonthSchedule': ({ beginTime, endTime }, me) =>
    dayStatuses(me.orgId, [me.orgId], beginTime, endTime),
  'GET /PersonSchedulingDetail/listSchedulingByDate'({ date }, me) {
    // Roll call labels are matched to shifts by name. A label that is no shift of the team's
    // present system gets empty times.
    const shifts = new Map(shiftsOf(systemOf(me.orgId) ?? '').map(shift => [shift.name, shift]))
    const called = rollCall(me.orgId, date)
    // Collects everybody of the roll call, across its labels, because tellApart is given the whole
    // team beside the people of one shift.
    const team = called.flatMap(({ days }) => days.map(({ user }) => user))
    return called.map(({ label, days }) => ({
      scheduling: label,
      beginTime: shifts.get(label)?.beginTime ?? '',
      endTime: shifts.get(label)?.endTime ?? '',
      persons: tellApart(
        days.map(({ user }) => user),
        team,
      ),
    }))
  },
  'GET /PersonSchedulingDetail/query': ({ userId, createdStartTime: first, createdEndTime: last }, me) =>
    readable(me, userId, first, last) ? scheduledOf([userId], first, last) : [],
  'GET /PersonSchedulingDetail/findWorkingDay': ({ orgId }, me) => ({
    workingDay: calledDay(me),
    shiftDay: shiftDay(me.id),
    lastCalledDay: lastCalledDay(teamsOf(orgId)),
  }),

  'POST /GroupclientScheduling/add': onlyFor(Role.district, ({ groupclientSchedulingDetails: days, ...range }, me) =>
    publish(me.orgId, range, byGroup(days), crewOfDistrict(me.orgId), me),
  ),
  'PUT /GroupclientScheduling/update': onlyFor(Role.district, ({ groupclientSchedulingDetails: days, ...range }, me) =>
    republish(me.orgId, range, teamIdsOf(me.orgId), byGroup(days), crewOfDistrict(me.orgId), me),
  ),
  'GET /GroupclientScheduling/view'({ orgId, beginTime, endTime }, me) {
    // A unit outside the caller's own gets an empty answer, not a refusal, as in the view of a
    // team.
    if (!isWithin(orgId, me.orgId)) return { groupclientSchedulingDetailList: {} }
    const rows = groupBy(plannedIn(orgId, beginTime, endTime), ({ whoId }) => whoId)
    // Goes through the groups, not the rows, so the answer keeps the order of groupsOf. Groups
    // without rows are left out, and so are rows whose group is gone.
    return {
      groupclientSchedulingDetailList: Object.fromEntries(
        groupsOf(orgId)
          .filter(({ id }) => rows.has(id))
          .map(group => [
            group.id,
            rows.get(group.id)!.map(row => ({
              ...row,
              teamName: groupName(group),
              orgTeamId: group.id,
              teamId: group.orgId,
              schedulingTeamId: group.schedulingTeamId,
            })),
          ]),
      ),
    }
  },
  'GET /GroupclientSchedulingDetail/lastMonthAndNextMonthSchedule': ({ beginTime, endTime }, me) =>
    dayStatuses(me.orgId, teamIdsOf(me.orgId), beginTime, endTime),
  'GET /GroupclientSchedulingDetail/listSchedulingByDate'({ date }, me) {
    const names = new Map(groupsOf(me.orgId).map(group => [group.id, groupName(group)]))
    // Dropping rows of groups that no longer exist is what makes the lookup of names below certain
    // to succeed.
    const planned = plannedIn(me.orgId, date).filter(({ whoId }) => names.has(whoId))
    // The key holds the times as well as the name, so shifts of the same name in two systems are
    // merged only if they begin and end alike. All rows of a list therefore share these values,
    // and the first can speak for them.
    return [...groupBy(planned, ({ shiftType, beginTime, endTime }) => `${shiftType} ${beginTime} ${endTime}`)]
      .map(([, rows]) => rows)
      .map(rows => ({
        scheduling: rows[0]!.shiftType,
        beginTime: rows[0]!.beginTime,
        endTime: rows[0]!.endTime,
        teamList: rows.map(({ whoId }) => names.get(whoId)!),
      }))
      .sort((a, b) => a.beginTime.localeCompare(b.beginTime))
  },
}
