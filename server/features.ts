import type { SQLiteTable } from 'drizzle-orm/sqlite-core'
import type { Endpoints } from '../contract/endpoints'
import { client } from './core/database'
import type { Handlers } from './core/session'
import { accountHandlers } from './features/account/handlers'
import * as accountTables from './features/account/tables'
import { approvalsHandlers } from './features/approvals/handlers'
import * as approvalsTables from './features/approvals/tables'
import { assessmentHandlers } from './features/assessment/handlers'
import * as assessmentTables from './features/assessment/tables'
import * as attendanceTables from './features/attendance/tables'
import { dailyTasksHandlers } from './features/dailyTasks/handlers'
import * as dailyTasksTables from './features/dailyTasks/tables'
import { devicesHandlers } from './features/devices/handlers'
import { openDay } from './features/devices/service'
import * as devicesTables from './features/devices/tables'
import { deviceTasksHandlers } from './features/deviceTasks/handlers'
import * as deviceTasksTables from './features/deviceTasks/tables'
import { directoryHandlers } from './features/directory/handlers'
import * as directoryTables from './features/directory/tables'
import { examsHandlers } from './features/exams/handlers'
import * as examsTables from './features/exams/tables'
import { handoverHandlers } from './features/handover/handlers'
import * as handoverTables from './features/handover/tables'
import { homeHandlers } from './features/home/handlers'
import * as homeTables from './features/home/tables'
import * as issuedLearningTables from './features/issuedLearning/tables'
import { issuesHandlers } from './features/issues/handlers'
import * as issuesTables from './features/issues/tables'
import { launchHandlers } from './features/launch/handlers'
import * as launchTables from './features/launch/tables'
import { learningHandlers } from './features/learning/handlers'
import * as learningTables from './features/learning/tables'
import { leaveHandlers } from './features/leave/handlers'
import * as leaveTables from './features/leave/tables'
import { materialsHandlers } from './features/materials/handlers'
import * as materialsTables from './features/materials/tables'
import { messagesHandlers } from './features/messages/handlers'
import * as messagesTables from './features/messages/tables'
import { operationsHandlers } from './features/operations/handlers'
import * as operationsTables from './features/operations/tables'
import { overtimeHandlers } from './features/overtime/handlers'
import * as overtimeTables from './features/overtime/tables'
import { plansHandlers } from './features/plans/handlers'
import * as plansTables from './features/plans/tables'
import * as schedulingTables from './features/scheduling/tables'
import { stockHandlers } from './features/stock/handlers'
import * as stockTables from './features/stock/tables'
import { tasksHandlers } from './features/tasks/handlers'
import * as tasksTables from './features/tasks/tables'
import { teamLifeHandlers } from './features/teamLife/handlers'
import * as teamLifeTables from './features/teamLife/tables'

export const handlers: Handlers<Endpoints> = {
  ...accountHandlers,
  ...approvalsHandlers,
  ...assessmentHandlers,
  ...dailyTasksHandlers,
  ...devicesHandlers,
  ...deviceTasksHandlers,
  ...directoryHandlers,
  ...examsHandlers,
  ...handoverHandlers,
  ...homeHandlers,
  ...issuesHandlers,
  ...launchHandlers,
  ...learningHandlers,
  ...leaveHandlers,
  ...materialsHandlers,
  ...messagesHandlers,
  ...operationsHandlers,
  ...overtimeHandlers,
  ...plansHandlers,
  ...stockHandlers,
  ...tasksHandlers,
  ...teamLifeHandlers,
}

export const tables: SQLiteTable[] = [
  accountTables,
  approvalsTables,
  assessmentTables,
  attendanceTables,
  dailyTasksTables,
  devicesTables,
  deviceTasksTables,
  directoryTables,
  examsTables,
  handoverTables,
  homeTables,
  issuedLearningTables,
  issuesTables,
  launchTables,
  learningTables,
  leaveTables,
  materialsTables,
  messagesTables,
  operationsTables,
  overtimeTables,
  plansTables,
  schedulingTables,
  stockTables,
  tasksTables,
  teamLifeTables,
].flatMap(feature => Object.values(feature))

/** What new tables, columns and indexes do not cover, in the order of release. Each runs once in every database. */
export const steps: (() => void)[] = [
  () => client.exec('DROP INDEX IF EXISTS daily_task_day'),
  // Checks have moved to tables of their own, which fill again by themselves.
  () =>
    client.exec('DROP TABLE IF EXISTS device_check; DROP TABLE IF EXISTS device_check_item; DELETE FROM device_task'),
]

/** What every new day brings. */
export const daily: (() => void)[] = [openDay]
