import { and, eq, inArray, sql } from 'drizzle-orm'
import { db } from '../../core/database'
import { attendanceTypes } from '../leave/tables'
import { attendances } from './tables'

/** How many people of these teams are recorded as at work that day. */
export const countOnDuty = (orgIds: string[], date: string): number =>
  db
    .select({ people: sql<number>`count(distinct ${attendances.userId})` })
    .from(attendances)
    .innerJoin(attendanceTypes, eq(attendanceTypes.id, attendances.attendanceId))
    .where(
      and(
        inArray(attendances.orgId, orgIds),
        eq(attendances.date, date),
        eq(attendanceTypes.state, 0),
        eq(attendanceTypes.isDefault, 1),
      ),
    )
    .get()!.people
