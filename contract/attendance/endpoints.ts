import { endpoint, replacing } from '../core/endpoint'
import {
  Amount,
  Code,
  Day,
  Edit,
  Id,
  Maybe,
  Nothing,
  paged,
  Several,
  Some,
  Text,
  Type,
  Words,
  type Static,
} from '../core/schema'

const record = {
  id: Text,
  attendanceId: Text,
  code: Text,
  name: Text,
  orgId: Id,
  orgName: Text,
  post: Text,
  shiftType: Text,
  userId: Id,
  date: Day,
  mentalityRemark: Words(200),
  createdBy: Text,
  createdTime: Text,
  tenantId: Text,
  updatedBy: Text,
  updatedTime: Text,
}
/** 0: fit for work. 1: not. Nothing while nobody has asked. */
const mentalityIsNormal = Maybe(Code)

/** Somebody in the roll call of a day: what is planned, and what has been recorded so far. */
const RollCallRow = Type.Object({
  ...record,
  mentalityIsNormal,
  schedulingId: Text,
  isAttendance: Code,
  /** 1 as long as people are called on this day, which may last until the next morning. */
  isOpen: Code,
  /** The recorded type, until then the approved leave. */
  attendanceType: Text,
  attendanceTypeId: Text,
  mapPath: Text,
})
export type RollCallRow = Static<typeof RollCallRow>

const ShiftGroup = Type.Object({ shiftType: Text, personSchedulingDetailList: Type.Array(RollCallRow) })

const MentalityItem = Type.Object({ id: Id, name: Text, state: Code, remark: Type.Optional(Words(200)) })
const items = Type.Array(MentalityItem, { maxItems: 100 })

/** Who somebody is, the server knows itself: what else is sent is not taken over. */
const { userId, date, attendanceId, mentalityRemark, ...told } = record
/** Without a type: at work. */
const Recorded = Some({ attendanceId, mentalityIsNormal, attendanceMentalityList: items, mentalityRemark })
const AttendanceDetail = Edit(Recorded, {
  ...Some({ ...told, orgId: Text, isDelete: Code }).properties,
  userId,
  date,
})
export type AttendanceDetail = Static<typeof AttendanceDetail>

const counts = { sumNumber: Code, requiredNumber: Code, noAttendanceNumber: Code }
const OfDay = Type.Object({ orgId: Id, date: Day })
const ofUser = { userId: Id, queryDate: Day }
/** Numbers of people by the name of their attendance type. */
const ByType = Type.Record(Text, Code)
const OfTeams = Type.Object({ queryDate: Day, orgIds: Type.Optional(Several(Id)) })
const TypedDay = { attendanceTypeName: Text }

const Member = Type.Object({ avatar: Text, name: Text, code: Text, post: Text, ...TypedDay })

export const attendance = {
  'GET /PersonSchedulingDetail/querySchedulingGroup': endpoint(OfDay, Type.Array(ShiftGroup)),
  'GET /PersonSchedulingDetail/querySchedulingPerson': endpoint(OfDay, Type.Object({ ...counts, leaveNumber: Code })),
  'GET /PersonSchedulingDetail/querySchedulingTeam': endpoint(
    OfDay,
    Type.Array(Type.Object({ orgId: Id, orgName: Text, ...counts })),
  ),

  'POST /AttendanceDetail/add': replacing(endpoint(Type.Array(AttendanceDetail, { maxItems: 500 }), Nothing)),
  'POST /AttendanceDetail/addAttendanceForRest': endpoint(
    Type.Array(
      Type.Object({
        shiftType: Text,
        sort: Type.Optional(Code),
        personSchedulingDetailList: Type.Array(AttendanceDetail, { maxItems: 500 }),
      }),
      { maxItems: 1 },
    ),
    Nothing,
  ),
  'GET /AttendanceDetail/findByUserIdAndDateAndShiftType': endpoint(
    Type.Object({ userId: Id, date: Day, shiftType: Type.Optional(Text) }),
    Maybe(Type.Object({ attendanceId: Id, attendanceMentalityList: items, mentalityRemark: Text })),
  ),
  'GET /Mentality/pageQuery': paged(Some({ blurry: Text }), MentalityItem),

  'GET /AttendanceDetail/teamDailyArrive': endpoint(Type.Object({ orgId: Id, queryDate: Day }), Type.Array(Member)),
  'GET /AttendanceDetail/countGroupDailyAttendance': endpoint(OfTeams, ByType),
  'GET /AttendanceDetail/countGroupDailyArrive': endpoint(
    OfTeams,
    Type.Array(Type.Object({ teamId: Id, teamName: Text, num: Code, attendanceTypeCountMap: ByType })),
  ),
  'GET /AttendanceDetail/countAttendanceTypeDetail': endpoint(
    Type.Object({ queryDate: Day, blurry: Type.Optional(Text) }),
    Type.Record(
      Text,
      Type.Array(Type.Object({ teamName: Text, attemdamceDetailVoList: Type.Array(Type.Object({ name: Text })) })),
    ),
  ),
  'GET /AttendanceDetail/countDailyAttendance': endpoint(
    Type.Object({ orgId: Id, queryDate: Day }),
    Type.Object({ normalNum: Code, unAttendanceNum: Code }),
  ),

  /**
   * With `userId` the days of that person in the month of `date`, with `queryDate` the people of the team on that day.
   */
  'GET /AttendanceDetail/queryAllName': endpoint(
    Some({ userId: Id, orgId: Id, date: Day, queryDate: Day, blurry: Text }),
    Type.Array(Type.Object({ date: Day, code: Text, name: Text, ...TypedDay })),
  ),
  'GET /AttendanceDetail/queryOne': endpoint(Type.Object(ofUser), Type.Object({ ...TypedDay, mentalityIsNormal })),
  'GET /AttendanceMonthly/queryOne': endpoint(
    Type.Object(ofUser),
    Type.Object({ attendanceDays: Code, overtimeHours: Amount }),
  ),
}
