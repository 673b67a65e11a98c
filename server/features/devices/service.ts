import { and, eq } from 'drizzle-orm'
import { union } from 'drizzle-orm/sqlite-core'
import { db } from '../../core/database'
import { must } from '../../core/refusal'
import { findRow } from '../../core/rows'
import type { Me } from '../../core/session'
import { deviceTasks } from '../deviceTasks/tables'
import { reachOf, usersById } from '../directory/service'
import type { DueCheck, Visit } from './items'
import { wasHadBy } from './moving'
import { devices, dueChecks, maintainRecords, visits } from './tables'

// What everybody uses who shows devices or works on them. A due check is what a period asks for, a visit is
// that somebody has looked, and a fault is open from when it is found until it is put right. Reading:
// `findDevice`, `findCheck`, `findVisit`, `currentChecks`, `itemsOf`, `itemsOfVisits`, `openFaults`, `planOf`.
// Changing, whichever page it comes from: `visitDevice`, `correctVisit`, `handleItems`, `maintain`. These also
// keep the device's state, the to-dos and the messages.
export { asksFor, currentChecks, isDone, isMissed } from './due'
export { openFaults, shownFaults } from './faults'
export { handleItems } from './handling'
export { itemsOf, itemsOfVisits, openFaultsAt, standardsOf, type DueCheck, type Visit } from './items'
export type { Look } from './judging'
export { mayWorkOn, watchKeepers } from './keepers'
export { maintain, openMaintenance, planOf } from './maintenance'
export { everHadBy, teamOn, watchMoves } from './moving'
export { openDay } from './opening'
export { passOnDevices } from './passingOn'
export { isInUse, watchRetired } from './retiring'
export { correctVisit, visitDevice } from './visiting'
export { checksOn, pageOfVisits, visitsOf } from './visits'

export type Device = typeof devices.$inferSelect

/** Whether somebody has looked after a machine, checked or maintained it. */
const hasWorkedOn = (deviceId: string, me: Me): boolean =>
  !!union(
    db
      .select({ id: deviceTasks.deviceId })
      .from(deviceTasks)
      .where(and(eq(deviceTasks.deviceId, deviceId), eq(deviceTasks.liableId, me.id))),
    db
      .select({ id: visits.deviceId })
      .from(visits)
      .where(and(eq(visits.deviceId, deviceId), eq(visits.checkUserId, me.id))),
    db
      .select({ id: maintainRecords.deviceId })
      .from(maintainRecords)
      .where(and(eq(maintainRecords.deviceId, deviceId), eq(maintainRecords.maintainUserId, me.id))),
  ).get()

/**
 * A machine, with all that is known about it, is shown to its whole district and to whoever looks after it. Whoever had
 * it or worked on it before still finds what was noted then. Whoever changes something about it is checked where he does.
 */
export function findDevice(id: string, me: Me): Device {
  const device = findRow(devices, id)
  const reach = reachOf(me)
  const isKnown =
    device && (reach.includes(device.teamId) || device.liableId === me.id || wasHadBy(id, reach) || hasWorkedOn(id, me))
  return must(isKnown && device, '设备不存在')
}

/** A check of a device that somebody may look at. */
export function findCheck(id: string, me: Me): DueCheck {
  const check = must(findRow(dueChecks, id), '点检记录不存在')
  findDevice(check.deviceId, me)
  return check
}

/** A record of a device, by the id of a visit or of a check. One that nobody has done yet has no visit. */
export function findRecord(id: string, me: Me): { device: Device; check?: DueCheck; visit?: Visit } {
  const check = findRow(dueChecks, id)
  const visit = findRow(visits, check ? (check.visitId ?? '') : id)
  const { deviceId } = must(check ?? visit, '点检记录不存在')
  return { device: findDevice(deviceId, me), check, visit }
}

/** Devices with whoever is liable for them, as all pages name him. */
export function withLiable<Row extends { liableId: string }>(rows: Row[]) {
  const people = usersById(rows.map(({ liableId }) => liableId))
  return rows.map(row => {
    const person = people.get(row.liableId)
    return {
      ...row,
      liableName: person?.name ?? '',
      liableNumber: person?.jobNumber ?? '',
      liablePhone: person?.contactInfo ?? '',
    }
  })
}
