import { and, eq, or } from 'drizzle-orm'
import { db } from '../../core/database'
import { refuse } from '../../core/refusal'
import { findUser, leadersOf } from '../directory/service'
import { issues, issueTasks } from './tables'

export { qualityIssuesOn, rectificationsOn, violationsOn } from './issueDay'

/** What somebody leaves undone waits for whoever leads the team. Without a leader nobody would ever see it. */
export function passOnTasks(userId: string): void {
  const waiting = db
    .selectDistinct({ teamId: issues.teamId })
    .from(issueTasks)
    .innerJoin(issues, eq(issues.id, issueTasks.problemId))
    .where(
      and(
        eq(issueTasks.status, 0),
        or(
          eq(issueTasks.workerId, userId),
          and(eq(issueTasks.workerId, ''), eq(issues.teamId, findUser(userId)!.orgId)),
        ),
      ),
    )
    .all()
  if (waiting.some(({ teamId }) => !leadersOf(teamId).length)) refuse('有问题只能由您处理，请先处理')
  db.update(issueTasks)
    .set({ workerId: '' })
    .where(and(eq(issueTasks.workerId, userId), eq(issueTasks.status, 0)))
    .run()
}
