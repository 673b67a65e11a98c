import { and, desc, eq } from 'drizzle-orm'
import { Role } from '../../../contract/core/roles'
import type { assessment } from '../../../contract/assessment/endpoints'
import { db } from '../../core/database'
import { addDays, monthOf, today } from '../../core/dates'
import type { Handlers } from '../../core/session'
import { scopeOf, teamsOf, usersById, usersOf } from '../directory/service'
import { progressByDay, progressOfMonth } from './service'
import { dailyScores } from './tables'

/** How many days back a day can be assessed. */
const DAYS = 34

/** Assessments are not stored. There is one for each day on which the team had tasks, and one for each of the last two months. */
function assessmentsOf(orgId: string) {
  const days = [...progressByDay([orgId], addDays(today(), 1 - DAYS), today())].map(([assessDate, progress]) => ({
    ...progress,
    title: '每日考核',
    taskType: 0,
    assessDate,
    createdTime: `${assessDate} 00:00:00`,
  }))
  const thisMonth = monthOf(today()).first
  const lastMonth = monthOf(addDays(thisMonth, -1)).first
  const months = [lastMonth, monthOf(addDays(lastMonth, -1)).first].map(first => ({
    ...progressOfMonth(orgId, first.slice(0, 7)),
    title: '每月考核',
    taskType: 1,
    assessDate: first,
    createdTime: `${addDays(monthOf(first).last, 1)} 00:00:00`,
  }))
  return [...days, ...months]
    .filter(({ assessed, open }) => assessed || open)
    .map(({ assessed, open, ...rest }) => ({
      ...rest,
      id: `assess-${orgId}-${rest.taskType}-${rest.assessDate}`,
      status: Number(open === 0),
      assessNum: assessed,
      unAssessNum: open,
    }))
    .sort((a, b) => b.createdTime.localeCompare(a.createdTime))
}

export const assessmentHandlers: Handlers<typeof assessment> = {
  'GET /Assess/query'({ status, blurry = '' }, me) {
    if (me.role !== Role.leader) return []
    return assessmentsOf(me.orgId).filter(
      row =>
        (status === undefined || row.status === status) && `${row.title} ${row.assessDate}`.includes(blurry.trim()),
    )
  },

  'GET /DailyAssess/findAll'({ assessDate, membersId, orgId }, me) {
    const visible = scopeOf(me.orgId)
    const rows = db
      .select()
      .from(dailyScores)
      .where(
        and(
          eq(dailyScores.assessDate, assessDate),
          membersId ? eq(dailyScores.membersId, membersId) : eq(dailyScores.orgId, orgId ?? me.orgId),
        ),
      )
      .orderBy(desc(dailyScores.score), dailyScores.membersId)
      .all()
      .filter(row => visible.includes(row.orgId))
    const people = usersById(rows.map(row => row.membersId))
    return rows.map(row => ({
      ...row,
      membersName: people.get(row.membersId)?.name ?? '',
      avatar: people.get(row.membersId)?.avatar ?? '',
    }))
  },

  'GET /DailyAssess/dailyAssessNum'({ assessDate }, me) {
    const teams = teamsOf(me.orgId).map(({ id }) => id)
    const { assessed, open } = progressByDay(teams, assessDate).get(assessDate) ?? { assessed: 0, open: 0 }
    return { sumPerson: usersOf(teams).length, noDailyPerson: open, dailyPerson: assessed }
  },
}
