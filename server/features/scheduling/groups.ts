/*
 * Lists the schedulable groups of a district, each with its team's name and the shifts of its
 * system. The ids given here are the whoId of a district's planned shifts, and crewOfDistrict
 * allows no others.
 */
import { asc, eq, inArray } from 'drizzle-orm'
import type { Schgroup } from '../../../contract/scheduling/endpoints'
import { db } from '../../core/database'
import { orgNames, teamsOf } from '../directory/service'
import { shiftsOf } from './service'
import { scheduleGroups, shiftSystems } from './tables'

/** The groups that a district schedules, in the order of its teams. */
export function groupsOf(districtId: string): Schgroup[] {
  const teamIds = teamsOf(districtId).map(({ id }) => id)
  const names = orgNames()
  // The inner join leaves out a group whose system does not exist. Teams are sorted by their id as
  // text, and the groups within a team by sort.
  return db
    .select({ group: scheduleGroups, system: shiftSystems })
    .from(scheduleGroups)
    .innerJoin(shiftSystems, eq(shiftSystems.id, scheduleGroups.systemId))
    .where(inArray(scheduleGroups.orgId, teamIds))
    .orderBy(asc(scheduleGroups.orgId), asc(scheduleGroups.sort))
    .all()
    .map(({ group: { id, orgId, schedulingTeamId, schedulingTeamName }, system }) => ({
      id,
      orgId,
      orgName: names.get(orgId) ?? '',
      schedulingTeamId,
      schedulingTeamName,
      classType: system.name,
      classTypeId: system.id,
      detailList: shiftsOf(system.id).map(({ name, beginTime, endTime }) => ({ scheduling: name, beginTime, endTime })),
    }))
}
