import { and, asc, between, desc, eq, gte, inArray, isNull, or, sql, type SQL } from 'drizzle-orm'
import type { PageResult, Paging } from '../../../contract/core/schema'
import { db } from '../../core/database'
import { count, rowsOfPage } from '../../core/paging'
import { firstOpenDay, shiftDay } from '../workDays/service'
import { isDone } from './due'
import { standardsOf, type DueCheck, type Visit } from './items'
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

/** On which visits somebody has looked at some of a check until it was done, the oldest first. */
export function visitsOf({ visitId, deviceId, checkCycle, firstDay, countsOn }: DueCheck): Visit[] {
  if (!visitId) return []
  const asked = new Set(
    standardsOf([deviceId])
      .filter(standard => standard.checkCycle === checkCycle)
      .map(({ id }) => id),
  )
  return db
    .select()
    .from(visits)
    .where(and(eq(visits.deviceId, deviceId), between(visits.day, firstDay, countsOn)))
    .orderBy(asc(visits.checkTime))
    .all()
    .map(visit => ({ ...visit, seen: visit.seen.filter(({ standardId }) => asked.has(standardId)) }))
    .filter(({ seen }) => seen.some(({ isNormal }) => isNormal !== null))
}

const hasFaults = (check: DueCheck) => visitsOf(check).some(({ seen }) => seen.some(({ isNormal }) => isNormal))

/** How many checks somebody had to do on a day, and what became of them. */
export function checksOn(liableId: string, day: string) {
  const own = db.select({ id: devices.id }).from(devices).where(eq(devices.liableId, liableId))
  const checks = db
    .select()
    .from(dueChecks)
    .where(
      or(
        and(eq(dueChecks.liableId, liableId), eq(dueChecks.countsOn, day)),
        and(isNull(dueChecks.liableId), inArray(dueChecks.deviceId, own), eq(dueChecks.countsOn, day)),
      ),
    )
    .all()
  const done = checks.filter(isDone)
  // What was done before the day had ended may still be on its way.
  const mayArrive = day < shiftDay(liableId) && day >= firstOpenDay(liableId)
  return {
    planCheckNum: checks.length,
    actualCheckNum: done.length,
    exceptionNum: checks.filter(hasFaults).length,
    exceptionFlag: mayArrive ? 0 : checks.length - done.length,
  }
}
