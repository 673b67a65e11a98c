import { and, asc, desc, eq, inArray, ne, or, sql, type SQL } from 'drizzle-orm'
import { Role } from '../../../contract/core/roles'
import type { issues as endpoints, RectifyTask } from '../../../contract/issues/endpoints'
import { Stage } from '../../../contract/issues/kinds'
import { db } from '../../core/database'
import { slice } from '../../core/paging'
import { contains, equals, isOneOf } from '../../core/search'
import type { Handlers, Only } from '../../core/session'
import { users } from '../directory/tables'
import { issueHelpers, issues, issueTasks } from './tables'

const { urgencyDegree, type, checkLevel, submitterId, description } = issues
const { id, problemId, taskType, status, workerId, createdTime } = issueTasks

/** How many tasks a list of finished ones has at most. */
const MOST = 200

/** Tasks with what their cards tell of the issue. */
const tasks = (
  where: SQL | undefined,
  blurry?: string,
  order = desc,
  worker: SQL<string> | typeof workerId = workerId,
): RectifyTask[] =>
  db
    .select({
      id,
      problemId,
      taskType,
      status,
      workerId: worker,
      createdTime,
      urgencyDegree,
      type,
      checkLevel,
      submitterId,
      submitterName: users.name,
      description,
    })
    .from(issueTasks)
    .innerJoin(issues, eq(issues.id, problemId))
    .innerJoin(users, eq(users.id, submitterId))
    .where(and(where, contains(blurry, description, users.name)))
    .orderBy(order(createdTime), order(id))
    .all()

export const taskHandlers: Handlers<Only<typeof endpoints, `${string} /ProblemRectification/${string}`>> = {
  /** Helpers see the task of the person whom they help; only he acts on it. What waits for a team's leader is each leader's own. */
  'GET /ProblemRectification/queryHelper'({ status: wanted, blurry }, me) {
    const helped = db.select({ id: issueHelpers.problemId }).from(issueHelpers).where(eq(issueHelpers.userId, me.id))
    const isForLeader = and(eq(workerId, ''), eq(issues.teamId, me.role === Role.leader ? me.orgId : ''))
    const mine = or(
      eq(workerId, me.id),
      isForLeader,
      and(inArray(problemId, helped), ne(sql`${taskType} % 3`, Stage.assign)),
    )
    const found = tasks(
      and(mine, equals(status, wanted)),
      blurry,
      desc,
      sql<string>`case when ${isForLeader} then ${me.id} else ${workerId} end`,
    )
    return wanted === 0 ? found : found.slice(0, MOST)
  },

  'GET /ProblemRectification/pageQuery': ({ taskTypeList, orderBy, blurry, ...paging }, me) =>
    slice(
      tasks(
        and(eq(submitterId, me.id), isOneOf(taskType, taskTypeList)),
        blurry,
        orderBy === 'submitTime_ASC' ? asc : desc,
      ),
      paging,
    ),

  'GET /ProblemRectification/countGroupBy': (_, me) =>
    db
      .select({ status: taskType, num: sql<number>`count(*)` })
      .from(issueTasks)
      .innerJoin(issues, eq(issues.id, problemId))
      .where(eq(submitterId, me.id))
      .groupBy(taskType)
      .all(),
}
