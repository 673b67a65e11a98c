import { and, eq, ne, or, sql } from 'drizzle-orm'
import { InspectStatus } from '../../../contract/core/recordModel'
import { Role } from '../../../contract/core/roles'
import {
  IssueTaskStatus,
  kindOfTask,
  rectifiedKinds,
  Stage,
  stageOfTask,
  taskTypeOf,
  type Rectified,
} from '../../../contract/issues/kinds'
import { MessageType } from '../../../contract/messages/types'
import { db } from '../../core/database'
import { now, today } from '../../core/dates'
import { newId } from '../../core/ids'
import { must, refuse } from '../../core/refusal'
import { findRow } from '../../core/rows'
import type { Me } from '../../core/session'
import { leadersOf } from '../directory/service'
import { sendMessage } from '../messages/service'
import { shiftDay } from '../workDays/service'
import { change, dropHelpers, findIssue, helpersOf, type Issue } from './records'
import { issueTasks } from './tables'

type Task = typeof issueTasks.$inferSelect

export const ofIssue = (id: string) => eq(issueTasks.problemId, id)
export const isOpen = eq(issueTasks.status, IssueTaskStatus.open)
/** The step of whoever puts something right, himself or by others. */
export const isResult = ne(sql`${issueTasks.taskType} % 3`, Stage.assign)

/** Tells people what has become of an issue, and what else they should know. */
export const sendNews = (
  { id, kind, description }: Issue,
  event: string,
  receiveIds: string[],
  words: string[] = [],
  time = now(),
): void =>
  sendMessage(
    {
      type: MessageType.inspection,
      title: `${event}（${rectifiedKinds[kind].name}）`,
      context: [description, ...words].join('\n'),
      keyExtend: id,
      receiveIds,
    },
    time,
  )

/** Asks somebody to take the next step of a rectification, or whoever leads the team. */
export function openTask(
  issue: Issue,
  stage: Stage,
  workerId: string,
  me?: Pick<Me, 'id'>,
  { createdTime = now(), words = [] as string[] } = {},
): Task {
  const task = db
    .insert(issueTasks)
    .values({
      id: newId(),
      problemId: issue.id,
      taskType: taskTypeOf(issue.kind, stage),
      workerId,
      createdTime,
      since: createdTime.slice(0, 10),
    })
    .returning()
    .get()
  const receivers = workerId ? [workerId] : leadersOf(issue.teamId).map(({ id }) => id)
  const others = receivers.filter(id => id !== me?.id)
  sendNews(issue, stage === Stage.assign ? '问题上报' : '整改下发', others, words, createdTime)
  return task
}

const changeTask = (id: string, values: Partial<Task>) =>
  db.update(issueTasks).set(values).where(eq(issueTasks.id, id)).run()

/**
 * What was put right counts from the day that is named, but not from before it was asked for, or refused. What is done in
 * the night counts for the shift.
 */
export function closeTask({ id, createdTime }: Task, { id: workerId }: Pick<Me, 'id'>, doneOn = today()): void {
  const asked = createdTime.slice(0, 10)
  const day = doneOn === today() ? shiftDay(workerId) : doneOn
  changeTask(id, { status: IssueTaskStatus.done, workerId, until: day > asked ? day : asked })
}

/** The step that somebody wants to take: still open, his own, and of the issue that he names. */
export function findTask(kind: Rectified, id: string, issueId: string, me: Me, isAssignment: boolean) {
  const task = must(findRow(issueTasks, id), '任务不存在')
  if (
    task.problemId !== issueId ||
    kindOfTask(task.taskType) !== kind ||
    (stageOfTask(task.taskType) === Stage.assign) !== isAssignment
  )
    refuse('任务与问题不符')
  if (task.status) refuse('该任务已处理')
  const issue = must(findIssue(issueId), '记录不存在')
  const isMine = task.workerId ? task.workerId === me.id : me.role === Role.leader && issue.teamId === me.orgId
  if (!isMine) refuse('该任务不属于您')
  return { task, issue }
}

/** A result that was refused is no result: whoever sent it has to do it again. There is one such task at a time. */
export function askAgain(issue: Issue, workerId: string, reason: string): void {
  const task = db
    .select()
    .from(issueTasks)
    .where(and(ofIssue(issue.id), isResult, eq(issueTasks.status, IssueTaskStatus.done)))
    .get()!
  changeTask(task.id, { status: IssueTaskStatus.open, workerId, createdTime: now(), until: null })
  sendNews(
    issue,
    '整改驳回',
    [workerId],
    [reason && `驳回意见：${reason}`, '请到待办的“业务待办”中重新处理。'].filter(Boolean),
  )
}

/**
 * Whoever had to put it right has left: his leader gives it to somebody else, who owes it from then on. A result that he
 * had sent was refused, and is nobody's.
 */
export function handBack(issue: Issue): void {
  db.update(issueTasks)
    .set({ status: IssueTaskStatus.handedBack, until: sql`coalesce(${issueTasks.until}, ${today()})` })
    .where(and(ofIssue(issue.id), or(isOpen, isResult)))
    .run()
  sendNews(issue, '整改变更', helpersOf(issue.id), ['原整改人员已离开，您无需再协同整改。'])
  dropHelpers(issue.id)
  change(issue.id, {
    status: InspectStatus.Wait.value,
    allocatorId: null,
    way: null,
    rectifyLeaderId: null,
    teamRectifyPeriod: null,
    teamRectifyRequire: '',
    rectifyTime: null,
    rectifyResult: '',
    resultDes: '',
    rectifyUserId: null,
    rectifyFileList: [],
    applyStatus: null,
  })
  openTask(issue, Stage.assign, '', undefined, { words: ['原整改人员已离开，请重新下发。'] })
}
