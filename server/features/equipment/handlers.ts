import { and, desc, eq, inArray } from 'drizzle-orm'
import type { equipment } from '../../../contract/equipment/endpoints'
import { db } from '../../core/database'
import { mapPage } from '../../core/paging'
import { refuse } from '../../core/refusal'
import { rowsById } from '../../core/rows'
import type { Handlers, Me } from '../../core/session'
import { unitsOf } from '../archive/service'
import {
  currentChecks,
  itemsOfVisits,
  mayWorkOn,
  openFaults,
  pageOfVisits,
  shownFaults,
  visitDevice,
} from '../devices/service'
import { devices, visits } from '../devices/tables'
import { districtOf, namesOf, orgNames, scopeOf } from '../directory/service'
import { checkedDay } from '../workDays/service'

/** What somebody has noted at a device on a day. He can add to it, unless he has signed it. */
const notedBy = (me: Me, deviceId: string, day: string) =>
  db
    .select()
    .from(visits)
    .where(
      and(
        eq(visits.deviceId, deviceId),
        eq(visits.day, day),
        eq(visits.checkUserId, me.id),
        eq(visits.signatureUrl, ''),
      ),
    )
    .orderBy(desc(visits.checkTime))
    .limit(1)
    .get()

export const equipmentHandlers: Handlers<typeof equipment> = {
  'GET /DeviceCheckRecord/findByCheckDevice'({ deviceId, checkTime }, me) {
    const visit = notedBy(me, deviceId, checkedDay(me.id, checkTime))
    if (!visit) return null
    // What has been put right since can be found again.
    const details = itemsOfVisits([visit])
      .get(visit.id)!
      .filter(({ isNormal, isHandle }) => isNormal !== null && !(isNormal && isHandle))
    return { id: visit.id, details: details.map(item => ({ ...item, checkResult: String(item.isNormal) })) }
  },

  'POST /DeviceCheckRecord/add'({ deviceId, checkTime, details }, me) {
    const day = checkedDay(me.id, checkTime)
    const checks = currentChecks(deviceId, day)
    if (!checks.length) refuse('该设备今天没有需要点检的项目')
    const looks = details.map(({ checkResult, ...item }) => ({
      ...item,
      isAbnormal: checkResult === null ? null : checkResult ? (1 as const) : (0 as const),
      isHandle: 0,
    }))
    const isCounted = visitDevice(checks, looks, me, {
      begun: checkTime,
      earlier: notedBy(me, deviceId, day),
      isWhole: true,
    })
    if (!isCounted) refuse('点检结果不能为空')
  },

  'GET /DeviceCheckRecord/pageQueryApp'({ underTeam, ...paging }, me) {
    return mapPage(pageOfVisits(inArray(devices.teamId, unitsOf({ orgId: underTeam }, me)), paging), rows => {
      const machines = rowsById(
        devices,
        rows.map(({ deviceId }) => deviceId),
      )
      const nameOf = namesOf(rows.map(({ checkUserId }) => checkUserId))
      return rows.map(visit => {
        const device = machines.get(visit.deviceId)!
        return {
          ...device,
          id: visit.id,
          isOwner: Number(mayWorkOn(device, me)),
          exNum: visit.faultNum || null,
          uncheckNum: visit.seen.filter(({ isNormal }) => isNormal === null).length,
          checkUserName: nameOf(visit.checkUserId),
          updatedTime: visit.checkTime,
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
    shownFaults(
      openFaults(scopeOf(districtOf(me.orgId).id)).filter(({ device }) => recordIds.split(',').includes(device.id)),
    ),
}
