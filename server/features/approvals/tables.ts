import { index, integer, sqliteTable, text, uniqueIndex } from 'drizzle-orm/sqlite-core'
import type { Kind } from '../../../contract/approvals/kinds'
import type { AuditStatus } from '../../../contract/core/recordModel'
import type { CodeOf } from '../../../contract/core/enum'
import { words } from '../../core/columns'

export type ApplyState = CodeOf<typeof AuditStatus>

/**
 * Who is asked: whoever decides for a unit at that time, or this one of them as long as he does. Nobody's name is
 * needed, since people come and go while an application waits.
 */
export interface Step {
  orgId: string
  userId?: string | null
}

/** One for each record under approval, for as long as that record lives. */
export const applications = sqliteTable(
  'application',
  {
    id: text().primaryKey(),
    instanceId: text().notNull(),
    flowClass: text().notNull().$type<Kind>(),
    sourceId: text().notNull(),
    applyState: integer().notNull().$type<ApplyState>(),
    createdBy: text().notNull(),
    /** Who submitted it first, if he has left and it went on under somebody else. */
    startedBy: text(),
    /** When it was submitted for the first time, and for the last. */
    createdTime: text().notNull(),
    submittedTime: text().notNull(),
    /** How often it was submitted: a draft never was. */
    round: integer().notNull().default(0),
    /** Who is asked on each step of this round, and how many steps are done. */
    steps: text({ mode: 'json' }).notNull().$type<Step[]>(),
    stepsDone: integer().notNull().default(0),
    /** What a search finds it by. */
    summary: words(),
  },
  application => [
    uniqueIndex('application_source').on(application.sourceId),
    uniqueIndex('application_instance').on(application.instanceId),
    index('application_creator').on(application.createdBy, application.createdTime),
  ],
)

/** Each step that was ever opened. The first decision settles it for all who are asked. */
export const openedSteps = sqliteTable(
  'approval_step',
  {
    taskId: text().primaryKey(),
    applicationId: text().notNull(),
    orgId: text().notNull(),
    userId: text(),
    /** Who may not decide: the applicant, whoever did the work, and those who have decided in this round. */
    involved: text({ mode: 'json' }).notNull().$type<string[]>().default([]),
    createTime: text().notNull(),
    isOpen: integer().notNull().default(1),
  },
  step => [
    index('approval_step_application').on(step.applicationId),
    index('approval_step_org').on(step.orgId, step.isOpen),
  ],
)

/** What happened to an application after it was submitted, oldest first. */
export const events = sqliteTable(
  'approval_event',
  {
    id: integer().primaryKey(),
    applicationId: text().notNull(),
    round: integer().notNull(),
    userId: text().notNull(),
    time: text().notNull(),
    /** Empty for what the applicant did himself. */
    result: text().notNull().$type<'同意' | '不同意' | ''>(),
    comments: text().notNull(),
  },
  event => [index('approval_event_application').on(event.applicationId)],
)
