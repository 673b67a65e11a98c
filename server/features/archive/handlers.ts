/*
 * Answers the read requests of the device archive: lists, pages, single devices, a PDF report, and
 * the categories and check standards that go with them. A search becomes a condition limited to
 * the asker's district, and the rows found then pass through shown or described, which add the
 * category and the person in charge. No device is changed here; the export only stores a report.
 */
import { and, asc, desc, eq, inArray, sql } from 'drizzle-orm'
import type { archive } from '../../../contract/archive/endpoints'
import { DeviceStatus } from '../../../contract/core/checkModel'
import { mapPage, pageOf } from '../../core/paging'
import { tableFrom } from '../../core/reportLayout'
import { storeReport } from '../../core/reports'
import { rowsById } from '../../core/rows'
import { equals } from '../../core/search'
import type { Handlers, Me } from '../../core/session'
import {
  findDevice,
  findKnownDevice,
  isInUse,
  mayWorkOn,
  openMaintenance,
  planOf,
  standardsOf,
  withLiable,
} from '../devices/service'
import { deviceCategories, devices } from '../devices/tables'
import { scopeOf } from '../directory/service'
import { described, factsOf, findDevices, matching, named, shown, unitsOf } from './service'

const states = DeviceStatus.toDictMap()
/**
 * The device is looked up for the asker first, and the standards are then read by the id of the
 * row found, not by the id sent.
 */
const standards = ({ deviceId }: { deviceId: string }, me: Me) =>
  standardsOf([findKnownDevice(deviceId, me).device.id]).map(standard => ({ ...standard, description: '' }))

export const archiveHandlers: Handlers<typeof archive> = {
  'GET /Device/query': (search, me) => shown(findDevices(search, me)),
  'GET /Device/pageQuery': ({ page, size, liableId, ...search }, me) =>
    mapPage(
      pageOf(
        devices,
        // Whoever is named, everybody sees his own.
        liableId ? eq(devices.liableId, me.id) : matching(search, me),
        { page, size },
        [asc(devices.deviceCode)],
      ),
      shown,
    ),

  'GET /Device/pageQueryApp'({ page, size, underTeam, isCheck, blurry }, me) {
    // own only affects the sorting below; units decides what is found, so another team's devices
    // can be listed too.
    const own = scopeOf(me.orgId)
    const units = unitsOf({ orgId: underTeam }, me)
    const where = and(
      inArray(devices.teamId, units),
      equals(devices.isCheck, isCheck),
      isCheck ? isInUse : undefined,
      named(blurry),
    )
    // SQLite gives 1 or 0 for the inArray test, so descending order puts devices of the asker's
    // own units first. The code settles the order of devices created at the same time.
    const order = [desc(sql`${inArray(devices.teamId, own)}`), desc(devices.createdTime), asc(devices.deviceCode)]
    return mapPage(pageOf(devices, where, { page, size }, order), rows => {
      const tasks = openMaintenance(rows.map(({ id }) => id))
      return withLiable(rows).map(device => ({
        ...device,
        name: device.deviceName,
        isOwner: Number(mayWorkOn(device, me)),
        updatedTime: planOf(device.id)?.dueDay ?? '',
        taskId: tasks.get(device.id) ?? '',
      }))
    })
  },

  'GET /Device/find': ({ id }, me) => described([findKnownDevice(id, me).device])[0]!,
  'GET /Device/findDeviceBoById': ({ id }, me) => shown([findDevice(id, me)])[0]!,

  'GET /Device/exportPdf'(sent, me) {
    // Teams name no unit, but mean their own devices.
    const search = { type: sent.orgId ? undefined : 1, ...sent }
    // Head and table use the same search, so both speak of the same unit. A type that was sent
    // wins over the default, because sent is spread last.
    return storeReport({
      title: '设备档案统计表',
      facts: { ...factsOf(search, me), 设备状态: states[search.deviceStatus ?? -1] },
      tables: [
        tableFrom(described(findDevices(search, me)), {
          设备名称: device => device.deviceName,
          设备编码: device => device.deviceCode,
          规格型号: device => device.specsModel,
          设备分类: device => device.deviceCategory?.categoryName,
          设备状态: device => states[device.deviceStatus],
          包机人: device => device.liableName,
          '安装/存放地点': device => device.useSite,
        }),
      ],
    })
  },

  'GET /DeviceCategory/query'(unit, me) {
    // Many devices can share a category; rowsById keeps one row for each id.
    const used = findDevices(unit, me).map(({ categoryId }) => categoryId)
    return [...rowsById(deviceCategories, used).values()]
  },
  'GET /DeviceCheckStandard/query': standards,
  'GET /DeviceCheckStandard/search': standards,
}
