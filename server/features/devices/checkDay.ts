import { and, eq } from 'drizzle-orm'
import { db } from '../../core/database'
import { devices, spotChecks } from './tables'

/** How many checks somebody had to do on a day, and what became of them. */
export function checksOn(liableId: string, day: string) {
  const checks = db
    .select({ isChecked: spotChecks.isChecked, faultNum: spotChecks.faultNum })
    .from(spotChecks)
    .innerJoin(devices, eq(devices.id, spotChecks.deviceId))
    .where(and(eq(devices.liableId, liableId), eq(spotChecks.countsOn, day)))
    .all()
  const done = checks.filter(({ isChecked }) => isChecked)
  return {
    planCheckNum: checks.length,
    actualCheckNum: done.length,
    exceptionNum: done.filter(({ faultNum }) => faultNum).length,
    exceptionFlag: checks.length - done.length,
  }
}
