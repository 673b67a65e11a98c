/*
 * Answers the pages on devices with something wrong and takes in how faults were put right. The
 * lists start from the faults of the teams in the caller's scope, group or page them, and then
 * join on devices, liable people and names. A single check is reached through findRecord and a
 * single device through findDevice, both given the caller, before its faults are read or handled.
 */
import type { devices as endpoints } from '../../../contract/devices/endpoints'
import { groupBy } from '../../core/groups'
import { slice } from '../../core/paging'
import { must } from '../../core/refusal'
import { rowsById } from '../../core/rows'
import type { Handlers, Me, Only } from '../../core/session'
import { isWithin, namesOf, scopeOf } from '../directory/service'
import { countFaults, shownFaults } from './faults'
import { faultsFoundOn } from './items'
import { fittersOf } from './keepers'
import { findDevice, findRecord, handleItems, openFaults, withLiable } from './service'
import { devices } from './tables'

/** Abnormal devices, each with its open faults. */
function abnormalDevices(teamIds: string[]) {
  const byDevice = groupBy(openFaults(teamIds), ({ device }) => device.id)
  // A group exists only because of a fault in it, so its first entry can lend the device. A device
  // with three open faults comes once, with three entries in found.
  return withLiable([...byDevice.values()].map(([first]) => first!.device)).map(device => ({
    ...device,
    deviceId: device.id,
    found: byDevice.get(device.id)!,
  }))
}

/** A check with what it was the first to find. */
function faultyCheck(id: string, me: Me, isHandle?: number) {
  // Without a visit the time falls back to the start of the check's first day, and nothing counts
  // as found. exceptionNumber covers all that was found even when isHandle narrows the details: of
  // two faults with one put right, isHandle 0 gives the number 2 and one detail.
  const { device: row, check, visit } = findRecord(id, me)
  const [device] = withLiable([row])
  const found = visit ? faultsFoundOn(visit) : []
  const userList = fittersOf(row)
  const time = visit?.checkTime ?? `${check!.firstDay} 00:00:00`
  return {
    ...device!,
    deviceId: row.id,
    id,
    checkUserName: visit ? namesOf([visit.checkUserId])(visit.checkUserId) : '',
    createdTime: time,
    actualCheckTime: time,
    exceptionNumber: found.length,
    details: found
      .filter(item => isHandle === undefined || item.isHandle === isHandle)
      .map(item => ({ ...item, checkResult: item.description, userList })),
  }
}

type Abnormal =
  | `${string} /DeviceCheckResult/${'deviceAbnormal' | 'queryExceptionByDeviceId'}`
  | `${string} /DeviceCheckRecord/${'exceptionDevicePageQuery' | 'findExceptionById' | 'handle'}`

/**
 * In deviceAbnormal a missing orgId means the caller's own scope, and one outside that scope gives
 * an empty list, not a refusal.
 */
export const abnormalHandlers: Handlers<Only<typeof endpoints, Abnormal>> = {
  'GET /DeviceCheckResult/deviceAbnormal': ({ orgId }, me) =>
    abnormalDevices(!orgId ? scopeOf(me.orgId) : isWithin(orgId, me.orgId) ? scopeOf(orgId) : []).map(device => ({
      ...device,
      deviceCheckResultList: device.found.map(({ standard: { checkBody }, fault: { description } }) => ({
        checkBody,
        description,
      })),
    })),

  'GET /DeviceCheckRecord/exceptionDevicePageQuery'(paging, me) {
    // The page is cut first, so that devices and names are looked up for its entries alone.
    const page = slice(countFaults(scopeOf(me.orgId)), paging)
    const rows = rowsById(
      devices,
      page.content.map(({ deviceId }) => deviceId),
    )
    const nameOf = namesOf(page.content.map(({ foundBy }) => foundBy))
    return {
      ...page,
      content: withLiable(page.content.map(found => ({ ...rows.get(found.deviceId)!, ...found }))).map(row => ({
        ...row,
        checkUserName: nameOf(row.foundBy),
      })),
    }
  },

  'GET /DeviceCheckResult/queryExceptionByDeviceId': ({ deviceId }, me) =>
    shownFaults(openFaults([findDevice(deviceId, me).teamId]).filter(({ device }) => device.id === deviceId)),

  'GET /DeviceCheckRecord/findExceptionById': ({ id, isHandle }, me) => faultyCheck(id, me, isHandle),

  'POST /DeviceCheckRecord/handle': ({ id, details }, me, { addNote }) =>
    handleItems(must(findRecord(id, me).visit, '该点检尚未完成'), details, me, addNote),
}
