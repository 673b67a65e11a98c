import { eq } from 'drizzle-orm'
import type { leave, LeaveForm } from '../../../contract/leave/endpoints'
import { leaveDays } from '../../../contract/leave/days'
import { db } from '../../core/database'
import { newId } from '../../core/ids'
import { must, refuse } from '../../core/refusal'
import { findRow } from '../../core/rows'
import type { Handlers } from '../../core/session'
import { applicationOf, deleteApplication, mayRead, registerFamily, revoke, submitForApproval } from '../approvals/service'
import { findUser } from '../directory/service'
import { leaves } from './tables'
import { findType, LEAVE, typeHandlers } from './types'

const KIND = '请假申请'
const findLeave = (id: string) => must(findRow(leaves, id), '请假记录不存在')

registerFamily(KIND, {
  summary: id => findLeave(id).leaveReason,
  onDeleted: id => void db.delete(leaves).where(eq(leaves.id, id)).run(),
})

function checked({ leaveTypeId, beginTime, endTime, leaveReason, fliePath }: LeaveForm) {
  if (findType(leaveTypeId)?.isDefault !== LEAVE) refuse('请选择请假类型')
  if (!leaveReason.trim()) refuse('请输入请假事由')
  const days = leaveDays(beginTime, endTime)
  if (!days) refuse('请假需要大于一天')
  return { leaveTypeId, beginTime, endTime, leaveDays: days, leaveReason, fliePath }
}

export const leaveHandlers: Handlers<typeof leave> = {
  ...typeHandlers,

  'POST /LeaveDetail/addAudit'(form, me) {
    const { id } = db.insert(leaves).values({ id: newId(), userId: me.id, ...checked(form) }).returning().get()
    submitForApproval(KIND, id, me)
  },

  'PUT /LeaveDetail/update'({ id, ...form }, me) {
    findLeave(id)
    db.update(leaves).set(checked(form)).where(eq(leaves.id, id)).run()
    submitForApproval(KIND, id, me)
  },

  'GET /LeaveDetail/findById'({ id }, me) {
    const leave = findLeave(id)
    if (!mayRead(id, me)) refuse('您没有查看此申请的权限')
    const { applyState, createdTime } = applicationOf(id)!
    return { ...leave, name: findUser(leave.userId)!.name, createdTime, status: applyState, type: findType(leave.leaveTypeId)?.name ?? '' }
  },

  'GET /LeaveDetail/cancel': ({ id }, me) => revoke(findLeave(id).id, me),
  'DELETE /LeaveDetail/delete': (ids, me) => ids.forEach(id => deleteApplication(findLeave(id).id, me)),
}
