/*
 * Merges the handlers of five modules into one table for the device endpoints; if two shared a
 * key, the later spread would win.
 */
import type { devices as endpoints } from '../../../contract/devices/endpoints'
import type { Handlers } from '../../core/session'
import { abnormalHandlers } from './abnormal'
import { entryHandlers } from './entry'
import { recordHandlers } from './records'
import { reportHandlers } from './reports'
import { summaryHandlers } from './summary'

export const devicesHandlers: Handlers<typeof endpoints> = {
  ...abnormalHandlers,
  ...entryHandlers,
  ...recordHandlers,
  ...reportHandlers,
  ...summaryHandlers,
}
