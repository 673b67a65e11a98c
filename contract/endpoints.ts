/*
 * Merges the endpoint maps of the feature folders into one flat object, keyed by method and path
 * such as 'GET /Org/query'. A key has to be unique across all folders, not just in its own: where
 * two maps share one, the later spread replaces the earlier without a compile error. Paths do not
 * tell the folder, since devices, deviceTasks and equipment all add keys under /DeviceCheckRecord.
 */
import { account } from './account/endpoints'
import { approvals } from './approvals/endpoints'
import { archive } from './archive/endpoints'
import { assessment } from './assessment/endpoints'
import { attendance } from './attendance/endpoints'
import { dailyTasks } from './dailyTasks/endpoints'
import { devices } from './devices/endpoints'
import { deviceTasks } from './deviceTasks/endpoints'
import { directory } from './directory/endpoints'
import { drive } from './drive/endpoints'
import { equipment } from './equipment/endpoints'
import { exams } from './exams/endpoints'
import { handover } from './handover/endpoints'
import { home } from './home/endpoints'
import { issues } from './issues/endpoints'
import { launch } from './launch/endpoints'
import { learning } from './learning/endpoints'
import { leave } from './leave/endpoints'
import { library } from './library/endpoints'
import { maintenance } from './maintenance/endpoints'
import { materials } from './materials/endpoints'
import { messages } from './messages/endpoints'
import { operations } from './operations/endpoints'
import { overtime } from './overtime/endpoints'
import { plans } from './plans/endpoints'
import { scheduling } from './scheduling/endpoints'
import { spareParts } from './spareParts/endpoints'
import { stock } from './stock/endpoints'
import { tasks } from './tasks/endpoints'
import { teamLife } from './teamLife/endpoints'

/** Everything that the app may ask of the server. */
export const endpoints = {
  ...account,
  ...approvals,
  ...archive,
  ...assessment,
  ...attendance,
  ...dailyTasks,
  ...devices,
  ...deviceTasks,
  ...directory,
  ...drive,
  ...equipment,
  ...exams,
  ...handover,
  ...home,
  ...issues,
  ...launch,
  ...learning,
  ...leave,
  ...library,
  ...maintenance,
  ...materials,
  ...messages,
  ...operations,
  ...overtime,
  ...plans,
  ...scheduling,
  ...spareParts,
  ...stock,
  ...tasks,
  ...teamLife,
}
/**
 * Taken from the value, so each key stays a literal type with its own endpoint type. A new entry
 * in a spread map shows up here by itself, and a renamed key breaks code that names the old one.
 */
export type Endpoints = typeof endpoints
