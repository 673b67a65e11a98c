import { and, eq } from 'drizzle-orm'
import { db } from '../../core/database'
import { issueTasks } from './tables'

/** What somebody leaves undone waits for whoever leads the team. */
export const passOnTasks = (userId: string): void =>
  void db.update(issueTasks).set({ workerId: '' }).where(and(eq(issueTasks.workerId, userId), eq(issueTasks.status, 0))).run()
