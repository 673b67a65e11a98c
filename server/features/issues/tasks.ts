/*
 * Answers which rectification tasks a user has before him and what has become of the issues that
 * he reported. Each side has one SQL condition over the tasks: `tasksOf` serves both the count and
 * the list of his work, so the two agree, and `reportedBy` keeps one step for each reported issue.
 * Tasks that were handed back are left out on both sides. The page is cut first, and `shown` then
 * looks up the issues and reporters of its rows alone.
 */
import { and, asc, desc, eq, exists, inArray, ne, or, sql, type SQL } from 'drizzle-orm'
import { alias } from 'drizzle-orm/sqlite-core'
import type { In } from '../../../contract/core/endpoint'
import { Role } from '../../../contract/core/roles'
import type { issues as endpoints, RectifyTask } from '../../../contract/issues/endpoints'
import { IssueTaskStatus } from '../../../contract/issues/kinds'
import { db } from '../../core/database'
import { count, mapPage, pageOf, pieceOf, rowsOfPage } from '../../core/paging'
import { rowsById } from '../../core/rows'
import { contains, equals, isOneOf } from '../../core/search'
import type { Handlers, Me, Only } from '../../core/session'
import { namesOf } from '../directory/service'
import { users } from '../directory/tables'
import { isResult } from './steps'
import { issueHelpers, issues, issueTasks } from './tables'

const { submitterId, description } = issues
/**
 * In the conditions below these bare names mean columns of the task. Columns of the issue that
 * share a name, such as id, are written with their table.
 */
const { id, problemId, taskType, status, workerId, createdTime } = issueTasks

/**
 * A task that was handed back keeps its row with the days on which it was owed. `handBack` opens a
 * new one in its place, so showing both would list the issue's work twice.
 */
const isKept = ne(status, IssueTaskStatus.handedBack)

/** Part of what was found, or of the name of who reported it. */
const found = (blurry: string | undefined): SQL | undefined =>
  blurry?.trim()
    ? exists(
        db
          .select({ id: issues.id })
          .from(issues)
          .innerJoin(users, eq(users.id, submitterId))
          .where(and(eq(issues.id, problemId), contains(blurry, description, users.name))),
      )
    : undefined

/** Tasks with what their cards tell of the issue. Those that wait for the leader of a team are his. */
function shown(tasks: (typeof issueTasks.$inferSelect)[], leader?: Me): RectifyTask[] {
  // Several tasks may share an issue. Each task needs its issue to exist, since taking fields from
  // a missing one would throw.
  const about = rowsById(
    issues,
    tasks.map(({ problemId }) => problemId),
  )
  const nameOf = namesOf([...about.values()].map(({ submitterId }) => submitterId))
  return tasks.map(task => {
    // Both rows have a status: the task's stays `status` through the spread, the issue's travels
    // as `problemStatus`.
    const {
      teamId,
      urgencyDegree,
      type,
      checkLevel,
      submitterId,
      description,
      status: problemStatus,
    } = about.get(task.problemId)!
    // The stored worker stays empty while a task waits for a leader. Only the answer names the
    // asking leader, and only for issues of his own team; without a leader passed in, it stays
    // empty.
    const workerId = task.workerId || (leader?.orgId === teamId ? leader.id : '')
    const submitterName = nameOf(submitterId)
    return {
      ...task,
      workerId,
      urgencyDegree,
      type,
      checkLevel,
      submitterId,
      submitterName,
      description,
      problemStatus,
    }
  })
}

/**
 * Helpers see the task of the person whom they help; only he acts on it. What waits for a team's leader is each leader's
 * own.
 */
function tasksOf({ status: wanted, blurry }: In<(typeof endpoints)['GET /ProblemRectification/countHelper']>, me: Me) {
  const helped = db.select({ id: issueHelpers.problemId }).from(issueHelpers).where(eq(issueHelpers.userId, me.id))
  // Tied to the task of the outer query by `problemId`, so it holds only for tasks whose issue
  // belongs to the user's own unit.
  const ofTeam = db
    .select({ id: issues.id })
    .from(issues)
    .where(and(eq(issues.id, problemId), eq(issues.teamId, me.orgId)))
  // Three ways lead to a task: it names the user, it names nobody and he is a leader of the
  // issue's team, or he helps with the issue. Helpers get no assignment steps, because those are
  // not what they help with. An undefined part is dropped by drizzle, so anybody but a leader has
  // just two ways.
  const mine = or(
    eq(workerId, me.id),
    me.role === Role.leader ? and(eq(workerId, ''), eq(status, 0), exists(ofTeam)) : undefined,
    and(inArray(problemId, helped), isResult),
  )
  return and(mine, isKept, equals(status, wanted), found(blurry))
}

/**
 * The subquery reads the same table as the query around it. Without a second name, comparing the
 * two `problemId` columns would compare a row with itself.
 */
const task = alias(issueTasks, 'later')
/** What somebody has reported, each issue with the step that it has come to. */
const reportedBy = (me: Me) =>
  and(
    inArray(problemId, db.select({ id: issues.id }).from(issues).where(eq(submitterId, me.id))),
    eq(
      id,
      db
        .select({ id: task.id })
        .from(task)
        .where(and(eq(task.problemId, problemId), ne(task.status, IssueTaskStatus.handedBack)))
        .orderBy(desc(task.createdTime), desc(task.taskType), desc(task.id))
        .limit(1),
    ),
  )

export const taskHandlers: Handlers<Only<typeof endpoints, `${string} /ProblemRectification/${string}`>> = {
  'GET /ProblemRectification/countHelper': (of, me) => count(issueTasks, tasksOf(of, me)),
  'GET /ProblemRectification/queryHelper'({ page, sort, ...of }, me) {
    const { order, ...piece } = pieceOf({ page, sort })
    // The id settles the order of tasks with the same time, so that none is repeated or lost
    // between two pages.
    const tasks = rowsOfPage(issueTasks, tasksOf(of, me), piece, [order(createdTime), order(id)])
    return shown(tasks, me.role === Role.leader ? me : undefined)
  },

  'GET /ProblemRectification/pageQuery'({ taskTypeList, orderBy, blurry, ...paging }, me) {
    // Anything but submitTime_ASC, or nothing at all, puts the newest first.
    const order = orderBy === 'submitTime_ASC' ? asc : desc
    // The type is compared with the step already chosen as the latest: an issue that has moved on
    // from assignment to result is no longer found under its assignment.
    const where = and(reportedBy(me), isOneOf(taskType, taskTypeList), found(blurry))
    return mapPage(pageOf(issueTasks, where, paging, [order(createdTime), order(id)]), rows => shown(rows))
  },

  'GET /ProblemRectification/countGroupBy': (_, me) =>
    db
      .select({ status: taskType, num: sql<number>`count(*)` })
      .from(issueTasks)
      .where(reportedBy(me))
      .groupBy(taskType)
      .all(),
}
