import { inArray } from 'drizzle-orm'
import type { equipment } from '../../../contract/equipment/endpoints'
import { mapPage } from '../../core/paging'
import { refuse } from '../../core/refusal'
import { rowsById } from '../../core/rows'
import type { Handlers, Me } from '../../core/session'
import { unitsOf } from '../archive/service'
import {
  currentChecks,
  faultsOfVisits,
  finishCheck,
  itemsOf,
  openFaults,
  pageOfVisits,
  type Look,
} from '../devices/service'
import { devices } from '../devices/tables'
import { districtOf, namesOf, orgNames, scopeOf } from '../directory/service'

/** A check keeps what was found before at whatever is not looked at again. */
function add(deviceId: string, looks: Look[], me: Me): void {
  if (!looks.some(({ isNormal }) => isNormal !== null)) refuse('点检结果不能为空')
  const checks = currentChecks(deviceId)
  const known = itemsOf(checks)
  const isSeen = (standardId: string) => looks.some(look => look.standardId === standardId)
  const meant = checks.filter(({ id }) => known.get(id)!.some(({ standardId }) => isSeen(standardId)))
  if (!meant.length) refuse('该设备今天没有需要点检的项目')
  for (const check of meant)
    finishCheck(check, [...known.get(check.id)!.filter(({ standardId }) => !isSeen(standardId)), ...looks], me)
}

export const equipmentHandlers: Handlers<typeof equipment> = {
  'GET /DeviceCheckRecord/findByCheckDevice'({ deviceId, checkTime }, me) {
    const mine = currentChecks(deviceId, checkTime).filter(
      ({ checkUserId, actualCheckTime }) => checkUserId === me.id && actualCheckTime?.startsWith(checkTime),
    )
    const details = [...itemsOf(mine).values()].flat().filter(({ isNormal }) => isNormal !== null)
    return mine[0]
      ? { id: mine[0].id, details: details.map(item => ({ ...item, checkResult: String(item.isNormal) })) }
      : null
  },

  'POST /DeviceCheckRecord/add': ({ deviceId, details }, me) =>
    add(
      deviceId,
      details.map(({ checkResult, ...item }) => ({
        ...item,
        isNormal: checkResult === null ? null : checkResult ? 1 : 0,
        isHandle: 0,
      })),
      me,
    ),

  'GET /DeviceCheckRecord/pageQueryApp'({ underTeam, ...paging }, me) {
    const own = scopeOf(me.orgId)
    const visits = pageOfVisits(inArray(devices.teamId, unitsOf({ orgId: underTeam }, me)), paging)
    return mapPage(visits, checks => {
      const machines = rowsById(
        devices,
        checks.map(({ deviceId }) => deviceId),
      )
      const faultsOf = faultsOfVisits(checks)
      const nameOf = namesOf(checks.map(({ checkUserId }) => checkUserId))
      return checks.map(check => {
        const device = machines.get(check.deviceId)!
        return {
          ...device,
          id: check.id,
          isOwner: Number(own.includes(device.teamId)),
          exNum: faultsOf(check.id) || null,
          checkUserName: nameOf(check.checkUserId),
          updatedTime: check.actualCheckTime!,
        }
      })
    })
  },

  'GET /DeviceCheckRecord/countDeviceBy': (_, me) =>
    new Set(openFaults(scopeOf(me.orgId)).map(({ device }) => device.id)).size,
  'GET /DeviceCheckResult/countDeviceAbnormal'(_, me) {
    const teams = orgNames()
    const machines = new Map(openFaults(scopeOf(me.orgId)).map(({ device }) => [device.id, device]))
    const deviceAbnormal: Record<string, number> = {}
    for (const { teamId } of machines.values()) {
      const name = teams.get(teamId) ?? ''
      deviceAbnormal[name] = (deviceAbnormal[name] ?? 0) + 1
    }
    return { deviceAbnormal, num: machines.size }
  },

  'GET /DeviceCheckResult/deviceAbnormalDetail': ({ recordIds }, me) =>
    openFaults(scopeOf(districtOf(me.orgId).id))
      .filter(({ device }) => recordIds.split(',').includes(device.id))
      .map(({ standard, fault }) => ({ ...standard, ...fault, checkResult: fault.description })),
}
