import { Proofs } from '../approvals/schema'
import { acting, endpoint } from '../core/endpoint'
import { Code, Day, Edit, Id, Instant, Nothing, paged, Some, Text, Type, Words, type Static } from '../core/schema'

/** One kind of attendance or of leave. */
const AttendanceType = Type.Object({
  id: Id,
  name: Text,
  /** 0: as it should be. 1: anything else. */
  state: Code,
})

export const LeaveForm = Type.Object({
  leaveTypeId: Text,
  /** The first and the last day. */
  beginTime: Day,
  endTime: Day,
  leaveReason: Words(200),
  fliePath: Proofs,
  /** As the form shows them: the server counts the days itself, and decides on the state. */
  leaveDays: Type.Optional(Code),
  status: Type.Optional(Code),
})
export type LeaveForm = Static<typeof LeaveForm>

export const LeaveDetail = Type.Object({
  id: Id,
  /** The applicant. */
  name: Text,
  createdTime: Instant,
  /** A code of `AuditStatus`. */
  status: Code,
  leaveTypeId: Id,
  /** The name of that type. */
  type: Text,
  beginTime: Day,
  endTime: Day,
  leaveDays: Code,
  leaveReason: Text,
  fliePath: Proofs,
})
export type LeaveDetail = Static<typeof LeaveDetail>

export const leave = {
  'POST /LeaveDetail/addAudit': endpoint(LeaveForm, Nothing),
  'PUT /LeaveDetail/update': endpoint(Edit(LeaveForm, { id: Id }), Nothing),
  'GET /LeaveDetail/findById': endpoint(Type.Object({ id: Id }), LeaveDetail),
  'GET /LeaveDetail/cancel': acting(endpoint(Type.Object({ id: Id }), Nothing)),
  'DELETE /LeaveDetail/delete': endpoint(Type.Array(Id), Nothing),

  /** `isDefault` 0: the kinds of leave only. */
  'GET /bAttendanceType/query': endpoint(Some({ isDefault: Code, blurry: Text }), Type.Array(AttendanceType)),
  'GET /bAttendanceType/pageQuery': paged(Some({ blurry: Text }), AttendanceType),
  'GET /bAttendanceType/findById': endpoint(Type.Object({ id: Id }), AttendanceType),
}
