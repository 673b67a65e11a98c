import { and, eq, gte, lte } from 'drizzle-orm'
import { db } from '../../core/database'
import { today } from '../../core/dates'
import { must } from '../../core/refusal'
import { findRow } from '../../core/rows'
import type { Me } from '../../core/session'
import { reachOf, usersById } from '../directory/service'
import { cycles } from './calendar'
import type { SpotCheck } from './items'
import { devices, spotChecks } from './tables'

// What everybody uses who shows devices or works on them. Reading: `findDevice`, `findCheck`,
// `currentChecks`, `itemsOf`, `openFaults`, `planOf`. Changing, whichever page it comes from: `finishCheck`,
// `handleFaults`, `maintain`. These also keep the device's state, the to-dos and the messages.
export { checksOn } from './checkDay'
export { cycles, periodOf, type Cycle } from './calendar'
export { finishCheck, type Look } from './checking'
export { handleFaults, openFaults, type Handling } from './faults'
export { handleItems } from './handling'
export { itemsOf, standardsOf, type CheckItem, type SpotCheck } from './items'
export { maintain, planOf } from './maintenance'
export { openDay } from './opening'
export { faultsOfVisits, pageOfVisits, visitOf } from './visits'

export type Device = typeof devices.$inferSelect

/**
 * A machine, with all that is known about it, is shown to its whole district and to whoever looks after it.
 * Whoever changes something about it is checked where he does.
 */
export function findDevice(id: string, me: Me): Device {
  const device = findRow(devices, id)
  return must(device && (reachOf(me).includes(device.teamId) || device.liableId === me.id) && device, '设备不存在')
}

/** The check of a device that somebody may look at. */
export function findCheck(id: string, me: Me): SpotCheck {
  const check = must(findRow(spotChecks, id), '点检记录不存在')
  findDevice(check.deviceId, me)
  return check
}

/** The checks of a device that a day lies in the period of, the shortest cycle first. */
export const currentChecks = (deviceId: string, day = today()): SpotCheck[] =>
  db
    .select()
    .from(spotChecks)
    .where(and(eq(spotChecks.deviceId, deviceId), gte(spotChecks.lastDay, day), lte(spotChecks.firstDay, day)))
    .all()
    .sort((a, b) => cycles.indexOf(a.checkCycle) - cycles.indexOf(b.checkCycle))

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
