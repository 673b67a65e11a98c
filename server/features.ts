/*
 * Joins the server's features into three exports: handlers for endpoints, routes that answer in
 * another way, and the jobs of a new day. A job returns an iterable for its caller to walk, or
 * undefined when there is nothing to walk. `void` discards a job's result so that it counts as the
 * latter, while openDay and remindOfDeadlines are listed bare and hand over what they return. The
 * two jobs that drop old reports and uploads run on as promises nobody waits for, so each catches
 * its own failure and gives it to printFault.
 */
import type { Endpoints } from '../contract/endpoints'
import { printFault } from './core/faults'
import { dropOldReports } from './core/reports'
import type { Handlers } from './core/session'
import { dropUploads } from './core/uploads'
import { accountHandlers } from './features/account/handlers'
import { approvalsHandlers } from './features/approvals/handlers'
import { revokeRefused } from './features/approvals/service'
import { archiveHandlers } from './features/archive/handlers'
import { assessmentHandlers } from './features/assessment/handlers'
import { attendanceHandlers } from './features/attendance/handlers'
import { dailyTasksHandlers } from './features/dailyTasks/handlers'
import { devicesHandlers } from './features/devices/handlers'
import { openDay, watchKeepers, watchMoves, watchRetired } from './features/devices/service'
import { deviceTasksHandlers } from './features/deviceTasks/handlers'
import { directoryHandlers } from './features/directory/handlers'
import { watchStays } from './features/directory/service'
import { driveHandlers } from './features/drive/handlers'
import { driveRoutes } from './features/drive/routes'
import { equipmentHandlers } from './features/equipment/handlers'
import { examsHandlers } from './features/exams/handlers'
import { remindOfExams } from './features/exams/reminding'
import { handoverHandlers } from './features/handover/handlers'
import { passOnHandovers } from './features/handover/service'
import { homeHandlers } from './features/home/handlers'
import { remindOfLearning } from './features/issuedLearning/reminding'
import { issuesHandlers } from './features/issues/handlers'
import { remindOfResults } from './features/issues/reminding'
import { takeBackTasks } from './features/issues/service'
import { launchHandlers } from './features/launch/handlers'
import { learningHandlers } from './features/learning/handlers'
import { leaveHandlers } from './features/leave/handlers'
import { libraryHandlers } from './features/library/handlers'
import { maintenanceHandlers } from './features/maintenance/handlers'
import { materialsHandlers } from './features/materials/handlers'
import { messagesHandlers } from './features/messages/handlers'
import { operationsHandlers } from './features/operations/handlers'
import { overtimeHandlers } from './features/overtime/handlers'
import { plansHandlers } from './features/plans/handlers'
import { schedulingHandlers } from './features/scheduling/handlers'
import { sparePartsHandlers } from './features/spareParts/handlers'
import { stockHandlers } from './features/stock/handlers'
import { tasksHandlers } from './features/tasks/handlers'
import { teamLifeHandlers } from './features/teamLife/handlers'

/**
 * The spreads are merged in this order. If two features had the same key, the later one would
 * replace the earlier without an error at run time, so an endpoint should have its handler in one
 * feature only.
 */
export const handlers: Handlers<Endpoints> = {
  ...accountHandlers,
  ...approvalsHandlers,
  ...archiveHandlers,
  ...assessmentHandlers,
  ...attendanceHandlers,
  ...dailyTasksHandlers,
  ...devicesHandlers,
  ...deviceTasksHandlers,
  ...directoryHandlers,
  ...driveHandlers,
  ...equipmentHandlers,
  ...examsHandlers,
  ...handoverHandlers,
  ...homeHandlers,
  ...issuesHandlers,
  ...launchHandlers,
  ...learningHandlers,
  ...leaveHandlers,
  ...libraryHandlers,
  ...maintenanceHandlers,
  ...materialsHandlers,
  ...messagesHandlers,
  ...operationsHandlers,
  ...overtimeHandlers,
  ...plansHandlers,
  ...schedulingHandlers,
  ...sparePartsHandlers,
  ...stockHandlers,
  ...tasksHandlers,
  ...teamLifeHandlers,
}

/** What answers otherwise than endpoints do. */
export const routes = [driveRoutes]

/**
 * Calling this does no work yet: each reminder runs when the caller asks for the next value, and
 * control goes back to the caller in between. If the caller stops early, the remaining reminders
 * are not run, and an error thrown by one keeps those after it from running.
 */
function* remindOfDeadlines() {
  yield remindOfLearning()
  yield remindOfExams()
  yield remindOfResults()
}

/** What every new day brings. What takes longer comes in pieces. */
export const daily: (() => Iterable<unknown> | undefined)[] = [
  () => void watchStays(),
  () => void watchKeepers(),
  () => void watchMoves(),
  () => void watchRetired(),
  openDay,
  () => void passOnHandovers(),
  () => void revokeRefused(),
  () => void takeBackTasks(),
  remindOfDeadlines,
  () => void dropOldReports().catch(printFault),
  () => void dropUploads().catch(printFault),
]
