import { account } from './account/endpoints'
import { dailyTasks } from './dailyTasks/endpoints'
import { approvals } from './approvals/endpoints'
import { directory } from './directory/endpoints'
import { home } from './home/endpoints'
import { issues } from './issues/endpoints'
import { launch } from './launch/endpoints'
import { leave } from './leave/endpoints'
import { overtime } from './overtime/endpoints'
import { messages } from './messages/endpoints'
import { operations } from './operations/endpoints'
import { plans } from './plans/endpoints'
import { stock } from './stock/endpoints'
import { tasks } from './tasks/endpoints'

/** Everything that the app may ask of the server. */
export const endpoints = {
  ...launch,
  ...account,
  ...approvals,
  ...leave,
  ...overtime,
  ...directory,
  ...home,
  ...messages,
  ...issues,
  ...operations,
  ...stock,
  ...plans,
  ...tasks,
  ...dailyTasks,
}
export type Endpoints = typeof endpoints
