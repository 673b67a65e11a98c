/*
 * Joins the handlers of five areas into one table, typed against the learning contract. If two
 * areas held the same endpoint, the later spread would win.
 */
import type { learning } from '../../../contract/learning/endpoints'
import type { Handlers } from '../../core/session'
import { courseHandlers } from './courseHandlers'
import { issuingHandlers } from './issuingHandlers'
import { learnerHandlers } from './learners'
import { rankingHandlers } from './rankings'
import { studyHandlers } from './studyHandlers'

export const learningHandlers: Handlers<typeof learning> = {
  ...courseHandlers,
  ...issuingHandlers,
  ...learnerHandlers,
  ...studyHandlers,
  ...rankingHandlers,
}
