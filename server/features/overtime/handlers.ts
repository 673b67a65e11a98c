import { eq } from 'drizzle-orm'
import { sum } from '../../../contract/core/amounts'
import type { overtime, OvertimeForm } from '../../../contract/overtime/endpoints'
import { overtimeHours, refusedHours } from '../../../contract/overtime/hours'
import { db } from '../../core/database'
import { monthOf } from '../../core/dates'
import { newId } from '../../core/ids'
import { must, refuse } from '../../core/refusal'
import { findRow } from '../../core/rows'
import type { Handlers } from '../../core/session'
import { applicationOf, deleteApplication, mayRead, registerFamily, revoke, submitForApproval } from '../approvals/service'
import { findUser, isWithin, scopeOf, usersOf } from '../directory/service'
import { approvedOvertime } from './service'
import { overtimes } from './tables'

const KIND = '加班申请'
const findOvertime = (id: string) => must(findRow(overtimes, id), '加班记录不存在')

registerFamily(KIND, {
  summary: id => findOvertime(id).overtimeReason,
  onDeleted: id => void db.delete(overtimes).where(eq(overtimes.id, id)).run(),
})

function checked({ planId, overtimeReason, fliePath, ...times }: OvertimeForm) {
  const [beginTime, endTime] = [times.beginTime.slice(0, 16), times.endTime.slice(0, 16)]
  const hours = overtimeHours(beginTime, endTime)
  const refusal = refusedHours(hours)
  if (refusal) refuse(refusal)
  if (!overtimeReason.trim()) refuse('请输入加班事由')
  return { planId: planId ?? null, beginTime, endTime, overtimeHours: hours, overtimeReason, fliePath }
}

export const overtimeHandlers: Handlers<typeof overtime> = {
  'POST /OvertimeDetai/addAudit'(form, me) {
    const { id } = db.insert(overtimes).values({ id: newId(), userId: me.id, ...checked(form) }).returning().get()
    submitForApproval(KIND, id, me)
  },

  'PUT /OvertimeDetai/update'({ id, ...form }, me) {
    findOvertime(id)
    db.update(overtimes).set(checked(form)).where(eq(overtimes.id, id)).run()
    submitForApproval(KIND, id, me)
  },

  'GET /OvertimeDetai/findById'({ id }, me) {
    const { planId, ...overtime } = findOvertime(id)
    if (!mayRead(id, me)) refuse('您没有查看此申请的权限')
    const { applyState, createdTime } = applicationOf(id)!
    return {
      ...overtime, ...planId && { planId }, overtimeHours: overtime.overtimeHours.toFixed(2),
      name: findUser(overtime.userId)!.name, createdTime, status: applyState,
    }
  },

  'GET /OvertimeDetai/cancel': ({ id }, me) => revoke(findOvertime(id).id, me),
  'DELETE /OvertimeDetai/delete': (ids, me) => ids.forEach(id => deleteApplication(findOvertime(id).id, me)),

  'GET /OvertimeDetai/query'({ orgId, date }, me) {
    if (!isWithin(orgId, me.orgId)) return []
    const { first, last } = monthOf(date)
    return approvedOvertime(usersOf(scopeOf(orgId)).map(({ id }) => id), first, last).map(({ overtime: { beginTime, endTime, overtimeReason }, ...of }) =>
      ({ ...of, date: beginTime.slice(0, 10), beginTime: `${beginTime}:00`, endTime: `${endTime}:00`, overtimeReason }))
  },

  'GET /OvertimeDetai/queryOne'({ userId, queryDate }, me) {
    const user = findUser(userId)
    const worked = user && isWithin(user.orgId, me.orgId) ? approvedOvertime([userId], queryDate) : []
    return { overtimeHours: worked.length ? sum(worked.map(({ overtime }) => overtime.overtimeHours)) : null }
  },
}
