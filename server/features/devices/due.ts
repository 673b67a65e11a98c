import { and, eq, gte, isNull, lte, ne, or } from 'drizzle-orm'
import { DeviceTaskType } from '../../../contract/deviceTasks/types'
import { db } from '../../core/database'
import { today } from '../../core/dates'
import { closeTasks } from '../deviceTasks/service'
import { deviceTasks } from '../deviceTasks/tables'
import { cycles } from './calendar'
import { seenIn, standardsOf, type DueCheck, type Visit } from './items'
import { dueChecks } from './tables'

export const shortestFirst = (a: DueCheck, b: DueCheck) => cycles.indexOf(a.checkCycle) - cycles.indexOf(b.checkCycle)

/** The checks of a device that a day lies in the period of, the shortest cycle first. */
export const currentChecks = (deviceId: string, day = today()): DueCheck[] =>
  db
    .select()
    .from(dueChecks)
    .where(and(eq(dueChecks.deviceId, deviceId), gte(dueChecks.lastDay, day), lte(dueChecks.firstDay, day)))
    .all()
    .sort(shortestFirst)

/** Whether a check still asks for a look at something. */
export const asksFor = ({ visitId, skipped }: DueCheck, standardId: string) => !visitId || skipped.includes(standardId)

/** Done is what people have looked at in full. */
export const isDone = ({ visitId, skipped }: Pick<DueCheck, 'visitId' | 'skipped'>) => !!visitId && !skipped.length

/** The opposite, for queries. */
export const isOpen = or(isNull(dueChecks.visitId), ne(dueChecks.skipped, []))

/** Too late to be done. */
export const isMissed = (check: DueCheck, firstOpen: string) => !isDone(check) && check.lastDay < firstOpen

/** Notes in checks what a visit has looked at. To-dos end when nothing is left to look at. */
export function markChecks(checks: DueCheck[], { id, deviceId, day, seen }: Visit): void {
  const standards = standardsOf([deviceId])
  for (const check of checks) {
    const asked = standards.filter(({ checkCycle }) => checkCycle === check.checkCycle).map(row => row.id)
    if (!seen.some(({ isNormal, standardId }) => isNormal !== null && asked.includes(standardId))) continue
    const looked = seenIn(check)
    const skipped = asked.filter(standardId => !looked.has(standardId))
    const countsOn = skipped.length ? check.lastDay : isDone(check) ? check.countsOn : day
    db.update(dueChecks)
      .set({ skipped, visitId: check.visitId ?? id, countsOn })
      .where(eq(dueChecks.id, check.id))
      .run()
    if (!skipped.length)
      closeTasks(and(eq(deviceTasks.taskType, DeviceTaskType.check), eq(deviceTasks.sourceId, check.id))!)
  }
}
