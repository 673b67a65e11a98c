import { and, eq } from 'drizzle-orm'
import { InspectStatus, IsRectify, RectifyWayState } from '../../../contract/core/recordModel'
import { Role } from '../../../contract/core/roles'
import type { Decision, RectifyResult } from '../../../contract/issues/endpoints'
import {
  kindOfTask,
  rectifiedKinds,
  Stage,
  stageOfTask,
  taskTypeOf,
  type Rectified,
} from '../../../contract/issues/kinds'
import { MessageType } from '../../../contract/messages/types'
import { db } from '../../core/database'
import { now } from '../../core/dates'
import { filled, pastDay } from '../../core/forms'
import { newId } from '../../core/ids'
import { must, refuse } from '../../core/refusal'
import { allow, type Me } from '../../core/session'
import { codeOf, districtOf, findUser, isWithin, leadersOf } from '../directory/service'
import { sendMessage } from '../messages/service'
import { submitForAcceptance } from './acceptance'
import { pictures } from './pictures'
import { addHelpers, change, findIssue, type Issue } from './records'
import { issueTasks } from './tables'

/** Asks somebody to take the next step of a rectification, or whoever leads the team. */
export function openTask(
  issue: Issue,
  stage: Stage,
  workerId: string,
  { id: askedBy }: Pick<Me, 'id'>,
  createdTime = now(),
): void {
  db.insert(issueTasks)
    .values({ id: newId(), problemId: issue.id, taskType: taskTypeOf(issue.kind, stage), workerId, createdTime })
    .run()
  const receivers = workerId ? [workerId] : leadersOf(issue.teamId).map(({ id }) => id)
  sendMessage(
    {
      type: MessageType.inspection,
      title: `${stage === Stage.assign ? '问题上报' : '整改下发'}（${rectifiedKinds[issue.kind].name}）`,
      context: issue.description,
      keyExtend: issue.id,
      receiveIds: receivers.filter(id => id !== askedBy),
    },
    createdTime,
  )
}

export const closeTask = (problemId: string, taskType: number, { id: workerId }: Pick<Me, 'id'>) =>
  db
    .update(issueTasks)
    .set({ status: 1, workerId })
    .where(and(eq(issueTasks.problemId, problemId), eq(issueTasks.taskType, taskType)))
    .run()

/** The step that somebody wants to take: still open, his own, and of the issue that he names. */
function takeTask(kind: Rectified, taskId: string, problemId: string, me: Me, isAssignment: boolean): Issue {
  const task = must(db.select().from(issueTasks).where(eq(issueTasks.id, taskId)).get(), '任务不存在')
  if (
    task.problemId !== problemId ||
    kindOfTask(task.taskType) !== kind ||
    (stageOfTask(task.taskType) === Stage.assign) !== isAssignment
  )
    refuse('任务与问题不符')
  if (task.status) refuse('该任务已处理')
  const issue = must(findIssue(problemId), '记录不存在')
  const isMine = task.workerId ? task.workerId === me.id : me.role === Role.leader && issue.teamId === me.orgId
  if (!isMine) refuse('该任务不属于您')
  closeTask(problemId, task.taskType, me)
  return issue
}

/** A leader decides on what a member or the district reported. */
export function assign(
  kind: Rectified,
  { taskId, problemId, ...decision }: Decision & { taskId: string; problemId: string },
  me: Me,
): void {
  allow(me, Role.leader)
  const issue = takeTask(kind, taskId, problemId, me, true)
  if (issue.client === Role.member)
    change(issue.id, { urgencyDegree: codeOf('urgency_degree', decision.urgencyDegree, '紧急程度不能为空') })
  allocate(issue, decision, me)
}

/** What a decision leaves open is dropped: forms also send what was chosen before it was hidden. */
export function allocate(issue: Issue, decision: Decision, me: Me): void {
  const { mayBeKept, way } = rectifiedKinds[issue.kind]
  const isRectify = mayBeKept && decision.isRectify === IsRectify.NO.value ? IsRectify.NO.value : IsRectify.YES.value
  const decided = { allocatorId: me.id, isRectify, status: InspectStatus.Process.value }
  if (isRectify === IsRectify.NO.value) {
    change(issue.id, {
      ...decided,
      keepReason: filled(decision.keepReason, '不整改原因不能为空'),
      status: InspectStatus.Over.value,
    })
  } else if (decision[way] === RectifyWayState.EXTRENAL.value) {
    change(issue.id, { ...decided, way: RectifyWayState.EXTRENAL.value })
    openTask(issue, Stage.outsideResult, me.id, me)
  } else {
    const rectifyLeaderId = worker(must(decision.rectifyLeaderId, '负责人不能为空'), me)
    change(issue.id, {
      ...decided,
      way: RectifyWayState.INSIDE.value,
      rectifyLeaderId,
      teamRectifyPeriod: String(must(decision.teamRectifyPeriod, '整改期限不能为空')),
      teamRectifyRequire: filled(decision.teamRectifyRequire, '整改要求不能为空'),
    })
    addHelpers(
      issue.id,
      [...new Set(decision.rectifyHelperList)].filter(id => id !== rectifyLeaderId).map(id => worker(id, me)),
    )
    openTask(issue, Stage.result, rectifyLeaderId, me)
  }
}

/** District users get no tasks of rectification, and those of other districts are none of the leader's. */
function worker(id: string, me: Me): string {
  const user = findUser(id)
  return user && !user.isDisabled && user.role !== Role.district && isWithin(user.orgId, districtOf(me.orgId).id)
    ? id
    : refuse('整改人员须为本区队班组人员')
}

/** A result goes to acceptance: first with its task, after a refusal without one, by whoever sent it before. */
export function submitResult(kind: Rectified, sent: RectifyResult, me: Me): void {
  const issue = sent.taskId
    ? takeTask(kind, sent.taskId, sent.problemId, me, false)
    : must(findIssue(sent.problemId), '记录不存在')
  if (issue.kind !== kind || (!sent.taskId && issue.applyStatus === null)) refuse('该问题没有可重新提交的整改结果')
  const isOutside = issue.way === RectifyWayState.EXTRENAL.value
  change(issue.id, {
    rectifyUserId: isOutside ? must(findUser(must(sent.rectifyUserId, '整改人不能为空')), '整改人不存在').id : me.id,
    rectifyTime: pastDay(sent.rectifyTime, '整改时间不能晚于今天'),
    rectifyResult: filled(sent.rectifyResult, '整改结果不能为空'),
    resultDes: sent.resultDes,
    ...(sent.rectifyFileList && { rectifyFileList: pictures(sent.rectifyFileList) }),
  })
  submitForAcceptance(issue, me)
}
