/*
 * Reads and writes issue rows and their helpers, and turns rows into what the endpoints send.
 * Lists go through rowsOf, which adds the names of teams and people; readIssue checks access
 * first, then lays the details of a single record over the same row. Helpers live in a table of
 * their own, so writing an issue with change leaves them as they are.
 */
import { asc, eq } from 'drizzle-orm'
import type { IssueRecord, IssueRow } from '../../../contract/issues/endpoints'
import { rectifiedKinds, type Rectified } from '../../../contract/issues/kinds'
import { db } from '../../core/database'
import { must } from '../../core/refusal'
import { findRow } from '../../core/rows'
import type { Me } from '../../core/session'
import { orgNames, personText } from '../directory/service'
import { applicationOf, mayRead } from '../approvals/service'
import { peopleByIds } from './people'
import { ownTeams } from './scope'
import { issueHelpers, issues } from './tables'

export type Issue = typeof issues.$inferSelect

export const findIssue = (id: string): Issue | undefined => findRow(issues, id)

export const change = (id: string, values: Partial<Issue>) =>
  db.update(issues).set(values).where(eq(issues.id, id)).run()

export const helpersOf = (problemId: string): string[] =>
  db
    .select()
    .from(issueHelpers)
    .where(eq(issueHelpers.problemId, problemId))
    .orderBy(asc(issueHelpers.place))
    .all()
    .map(({ userId }) => userId)

/**
 * The index in userIds is stored as place, and helpersOf sorts by it, so helpers come back in the
 * order in which they were chosen. An empty list skips the insert, since drizzle refuses to insert
 * no values.
 */
export const addHelpers = (problemId: string, userIds: string[]): void =>
  void (
    userIds.length &&
    db
      .insert(issueHelpers)
      .values(userIds.map((userId, place) => ({ problemId, userId, place })))
      .run()
  )

export const dropHelpers = (problemId: string) =>
  db.delete(issueHelpers).where(eq(issueHelpers.problemId, problemId)).run()

/** Who reports an issue, decides on it or puts it right. */
const involvedIn = ({ id, submitterId, allocatorId, rectifyLeaderId }: Issue) => [
  submitterId,
  allocatorId,
  rectifyLeaderId,
  ...helpersOf(id),
]

/** They see it, and so does its team with everybody above. Those who accept its rectification do so anyway. */
export const isShownTo = (issue: Issue, me: Me): boolean =>
  ownTeams(me).includes(issue.teamId) || involvedIn(issue).includes(me.id)

export function readIssue(kind: Rectified, id: string, me: Me): IssueRecord {
  const issue = must(findIssue(id), '记录不存在')
  // A record of another kind, or one that this user may not read, gets the same message as an
  // unknown id, so the answer does not tell that it exists.
  must(issue.kind === kind && mayRead(rectifiedKinds[kind].application, id, me), '记录不存在')

  const people = peopleByIds([...involvedIn(issue), issue.rectifyUserId, ...issue.directorIds])
  const rectifyHelpers = people.list(helpersOf(id))
  // Order matters: rowsOf spreads the raw issue again, so the fields that turn a null id into ''
  // have to come after it.
  return {
    ...issue,
    ...rowsOf([issue])[0]!,
    submitterName: people.name(issue.submitterId),
    rectifyType: issue.way,
    rectifyWayState: issue.way,
    rectifyLeaderId: issue.rectifyLeaderId ?? '',
    rectifyHelpers,
    rectifyHelperName: personText(...rectifyHelpers.map(({ userName, jobNumber }) => ({ name: userName, jobNumber }))),
    rectifyUserId: issue.rectifyUserId ?? '',
    applyId: applicationOf(id)?.id ?? null,
  }
}

/** Issues as lists show them. */
export function rowsOf(found: Issue[]): IssueRow[] {
  // The people of the whole list are looked up at once, not row by row.
  const people = peopleByIds(found.flatMap(issue => [issue.rectifyLeaderId, issue.rectifyUserId, ...issue.directorIds]))
  const teams = orgNames()
  return found.map(issue => ({
    ...issue,
    checkTime: issue.checkDate,
    teamName: teams.get(issue.teamId) ?? '',
    directorUsers: people.list(issue.directorIds),
    rectifyLeaderName: people.name(issue.rectifyLeaderId),
    rectifyUserName: people.name(issue.rectifyUserId),
  }))
}
