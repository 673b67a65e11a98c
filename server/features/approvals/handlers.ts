/*
 * Takes one decision on an open step and tells the feature that owns the record how it ended. The
 * request is checked against both the step and the application before `decide` runs, and the state
 * that `decide` returns chooses the hook. The list endpoints are merged into the same object.
 */
import { and, eq } from 'drizzle-orm'
import type { approvals } from '../../../contract/approvals/endpoints'
import { AuditStatus } from '../../../contract/core/recordModel'
import { db } from '../../core/database'
import { must, refuse } from '../../core/refusal'
import type { Handlers } from '../../core/session'
import { findUser } from '../directory/service'
import { askedOn } from './approvers'
import { decide, hooksOf, revokeRefused } from './engine'
import { listHandlers } from './lists'
import { followMoves } from './moves'
import { applications, openedSteps } from './tables'

export const approvalsHandlers: Handlers<typeof approvals> = {
  ...listHandlers,

  'POST /Process/completeTask'({ result, message, instanceId, taskId, applyId }, me) {
    // This can move open steps to another unit, so it runs before the step and its deciders are
    // read.
    followMoves()
    const step = db.select().from(openedSteps).where(eq(openedSteps.taskId, taskId)).get()
    const application = must(
      db
        .select()
        .from(applications)
        .where(and(eq(applications.id, applyId), eq(applications.instanceId, instanceId)))
        .get(),
      '审批任务不存在',
    )
    // A step that was not found is undefined here and fails the same comparison, so `step` exists
    // in the checks below.
    if (step?.applicationId !== application.id) refuse('审批任务不存在')
    if (application.applyState === AuditStatus.Cancel.value) refuse('申请已撤销')
    if (!step.isOpen) refuse('该审批已处理')
    if (!askedOn(step).includes(me.id)) refuse('您不是当前审批人')
    if (result !== '同意' && result !== '不同意') refuse('请选择同意或不同意')

    const { applyState, flowClass, sourceId, createdBy } = decide(application, me.id, result, message)
    const hooks = hooksOf(flowClass)
    if (applyState === AuditStatus.Pass.value) hooks.onPassed?.(sourceId, me)
    if (applyState !== AuditStatus.Refuse.value) return
    // An applicant who has left cannot send it again, so `revokeRefused` runs instead of the
    // refusal hook.
    if (findUser(createdBy)!.isDisabled) revokeRefused()
    else hooks.onRefused?.(sourceId, me, message)
  },
}
