/*
 * Writes the roll call: it signs people in, corrects what was recorded, and records rest days.
 * Both entry points first pass the list through the same check, which refuses it or returns the
 * state of each person on that day, and then insert or update according to whether that state
 * holds a record. Team and shift are taken from this state and not from what the client sent.
 */
import { eq } from 'drizzle-orm'
import type { AttendanceDetail } from '../../../contract/attendance/endpoints'
import { mentalityIsNormal } from '../../../contract/attendance/mentality'
import { REST } from '../../../contract/scheduling/shifts'
import { db } from '../../core/database'
import { now, today } from '../../core/dates'
import { edited } from '../../core/edited'
import { groupBy } from '../../core/groups'
import { newId } from '../../core/ids'
import { must, refuse } from '../../core/refusal'
import type { Me } from '../../core/session'
import { findUser, mustLead, unitLookup, usersById } from '../directory/service'
import { attendanceTypesById, ON_DUTY, REST_DAY } from '../leave/service'
import { isBeingCalled, systemOf } from '../scheduling/service'
import { daysOf, type PersonDay } from './service'
import { attendances, mentalities } from './tables'

/** The people of a list as they are today, once it is clear that they may be called. */
function called(sent: AttendanceDetail[], me: Me): Map<string, PersonDay> {
  const people = usersById(sent.map(({ userId }) => userId))
  const days = new Map<string, PersonDay>()
  // Team and state depend on the date, so a list with several dates is worked through date by
  // date.
  for (const [date, rows] of groupBy(sent, ({ date }) => date)) {
    const unitOf = unitLookup([...people.keys()], date)
    for (const { userId, name, orgId } of rows) {
      const user = must(people.get(userId), '人员不存在')
      const team = unitOf(userId, date)
      // Somebody may have changed teams since the list was loaded. A row without orgId skips the
      // comparison, but he must still belong to some team.
      if (!team || (orgId && team !== orgId)) refuse(`${name || user.name}已不在本班组，请刷新后重试`)
      mustLead(team, me)
      if (!isBeingCalled(team, date)) refuse(`只能为当天签到，今天是${today()}`)
    }
    // Rows for the same person lead to the same user object, so the set leaves him in once.
    const users = [...new Set(rows.map(({ userId }) => people.get(userId)!))]
    daysOf(users, date).forEach(day => days.set(`${day.user.id} ${date}`, day))
  }
  return days
}

const typeNamed = (name: string) =>
  must(
    [...attendanceTypesById().values()].find(type => type.name === name),
    '考勤类型不存在',
  ).id

function write(day: PersonDay, fields: Partial<typeof attendances.$inferInsert> & { attendanceId: string }, me: Me) {
  const { user, orgId, date, shiftType, record } = day
  // An update leaves team, shift and creator as they were at the first signing.
  if (record)
    return db
      .update(attendances)
      .set({ ...fields, updatedBy: me.id, updatedTime: now() })
      .where(eq(attendances.id, record.id))
      .run()
  return db
    .insert(attendances)
    .values({ id: newId(), userId: user.id, orgId, date, shiftType, createdBy: me.id, createdTime: now(), ...fields })
    .run()
}

const FITNESS: Record<string, string> = { 0: '正常', 1: '异常' }

/** What a form makes of what was recorded of somebody, whom others may have called meanwhile. */
function editedRecord(sent: AttendanceDetail, { record, type }: PersonDay) {
  // Approved leave may already have replaced the type in this record, so the form is compared with
  // what people are shown, not with the stored row.
  const { attendanceId = '', attendanceMentalityList = [], mentalityRemark = '' } = record ?? {}
  return edited<Partial<AttendanceDetail>>(
    sent,
    { attendanceId, attendanceMentalityList, mentalityRemark },
    {
      在岗状态: { of: ['attendanceId'], says: () => type?.name ?? '' },
      安全状态: {
        of: ['attendanceMentalityList', 'mentalityRemark'],
        // Without a record, or when nobody was asked about his state, the key is empty and the
        // text too.
        says: () => FITNESS[record?.mentalityIsNormal ?? ''] ?? '',
      },
    },
    record && findUser(record.updatedBy || record.createdBy)?.name,
  )
}

/** Signs people in. Whoever is signed in already keeps what was recorded, unless a type is chosen for him. */
export function signIn(sent: AttendanceDetail[], me: Me): void {
  // Checks the whole list before the first write, so one person who may not be called stops it for
  // the others as well.
  const days = called(sent, me)
  const types = attendanceTypesById()
  const standard = db.select().from(mentalities).all()
  for (const form of sent) {
    const day = days.get(`${form.userId} ${form.date}`)!
    const { attendanceId, attendanceMentalityList: answers = [], mentalityRemark } = editedRecord(form, day)
    if (attendanceId && !types.has(attendanceId)) refuse('考勤类型不存在')
    // An entry that is missing or void leaves the shift empty. A rest day is not empty and passes,
    // and a team without schedules needs no shift.
    if (systemOf(day.orgId) && !day.shiftType) refuse('请先调整班次！')
    // With a record and no chosen type nothing is written, not even answers that were sent.
    // Without a record he is signed in as on duty.
    if (!attendanceId && day.record) continue
    // If there are no answers, the three fields about his state are left out, so an update does
    // not overwrite them.
    write(
      day,
      {
        attendanceId: attendanceId || typeNamed(ON_DUTY),
        ...(answers.length && {
          attendanceMentalityList: answers,
          mentalityIsNormal: mentalityIsNormal(answers, standard),
          mentalityRemark,
        }),
      },
      me,
    )
  }
}

/** Records the rest day of those who have one and were not called. */
export function recordRest(sent: AttendanceDetail[], me: Me): void {
  const restDay = typeNamed(REST_DAY)
  // Whoever has a record keeps it, even on a rest day. Approved leave goes before the rest day, so
  // that he is counted as on leave.
  for (const day of called(sent, me).values())
    if (day.shiftType === REST && !day.record) write(day, { attendanceId: day.leave?.id ?? restDay }, me)
}
