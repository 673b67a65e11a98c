import { Proofs } from '../approvals/schema'
import { acting, endpoint } from '../core/endpoint'
import { Amount, Code, Day, Edit, Id, Instant, Maybe, Nothing, Text, Type, Words, type Static } from '../core/schema'

export const OvertimeForm = Type.Object({
  beginTime: Instant,
  endTime: Instant,
  /** Left out when it belongs to no plan. */
  planId: Type.Optional(Id),
  overtimeReason: Words(200),
  fliePath: Proofs,
  /** As the form shows them: the server counts the hours itself, and decides on the state. */
  overtimeHours: Type.Optional(Text),
  status: Type.Optional(Code),
})
export type OvertimeForm = Static<typeof OvertimeForm>

export const OvertimeDetai = Type.Object({
  id: Id,
  /** The applicant. */
  name: Text,
  createdTime: Instant,
  /** A code of `AuditStatus`. */
  status: Code,
  planId: Type.Optional(Id),
  /** To the minute, as the form writes them: yyyy-MM-dd HH:mm */
  beginTime: Text,
  endTime: Text,
  /** With two decimals, from 1.00 to 8.00. */
  overtimeHours: Text,
  overtimeReason: Text,
  fliePath: Proofs,
})
export type OvertimeDetai = Static<typeof OvertimeDetai>

/** Overtime as a team's list of the month shows it. */
const Worked = Type.Object({
  name: Text,
  date: Day,
  beginTime: Instant,
  endTime: Instant,
  overtimeReason: Text,
  createdTime: Instant,
})

export const overtime = {
  'POST /OvertimeDetai/addAudit': endpoint(OvertimeForm, Nothing),
  'PUT /OvertimeDetai/update': endpoint(Edit(OvertimeForm, { id: Id }), Nothing),
  'GET /OvertimeDetai/findById': endpoint(Type.Object({ id: Id }), OvertimeDetai),
  'GET /OvertimeDetai/cancel': acting(endpoint(Type.Object({ id: Id }), Nothing)),
  'DELETE /OvertimeDetai/delete': endpoint(Type.Array(Id), Nothing),

  /** The approved overtime of a team in the month of that day. */
  'GET /OvertimeDetai/query': endpoint(
    Type.Object({ orgId: Id, date: Day, status: Type.Optional(Type.Literal(3)) }),
    Type.Array(Worked),
  ),
  'GET /OvertimeDetai/queryOne': endpoint(
    Type.Object({ userId: Id, queryDate: Day }),
    Type.Object({ overtimeHours: Maybe(Amount) }),
  ),
}
