/*
 * Connects the spare parts endpoints with the queries, the registration and the reports. Each list
 * handler takes page and size off the input and passes the remaining filter on together with the
 * caller, whose unit limits what is found. Records are paged by the database query, whereas
 * monthly amounts and their parts are computed in full and then cut by slice.
 */
import { asc, desc, eq, inArray, max } from 'drizzle-orm'
import type { spareParts as endpoints } from '../../../contract/spareParts/endpoints'
import { db } from '../../core/database'
import { mapPage, pageOf, slice } from '../../core/paging'
import { must } from '../../core/refusal'
import type { Handlers } from '../../core/session'
import { devices } from '../devices/tables'
import { isWithin, scopeOf } from '../directory/service'
import { amountsOf, findRecord, goodsOf, goodsOfAmount, newestFirst, recordsWhere, shown } from './records'
import { register } from './registration'
import { reports } from './reports'
import { replacements } from './tables'

export const sparePartsHandlers: Handlers<typeof endpoints> = {
  ...reports,

  'POST /DeviceReplace/add': register,

  'GET /DeviceReplace/selector'({ teamId, orgId }, me) {
    // The narrowest unit that was sent wins, and the caller's own is the fallback. A unit outside
    // the caller's leaves an empty list of teams, which matches no device.
    const unit = teamId ?? orgId ?? me.orgId
    // The left join keeps devices that never had a part fitted. Their max is null, which SQLite
    // puts last in descending order, so recently served devices lead.
    return db
      .select({ device: devices })
      .from(devices)
      .leftJoin(replacements, eq(replacements.deviceId, devices.id))
      .where(inArray(devices.teamId, isWithin(unit, me.orgId) ? scopeOf(unit) : []))
      .groupBy(devices.id)
      .orderBy(desc(max(replacements.updatedTime)), asc(devices.deviceCode))
      .all()
      .map(({ device }) => device)
  },

  'GET /DeviceReplace/pageQueryApp': ({ page, size, ...filter }, me) =>
    mapPage(pageOf(replacements, recordsWhere(filter, me), { page, size }, newestFirst), shown),

  'GET /DeviceReplace/find'({ id }, me) {
    // A record of a unit outside the caller's scope is refused with the same message as one that
    // does not exist.
    const record = must(findRecord(id, me), '换件记录不存在')
    return { ...record, ...shown([record])[0]!, deviceReplaceGoods: goodsOf([id]) }
  },

  'GET /DeviceReplace/pageSummaryQuery': ({ page, size, ...filter }, me) =>
    slice(amountsOf(filter, me), { page, size }),
  'GET /DeviceReplace/pageSummaryId': ({ page, size, ...filter }, me) =>
    slice(goodsOfAmount(filter, me), { page, size }),
}
