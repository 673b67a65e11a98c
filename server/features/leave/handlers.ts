/*
 * Checks leave forms and hands them to the shared record functions of approvals, which do the
 * adding, changing, cancelling and deleting. Only reading by id adds something here, the name of
 * the kind.
 */
import type { leave, LeaveForm } from '../../../contract/leave/endpoints'
import { leaveDays } from '../../../contract/leave/days'
import { span } from '../../core/edited'
import { refuse } from '../../core/refusal'
import type { Handlers } from '../../core/session'
import { recordsOf } from '../approvals/service'
import { LEAVE } from './service'
import { leaves } from './tables'
import { findType, typeHandlers } from './types'

/**
 * Builds the result from named fields, so a number of days or a status sent along is ignored.
 */
function checked({ leaveTypeId, beginTime, endTime, leaveReason, fliePath }: LeaveForm) {
  // An unknown id finds no kind, and undefined is refused just like a kind that is no leave.
  if (findType(leaveTypeId)?.isDefault !== LEAVE) refuse('请选择请假类型')
  if (!leaveReason.trim()) refuse('请输入请假事由')
  const days = leaveDays(beginTime, endTime)
  // An end before the beginning counts no days and is refused here.
  if (!days) refuse('请假需要大于一天')
  return { leaveTypeId, beginTime, endTime, leaveDays: days, leaveReason, fliePath }
}

const records = recordsOf('请假申请', leaves, checked, leave => leave.leaveReason, {
  formOf: ({ leaveTypeId, beginTime, endTime, leaveReason, fliePath }): LeaveForm => ({
    ...{ leaveTypeId, beginTime, endTime, leaveReason, fliePath },
  }),
  parts: {
    请假类型: { of: ['leaveTypeId'], says: ({ leaveTypeId }) => findType(leaveTypeId)?.name ?? '' },
    请假时间: { of: ['beginTime', 'endTime'], says: span },
    请假事由: ['leaveReason'],
    附件: { of: ['fliePath'], says: ({ fliePath }) => `${fliePath.length}张` },
  },
  lastDayOf: ({ endTime }) => endTime,
})

export const leaveHandlers: Handlers<typeof leave> = {
  ...typeHandlers,

  'POST /LeaveDetail/addAudit': records.add,
  'PUT /LeaveDetail/update': records.update,
  'GET /LeaveDetail/findById'({ id }, me) {
    const leave = records.read(id, me)
    // Empty if the kind can no longer be found.
    return { ...leave, type: findType(leave.leaveTypeId)?.name ?? '' }
  },
  'GET /LeaveDetail/cancel': records.cancel,
  'DELETE /LeaveDetail/delete': records.delete,
}
