/*
 * Answers the requests about maintenance plans and maintenance records. The queries behind the
 * lists come from `records`, the printed lists from `reports`, and new records are written by
 * `maintain`. Lists of plans and devices are gathered whole and then cut by `slice`, while the
 * plain list of records is paged by `pageOf`. Where one device or one record is asked for,
 * `findKnownDevice` looks the device up for the person who asks and tells up to when he may read
 * its records.
 */
import { eq, inArray, or } from 'drizzle-orm'
import type { maintenance } from '../../../contract/maintenance/endpoints'
import { db } from '../../core/database'
import { filled } from '../../core/forms'
import { mapPage, pageOf, slice } from '../../core/paging'
import { must } from '../../core/refusal'
import { findRow, rowsById } from '../../core/rows'
import type { Handlers, Me } from '../../core/session'
import { findKnownDevice, maintain, mayWorkOn, planOf, withLiable } from '../devices/service'
import { devices, maintainPlans, maintainRecords } from '../devices/tables'
import { scopeOf } from '../directory/service'
import { findPlans, maintainedDevices, plansWhere, recordsOfDevice, shown } from './records'
import { reports } from './reports'

type Form = Parameters<typeof maintain>[0]
/**
 * Both paths for a new record share this. `filled` refuses a description that is only a blank
 * before `maintain` is reached.
 */
const record = (form: Form, me: Me) =>
  maintain({ ...form, description: filled(form.description, '保养描述为必填项') }, me)

export const maintenanceHandlers: Handlers<typeof maintenance> = {
  ...reports,

  'GET /DeviceMaintainPlan/page': ({ page, size, ...filter }, me) => slice(findPlans(filter, me), { page, size }),
  'GET /DeviceMaintainPlan/findByDeviceId': ({ id }, me) =>
    must(plansWhere(eq(maintainPlans.deviceId, findKnownDevice(id, me).device.id), me)[0], '该设备没有保养计划'),

  'POST /DeviceMaintainRecord/saveAndHandel': record,
  'POST /DeviceMaintainRecord/add': record,

  'GET /DeviceMaintainRecord/pageGroupByDeviceId': ({ page, size, ...filter }, me) =>
    slice(maintainedDevices(filter, me), { page, size }),
  'GET /DeviceMaintainRecord/list': recordsOfDevice,

  'GET /DeviceMaintainRecord/pageQueryApp'(paging, me) {
    const own = db
      .select({ id: devices.id })
      .from(devices)
      .where(inArray(devices.teamId, scopeOf(me.orgId)))
    // Either is enough: the device belongs to a team in his scope, or he did the work himself. So
    // his own records stay listed when the device is with another team.
    const known = or(inArray(maintainRecords.deviceId, own), eq(maintainRecords.maintainUserId, me.id))
    return mapPage(pageOf(maintainRecords, known, paging), rows => {
      const machines = rowsById(
        devices,
        rows.map(({ deviceId }) => deviceId),
      )
      // Each device meets its record by index, so the order of `rows` must be kept up to here. The
      // record is spread after the device, which makes `id` that of the record, as `findById`
      // expects it.
      return withLiable(rows.map(({ deviceId }) => machines.get(deviceId)!)).map((device, index) => ({
        ...device,
        ...rows[index]!,
        isOwner: Number(mayWorkOn(device, me)),
      }))
    })
  },

  'GET /DeviceMaintainRecord/findById'({ id }, me) {
    const record = must(findRow(maintainRecords, id), '保养记录不存在')
    const { device, until } = findKnownDevice(record.deviceId, me)
    // A record written after `until` gets the same answer as one that does not exist.
    const [found] = shown([must(record.createdTime <= until && record, '保养记录不存在')])
    return {
      ...device,
      ...found!,
      maintainCycle: planOf(found!.deviceId)?.maintainCycle ?? '',
      createdName: found!.maintainUserName,
    }
  },
}
