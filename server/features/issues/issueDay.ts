import { and, asc, eq, gte, inArray, isNull, lte, ne, or, sql } from 'drizzle-orm'
import type { SQLiteColumn } from 'drizzle-orm/sqlite-core'
import { InspectStatus, IsRectify } from '../../../contract/core/recordModel'
import { IssueTaskStatus, Stage, type Rectified } from '../../../contract/issues/kinds'
import { db } from '../../core/database'
import { orgNames, unitLookup } from '../directory/service'
import { peopleByIds } from './people'
import { issueHelpers, issues, issueTasks, registerEntries } from './tables'

const dayOf = ({ createdTime }: { createdTime: string }) => createdTime.slice(0, 10)

const names = (column: SQLiteColumn, userId: string) => sql`instr(${column}, ${`"${userId}"`})`

/** Who is named in a record, who made it, and where he belonged that day. */
function withNames<Row extends { submitterId: string; createdTime: string }>(
  rows: Row[],
  named: (row: Row) => string[],
) {
  const people = peopleByIds(rows.flatMap(row => [row.submitterId, ...named(row)]))
  const units = orgNames()
  const unitOf = unitLookup(
    rows.map(({ submitterId }) => submitterId),
    rows.map(dayOf).sort()[0] ?? '',
  )
  return rows.map(row => ({
    ...row,
    orgName: units.get(unitOf(row.submitterId, dayOf(row))) ?? '',
    createdName: people.name(row.submitterId),
    userNames: people.names(named(row)),
  }))
}

/** The violations of somebody on a day. */
export const violationsOn = (userId: string, day: string) =>
  withNames(
    db
      .select()
      .from(registerEntries)
      .where(
        and(
          eq(registerEntries.kind, 'three'),
          eq(registerEntries.day, day),
          names(registerEntries.violatorIds, userId),
        ),
      )
      .all(),
    ({ violatorIds }) => violatorIds,
  ).map(entry => ({ ...entry, occurTime: entry.day, disposeResult: entry.handling }))

/** The issues of quality that were found on a day and that somebody answers for. */
export const qualityIssuesOn = (userId: string, day: string) =>
  withNames(
    db
      .select()
      .from(issues)
      .where(and(eq(issues.kind, 'quality'), eq(issues.checkDate, day), names(issues.directorIds, userId)))
      .all(),
    ({ directorIds }) => directorIds,
  ).map(issue => ({ ...issue, checkTime: issue.checkDate, qualityDes: issue.resultDes }))

/** What somebody still had to put right when a day began; first what was due that day and was not done by its end. */
export function rectificationsOn(userId: string, day: string) {
  const helped = db.select({ id: issueHelpers.problemId }).from(issueHelpers).where(eq(issueHelpers.userId, userId))
  const isHelped = and(inArray(issueTasks.problemId, helped), ne(issueTasks.status, IssueTaskStatus.handedBack))
  const rows = db
    .select({ issue: issues, until: issueTasks.until })
    .from(issueTasks)
    .innerJoin(issues, eq(issues.id, issueTasks.problemId))
    .where(
      and(
        or(eq(issueTasks.workerId, userId), isHelped),
        sql`${issueTasks.taskType} % 3 = ${Stage.result}`,
        lte(issueTasks.since, day),
        or(isNull(issueTasks.until), gte(issueTasks.until, day)),
      ),
    )
    .orderBy(asc(issues.teamRectifyPeriod), asc(issues.id))
    .all()
    .map(({ issue, until }) => {
      const isDone = !!until && until <= day
      // What has been done since was not done on that day.
      const status = isDone || !until ? issue.status : InspectStatus.Process.value
      return {
        ...issue,
        status,
        isRectify: (status === InspectStatus.Over.value ? IsRectify.YES : IsRectify.NO).value,
        rectifyPeriod: issue.teamRectifyPeriod ?? issue.rectifyPeriod,
        exceptionFlag: Number(!isDone && issue.teamRectifyPeriod === day),
      }
    })
    .sort((a, b) => b.exceptionFlag - a.exceptionFlag)
  return (kind: Rectified) => rows.filter(row => row.kind === kind)
}
