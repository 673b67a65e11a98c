import { and, eq, gte, lte } from 'drizzle-orm'
import { db } from '../../core/database'
import { today } from '../../core/dates'
import { closeTasks } from '../deviceTasks/service'
import { deviceTasks } from '../deviceTasks/tables'
import { cycles } from './calendar'
import { standardsOf, type DueCheck, type Visit } from './items'
import { dueChecks } from './tables'

/** The checks of a device that a day lies in the period of, the shortest cycle first. */
export const currentChecks = (deviceId: string, day = today()): DueCheck[] =>
  db
    .select()
    .from(dueChecks)
    .where(and(eq(dueChecks.deviceId, deviceId), gte(dueChecks.lastDay, day), lte(dueChecks.firstDay, day)))
    .all()
    .sort((a, b) => cycles.indexOf(a.checkCycle) - cycles.indexOf(b.checkCycle))

/** Notes in checks what a visit has looked at. The first one that looks at something does a check. */
export function markChecks(checks: DueCheck[], { id, deviceId, day, seen }: Visit): void {
  const looked = new Set(seen.filter(({ isNormal }) => isNormal !== null).map(({ standardId }) => standardId))
  const standards = standardsOf([deviceId])
  for (const check of checks) {
    const asked = standards.filter(({ checkCycle }) => checkCycle === check.checkCycle).map(row => row.id)
    if (!asked.some(standardId => looked.has(standardId))) continue
    const isOwn = !check.visitId || check.visitId === id
    const skipped = (isOwn ? asked : check.skipped).filter(standardId => !looked.has(standardId))
    db.update(dueChecks)
      .set({ skipped, ...(!check.visitId && { visitId: id, countsOn: day }) })
      .where(eq(dueChecks.id, check.id))
      .run()
    closeTasks(and(eq(deviceTasks.taskType, '1'), eq(deviceTasks.sourceId, check.id))!)
  }
}
