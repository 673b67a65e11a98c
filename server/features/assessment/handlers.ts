import { and, desc, eq } from 'drizzle-orm'
import { Role } from '../../../contract/core/roles'
import type { assessment } from '../../../contract/assessment/endpoints'
import { db } from '../../core/database'
import { addDays, monthOf, today } from '../../core/dates'
import type { Handlers } from '../../core/session'
import { scopeOf, teamsOf, usersById, usersOf } from '../directory/service'
import { progressOfDay, progressOfMonth } from './service'
import { dailyScores } from './tables'

/** So many days back a day can still be assessed. */
const DAYS = 34

/** There is one assessment for each day on which a team had tasks, and one for the last month: nobody has to create them. */
function assessmentsOf(orgId: string) {
  const days = Array.from({ length: DAYS }, (_, index) => addDays(today(), -index))
    .map(day => ({ taskType: 0, assessDate: day, createdTime: `${day} 00:00:00`, ...progressOfDay([orgId], day) }))
  const thisMonth = monthOf(today()).first
  const lastMonth = monthOf(addDays(thisMonth, -1)).first
  const month = { taskType: 1, assessDate: lastMonth, createdTime: `${thisMonth} 00:00:00`, ...progressOfMonth(orgId, lastMonth.slice(0, 7)) }
  return [...days, month].filter(({ assessed, open }) => assessed || open).map(({ assessed, open, ...rest }) => ({
    ...rest, id: `assess-${orgId}-${rest.taskType ? rest.assessDate.slice(0, 7) : rest.assessDate}`, status: Number(open === 0), assessNum: assessed, unAssessNum: open,
  }))
}

export const assessmentHandlers: Handlers<typeof assessment> = {
  'GET /Assess/query': ({ status }, me) =>
    me.role === Role.leader ? assessmentsOf(me.orgId).filter(row => status === undefined || row.status === status) : [],

  'GET /DailyAssess/findAll'({ assessDate, membersId, orgId }, me) {
    const visible = scopeOf(me.orgId)
    const rows = db.select().from(dailyScores)
      .where(and(eq(dailyScores.assessDate, assessDate), membersId ? eq(dailyScores.membersId, membersId) : eq(dailyScores.orgId, orgId ?? me.orgId)))
      .orderBy(desc(dailyScores.score), dailyScores.membersId).all().filter(row => visible.includes(row.orgId))
    const people = usersById(rows.map(row => row.membersId))
    return rows.map(row => ({ ...row, membersName: people.get(row.membersId)?.name ?? '', avatar: people.get(row.membersId)?.avatar ?? '' }))
  },

  'GET /DailyAssess/dailyAssessNum'({ assessDate }, me) {
    const teams = teamsOf(me.orgId).map(({ id }) => id)
    const { assessed, open } = progressOfDay(teams, assessDate)
    return { sumPerson: usersOf(teams).length, noDailyPerson: open, dailyPerson: assessed }
  },
}
