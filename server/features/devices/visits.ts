import { and, count, desc, eq, gte, inArray, isNotNull, min, or, sql, sum, type SQL } from 'drizzle-orm'
import { alias } from 'drizzle-orm/sqlite-core'
import type { PageResult, Paging } from '../../../contract/core/schema'
import { db } from '../../core/database'
import { cycles } from './calendar'
import type { SpotCheck } from './items'
import { devices, spotChecks } from './tables'

// Somebody who checks a device hands in all its cycles together: one visit.

const together = alias(spotChecks, 'together')
const ofOneVisit = and(
  eq(together.deviceId, spotChecks.deviceId),
  eq(together.actualCheckTime, spotChecks.actualCheckTime),
)

/** A check with those that were handed in together with it, the shortest cycle first. */
export const visitOf = (id: string): SpotCheck[] =>
  db
    .select({ check: together })
    .from(spotChecks)
    .innerJoin(together, or(eq(together.id, spotChecks.id), ofOneVisit))
    .where(eq(spotChecks.id, id))
    .all()
    .map(({ check }) => check)
    .sort((a, b) => cycles.indexOf(a.checkCycle) - cycles.indexOf(b.checkCycle))

/** How much was wrong on the visits that these finished checks stand for. */
export function faultsOfVisits(checks: SpotCheck[]): (id: string) => number {
  const ids = checks.map(({ id }) => id)
  const found = db
    .select({ id: spotChecks.id, num: sum(together.faultNum).mapWith(Number) })
    .from(spotChecks)
    .innerJoin(together, ofOneVisit)
    .where(inArray(spotChecks.id, ids))
    .groupBy(spotChecks.id)
    .all()
  const nums = new Map(found.map(({ id, num }) => [id, num]))
  return id => nums.get(id) ?? 0
}

/** The visits to some devices, the newest first. One check stands for each of them. */
export function pageOfVisits(ofDevices: SQL, { page, size }: Paging): PageResult<SpotCheck> {
  const machines = db.select({ id: devices.id }).from(devices).where(ofDevices)
  const visit = { deviceId: spotChecks.deviceId, time: spotChecks.actualCheckTime }
  const done = and(inArray(visit.deviceId, machines), isNotNull(visit.time))
  // The last visits to so many devices are as many visits: none on this page or before it is older than they are.
  const oldest = db
    .select({ time: devices.lastCheckTime })
    .from(devices)
    .where(ofDevices)
    .orderBy(desc(devices.lastCheckTime))
    .limit(1)
    .offset((page + 1) * size - 1)
  const first = min(spotChecks.id)
  const shown = db
    .select({ id: first })
    .from(spotChecks)
    .where(and(done, gte(visit.time, sql`coalesce(${oldest}, '')`)))
    .groupBy(visit.deviceId, visit.time)
    .orderBy(desc(visit.time), desc(first))
    .limit(size)
    .offset(page * size)
  const totalElements = db
    .select({ rows: count() })
    .from(db.selectDistinct(visit).from(spotChecks).where(done).as('visit'))
    .get()!.rows
  return {
    content: db
      .select()
      .from(spotChecks)
      .where(inArray(spotChecks.id, shown))
      .orderBy(desc(visit.time), desc(spotChecks.id))
      .all(),
    number: page,
    last: (page + 1) * size >= totalElements,
    totalElements,
  }
}
