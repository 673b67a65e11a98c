import type { SQLiteTable } from 'drizzle-orm/sqlite-core'
import type { Endpoints } from '../contract/endpoints'
import type { Handlers } from './core/session'
import { accountHandlers } from './features/account/handlers'
import * as accountTables from './features/account/tables'
import { approvalsHandlers } from './features/approvals/handlers'
import * as approvalsTables from './features/approvals/tables'
import { assessmentDemo } from './features/assessment/demo'
import { assessmentHandlers } from './features/assessment/handlers'
import * as assessmentTables from './features/assessment/tables'
import { attendanceDemo } from './features/attendance/demo'
import * as attendanceTables from './features/attendance/tables'
import { dailyTasksHandlers } from './features/dailyTasks/handlers'
import * as dailyTasksTables from './features/dailyTasks/tables'
import { devicesDemo } from './features/devices/demo'
import { devicesHandlers } from './features/devices/handlers'
import * as devicesTables from './features/devices/tables'
import { deviceTasksHandlers } from './features/deviceTasks/handlers'
import * as deviceTasksTables from './features/deviceTasks/tables'
import { directoryDemo } from './features/directory/demo'
import { directoryHandlers } from './features/directory/handlers'
import * as directoryTables from './features/directory/tables'
import { examsDemo } from './features/exams/demo'
import { examsHandlers } from './features/exams/handlers'
import * as examsTables from './features/exams/tables'
import { handoverDemo } from './features/handover/demo'
import { handoverHandlers } from './features/handover/handlers'
import * as handoverTables from './features/handover/tables'
import { homeDemo } from './features/home/demo'
import { homeHandlers } from './features/home/handlers'
import * as homeTables from './features/home/tables'
import { issuesDemo } from './features/issues/demo'
import { issuesHandlers } from './features/issues/handlers'
import * as issuesTables from './features/issues/tables'
import { launchHandlers } from './features/launch/handlers'
import * as launchTables from './features/launch/tables'
import { learningDemo } from './features/learning/demo'
import { learningHandlers } from './features/learning/handlers'
import * as learningTables from './features/learning/tables'
import { leaveDemo } from './features/leave/demo'
import { leaveHandlers } from './features/leave/handlers'
import * as leaveTables from './features/leave/tables'
import { messagesDemo } from './features/messages/demo'
import { messagesHandlers } from './features/messages/handlers'
import * as messagesTables from './features/messages/tables'
import { operationsDemo } from './features/operations/demo'
import { operationsHandlers } from './features/operations/handlers'
import * as operationsTables from './features/operations/tables'
import { overtimeDemo } from './features/overtime/demo'
import { overtimeHandlers } from './features/overtime/handlers'
import * as overtimeTables from './features/overtime/tables'
import { plansDemo } from './features/plans/demo'
import { plansHandlers } from './features/plans/handlers'
import * as plansTables from './features/plans/tables'
import { stockDemo } from './features/stock/demo'
import { stockHandlers } from './features/stock/handlers'
import * as stockTables from './features/stock/tables'
import { tasksDemo } from './features/tasks/demo'
import { tasksHandlers } from './features/tasks/handlers'
import * as tasksTables from './features/tasks/tables'
import { teamLifeDemo } from './features/teamLife/demo'
import { teamLifeHandlers } from './features/teamLife/handlers'
import * as teamLifeTables from './features/teamLife/tables'

export const handlers: Handlers<Endpoints> = {
  ...launchHandlers,
  ...accountHandlers,
  ...directoryHandlers,
  ...approvalsHandlers,
  ...leaveHandlers,
  ...overtimeHandlers,
  ...homeHandlers,
  ...messagesHandlers,
  ...issuesHandlers,
  ...operationsHandlers,
  ...stockHandlers,
  ...plansHandlers,
  ...tasksHandlers,
  ...dailyTasksHandlers,
  ...devicesHandlers,
  ...deviceTasksHandlers,
  ...assessmentHandlers,
  ...handoverHandlers,
  ...learningHandlers,
  ...examsHandlers,
  ...teamLifeHandlers,
}

export const tables: SQLiteTable[] = [launchTables, accountTables, directoryTables, approvalsTables, leaveTables, overtimeTables, homeTables, messagesTables, issuesTables, operationsTables, stockTables, dailyTasksTables, plansTables, tasksTables, attendanceTables, devicesTables, deviceTasksTables, assessmentTables, handoverTables, learningTables, examsTables, teamLifeTables].flatMap(feature => Object.values(feature))

/** Fills an empty database with one believable enterprise. Later ones build on earlier ones. */
export const demo: (() => void)[] = [directoryDemo, homeDemo, leaveDemo, overtimeDemo, stockDemo, operationsDemo, plansDemo, tasksDemo, issuesDemo, devicesDemo, attendanceDemo, teamLifeDemo, handoverDemo, assessmentDemo, learningDemo, examsDemo, messagesDemo]

/** Changes to stored values that new tables, columns and indexes do not cover, in the order of their release. */
export const steps: (() => void)[] = []
