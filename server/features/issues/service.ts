import { and, eq, ne } from 'drizzle-orm'
import { Stage, stageOfTask } from '../../../contract/issues/kinds'
import { db, transaction } from '../../core/database'
import { refuse } from '../../core/refusal'
import type { Me } from '../../core/session'
import { giveUp } from '../approvals/service'
import { findOrg, leadersOf, usersById } from '../directory/service'
import { canWorkFor } from './people'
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

/**
 * The same for those who have left without a word, or work for another district now: people change in the database
 * itself. What others do from outside is followed by a leader of the team.
 */
export const takeBackTasks = (): void =>
  transaction(() => {
    const open = db
      .select({ issue: issues, task: issueTasks })
      .from(issueTasks)
      .innerJoin(issues, eq(issues.id, issueTasks.problemId))
      .where(and(isOpen, ne(issueTasks.workerId, '')))
      .all()
    const people = usersById(open.map(({ task }) => task.workerId))
    for (const { issue, task } of open) {
      // Of a team that was dissolved nobody could follow it.
      if (!findOrg(issue.teamId)) continue
      const worker = people.get(task.workerId)
      const isStill =
        canWorkFor(issue.teamId, worker) &&
        (stageOfTask(task.taskType) !== Stage.outsideResult || worker!.orgId === issue.teamId)
      if (!isStill && !giveUp(issue.id)) handBack(issue)
    }
  })
