import type { SQLiteTable } from 'drizzle-orm/sqlite-core'
import type { Endpoints } from '../contract/endpoints'
import type { Handlers } from './core/session'
import { accountHandlers } from './features/account/handlers'
import * as accountTables from './features/account/tables'
import { approvalsHandlers } from './features/approvals/handlers'
import * as approvalsTables from './features/approvals/tables'
import { dailyTasksHandlers } from './features/dailyTasks/handlers'
import { directoryDemo } from './features/directory/demo'
import { directoryHandlers } from './features/directory/handlers'
import * as directoryTables from './features/directory/tables'
import { issuesDemo } from './features/issues/demo'
import { issuesHandlers } from './features/issues/handlers'
import * as issuesTables from './features/issues/tables'
import { launchHandlers } from './features/launch/handlers'
import * as launchTables from './features/launch/tables'
import { operationsHandlers } from './features/operations/handlers'
import * as operationsTables from './features/operations/tables'
import { plansHandlers } from './features/plans/handlers'
import { stockDemo } from './features/stock/demo'
import { stockHandlers } from './features/stock/handlers'
import * as stockTables from './features/stock/tables'
import { tasksHandlers } from './features/tasks/handlers'

export const handlers: Handlers<Endpoints> = {
  ...launchHandlers,
  ...accountHandlers,
  ...directoryHandlers,
  ...approvalsHandlers,
  ...issuesHandlers,
  ...operationsHandlers,
  ...stockHandlers,
  ...plansHandlers,
  ...tasksHandlers,
  ...dailyTasksHandlers,
}

export const tables: SQLiteTable[] = [launchTables, accountTables, directoryTables, approvalsTables, issuesTables, operationsTables, stockTables].flatMap(feature => Object.values(feature))

/** Fills an empty database with one believable enterprise. Later ones build on earlier ones. */
export const demo: (() => void)[] = [directoryDemo, stockDemo, issuesDemo]

/** Changes to stored values that new tables, columns and indexes do not cover, in the order of their release. */
export const steps: (() => void)[] = []
