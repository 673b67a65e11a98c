/*
 * Serves the endpoints for issues. Six of them are built alike for each of four kinds, with the
 * kind fixed beforehand, and are merged with the handlers of registers and tasks and with two
 * counts for the year. Lists and counts pass through the scope helpers with the person who asks,
 * while reports, allocations and results are handed on to their own modules.
 */
import { familyOf } from '../../../contract/core/family'
import type { issues as endpoints, OfIssues } from '../../../contract/issues/endpoints'
import { rectifiedKinds, type Rectified } from '../../../contract/issues/kinds'
import { db } from '../../core/database'
import { today } from '../../core/dates'
import { mapPage, pageOf } from '../../core/paging'
import type { Handlers } from '../../core/session'
import { readIssue, rowsOf } from './records'
import { assign, submitResult } from './rectification'
import { registerHandlers } from './registers'
import { report } from './reports'
import { countsOfYear, newest, ofTeams, ownTeams, visible } from './scope'
import { issues } from './tables'
import { taskHandlers } from './tasks'

/**
 * The kind comes from the closure, never from the request. The cast keeps the family a literal
 * type, and satisfies checks the handlers before familyOf takes them.
 */
const issueHandlers = <Kind extends Rectified>(kind: Kind) =>
  familyOf(
    rectifiedKinds[kind].family as (typeof rectifiedKinds)[Kind]['family'],
    {
      'POST add': (sent, me) => report(kind, sent, me),
      'GET pageQuery': (paging, me) =>
        mapPage(pageOf(issues, ofTeams(kind, ownTeams(me)), paging, newest(issues)), rowsOf),
      'GET findById': ({ id }, me) => readIssue(kind, id, me),
      'GET queryInYearApp': ({ year, teamIdList, size }, me) =>
        db
          .select()
          .from(issues)
          .where(ofTeams(kind, visible(me, teamIdList), year))
          .orderBy(...newest(issues))
          .limit(size)
          .all(),
      'POST assignTask': (sent, me) => assign(kind, sent, me),
      'POST submitReview': (sent, me) => submitResult(kind, sent, me),
    } satisfies Handlers<OfIssues> as Handlers<OfIssues>,
  )

/**
 * In the total, reduce has no start value and would throw on an empty object, so countsOfYear must
 * return at least one count.
 */
export const issuesHandlers: Handlers<typeof endpoints> = {
  ...issueHandlers('hidden'),
  ...issueHandlers('quality'),
  ...issueHandlers('standard'),
  ...issueHandlers('else'),
  ...registerHandlers,
  ...taskHandlers,

  'GET /InspectionReport/group/countWithYear': ({ year, orgIdList }, me) => countsOfYear(visible(me, orgIdList), year),

  /** The home page tells the sum of what the overview of the year shows. */
  'GET /InspectionScreen/countInspection': (_, me) => ({
    total: Object.values(countsOfYear(ownTeams(me), Number(today().slice(0, 4)))).reduce((sum, num) => sum + num),
  }),
}
