import type { devices as endpoints } from '../../../contract/devices/endpoints'
import { groupBy } from '../../core/groups'
import { findRow } from '../../core/rows'
import type { Handlers } from '../../core/session'
import { isWithin, scopeOf } from '../directory/service'
import { currentChecks, findDevice, itemsOf, openFaults, withLiable } from './service'
import { spotChecks } from './tables'

export const devicesHandlers: Handlers<typeof endpoints> = {
  'GET /DeviceCheckResult/deviceAbnormal'({ orgId }, me) {
    const found = openFaults(!orgId ? scopeOf(me.orgId) : isWithin(orgId, me.orgId) ? scopeOf(orgId) : [])
    const byDevice = groupBy(found, ({ device }) => device.id)
    return withLiable([...byDevice.values()].map(([first]) => first!.device)).map(device => ({
      ...device,
      deviceId: device.id,
      deviceCheckResultList: byDevice
        .get(device.id)!
        .map(({ standard: { checkBody }, fault: { description } }) => ({ checkBody, description })),
    }))
  },

  'GET /DeviceCheckRecord/findDetailMergeCycle'({ id = '', deviceId }) {
    const [device] = withLiable([findDevice(deviceId ?? findRow(spotChecks, id)?.deviceId ?? '')])
    const checks = currentChecks(device!.id)
    const items = itemsOf(checks)
    return checks.map(check => {
      const details = items.get(check.id)!
      return {
        ...device!,
        deviceId: device!.id,
        id: check.id,
        checkTaskName: `${device!.deviceName}点检`,
        cycleName: check.checkCycle,
        isChecked: String(check.isChecked),
        uncheckNum: details.filter(({ isNormal }) => isNormal === null).length,
        signatureVo: check,
        details: details.map(item => ({ ...item, checkResult: item.description })),
      }
    })
  },
}
