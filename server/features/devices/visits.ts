import { and, desc, eq, gte, inArray, isNull, or, sql, type SQL } from 'drizzle-orm'
import type { PageResult, Paging } from '../../../contract/core/schema'
import { db } from '../../core/database'
import { today } from '../../core/dates'
import { count, rowsOfPage } from '../../core/paging'
import { rowsById } from '../../core/rows'
import { firstOpenDay } from './calendar'
import { standardsOf, type Visit } from './items'
import { devices, dueChecks, visits } from './tables'

/** The visits to some devices, the newest first. */
export function pageOfVisits(ofDevices: SQL, paging: Paging): PageResult<Visit> {
  const { page, size } = paging
  const machines = db.select({ id: devices.id }).from(devices).where(ofDevices)
  // The last visits to so many devices are as many visits: none on this page or before it is older than they are.
  const oldest = db
    .select({ time: devices.lastVisitTime })
    .from(devices)
    .where(ofDevices)
    .orderBy(desc(devices.lastVisitTime))
    .limit(1)
    .offset((page + 1) * size - 1)
  const isTheirs = inArray(visits.deviceId, machines)
  const shown = and(isTheirs, gte(visits.checkTime, sql`coalesce(${oldest}, '')`))
  const totalElements = count(visits, isTheirs)
  return {
    content: rowsOfPage(visits, shown, paging, [desc(visits.checkTime), desc(visits.id)]),
    number: page,
    last: (page + 1) * size >= totalElements,
    totalElements,
  }
}

/** How many checks somebody had to do on a day, and what became of them. */
export function checksOn(liableId: string, day: string) {
  const own = db.select({ id: devices.id }).from(devices).where(eq(devices.liableId, liableId))
  const checks = db
    .select({ deviceId: dueChecks.deviceId, checkCycle: dueChecks.checkCycle, visitId: dueChecks.visitId })
    .from(dueChecks)
    .where(
      or(
        and(eq(dueChecks.liableId, liableId), eq(dueChecks.countsOn, day)),
        and(isNull(dueChecks.liableId), inArray(dueChecks.deviceId, own), eq(dueChecks.countsOn, day)),
      ),
    )
    .all()
  const done = checks.filter(({ visitId }) => visitId)
  const rows = rowsById(
    visits,
    done.map(({ visitId }) => visitId),
  )
  const cycleOf = new Map(
    standardsOf(done.map(({ deviceId }) => deviceId)).map(({ id, checkCycle }) => [id, checkCycle]),
  )
  const isFaulty = ({ visitId, checkCycle }: (typeof done)[number]) =>
    rows.get(visitId!)?.seen.some(({ isNormal, standardId }) => isNormal && cycleOf.get(standardId) === checkCycle)
  // What was done before midnight may still be on its way.
  const mayArrive = day < today() && day >= firstOpenDay()
  return {
    planCheckNum: checks.length,
    actualCheckNum: done.length,
    exceptionNum: done.filter(isFaulty).length,
    exceptionFlag: mayArrive ? 0 : checks.length - done.length,
  }
}
