import { and, eq, inArray } from 'drizzle-orm'
import { Role } from '../../../contract/core/roles'
import { DailyTaskStatus } from '../../../contract/core/taskModel'
import { db } from '../../core/database'
import { refuse } from '../../core/refusal'
import type { Me } from '../../core/session'
import { leadersOf } from '../directory/service'
import { closeDailyTask, openStates } from '../tasks/service'
import { dailyTasks } from '../tasks/tables'

export { wasWork, workOf, workOn } from './work'

/**
 * What somebody leaves undone can be issued again. Reports wait for whoever leads the team: without a leader they would
 * wait for ever.
 */
export function passOnDays(me: Me): void {
  db.select()
    .from(dailyTasks)
    .where(and(eq(dailyTasks.directorId, me.id), eq(dailyTasks.status, DailyTaskStatus.IN_PROGRESS.value)))
    .all()
    .forEach(task => closeDailyTask(task, me))
  if (me.role !== Role.leader || leadersOf(me.orgId).length) return
  if (
    db
      .select()
      .from(dailyTasks)
      .where(and(eq(dailyTasks.orgId, me.orgId), inArray(dailyTasks.status, openStates)))
      .get()
  )
    refuse('有日常任务只能由您确认，请先确认或关闭')
}
