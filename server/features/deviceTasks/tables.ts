import { index, integer, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import type { DeviceTaskType } from '../../../contract/deviceTasks/types'
import { words } from '../../core/columns'

/**
 * Something that has to be done with a device by whoever is liable for it. The devices' own service opens and closes
 * it.
 */
export const deviceTasks = sqliteTable(
  'device_task',
  {
    id: text().primaryKey(),
    /** "0" maintenance, "1" spot check, "2" something abnormal that a check has found. */
    taskType: text().notNull().$type<DeviceTaskType>(),
    isHandle: integer().notNull().default(0),
    deviceId: text().notNull(),
    liableId: text().notNull(),
    createdBy: words(),
    createdTime: text().notNull(),
    /** The check or the maintenance plan that it is about. */
    sourceId: words(),
    expectNum: integer(),
  },
  task => [
    index('device_task_open').on(task.liableId, task.isHandle, task.createdTime),
    index('device_task_created').on(task.createdBy, task.createdTime),
    index('device_task_waiting').on(task.isHandle, task.taskType, task.sourceId),
    index('device_task_source').on(task.sourceId),
    index('device_task_device').on(task.deviceId, task.isHandle),
  ],
)
