import { account } from './account/endpoints'
import { directory } from './directory/endpoints'
import { issues } from './issues/endpoints'
import { launch } from './launch/endpoints'

/** Everything that the app may ask of the server. */
export const endpoints = {
  ...launch,
  ...account,
  ...directory,
  ...issues,
}
export type Endpoints = typeof endpoints
