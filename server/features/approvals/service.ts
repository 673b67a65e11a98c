import { and, desc, eq, ne } from 'drizzle-orm'
import type { SQLiteColumn, SQLiteTable } from 'drizzle-orm/sqlite-core'
import type { Kind } from '../../../contract/approvals/kinds'
import type { Known } from '../../../contract/core/endpoint'
import { MessageType } from '../../../contract/messages/types'
import { AuditStatus } from '../../../contract/core/recordModel'
import { Role } from '../../../contract/core/roles'
import { db } from '../../core/database'
import { instant, now, parseDate } from '../../core/dates'
import { idAt } from '../../core/demo'
import { edited, type Parts } from '../../core/edited'
import { newId } from '../../core/ids'
import { must, refuse } from '../../core/refusal'
import { findRow } from '../../core/rows'
import type { Me } from '../../core/session'
import { findUser } from '../directory/service'
import { sendMessage } from '../messages/service'
import { askedOn, stepsFor, stepsWithin } from './approvers'
import {
  change,
  closeStep,
  decide,
  hooksOf,
  mustBe,
  note,
  registerFamily,
  revoke,
  revokeRefused,
  submit,
  type Application,
  type Hooks,
} from './engine'
import { followMoves } from './moves'
import { applications, events, openedSteps, type ApplyState, type Step } from './tables'

export { registerFamily, revokeRefused, type Application, type ApplyState, type Step }

const { Draft, Unaudit, Refuse, Cancel } = AuditStatus

export const applicationOf = (sourceId: string): Application | undefined =>
  db.select().from(applications).where(eq(applications.sourceId, sourceId)).get()

/** When an application was last submitted, decided on or taken back. */
export const lastChangeOf = ({ id, submittedTime }: Application): string =>
  db.select().from(events).where(eq(events.applicationId, id)).orderBy(desc(events.id)).get()?.time ?? submittedTime

function create(kind: Kind, sourceId: string, createdBy: string, createdTime: string, id = newId()): Application {
  return db
    .insert(applications)
    .values({
      id,
      instanceId: newId(),
      flowClass: kind,
      sourceId,
      applyState: Draft.value,
      createdBy,
      createdTime,
      submittedTime: createdTime,
      steps: [],
    })
    .returning()
    .get()
}

/** What somebody has left behind goes on under whoever submits it next. */
function inherited(application: Application, me: Me): Application {
  const { createdBy, startedBy, applyState } = application
  if (applyState !== Cancel.value && !findUser(createdBy)!.isDisabled) return application
  return change(application, { createdBy: me.id, startedBy: startedBy ?? createdBy, applyState: Draft.value })
}

/** The usual people for a record. Whoever has changed teams since applies like any member of the unit that it is about. */
function usualSteps(kind: Kind, sourceId: string, me: Me): Step[] {
  const orgId = hooksOf(kind).unit?.(sourceId) ?? me.orgId
  return stepsFor(kind, orgId === me.orgId ? me : { role: Role.member, orgId })
}

/**
 * Submits a record for approval, for the first time or again after a refusal. `steps` says who is
 * asked, step by step, when it is not the usual people.
 */
export function submitForApproval(kind: Kind, sourceId: string, me: Me, steps = usualSteps(kind, sourceId, me)): void {
  const present = applicationOf(sourceId)
  submit(
    present ? mustBe(inherited(present, me), me, '提交', Draft, Refuse) : create(kind, sourceId, me.id, now()),
    steps,
  )
  hooksOf(kind).onSubmitted?.(sourceId, me)
}

/** Takes back what was refused to somebody who can do no more about it. Answers whether there was such a thing. */
export function giveUp(sourceId: string): boolean {
  const application = applicationOf(sourceId)
  if (application?.applyState !== Refuse.value) return false
  revoke(application)
  return true
}

/** Removes the application; `onDeleted` removes the record. */
function deleteApplication(sourceId: string, me: Me): void {
  const { id, flowClass } = mustBe(applicationOf(sourceId), me, '删除', Draft)
  db.delete(applications).where(eq(applications.id, id)).run()
  hooksOf(flowClass).onDeleted?.(sourceId, me)
}

/** Whoever applied, whoever has decided, and whoever decides for a unit that was ever asked. */
function hasPartIn(application: Application | undefined, me: Me): boolean {
  if (!application) return false
  const { id, createdBy } = application
  const hasDecided = and(eq(events.applicationId, id), eq(events.userId, me.id), ne(events.result, ''))
  if (createdBy === me.id || db.select().from(events).where(hasDecided).get()) return true
  if (me.role === Role.member) return false
  const asked = db.select().from(openedSteps).where(eq(openedSteps.applicationId, id)).all()
  return asked.some(step => step.orgId === me.orgId || (step.isOpen === 1 && askedOn(step).includes(me.id)))
}

/** Who sees a record also sees how its approval goes. Some are shown before anybody has applied. */
export const mayRead = (kind: Kind, sourceId: string, me: Me): boolean =>
  hasPartIn(applicationOf(sourceId), me) || !!hooksOf(kind).isShownTo?.(sourceId, me)

/** Once somebody has left, others decide what waits. What nobody could decide any more he has to do first. */
export function checkDeciders(me: Me): void {
  followMoves()
  const alone = stepsWithin(me).filter(({ deciders }) => !deciders.length)
  if (!alone.length) return
  const [{ applicationId }] = alone as [(typeof alone)[0]]
  const { createdBy, flowClass } = db.select().from(applications).where(eq(applications.id, applicationId)).get()!
  const others = alone.length > 1 ? `等${alone.length}项` : ''
  refuse(`有申请只能由您审批，请先处理：${findUser(createdBy)!.name}的${flowClass}${others}`)
}

/** Whoever waits for an answer learns of a refusal, and why: he can send it again. */
const tellRefused = ({ flowClass, summary, sourceId, createdBy }: Application, reason: string): void =>
  sendMessage({
    type: MessageType.system,
    title: `${flowClass}驳回`,
    context: [summary, reason && `驳回意见：${reason}`, '可在待办的“审批待办”中选择“我发起的”，查看并重新提交。']
      .filter(Boolean)
      .join('\n'),
    receiveIds: [createdBy],
    keyExtend: sourceId,
  })

interface Owned {
  id: string
  userId: string
}
type RecordTable = SQLiteTable & { id: SQLiteColumn; $inferSelect: Owned; $inferInsert: Owned }

/**
 * What is done with records that people apply for. `checked` turns a form into columns, or refuses it;
 * `present` is the record that it changes, and `formOf` turns that back into a form.
 */
export function recordsOf<Table extends RecordTable, Form extends object>(
  kind: Kind,
  table: Table,
  checked: (form: Form, me: Me, present?: Table['$inferSelect']) => Omit<Table['$inferInsert'], keyof Owned>,
  summary: (record: Table['$inferSelect']) => string,
  {
    formOf,
    parts,
    lastDayOf,
  }: {
    formOf: (record: Table['$inferSelect']) => Form
    parts: Parts<Form>
    lastDayOf?: (record: Table['$inferSelect']) => string
  },
  hooks: Omit<Hooks, 'summary'> = {},
) {
  // Only a table whose type is settled can be written to.
  const records: RecordTable = table
  const find = (id: string) => must(findRow(table, id), `${kind.replace('申请', '记录')}不存在`)

  registerFamily(kind, {
    ...hooks,
    summary: id => summary(find(id)),
    ...(lastDayOf && { lastDay: id => lastDayOf(find(id)) }),
    onRefused(id, me, reason) {
      hooks.onRefused?.(id, me, reason)
      tellRefused(applicationOf(id)!, reason)
    },
    onDeleted(id, me) {
      hooks.onDeleted?.(id, me)
      db.delete(records).where(eq(records.id, id)).run()
    },
  })

  return {
    add(form: Form, me: Me): void {
      const id = newId()
      db.insert(records)
        .values({ id, userId: me.id, ...checked(form, me) })
        .run()
      submitForApproval(kind, id, me)
    },
    update(form: Form & Known<Form> & { id: string }, me: Me): void {
      const present = find(form.id)
      const { id } = present
      mustBe(applicationOf(id), me, '提交', Draft, Refuse)
      db.update(records)
        .set(checked(edited<Form>(form, formOf(present), parts), me, present))
        .where(eq(records.id, id))
        .run()
      submitForApproval(kind, id, me)
    },
    read(id: string, me: Me) {
      const record = find(id)
      if (!mayRead(kind, id, me)) refuse('您没有查看此申请的权限')
      const { applyState, createdTime } = applicationOf(id)!
      return { ...record, name: findUser(record.userId)!.name, createdTime, status: applyState }
    },
    cancel: ({ id }: { id: string }, me: Me): void => revoke(mustBe(applicationOf(find(id).id), me, '撤销', Unaudit)),
    delete: (ids: string[], me: Me): void => ids.forEach(id => deleteApplication(find(id).id, me)),
  }
}

interface DemoApplication {
  kind: Kind
  sourceId: string
  /** The applicant's id. */
  by: string
  createdTime: string
  steps?: Step[]
  /** Without a name, whoever is asked first. */
  decisions?: { by?: string; result: '同意' | '不同意'; message: string; time: string }[]
  /** For drafts and for what was revoked; any other state follows from the decisions. */
  state?: ApplyState
}

/** For demo records: an application with this history. Of the family's hooks only `mirror` is called. */
export function demoApplication({
  kind,
  sourceId,
  by,
  createdTime,
  steps,
  decisions = [],
  state,
}: DemoApplication): void {
  const draft = create(kind, sourceId, by, createdTime, idAt(createdTime))
  if (state === Draft.value) return void change(draft, { applyState: state, summary: hooksOf(kind).summary(sourceId) })
  submit(draft, steps ?? stepsFor(kind, findUser(by)!), createdTime)
  for (const { by, result, message, time } of decisions)
    decide(applicationOf(sourceId)!, by ?? askedFirst(draft.id), result, message, time)
  if (state !== Cancel.value) return
  const application = applicationOf(sourceId)!
  closeStep(application)
  note(application, by, '', '撤销申请', soonAfter(createdTime))
  change(application, { applyState: state })
}

function askedFirst(applicationId: string): string {
  const isAsked = and(eq(openedSteps.applicationId, applicationId), eq(openedSteps.isOpen, 1))
  const step = db.select().from(openedSteps).where(isAsked).get()!
  return askedOn(step)[0]!
}

const soonAfter = (time: string) => instant(new Date(Math.min(Date.now(), parseDate(time)!.getTime() + 1_500_000)))
