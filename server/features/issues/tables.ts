import { index, integer, primaryKey, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import type { Rectified, Register } from '../../../contract/issues/kinds'
import { IssueTaskStatus } from '../../../contract/issues/kinds'
import { files, words } from '../../core/columns'

/** An issue that is rectified. Who the people are is looked up when it is read. */
export const issues = sqliteTable(
  'issue',
  {
    id: text().primaryKey(),
    kind: text().notNull().$type<Rectified>(),
    client: integer().notNull(),
    status: integer().notNull(),
    submitterId: text().notNull(),
    teamId: text().notNull(),
    createdTime: text().notNull(),

    planId: words(),
    planName: words(),
    type: words(),
    urgencyDegree: words(),
    checkLevel: words(),
    checkDate: text().notNull(),
    description: words(),
    dealResult: words(),
    fileList: files(),
    exDirectorName: words(),
    directorIds: text({ mode: 'json' }).$type<string[]>().notNull().default([]),

    rectifyPeriod: text(),
    rectifyRequire: words(),

    /** Who decided on the rectification. */
    allocatorId: text(),
    isRectify: integer().notNull().default(0),
    keepReason: words(),
    way: integer(),
    rectifyLeaderId: text(),
    teamRectifyPeriod: text(),
    teamRectifyRequire: words(),

    rectifyTime: text(),
    rectifyResult: words(),
    resultDes: words(),
    rectifyUserId: text(),
    rectifyFileList: files(),

    /** Where its acceptance stands, once a result was sent. */
    applyStatus: integer(),
  },
  issue => [
    index('issue_team').on(issue.kind, issue.teamId, issue.createdTime),
    index('issue_day').on(issue.kind, issue.checkDate),
    index('issue_submitter').on(issue.submitterId, issue.id),
  ],
)

/** Who helps the person responsible, in the order in which they were chosen. */
export const issueHelpers = sqliteTable(
  'issue_helper',
  {
    problemId: text().notNull(),
    userId: text().notNull(),
    place: integer().notNull(),
  },
  helper => [primaryKey({ columns: [helper.problemId, helper.userId] }), index('issue_helper_user').on(helper.userId)],
)

export const issueTasks = sqliteTable(
  'issue_task',
  {
    id: text().primaryKey(),
    problemId: text().notNull(),
    taskType: integer().notNull(),
    status: integer().notNull().default(IssueTaskStatus.open),
    /** Who has to take it. Empty while it waits for whoever leads the team of the issue. */
    workerId: words(),
    /** When it was asked for: after a refusal, for the last time. */
    createdTime: text().notNull(),
    /** The days on which somebody owed it: the first, and the last as soon as it is known. */
    since: words(),
    until: text(),
  },
  task => [
    index('issue_task_worker').on(task.workerId, task.status),
    index('issue_task_problem').on(task.problemId, task.taskType, task.createdTime, task.id),
  ],
)

/** Violations and accidents: put on record, and nothing follows. */
export const registerEntries = sqliteTable(
  'register_entry',
  {
    id: text().primaryKey(),
    kind: text().notNull().$type<Register>(),
    submitterId: text().notNull(),
    teamId: text().notNull(),
    createdTime: text().notNull(),
    planId: words(),
    planName: words(),
    type: words(),
    /** The day on which it happened or was found. */
    day: text().notNull(),
    description: words(),
    /** How it was dealt with. */
    handling: words(),
    fileList: files(),

    nature: words(),
    checkLevel: words(),
    violatorIds: text({ mode: 'json' }).$type<string[]>().notNull().default([]),
    punishBasis: words(),
  },
  entry => [
    index('register_entry_team').on(entry.kind, entry.teamId, entry.createdTime),
    index('register_entry_day').on(entry.kind, entry.day),
  ],
)
