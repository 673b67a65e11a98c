import { endpoint, replacing } from '../core/endpoint'
import {
  Code,
  Day,
  Edit,
  Flag,
  Id,
  Nothing,
  Plus,
  Some,
  Text,
  Type,
  Words,
  type Static,
  type TSchema,
} from '../core/schema'

/** One shift of a shift system. */
export const Scheduling = Type.Object({
  scheduling: Text,
  /** The name of the system. */
  schedulingType: Text,
  schedulingTypeId: Id,
  beginTime: Text,
  endTime: Text,
})
export type Scheduling = Static<typeof Scheduling>

/** What a district schedules as one: a team, or a part of a team. */
export const Schgroup = Type.Object({
  id: Id,
  orgId: Id,
  orgName: Text,
  schedulingTeamId: Text,
  schedulingTeamName: Text,
  classType: Text,
  classTypeId: Id,
  detailList: Type.Array(Type.Object({ scheduling: Text, beginTime: Text, endTime: Text })),
})
export type Schgroup = Static<typeof Schgroup>

/** One day of somebody's schedule as it is stored. */
const stored = {
  id: Id,
  schedulingId: Text,
  date: Day,
  shiftType: Text,
  beginTime: Text,
  endTime: Text,
  classTypeId: Text,
  createdBy: Text,
  createdTime: Text,
}
export const PersonSchedulingDetail = Type.Object({ ...stored, code: Text, name: Text, attendanceTypeId: Text })
export type PersonSchedulingDetail = Static<typeof PersonSchedulingDetail>
export const GroupclientSchedulingDetail = Type.Object({
  ...stored,
  teamName: Text,
  orgTeamId: Text,
  teamId: Text,
  schedulingTeamId: Text,
})
export type GroupclientSchedulingDetail = Static<typeof GroupclientSchedulingDetail>

/**
 * The same as it is sent. An entry without an id is a new one; what is known of the shift, the server looks up itself.
 */
const sent = {
  id: Text,
  schedulingId: Text,
  beginTime: Text,
  endTime: Text,
  classTypeId: Text,
  createdBy: Text,
  createdTime: Text,
}
const Shift = Type.Object({ shiftType: Words(50) })
const PersonDay = Edit(Shift, {
  ...Some({ ...sent, code: Text, name: Text, attendanceTypeId: Text }).properties,
  userId: Id,
  date: Day,
})
const GroupDay = Edit(Shift, {
  ...Some({ ...sent, teamId: Text, schedulingTeamId: Text, teamName: Text, updatedBy: Text }).properties,
  orgTeamId: Id,
  date: Day,
})

const header = {
  beginTime: Day,
  endTime: Day,
  orgId: Id,
  ...Some({ createdBy: Text, updatedBy: Text, classType: Text, classTypeId: Text, description: Text }).properties,
}
export const PersonScheduling = Type.Object({
  ...header,
  num: Type.Optional(Code),
  updatedTime: Type.Optional(Text),
  personSchedulingDetailList: Type.Array(PersonDay),
})
export type PersonScheduling = Static<typeof PersonScheduling>
export const GroupclientScheduling = Type.Object({
  ...header,
  team: Type.Optional(Text),
  groupclientSchedulingDetails: Type.Array(GroupDay),
})
export type GroupclientScheduling = Static<typeof GroupclientScheduling>

/** One day of the calendar: whether a schedule covers it, and whether its roll call has begun. */
const DayStatus = Type.Object({ date: Day, isSchedule: Flag, isAttendance: Code, schedulingId: Text })
export type DayStatus = Static<typeof DayStatus>

const WorkingDay = Type.Object({
  /** The day for which he calls his team: of a shift that is about to begin, of the one that he is on, else today. */
  workingDay: Day,
  /** The day of the shift that he is on, else today. */
  shiftDay: Day,
  /** The last day on which people of the unit can be called. */
  lastCalledDay: Day,
})

const Range = Type.Object({ beginTime: Day, endTime: Day })
const RangeOf = Plus(Range, { orgId: Id })
const shiftOfDay = { scheduling: Text, beginTime: Text, endTime: Text }
const byKey = <T extends TSchema>(item: T) => Type.Record(Text, item)

export const scheduling = {
  'GET /Scheduling/schedulingTypeId': endpoint(Type.Object({ schedulingTypeId: Id }), Type.Array(Scheduling)),
  'GET /Schgroup/findSchTeam': endpoint(Type.Object({ orgId: Id }), Type.Array(Schgroup)),

  'POST /PersonScheduling/add': replacing(endpoint(PersonScheduling, Nothing)),
  'POST /PersonScheduling/updateApp': replacing(endpoint(PersonScheduling, Nothing)),
  /** Replaces what one person works today. */
  'POST /PersonScheduling/cover': replacing(endpoint(PersonScheduling, Nothing)),
  'GET /PersonScheduling/view': endpoint(
    Plus(RangeOf, { isCancel: Type.Optional(Code) }),
    Type.Object({
      personSchedulingDetailList: byKey(Type.Array(PersonSchedulingDetail)),
      resultList: byKey(byKey(Code)),
    }),
  ),
  'GET /PersonSchedulingDetail/lastMonthAndNextMonthSchedule': endpoint(Range, Type.Array(DayStatus)),
  'GET /PersonSchedulingDetail/listSchedulingByDate': endpoint(
    Type.Object({ personSchedulingId: Type.Optional(Id), date: Day }),
    Type.Array(Type.Object({ ...shiftOfDay, persons: Type.Array(Text) })),
  ),
  /** The days from the first to the last, whenever they were planned. */
  'GET /PersonSchedulingDetail/query': endpoint(
    Type.Object({ orgId: Type.Optional(Id), userId: Id, createdStartTime: Day, createdEndTime: Day }),
    Type.Array(Type.Object({ date: Day, shiftType: Text })),
  ),
  /** Which days are the current ones for whoever asks, and for the roll call of a unit: at night not always the calendar's. */
  'GET /PersonSchedulingDetail/findWorkingDay': endpoint(Type.Object({ orgId: Id }), WorkingDay),

  'POST /GroupclientScheduling/add': replacing(endpoint(GroupclientScheduling, Nothing)),
  'PUT /GroupclientScheduling/update': replacing(endpoint(GroupclientScheduling, Nothing)),
  'GET /GroupclientScheduling/view': endpoint(
    RangeOf,
    Type.Object({ groupclientSchedulingDetailList: byKey(Type.Array(GroupclientSchedulingDetail)) }),
  ),
  'GET /GroupclientSchedulingDetail/lastMonthAndNextMonthSchedule': endpoint(Range, Type.Array(DayStatus)),
  'GET /GroupclientSchedulingDetail/listSchedulingByDate': endpoint(
    Type.Object({ date: Day }),
    Type.Array(Type.Object({ ...shiftOfDay, teamList: Type.Array(Text) })),
  ),
}
