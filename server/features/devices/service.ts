import { must, refuse } from '../../core/refusal'
import { findRow } from '../../core/rows'
import type { Me } from '../../core/session'
import { usersById } from '../directory/service'
import type { DueCheck, Visit } from './items'
import { ALWAYS, readUntil } from './reading'
import { devices, dueChecks, visits } from './tables'

// What everybody uses who shows devices or works on them. A due check is what a period asks for, a visit is
// that somebody has looked, and a fault is open from when it is found until it is put right. Reading:
// `findDevice`, `findKnownDevice`, `findCheck`, `findRecord`, `currentChecks`, `itemsOf`, `itemsOfVisits`,
// `openFaults`, `planOf`.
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
export { ALWAYS } from './reading'
export { isInUse, watchRetired } from './retiring'
export { correctVisit, visitDevice } from './visiting'
export { checksOn, pageOfVisits, visitsOf } from './visits'

export type Device = typeof devices.$inferSelect

/**
 * A machine that somebody may look up, and until when he reads what was entered about it. Whoever had it or worked on it
 * before still finds what was noted then.
 */
export function findKnownDevice(id: string, me: Me): { device: Device; until: string } {
  const device = must(findRow(devices, id), '设备不存在')
  return { device, until: readUntil(device, me) || refuse('设备不存在') }
}

/**
 * A machine, with all that is known about it now, is shown to its whole district and to whoever looks after it. Whoever
 * changes something about it is checked where he does.
 */
export function findDevice(id: string, me: Me): Device {
  const { device, until } = findKnownDevice(id, me)
  return must(until === ALWAYS && device, '设备不存在')
}

/** A check of a device that somebody may look at. */
export function findCheck(id: string, me: Me): DueCheck {
  const check = must(findRow(dueChecks, id), '点检记录不存在')
  findDevice(check.deviceId, me)
  return check
}

/**
 * A record of a device, by the id of a visit or of a check. One that nobody has done yet has no visit. Whoever reads only
 * what was entered until a day finds the visit, not what has become of the check since.
 */
export function findRecord(id: string, me: Me): { device: Device; until: string; check?: DueCheck; visit?: Visit } {
  const check = findRow(dueChecks, id)
  const visit = findRow(visits, check ? (check.visitId ?? '') : id)
  const { deviceId } = must(check ?? visit, '点检记录不存在')
  const known = findKnownDevice(deviceId, me)
  if (known.until === ALWAYS) return { ...known, check, visit }
  return { ...known, visit: must(visit && visit.checkTime <= known.until && visit, '点检记录不存在') }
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
