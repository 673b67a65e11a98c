import { account } from './account/endpoints'
import { directory } from './directory/endpoints'
import { launch } from './launch/endpoints'

/** Everything that the app may ask of the server. */
export const endpoints = {
  ...launch,
  ...account,
  ...directory,
}
export type Endpoints = typeof endpoints
