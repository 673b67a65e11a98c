/*
 * Joins three sets of handlers into one object, which the type holds to the whole contract of the
 * library.
 */
import type { library } from '../../../contract/library/endpoints'
import type { Handlers } from '../../core/session'
import { commentHandlers } from './comments'
import { issuedHandlers } from './issuedHandlers'
import { itemHandlers } from './itemHandlers'

export const libraryHandlers: Handlers<typeof library> = { ...itemHandlers, ...commentHandlers, ...issuedHandlers }
