import { and, desc, eq, inArray, type SQL } from 'drizzle-orm'
import type { SQLiteColumn } from 'drizzle-orm/sqlite-core'
import { Role } from '../../../contract/core/roles'
import { issueKinds, rectifiedKinds, type IssueKey } from '../../../contract/issues/kinds'
import { count } from '../../core/paging'
import { must, refuse } from '../../core/refusal'
import { isInYear } from '../../core/search'
import type { Me } from '../../core/session'
import { districtOf, findOrg, isWithin, mustBelong, scopeOf, teamsOf } from '../directory/service'
import { planOf } from '../plans/service'
import { issues, registerEntries } from './tables'

export interface YearQuery {
  year: number
  teamIdList?: string[]
  size: number
}

/** Everybody sees what belongs to his team, a district that of all its teams, whoever reported it. */
export const ownTeams = (me: Me) => teamsOf(me.orgId).map(({ id }) => id)

/** Of the teams that somebody asks for, those that he may see. None asked for, none answered. */
export const visible = (me: Me, teamIds: string[] = []) => ownTeams(me).filter(id => teamIds.includes(id))

/** A report belongs to the reporter's own team; a district says to which of its teams. */
export function teamOfReport(me: Me, teamId: string | undefined, message: string): string {
  if (me.role !== Role.district) return me.orgId
  const team = findOrg(must(teamId, message))
  return team?.organizationLevel === '班组' && isWithin(team.id, me.orgId) ? team.id : refuse(message)
}

/** The people whom a report names: the forms offer those of the own unit and of all below it. */
export function peopleOfReport(me: Me, ids: string[] = []): string[] {
  mustBelong(ids, scopeOf(me.orgId))
  return ids
}

/** The plan that an issue was found under, one of the own district's. Most may do without. */
export function planOfReport(me: Me, planId: string | undefined): { planId?: string; planName?: string } {
  if (!planId) return {}
  const plan = planOf(planId)
  return plan?.orgId === districtOf(me.orgId).id ? { planId, planName: plan.planName } : refuse('所属计划不存在')
}

const tableOf = (kind: IssueKey) => (kind in rectifiedKinds ? issues : registerEntries)

/** The records of a kind that belong to these teams, of one year or of all. */
export function ofTeams(kind: IssueKey, teamIds: string[], year?: number): SQL | undefined {
  const columns: Record<'kind' | 'teamId' | 'createdTime', SQLiteColumn> = tableOf(kind)
  return and(
    eq(columns.kind, kind),
    inArray(columns.teamId, teamIds),
    year ? isInYear(columns.createdTime, year) : undefined,
  )
}

export const newest = (table: typeof issues | typeof registerEntries) => [desc(table.createdTime), desc(table.id)]

/** How many there are of each kind. */
export const countsOfYear = (teamIds: string[], year: number) =>
  Object.fromEntries(
    Object.keys(issueKinds).map(kind => [
      kind,
      count(tableOf(kind as IssueKey), ofTeams(kind as IssueKey, teamIds, year)),
    ]),
  ) as Record<IssueKey, number>
