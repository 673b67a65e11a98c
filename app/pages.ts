/*
 * Joins the page lists of the features into the one table that main.ts hands to the navigator. The
 * feature modules all export their list under the same name, so each import is renamed here.
 * Spreading copies the records into a single flat array and compares nothing, so a path that two
 * features register would stay in it twice; pages.test.ts checks for that. A new feature needs
 * both an import and a spread, or its pages remain unknown to the navigator.
 */
import type { PageRecord } from './platform/pages'
import { pages as account } from './features/account/pages'
import { pages as archive } from './features/archive/pages'
import { pages as assessment } from './features/assessment/pages'
import { pages as attendance } from './features/attendance/pages'
import { pages as dailyTasks } from './features/dailyTasks/pages'
import { pages as devices } from './features/devices/pages'
import { pages as deviceTasks } from './features/deviceTasks/pages'
import { pages as directory } from './features/directory/pages'
import { pages as drive } from './features/drive/pages'
import { pages as equipment } from './features/equipment/pages'
import { pages as exams } from './features/exams/pages'
import { pages as handover } from './features/handover/pages'
import { pages as home } from './features/home/pages'
import { pages as issuedLearning } from './features/issuedLearning/pages'
import { pages as issues } from './features/issues/pages'
import { pages as launch } from './features/launch/pages'
import { pages as learning } from './features/learning/pages'
import { pages as leave } from './features/leave/pages'
import { pages as library } from './features/library/pages'
import { pages as maintenance } from './features/maintenance/pages'
import { pages as materials } from './features/materials/pages'
import { pages as messages } from './features/messages/pages'
import { pages as myDevices } from './features/myDevices/pages'
import { pages as overtime } from './features/overtime/pages'
import { pages as plans } from './features/plans/pages'
import { pages as scheduling } from './features/scheduling/pages'
import { pages as spareParts } from './features/spareParts/pages'
import { pages as tasks } from './features/tasks/pages'
import { pages as teamLife } from './features/teamLife/pages'
import { pages as todo } from './features/todo/pages'
import { pages as weblink } from './features/weblink/pages'

/**
 * The launch pages must stay in front: pages.test.ts expects the first record to be
 * /pages/index/index. Within a feature, the order of its own list is kept.
 */
export const pages: PageRecord[] = [
  ...launch,
  ...account,
  ...home,
  ...todo,
  ...messages,
  ...weblink,
  ...directory,
  ...plans,
  ...tasks,
  ...dailyTasks,
  ...deviceTasks,
  ...issues,
  ...leave,
  ...overtime,
  ...materials,
  ...handover,
  ...devices,
  ...archive,
  ...maintenance,
  ...spareParts,
  ...equipment,
  ...myDevices,
  ...assessment,
  ...attendance,
  ...scheduling,
  ...learning,
  ...exams,
  ...library,
  ...issuedLearning,
  ...teamLife,
  ...drive,
]
