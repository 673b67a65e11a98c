import { Role } from '../../../contract/core/roles'
import type { assessment } from '../../../contract/assessment/endpoints'
import { addDays, today } from '../../core/dates'
import { groupBy } from '../../core/groups'
import { slice } from '../../core/paging'
import { must } from '../../core/refusal'
import { onlyFor, type Handlers, type Me } from '../../core/session'
import { findUser, isWithin, teamsOf, usersOf, type User } from '../directory/service'
import { teamsFor } from '../tasks/service'
import { assessedDays, countsOn, ranked, scoredDays } from './days'
import { monthOfDay, scoredMonths, teamMonth } from './months'
import { personDay } from './personDay'
import { confirmMonths, saveDays } from './scoring'
import { assessmentsOf } from './todos'

/** How far back the days of a person are listed. */
const YEAR = 365

const peopleOf = (me: Me, orgId?: string): User[] => usersOf(teamsFor(me, orgId))

/** Somebody of the user's own team, of a team of his district, or the user himself. */
function person(me: Me, id = me.id): User {
  const user = findUser(id)
  return must(user && isWithin(user.orgId, me.orgId) && user, '人员不存在')
}

const byYear = (me: Me, id?: string) =>
  groupBy(scoredMonths([person(me, id)]), row => `${row.assessDate.slice(0, 4)}年`)

export const assessmentHandlers: Handlers<typeof assessment> = {
  'GET /Assess/query'({ status, blurry = '' }, me) {
    if (me.role !== Role.leader) return []
    return assessmentsOf(me.orgId).filter(
      row =>
        (status === undefined || row.status === status) && `${row.title} ${row.assessDate}`.includes(blurry.trim()),
    )
  },

  // Who had work is to be scored, and comes first.
  'GET /DailyAssess/query': ({ assessDate, orgId }, me) =>
    assessedDays(peopleOf(me, orgId), assessDate).sort((a, b) => Number(b.taskStatus) - Number(a.taskStatus)),

  'GET /DailyAssess/findAll'({ assessDate, membersId, orgId }, me) {
    const people = membersId ? [person(me, membersId)] : peopleOf(me, orgId)
    return ranked(assessedDays(people, assessDate)).flatMap(({ score, ...day }) =>
      score === null ? [] : { ...day, score },
    )
  },

  'GET /DailyAssess/dailyAssessNum': ({ assessDate }, me) => countsOn(peopleOf(me), assessDate),

  'GET /DailyAssess/dailyAssessNumForEveryTeam': ({ assessDate }, me) =>
    teamsOf(me.orgId).map(({ id, label }) => {
      const counts = countsOn(usersOf([id]), assessDate)
      return { orgId: id, orgIdName: label, ...counts, num: counts.dailyPerson }
    }),

  'GET /DailyAssess/queryAssessDetail': ({ assessDate, orgId }, me) =>
    ranked(assessedDays(peopleOf(me, orgId), assessDate)),

  'GET /DailyAssess/queryFromApp': ({ membersId, beginAssessDate, endAssessDate }, me) =>
    scoredDays(person(me, membersId), beginAssessDate, endAssessDate),

  'GET /DailyAssess/dailyCount': ({ membersId }, me) =>
    Object.fromEntries(
      groupBy(scoredDays(person(me, membersId), addDays(today(), -YEAR), today()).reverse(), ({ assessDate }) =>
        monthOfDay(assessDate).replace('-', '年').concat('月'),
      ),
    ),

  'GET /DailyAssess/dailyAssessDetail': onlyFor(Role.leader, ({ membersId, assessDate }, me) =>
    personDay(person(me, membersId).id, assessDate),
  ),

  'POST /DailyAssess/addAndSave': onlyFor(Role.leader, saveDays),

  'GET /MonthlyAssess/query': ({ assessDate, orgId }, me) => teamMonth(peopleOf(me, orgId), monthOfDay(assessDate)),
  'GET /MonthlyAssess/pageQuery': ({ assessDate, orgId, ...paging }, me) =>
    slice(teamMonth(peopleOf(me, orgId), monthOfDay(assessDate)), paging),
  'GET /MonthlyAssess/monthlyCount': ({ membersId }, me) => Object.fromEntries(byYear(me, membersId)),
  'GET /MonthlyAssess/monthlMyCount': ({ membersId }, me) =>
    Object.fromEntries(
      [...byYear(me, membersId)].map(([year, rows]) => [
        year,
        rows.map(row => ({ ...row, assessDate: `${row.assessDate.slice(5)}月` })),
      ]),
    ),
  'PUT /MonthlyAssess/checkUpdate': onlyFor(Role.leader, confirmMonths),
}
