import { and, eq } from 'drizzle-orm'
import { db } from '../../core/database'
import { refuse } from '../../core/refusal'
import type { Me } from '../../core/session'
import { leadersOf } from '../directory/service'
import { handBack, isOpen } from './steps'
import { issues, issueTasks } from './tables'

export { qualityIssuesOn, rectificationsOn, violationsOn } from './issueDay'

/** What somebody leaves undone goes back to whoever leads the team. Without a leader nobody would ever see it. */
export function passOnTasks({ id, orgId }: Me): void {
  const waitingFor = (workerId: string) =>
    db
      .selectDistinct({ issue: issues })
      .from(issueTasks)
      .innerJoin(issues, eq(issues.id, issueTasks.problemId))
      .where(and(eq(issueTasks.workerId, workerId), isOpen))
      .all()
      .map(({ issue }) => issue)
  const own = waitingFor(id)
  own.forEach(handBack)
  const teams = own.map(({ teamId }) => teamId)
  const left = waitingFor('').filter(({ teamId }) => teamId === orgId || teams.includes(teamId))
  if (left.some(({ teamId }) => !leadersOf(teamId).length)) refuse('有问题只能由您处理，请先处理')
}
