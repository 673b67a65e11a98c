/*
 * Answers the assessment endpoints: lists of what waits, scores by day and month, one person's
 * day, and the saving of scores. A handler first turns the request into people the caller may see,
 * through peopleOn or peopleIn for teams and person for one, and hands them to the functions of
 * days, months or personDay. What is left here is order, filtering and the shape of the answer.
 * Saving, confirming and the detail of a day pass through onlyFor(Role.leader).
 */
import { Role } from '../../../contract/core/roles'
import type { assessment } from '../../../contract/assessment/endpoints'
import { addDays, monthOf, today } from '../../core/dates'
import { groupBy } from '../../core/groups'
import { slice } from '../../core/paging'
import { must } from '../../core/refusal'
import { onlyFor, type Handlers, type Me } from '../../core/session'
import { membersOf, readable, teamsOf, type User } from '../directory/service'
import { teamsFor } from '../tasks/service'
import { assessedDays, countsOn, ranked, scoredDays } from './days'
import { monthOfDay, scoredMonths, teamMonth } from './months'
import { personDay } from './personDay'
import { confirmMonths, saveDays } from './scoring'
import { assessmentsOf } from './todos'

/** How far back the days of a person are listed. */
const YEAR = 365
/**
 * A function, not a constant, because a server that runs past midnight would otherwise keep the
 * date of its start.
 */
const yearAgo = () => addDays(today(), -YEAR)

/** Who belonged to the teams that somebody asks for, on a day or in a month. */
const peopleOn = (day: string, me: Me, orgId?: string): User[] => membersOf(teamsFor(me, orgId), day)
/**
 * A month is asked for as a span from its first to its last day, where peopleOn passes one day.
 */
function peopleIn(month: string, me: Me, orgId?: string): User[] {
  const { first, last } = monthOf(month)
  return membersOf(teamsFor(me, orgId), first, last)
}

/**
 * Without an id it is the caller himself, and without dates the past year. Nobody readable in that
 * span ends in a refusal.
 */
const person = (me: Me, id = me.id, first = yearAgo(), last = today()): User =>
  must(readable(me, id, first, last), '人员不存在')

/**
 * The 年 in the key matters: an object puts keys like "2027" in ascending order, but keeps "2027年"
 * where it was inserted, so the newest year stays first.
 */
const byYear = (me: Me, id?: string) =>
  groupBy(scoredMonths([person(me, id)]), row => `${row.assessDate.slice(0, 4)}年`)

export const assessmentHandlers: Handlers<typeof assessment> = {
  'GET /Assess/query'({ status, blurry = '' }, me) {
    // Others get an empty list, not a refusal.
    if (me.role !== Role.leader) return []
    // Status 0 is a real filter, hence the comparison with undefined. An empty search text matches
    // every row.
    return assessmentsOf(me.orgId).filter(
      row =>
        (status === undefined || row.status === status) && `${row.title} ${row.assessDate}`.includes(blurry.trim()),
    )
  },

  // Who had work is to be scored, and comes first.
  'GET /DailyAssess/query': ({ assessDate, orgId }, me) =>
    assessedDays(peopleOn(assessDate, me, orgId), assessDate).sort(
      (a, b) => Number(b.taskStatus) - Number(a.taskStatus),
    ),

  'GET /DailyAssess/findAll'({ assessDate, membersId, orgId }, me) {
    // A membersId wins over orgId.
    const people = membersId ? [person(me, membersId, assessDate, assessDate)] : peopleOn(assessDate, me, orgId)
    // Only null is dropped: a score of 0 stays.
    return ranked(assessedDays(people, assessDate)).flatMap(({ score, ...day }) =>
      score === null ? [] : { ...day, score },
    )
  },

  'GET /DailyAssess/dailyAssessNum': ({ assessDate }, me) => countsOn(teamsFor(me), assessDate),

  'GET /DailyAssess/dailyAssessNumForEveryTeam': ({ assessDate }, me) =>
    teamsOf(me.orgId).map(({ id, label }) => {
      // With sumPerson 12 and dailyPerson 9, num is 9 and noDailyPerson 3.
      const { sumPerson, dailyPerson: num } = countsOn([id], assessDate)
      return { orgId: id, orgIdName: label, sumPerson, num, noDailyPerson: sumPerson - num }
    }),

  'GET /DailyAssess/queryAssessDetail': ({ assessDate, orgId }, me) =>
    ranked(assessedDays(peopleOn(assessDate, me, orgId), assessDate)),

  'GET /DailyAssess/queryFromApp': ({ membersId, beginAssessDate, endAssessDate }, me) =>
    scoredDays(person(me, membersId, beginAssessDate, endAssessDate), beginAssessDate, endAssessDate),

  'GET /DailyAssess/dailyCount': ({ membersId }, me) =>
    Object.fromEntries(
      groupBy(scoredDays(person(me, membersId), yearAgo(), today()).reverse(), ({ assessDate }) =>
        monthOfDay(assessDate).replace('-', '年').concat('月'),
      ),
    ),

  'GET /DailyAssess/dailyAssessDetail': onlyFor(Role.leader, ({ membersId, assessDate }, me) =>
    personDay(person(me, membersId, assessDate, assessDate).id, assessDate),
  ),

  'POST /DailyAssess/addAndSave': onlyFor(Role.leader, saveDays),

  'GET /MonthlyAssess/query': ({ assessDate, orgId }, me) =>
    teamMonth(peopleIn(assessDate, me, orgId), monthOfDay(assessDate)),
  'GET /MonthlyAssess/pageQuery': ({ assessDate, orgId, ...paging }, me) =>
    slice(teamMonth(peopleIn(assessDate, me, orgId), monthOfDay(assessDate)), paging),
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
