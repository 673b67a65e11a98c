/*
 * Puts the sample data of the separate features behind a single call. The fillers get no arguments
 * and hand nothing on here, so whatever one needs from another has to pass through state they
 * share, such as the database. They are called one after another without `await`, and an exception
 * in one keeps those behind it from running.
 */
import { archiveDemo } from './features/archive/demo'
import { assessmentDemo } from './features/assessment/demo'
import { attendanceDemo } from './features/attendance/demo'
import { devicesDemo } from './features/devices/demo'
import { directoryDemo } from './features/directory/demo'
import { driveDemo } from './features/drive/demo'
import { examsDemo } from './features/exams/demo'
import { handoverDemo } from './features/handover/demo'
import { homeDemo } from './features/home/demo'
import { issuesDemo } from './features/issues/demo'
import { learningDemo } from './features/learning/demo'
import { leaveDemo } from './features/leave/demo'
import { libraryDemo } from './features/library/demo'
import { materialsDemo } from './features/materials/demo'
import { messagesDemo } from './features/messages/demo'
import { operationsDemo } from './features/operations/demo'
import { overtimeDemo } from './features/overtime/demo'
import { plansDemo } from './features/plans/demo'
import { schedulingDemo } from './features/scheduling/demo'
import { sparePartsDemo } from './features/spareParts/demo'
import { stockDemo } from './features/stock/demo'
import { tasksDemo } from './features/tasks/demo'
import { teamLifeDemo } from './features/teamLife/demo'

/** Fills an empty database with one believable enterprise. Later ones build on the records of earlier ones. */
export function fillDemo(): void {
  // The imports are alphabetical but these calls are not: a new filler belongs after those whose
  // records it reads.
  directoryDemo()
  homeDemo()
  schedulingDemo()
  leaveDemo()
  overtimeDemo()
  stockDemo()
  materialsDemo()
  operationsDemo()
  plansDemo()
  tasksDemo()
  issuesDemo()
  devicesDemo()
  archiveDemo()
  sparePartsDemo()
  attendanceDemo()
  teamLifeDemo()
  handoverDemo()
  assessmentDemo()
  learningDemo()
  libraryDemo()
  examsDemo()
  driveDemo()
  messagesDemo()
}
