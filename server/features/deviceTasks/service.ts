import { and, eq, type SQL } from 'drizzle-orm'
import { db } from '../../core/database'
import { deviceTasks } from './tables'

/** Takes to-dos off the lists of whoever has them, since the work is done. */
export const closeTasks = (which: SQL): void =>
  void db
    .update(deviceTasks)
    .set({ isHandle: 1 })
    .where(and(which, eq(deviceTasks.isHandle, 0)))
    .run()
