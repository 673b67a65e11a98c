import { and, eq, inArray } from 'drizzle-orm'
import type { Kind } from '../../../contract/approvals/kinds'
import { AuditStatus } from '../../../contract/core/recordModel'
import { db, transaction } from '../../core/database'
import { now } from '../../core/dates'
import { newId } from '../../core/ids'
import { must, refuse } from '../../core/refusal'
import type { Me } from '../../core/session'
import { isGone } from '../directory/service'
import { decidedOn, decidersOf } from './approvers'
import { applications, events, openedSteps, type ApplyState, type Step } from './tables'

export type Application = typeof applications.$inferSelect

/** What the feature that owns a kind of record adds to its approval. */
export interface Hooks {
  /** What a search finds its applications by: the reason, the name of an order, the description of an issue. */
  summary(sourceId: string): string
  /** Who has done the work, if not the applicant: neither of them decides on it. */
  worker?(sourceId: string): string | null | undefined
  /** The unit that it is about. By default the one that the applicant belongs to when he submits it. */
  unit?(sourceId: string): string
  /** The last of the applicant's own days that it is about, if it is about such days. */
  lastDay?(sourceId: string): string
  /** Who sees the record, and the history of its approval, without having applied or decided. */
  isShownTo?(sourceId: string, me: Me): boolean
  /** Writes the state that the record itself carries, if it has one of its own. */
  mirror?(sourceId: string, state: ApplyState): void
  /** These may refuse: then the whole step is undone, and whoever took it reads why. */
  onSubmitted?(sourceId: string, me: Me): void
  onPassed?(sourceId: string, me: Me): void
  onRefused?(sourceId: string, me: Me, reason: string): void
  /** Also when the applicant has left and can send it no more. */
  onRevoked?(sourceId: string): void
  onDeleted?(sourceId: string, me: Me): void
}

const families = new Map<Kind, Hooks>()
export const registerFamily = (kind: Kind, hooks: Hooks): void => void families.set(kind, hooks)
export const hooksOf = (kind: Kind): Hooks => must(families.get(kind), `暂不支持${kind}`)
export const kindsWithDays = (): Kind[] => [...families].flatMap(([kind, { lastDay }]) => (lastDay ? kind : []))
const workerOf = ({ flowClass, sourceId }: Application) => hooksOf(flowClass).worker?.(sourceId) ?? ''

export function change(application: Application, fields: Partial<Application>): Application {
  db.update(applications).set(fields).where(eq(applications.id, application.id)).run()
  if (fields.applyState !== undefined) hooksOf(application.flowClass).mirror?.(application.sourceId, fields.applyState)
  return { ...application, ...fields }
}

export function note(
  application: Application,
  userId: string,
  result: '同意' | '不同意' | '',
  comments: string,
  time = now(),
): void {
  db.insert(events)
    .values({ applicationId: application.id, round: application.round, userId, time, result, comments })
    .run()
}

export const closeStep = ({ id }: Application): void =>
  void db
    .update(openedSteps)
    .set({ isOpen: 0 })
    .where(and(eq(openedSteps.applicationId, id), eq(openedSteps.isOpen, 1)))
    .run()

/** Who applied, did the work, or has decided in this round. */
const involvedIn = (application: Application): string[] => [
  application.createdBy,
  workerOf(application),
  ...decidedOn([application.id])(application.id),
]

const openStep = (application: Application, createTime: string): void =>
  void db
    .insert(openedSteps)
    .values({
      ...application.steps[application.stepsDone]!,
      taskId: newId(),
      applicationId: application.id,
      involved: involvedIn(application),
      createTime,
    })
    .run()

/** Takes an application back for good. */
export function revoke(application: Application): void {
  const { flowClass, sourceId, createdBy } = application
  closeStep(application)
  note(application, createdBy, '', '撤销申请')
  change(application, { applyState: AuditStatus.Cancel.value })
  hooksOf(flowClass).onRevoked?.(sourceId)
}

/** What was refused waits for the applicant to send it again. Once he has left, nobody could, nor give it up. */
export const revokeRefused = (): void =>
  transaction(() =>
    db
      .select()
      .from(applications)
      .where(and(inArray(applications.createdBy, isGone), eq(applications.applyState, AuditStatus.Refuse.value)))
      .all()
      .forEach(revoke),
  )

/** Starts a round from its first step. */
export function submit(application: Application, steps: Step[], time = now()): void {
  const involved = [application.createdBy, workerOf(application)]
  if (!steps.every(step => decidersOf(step, involved).length)) refuse('未找到审批人，请联系管理员为本区队增设审批人')
  const round = application.round + 1
  const summary = hooksOf(application.flowClass).summary(application.sourceId)
  const submitted = change(application, {
    applyState: AuditStatus.Unaudit.value,
    round,
    steps,
    stepsDone: 0,
    summary,
    submittedTime: time,
    ...(round === 1 && { createdTime: time }),
  })
  if (round > 1) note(submitted, application.createdBy, '', '重新提交', time)
  openStep(submitted, time)
}

/** Whether a decision stands for the next step, too: nobody else is left to take that, or all of them are on leave. */
function standsFor(next: Step, application: Application, userId: string): boolean {
  const asked = decidersOf(next, involvedIn(application), [userId])
  return !asked.length || asked.includes(userId)
}

/** Records a decision, opens the next step if there is one, and answers how the application stands. */
export function decide(
  application: Application,
  userId: string,
  result: '同意' | '不同意',
  message: string,
  time = now(),
): Application {
  closeStep(application)
  note(application, userId, result, message, time)
  if (result === '不同意') return change(application, { applyState: AuditStatus.Refuse.value })
  const stepsDone = application.stepsDone + 1
  const next = application.steps[stepsDone]
  if (!next || standsFor(next, application, userId))
    return change(application, { applyState: AuditStatus.Pass.value, stepsDone })
  const goingOn = change(application, { applyState: AuditStatus.Auditing.value, stepsDone })
  openStep(goingOn, time)
  return goingOn
}

const labels = AuditStatus.toDictMap()

/** Only the applicant may act on his application, and only in these states. */
export function mustBe(
  application: Application | undefined,
  me: Me,
  action: string,
  ...states: { value: ApplyState }[]
): Application {
  const { createdBy, applyState } = must(application, '申请不存在')
  if (createdBy !== me.id) refuse(`只能${action}自己的申请`)
  if (!states.some(({ value }) => value === applyState)) refuse(`申请当前为“${labels[applyState]}”，不能${action}`)
  return application!
}
