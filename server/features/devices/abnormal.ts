import type { devices as endpoints } from '../../../contract/devices/endpoints'
import { now } from '../../core/dates'
import { groupBy } from '../../core/groups'
import { slice } from '../../core/paging'
import { rowsById } from '../../core/rows'
import type { Handlers, Me, Only } from '../../core/session'
import { isWithin, namesOf, scopeOf, usersOf } from '../directory/service'
import { findCheck, findDevice, handleItems, itemsOf, openFaults, withLiable } from './service'
import { countFaults } from './faults'
import { devices, spotChecks } from './tables'

/** Abnormal devices, each with its open faults. */
function abnormalDevices(teamIds: string[]) {
  const byDevice = groupBy(openFaults(teamIds), ({ device }) => device.id)
  return withLiable([...byDevice.values()].map(([first]) => first!.device)).map(device => ({
    ...device,
    deviceId: device.id,
    found: byDevice.get(device.id)!,
  }))
}

/** The check with what is abnormal in it. */
function faultyCheck(id: string, me: Me, isHandle?: number) {
  const check = findCheck(id, me)
  const [device] = withLiable([findDevice(check.deviceId, me)])
  const abnormal = itemsOf([check])
    .get(id)!
    .filter(item => item.isNormal)
  const userList = usersOf([device!.teamId])
  const time = check.actualCheckTime ?? now()
  return {
    ...device!,
    deviceId: device!.id,
    id,
    checkUserName: namesOf([check.checkUserId])(check.checkUserId),
    createdTime: time,
    actualCheckTime: time,
    exceptionNumber: abnormal.length,
    details: abnormal
      .filter(item => isHandle === undefined || item.isHandle === isHandle)
      .map(item => ({ ...item, checkResult: item.description, userList })),
  }
}

type Abnormal =
  | `${string} /DeviceCheckResult/${'deviceAbnormal' | 'queryExceptionByDeviceId'}`
  | `${string} /DeviceCheckRecord/${'exceptionDevicePageQuery' | 'findExceptionById' | 'handle'}`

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
    const page = slice(countFaults(scopeOf(me.orgId)), paging)
    const rows = rowsById(
      devices,
      page.content.map(({ deviceId }) => deviceId),
    )
    const checks = rowsById(
      spotChecks,
      page.content.map(({ checkId }) => checkId),
    )
    const nameOf = namesOf([...checks.values()].map(({ checkUserId }) => checkUserId))
    return {
      ...page,
      content: withLiable(page.content.map(found => ({ ...rows.get(found.deviceId)!, ...found }))).map(row => ({
        ...row,
        checkUserName: nameOf(checks.get(row.checkId)!.checkUserId),
      })),
    }
  },

  'GET /DeviceCheckResult/queryExceptionByDeviceId': ({ deviceId }, me) =>
    openFaults([findDevice(deviceId, me).teamId])
      .filter(({ device }) => device.id === deviceId)
      .map(({ standard, fault }) => ({
        ...standard,
        ...fault,
        checkResult: fault.description,
      })),

  'GET /DeviceCheckRecord/findExceptionById': ({ id, isHandle }, me) => faultyCheck(id, me, isHandle),

  'POST /DeviceCheckRecord/handle': ({ id, details }, me) => handleItems(id, details, me),
}
