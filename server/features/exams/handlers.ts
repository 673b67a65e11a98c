/*
 * Merges the handlers of four exam areas into one object, which its type checks against the
 * endpoints of the contract.
 */
import type { exams } from '../../../contract/exams/endpoints'
import type { Handlers } from '../../core/session'
import { attemptHandlers } from './attempts'
import { collectionHandlers } from './collection'
import { dailyHandlers } from './daily'
import { paperHandlers } from './papers'

export const examsHandlers: Handlers<typeof exams> = {
  ...paperHandlers,
  ...attemptHandlers,
  ...dailyHandlers,
  ...collectionHandlers,
}
