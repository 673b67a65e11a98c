import { asc, desc, eq } from 'drizzle-orm'
import type { devices as endpoints } from '../../../contract/devices/endpoints'
import { db } from '../../core/database'
import { groupBy } from '../../core/groups'
import { findRow } from '../../core/rows'
import type { Handlers } from '../../core/session'
import { isWithin, namesOf, scopeOf } from '../directory/service'
import { checkCycles, openFaults } from './service'
import { deviceCheckItems, deviceChecks, devices } from './tables'

const itemsOf = (checkId: string) =>
  db
    .select()
    .from(deviceCheckItems)
    .where(eq(deviceCheckItems.checkId, checkId))
    .orderBy(asc(deviceCheckItems.sort))
    .all()

const shown = (device: typeof devices.$inferSelect, nameOf: ReturnType<typeof namesOf>) => ({
  ...device,
  deviceId: device.id,
  liableName: nameOf(device.liableId),
})

export const devicesHandlers: Handlers<typeof endpoints> = {
  'GET /DeviceCheckResult/deviceAbnormal'({ orgId }, me) {
    const found = openFaults(!orgId ? scopeOf(me.orgId) : isWithin(orgId, me.orgId) ? scopeOf(orgId) : [])
    const nameOf = namesOf(found.map(({ device }) => device.liableId))
    return [...groupBy(found, ({ device }) => device.id).values()].map(faults => ({
      ...shown(faults[0]!.device, nameOf),
      deviceCheckResultList: faults.map(({ item: { checkBody, description } }) => ({ checkBody, description })),
    }))
  },

  'GET /DeviceCheckRecord/findDetailMergeCycle'({ id = '', deviceId }) {
    const wanted = deviceId ?? findRow(deviceChecks, id)?.deviceId ?? ''
    const device = findRow(devices, wanted)
    if (!device) return []
    const checks = db
      .select()
      .from(deviceChecks)
      .where(eq(deviceChecks.deviceId, device.id))
      .orderBy(desc(deviceChecks.checkDate))
      .all()
    const current = checkCycles.flatMap(cycle => checks.find(({ checkCycle }) => checkCycle === cycle) ?? [])
    return current.map(check => {
      const items = itemsOf(check.id)
      const nameOf = namesOf([device.liableId, ...items.map(({ handleBy }) => handleBy)])
      return {
        ...shown(device, nameOf),
        id: check.id,
        checkTaskName: `${device.deviceName}${check.checkCycle}点检`,
        cycleName: check.checkCycle,
        isChecked: String(check.isChecked),
        uncheckNum: items.filter(({ isNormal }) => isNormal === null).length,
        signatureVo: check,
        details: items.map(item => ({
          ...item,
          checkCycle: check.checkCycle,
          checkResult: item.description,
          handleByName: nameOf(item.handleBy),
        })),
      }
    })
  },
}
