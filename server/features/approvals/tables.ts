import { index, integer, sqliteTable, text, uniqueIndex } from 'drizzle-orm/sqlite-core'
import type { Kind } from '../../../contract/approvals/kinds'
import type { AuditStatus } from '../../../contract/core/recordModel'
import type { CodeOf } from '../../../contract/core/enum'
import { words } from '../../core/columns'

export type ApplyState = CodeOf<typeof AuditStatus>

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
    /** Who may decide on each step of this round, and how many steps are done. */
    steps: text({ mode: 'json' }).notNull().$type<string[][]>(),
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

/** One row for each person who may decide on a step. The first decision settles it for all. */
export const candidates = sqliteTable(
  'approval_candidate',
  {
    id: integer().primaryKey(),
    taskId: text().notNull(),
    applicationId: text().notNull(),
    userId: text().notNull(),
    createTime: text().notNull(),
    isOpen: integer().notNull().default(1),
  },
  candidate => [
    index('approval_candidate_task').on(candidate.taskId),
    index('approval_candidate_application').on(candidate.applicationId, candidate.userId),
    index('approval_candidate_user').on(candidate.userId, candidate.isOpen),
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
