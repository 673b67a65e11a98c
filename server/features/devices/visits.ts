import { and, eq, min, or } from 'drizzle-orm'
import { alias } from 'drizzle-orm/sqlite-core'
import { db } from '../../core/database'
import { cycles } from './calendar'
import type { SpotCheck } from './items'
import { spotChecks } from './tables'

// Somebody who checks a device hands in all its cycles together: one visit.

const together = alias(spotChecks, 'together')
const ofOneVisit = and(
  eq(together.deviceId, spotChecks.deviceId),
  eq(together.countsOn, spotChecks.countsOn),
  eq(together.actualCheckTime, spotChecks.actualCheckTime),
)

/** For lists in which one check stands for its whole visit. */
export const isFirstOfVisit = eq(
  spotChecks.id,
  db
    .select({ id: min(together.id) })
    .from(together)
    .where(ofOneVisit),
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
