/*
 * Carries an issue from the decision on it to the result handed in for acceptance. A decision ends
 * in one of three ways: the issue is kept as it is and closed, the deciding leader follows work
 * done by others, or a worker of the district gets the task, with helpers. Both assign and
 * submitResult find the task, check what was sent and close the task before the next step begins.
 * allocate also serves leaders who report an issue themselves and so have no task to close.
 */
import { and, eq } from 'drizzle-orm'
import { InspectStatus, IsRectify, RectifyWayState } from '../../../contract/core/recordModel'
import { Role } from '../../../contract/core/roles'
import type { Decision, RectifyResult } from '../../../contract/issues/endpoints'
import { rectifiedKinds, Stage, type Rectified } from '../../../contract/issues/kinds'
import { db } from '../../core/database'
import { dayOfRepair, filled } from '../../core/forms'
import { must, refuse } from '../../core/refusal'
import { allow, type Me } from '../../core/session'
import { codeOf, districtUsersOf, findUser } from '../directory/service'
import { submitForAcceptance } from './acceptance'
import { canWorkFor } from './people'
import { pictures } from './pictures'
import { addHelpers, change, type Issue } from './records'
import { closeTask, findTask, isOpen, isResult, ofIssue, openTask, sendNews } from './steps'
import { issues, issueTasks } from './tables'

/** A leader decides on what a member or the district reported. */
export function assign(
  kind: Rectified,
  { taskId, problemId, ...decision }: Decision & { taskId: string; problemId: string },
  me: Me,
): void {
  allow(me, Role.leader)
  const { task, issue } = findTask(kind, taskId, problemId, me, true)
  closeTask(task, me)
  // A member's report is stored without urgency, so the leader has to supply it here; a district
  // has already given its own.
  if (issue.client === Role.member)
    change(issue.id, { urgencyDegree: codeOf('urgency_degree', decision.urgencyDegree, '紧急程度不能为空') })
  allocate(issue, decision, me)
}

/** What a decision leaves open is dropped: forms also send what was chosen before it was hidden. */
export function allocate(issue: Issue, decision: Decision, me: Me): void {
  const { mayBeKept, way } = rectifiedKinds[issue.kind]
  // Leaving an issue unrectified takes both a kind that allows it and an explicit NO. A missing
  // value, or a NO for a kind with mayBeKept unset, counts as YES.
  const isRectify = mayBeKept && decision.isRectify === IsRectify.NO.value ? IsRectify.NO.value : IsRectify.YES.value
  const decided = { allocatorId: me.id, isRectify, status: InspectStatus.Process.value }
  if (isRectify === IsRectify.NO.value) {
    const keepReason = filled(decision.keepReason, '不整改原因不能为空')
    change(issue.id, { ...decided, keepReason, status: InspectStatus.Over.value })
    // A leader who keeps an issue he reported himself gets no news of it.
    const others = reportersOf(issue).filter(id => id !== me.id)
    sendNews(issue, '不予整改', others, [`不整改原因：${keepReason}`])
  } else if (decision[way] === RectifyWayState.EXTRENAL.value) {
    change(issue.id, { ...decided, way: RectifyWayState.EXTRENAL.value })
    openTask(issue, Stage.outsideResult, me.id, me)
  } else {
    // Any way but EXTRENAL lands here, a missing one too. The leader, period and requirement are
    // checked while the values are built, so a refusal comes before this change is written.
    const rectifyLeaderId = worker(must(decision.rectifyLeaderId, '负责人不能为空'), me)
    change(issue.id, {
      ...decided,
      way: RectifyWayState.INSIDE.value,
      rectifyLeaderId,
      teamRectifyPeriod: String(must(decision.teamRectifyPeriod, '整改期限不能为空')),
      teamRectifyRequire: filled(decision.teamRectifyRequire, '整改要求不能为空'),
    })
    // Somebody chosen twice, or chosen as leader and helper, counts once: leader A with helpers A,
    // B, B leaves B.
    const helpers = [...new Set(decision.rectifyHelperList)].filter(id => id !== rectifyLeaderId)
    addHelpers(
      issue.id,
      helpers.map(id => worker(id, me)),
    )
    openTask(issue, Stage.result, rectifyLeaderId, me)
    const told = helpers.filter(id => id !== me.id)
    sendNews(issue, '整改下发', told, [`请协同整改，由负责人${findUser(rectifyLeaderId)!.name}提交整改结果。`])
  }
}

/**
 * Measured by the district of whoever decides. An unknown id gives no user and is refused like a
 * disabled one.
 */
const worker = (id: string, { orgId }: Me): string =>
  canWorkFor(orgId, findUser(id)) ? id : refuse('整改人员须为本区队班组人员')

/** Whoever reported it. Once somebody of the district has left, his colleagues follow it. */
function reportersOf({ client, submitterId, teamId }: Issue): string[] {
  if (client !== Role.district) return [submitterId]
  const district = districtUsersOf(teamId).map(({ id }) => id)
  return district.includes(submitterId) ? [submitterId] : district
}

/** The task of a refused result. Its page does not name it. */
const taskToRepeat = (issueId: string): string =>
  must(
    db
      .select({ id: issueTasks.id })
      .from(issueTasks)
      .innerJoin(issues, eq(issues.id, issueTasks.problemId))
      .where(and(ofIssue(issueId), isResult, isOpen, eq(issues.status, InspectStatus.Reject.value)))
      .get(),
    '该问题没有可重新提交的整改结果',
  ).id

/** A result goes to acceptance: for the first time, or again after a refusal. */
export function submitResult(kind: Rectified, { problemId, ...sent }: RectifyResult, me: Me): void {
  // Without a taskId only a refused result can be sent again: the issue must have status Reject
  // and an open result task. A first result therefore has to name its task.
  const { task, issue } = findTask(kind, sent.taskId ?? taskToRepeat(problemId), problemId, me, false)
  const rectifyTime = dayOfRepair(sent.rectifyTime, issue.checkDate, {
    early: '整改时间不能早于检查时间',
    late: '整改时间不能晚于今天',
  })
  const isOutside = issue.way === RectifyWayState.EXTRENAL.value
  // For outside work the form names who did it; otherwise it is the sender. Leaving out
  // rectifyFileList keeps the stored pictures, while an empty list clears them.
  change(issue.id, {
    rectifyUserId: isOutside ? must(findUser(must(sent.rectifyUserId, '整改人不能为空')), '整改人不存在').id : me.id,
    rectifyTime,
    rectifyResult: filled(sent.rectifyResult, '整改结果不能为空'),
    resultDes: sent.resultDes,
    ...(sent.rectifyFileList && { rectifyFileList: pictures(sent.rectifyFileList) }),
  })
  closeTask(task, me, rectifyTime)
  submitForAcceptance(issue, me)
}
