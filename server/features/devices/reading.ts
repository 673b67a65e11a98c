import { and, eq, max } from 'drizzle-orm'
import { union } from 'drizzle-orm/sqlite-core'
import { db } from '../../core/database'
import type { Me } from '../../core/session'
import { deviceTasks } from '../deviceTasks/tables'
import { reachOf } from '../directory/service'
import { stays } from '../directory/tables'
import { devices, deviceStays, maintainRecords, visits } from './tables'

/** For whoever reads whatever is entered about a machine. */
export const ALWAYS = '9999-12-31 23:59:59'

/** When somebody has last looked after a machine, checked or maintained it. Empty if he never has. */
function lastWorkOn(deviceId: string, me: Me): string {
  const times = union(
    db
      .select({ time: max(deviceTasks.createdTime) })
      .from(deviceTasks)
      .where(and(eq(deviceTasks.deviceId, deviceId), eq(deviceTasks.liableId, me.id))),
    db
      .select({ time: max(visits.checkTime) })
      .from(visits)
      .where(and(eq(visits.deviceId, deviceId), eq(visits.checkUserId, me.id))),
    db
      .select({ time: max(maintainRecords.createdTime) })
      .from(maintainRecords)
      .where(and(eq(maintainRecords.deviceId, deviceId), eq(maintainRecords.maintainUserId, me.id))),
  ).all()
  return times
    .map(({ time }) => time ?? '')
    .sort()
    .at(-1)!
}

/**
 * Until when somebody reads what is entered about a machine: to the end of the last day on which his district had it. If
 * he has left that district himself, this goes for machines that he has worked on. What he has done himself he always
 * finds. Empty if he knows nothing of it.
 */
export function readUntil({ id, teamId, liableId }: typeof devices.$inferSelect, me: Me): string {
  if (liableId === me.id || reachOf(me).includes(teamId)) return ALWAYS
  const lastWork = lastWorkOn(id, me).slice(0, 10)
  const left = lastWork ? db.select().from(stays).where(eq(stays.userId, me.id)).all() : []
  const hadBy = db.select().from(deviceStays).where(eq(deviceStays.deviceId, id)).all()
  const days = [{ orgId: me.orgId, lastDay: ALWAYS }, ...left].flatMap(own => {
    const reach = reachOf({ ...me, orgId: own.orgId })
    return [{ teamId, lastDay: ALWAYS }, ...hadBy]
      .filter(({ teamId }) => reach.includes(teamId))
      .map(({ lastDay }) => (lastDay < own.lastDay ? lastDay : own.lastDay))
  })
  const last = [lastWork, ...days].sort().at(-1)!
  return last && `${last} 23:59:59`
}
