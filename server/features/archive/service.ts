import { and, asc, eq, inArray, or } from 'drizzle-orm'
import type { Device } from '../../../contract/archive/endpoints'
import { db } from '../../core/database'
import { findRow, rowsById } from '../../core/rows'
import { contains, equals } from '../../core/search'
import type { Me } from '../../core/session'
import { withLiable, type Device as DeviceRow } from '../devices/service'
import { deviceCategories, devices } from '../devices/tables'
import { districtOf, findOrg, idsByName, scopeOf } from '../directory/service'

export interface Search {
  orgId?: string
  teamId?: string
  categoryId?: string
  deviceStatus?: number
  isCheck?: number
  type?: number
  blurry?: string
}

/** Nobody names his own district. */
const unitOf = ({ orgId, teamId, type }: Search, me: Me): string =>
  (type === 1 ? me.orgId : (teamId ?? orgId)) || districtOf(me.orgId).id

/** Machines are known to the whole district: teams work on each other's. */
export function unitsOf(search: Search, me: Me): string[] {
  const reach = scopeOf(districtOf(me.orgId).id)
  return scopeOf(unitOf(search, me)).filter(id => reach.includes(id))
}

/** What the head of a report tells of such a search. */
export const factsOf = (search: Search, me: Me) => ({
  所属组织: findOrg(unitOf(search, me))?.label,
  设备分类: findRow(deviceCategories, search.categoryId ?? '')?.categoryName,
  搜索内容: search.blurry?.trim(),
})

/** Part of a name, code or model, or of the name of who looks after the device. */
export const named = (blurry: string | undefined) =>
  or(
    contains(blurry, devices.deviceName, devices.deviceCode, devices.specsModel),
    blurry?.trim() ? inArray(devices.liableId, idsByName(blurry)) : undefined,
  )

export function matching({ categoryId, deviceStatus, isCheck, blurry, ...unit }: Search, me: Me) {
  const units = unitsOf(unit, me)
  return and(
    inArray(devices.teamId, units),
    categoryId ? eq(devices.categoryId, categoryId) : undefined,
    equals(devices.deviceStatus, deviceStatus),
    equals(devices.isCheck, isCheck),
    named(blurry),
  )
}

export const findDevices = (search: Search, me: Me): DeviceRow[] =>
  db.select().from(devices).where(matching(search, me)).orderBy(asc(devices.deviceCode)).all()

/** Devices as they travel, each with its category and who looks after it. */
export function described<Row extends DeviceRow>(rows: Row[]) {
  const categories = rowsById(
    deviceCategories,
    rows.map(({ categoryId }) => categoryId),
  )
  return withLiable(rows).map(row => ({ ...row, deviceCategory: categories.get(row.categoryId) ?? null }))
}

export const shown = (rows: DeviceRow[]): Device[] => described(rows)
