import { index, integer, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { words } from '../../core/columns'

/** Something that has to be done with a device by whoever is liable for it. */
export const deviceTasks = sqliteTable(
  'device_task',
  {
    id: text().primaryKey(),
    /** "0" maintenance, "1" spot check, "2" something abnormal that a check has found. */
    taskType: text().notNull(),
    isHandle: integer().notNull().default(0),
    deviceId: text().notNull(),
    liableId: text().notNull(),
    createdBy: words(),
    createdTime: text().notNull(),
    /** The check that the task is about. */
    checkId: words(),
    expectNum: integer(),
  },
  task => [
    index('device_task_liable').on(task.liableId, task.isHandle),
    index('device_task_creator').on(task.createdBy),
    index('device_task_check').on(task.checkId),
  ],
)
