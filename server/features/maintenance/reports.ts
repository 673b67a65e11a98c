/*
 * Prints the lists of maintenance as reports: one of devices with their last maintenance, one of
 * the records of a single device. Both take their rows from the functions that also serve the
 * lists, so the same filter and the same limits for the reader apply. The facts above each table
 * tell what was asked for, and `storeReport` receives both together.
 */
import type { maintenance } from '../../../contract/maintenance/endpoints'
import { fromTo, tableFrom } from '../../core/reportLayout'
import { storeReport } from '../../core/reports'
import type { Handlers } from '../../core/session'
import { factsOf } from '../archive/service'
import { findKnownDevice } from '../devices/service'
import { maintainedDevices, recordsOfDevice } from './records'

/**
 * Only these two endpoints are handled here; the type makes sure that both are there and that no
 * others are.
 */
type Reports = 'GET /DeviceMaintainRecord/mainPdf' | 'GET /DeviceMaintainRecord/pdf'

/** The same records as the lists, all of them. */
export const reports: Handlers<Pick<typeof maintenance, Reports>> = {
  'GET /DeviceMaintainRecord/mainPdf': (filter, me) =>
    storeReport({
      title: '保养记录统计表',
      facts: {
        ...factsOf(filter, me),
        保养时间: fromTo(filter.maintainTimeBegin, filter.maintainTimeEnd),
        保养人: filter.maintainUserId && me.name,
      },
      tables: [
        tableFrom(maintainedDevices(filter, me), {
          设备名称: row => row.deviceBo.deviceName,
          设备编码: row => row.deviceBo.deviceCode,
          设备型号: row => row.deviceBo.specsModel,
          // A device can be listed without having a plan, and then this cell has no value.
          保养周期: row => row.deviceMaintainPlanBo?.maintainCycle,
          包机人: row => row.deviceBo.liableName,
          所属组织: row => row.liableOrgName,
          // Keeps the day alone: `2026-03-01 09:10:00` becomes `2026-03-01`. A listed device has
          // at least one record, so there is a time to cut.
          上一次保养时间: row => row.lastMaintainTime.slice(0, 10),
        }),
      ],
    }),

  'GET /DeviceMaintainRecord/pdf'(filter, me) {
    // Looked up first for the facts, which name the device even when the range holds no records.
    // `recordsOfDevice` looks it up again, as it also needs to know up to when records may be
    // read.
    const { deviceName, deviceCode, specsModel, teamId } = findKnownDevice(filter.deviceId, me).device
    return storeReport({
      title: '保养记录详情',
      facts: {
        设备名称: deviceName,
        设备编码: deviceCode,
        设备型号: specsModel,
        ...factsOf({ teamId }, me),
        保养时间: fromTo(filter.maintainTimeBegin, filter.maintainTimeEnd),
      },
      tables: [
        tableFrom(recordsOfDevice(filter, me), {
          // The work is shown by its day, whereas the last column keeps the full time at which the
          // record was written.
          保养时间: record => record.maintainTime.slice(0, 10),
          保养描述: record => record.description,
          创建人: record => record.maintainUserName,
          创建时间: record => record.createdTime,
        }),
      ],
    })
  },
}
