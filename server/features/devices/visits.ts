import { and, count, desc, eq, inArray, isNotNull, min, or, sum, type SQL } from 'drizzle-orm'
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
  const first = min(spotChecks.id)
  const visits = () =>
    db
      .select({ id: first.as('first') })
      .from(spotChecks)
      .where(and(inArray(spotChecks.deviceId, machines), isNotNull(spotChecks.actualCheckTime)))
      .groupBy(spotChecks.deviceId, spotChecks.actualCheckTime)
  const newest = [desc(spotChecks.actualCheckTime), desc(spotChecks.id)]
  const shown = visits()
    .orderBy(desc(spotChecks.actualCheckTime), desc(first))
    .limit(size)
    .offset(page * size)
  const totalElements = db.select({ rows: count() }).from(visits().as('visit')).get()!.rows
  return {
    content: db
      .select()
      .from(spotChecks)
      .where(inArray(spotChecks.id, shown))
      .orderBy(...newest)
      .all(),
    number: page,
    last: (page + 1) * size >= totalElements,
    totalElements,
  }
}
