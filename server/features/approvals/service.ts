import { and, desc, eq } from 'drizzle-orm'
import type { SQLiteColumn, SQLiteTable } from 'drizzle-orm/sqlite-core'
import type { Kind } from '../../../contract/approvals/kinds'
import { AuditStatus } from '../../../contract/core/recordModel'
import { db } from '../../core/database'
import { instant, now, parseDate } from '../../core/dates'
import { idAt } from '../../core/demo'
import { newId } from '../../core/ids'
import { must, refuse } from '../../core/refusal'
import { findRow } from '../../core/rows'
import type { Me } from '../../core/session'
import { findUser } from '../directory/service'
import { stepsFor } from './approvers'
import {
  change,
  closeStep,
  decide,
  hooksOf,
  mustBe,
  note,
  passOnSteps,
  registerFamily,
  revoke,
  revokeRefused,
  submit,
  type Application,
  type Hooks,
} from './engine'
import { applications, candidates, events, type ApplyState } from './tables'

export { passOnSteps, registerFamily, revokeRefused, type Application, type ApplyState }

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
  const { createdBy, startedBy } = application
  if (!findUser(createdBy)!.isDisabled) return application
  return change(application, { createdBy: me.id, startedBy: startedBy ?? createdBy, applyState: Draft.value })
}

/**
 * Submits a record for approval, for the first time or again after a refusal. `steps` names who may
 * decide, step by step, when it is not the usual people.
 */
export function submitForApproval(kind: Kind, sourceId: string, me: Me, steps = stepsFor(kind, me)): void {
  const present = applicationOf(sourceId)
  submit(
    present ? mustBe(inherited(present, me), me, '提交', Draft, Refuse) : create(kind, sourceId, me.id, now()),
    steps,
  )
  hooksOf(kind).onSubmitted?.(sourceId, me)
}

/** Removes the application; `onDeleted` removes the record. */
function deleteApplication(sourceId: string, me: Me): void {
  const { id, flowClass } = mustBe(applicationOf(sourceId), me, '删除', Draft)
  db.delete(applications).where(eq(applications.id, id)).run()
  hooksOf(flowClass).onDeleted?.(sourceId, me)
}

/** Whoever applied, and whoever was ever asked to decide, may read the record. */
export function mayRead(sourceId: string, me: Pick<Me, 'id'>): boolean {
  const application = applicationOf(sourceId)
  if (!application) return false
  const isCandidate = and(eq(candidates.applicationId, application.id), eq(candidates.userId, me.id))
  return application.createdBy === me.id || !!db.select().from(candidates).where(isCandidate).get()
}

interface Owned {
  id: string
  userId: string
}
type RecordTable = SQLiteTable & { id: SQLiteColumn; $inferSelect: Owned; $inferInsert: Owned }

/**
 * What is done with records that people apply for. `checked` turns a form into columns, or refuses it;
 * `present` is the record that it changes.
 */
export function recordsOf<Table extends RecordTable, Form>(
  kind: Kind,
  table: Table,
  checked: (form: Form, me: Me, present?: Table['$inferSelect']) => Omit<Table['$inferInsert'], keyof Owned>,
  summary: (record: Table['$inferSelect']) => string,
  hooks: Omit<Hooks, 'summary'> = {},
) {
  // Only a table whose type is settled can be written to.
  const records: RecordTable = table
  const find = (id: string) => must(findRow(table, id), `${kind.replace('申请', '记录')}不存在`)

  registerFamily(kind, {
    ...hooks,
    summary: id => summary(find(id)),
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
    update(form: Form & { id: string }, me: Me): void {
      const present = find(form.id)
      const { id } = present
      mustBe(applicationOf(id), me, '提交', Draft, Refuse)
      db.update(records)
        .set(checked(form, me, present))
        .where(eq(records.id, id))
        .run()
      submitForApproval(kind, id, me)
    },
    read(id: string, me: Me) {
      const record = find(id)
      if (!mayRead(id, me)) refuse('您没有查看此申请的权限')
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
  steps?: string[][]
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

const askedFirst = (applicationId: string) =>
  db
    .select()
    .from(candidates)
    .where(and(eq(candidates.applicationId, applicationId), eq(candidates.isOpen, 1)))
    .get()!.userId

const soonAfter = (time: string) => instant(new Date(Math.min(Date.now(), parseDate(time)!.getTime() + 1_500_000)))
