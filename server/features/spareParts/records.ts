/*
 * Reads replacements in two ways that follow different rules of ownership. Lists and single
 * records go by the unit whose work it was, stored in unitId. Monthly amounts go by the team that
 * had the device on the day of each replacement, whoever did the work. An amount carries an id
 * made of device and month, and that id leads back to the replacements and goods behind it. The
 * handlers and the reports share these functions, so a change here reaches both.
 */
import { and, asc, between, desc, eq, exists, inArray, sql } from 'drizzle-orm'
import { costOf } from '../../../contract/core/amounts'
import type { In } from '../../../contract/core/endpoint'
import type {
  DeviceAmount,
  DeviceReplace,
  DeviceReplaceGoods,
  spareParts,
} from '../../../contract/spareParts/endpoints'
import { OUTSIDER } from '../../../contract/spareParts/rules'
import { db } from '../../core/database'
import { rowsById } from '../../core/rows'
import { contains } from '../../core/search'
import type { Me } from '../../core/session'
import { everHadBy, teamOn } from '../devices/service'
import { devices } from '../devices/tables'
import { isWithin, namesOf, scopeOf } from '../directory/service'
import { replacementGoods, replacements } from './tables'

type Input<Name extends keyof typeof spareParts> = In<(typeof spareParts)[Name]>
type Replacement = typeof replacements.$inferSelect

/**
 * Days are compared as text, so 31 serves for short months too: 2020-02-29 lies between 2020-02-01
 * and 2020-02-31. This needs replaceTime to be stored as YYYY-MM-DD.
 */
const ofMonth = (month: string) => between(replacements.replaceTime, `${month}-01`, `${month}-31`)

/** What somebody may see: the work of his unit and of those below it, or of some of these. */
function within(me: Me, units: (string | undefined)[] = []) {
  const scope = scopeOf(me.orgId)
  // Blank and undefined units are dropped, and if none is left the whole scope applies. The filter
  // runs over the caller's scope, so naming a foreign unit adds nothing to it.
  const wanted = units.filter(Boolean)
  // A district names the teams below it, but means its own people too.
  return inArray(
    replacements.unitId,
    wanted.length ? scope.filter(id => id === me.orgId || wanted.includes(id)) : scope,
  )
}

export function recordsWhere(
  {
    blurry,
    categoryId,
    replaceTimeYYYYMM: month,
    userOrgId,
    orgId,
    orgIdList = [],
  }: Omit<Input<'GET /DeviceReplace/pageQueryApp'>, 'page' | 'size'>,
  me: Me,
) {
  const named = contains(blurry, replacementGoods.goodsName, replacementGoods.goodsCode, replacementGoods.specsModel)
  // Conditions that are undefined are left out by and(). The goods are searched with exists and
  // not with a join, because a record with two matching parts would otherwise appear twice and
  // upset the pages.
  return and(
    within(me, [userOrgId, ...(orgId ? scopeOf(orgId) : []), ...orgIdList]),
    month ? ofMonth(month) : undefined,
    named &&
      exists(
        db
          .select({ id: replacementGoods.id })
          .from(replacementGoods)
          .where(and(eq(replacementGoods.replacementId, replacements.id), named)),
      ),
    categoryId
      ? inArray(
          replacements.deviceId,
          db.select({ id: devices.id }).from(devices).where(eq(devices.categoryId, categoryId)),
        )
      : undefined,
  )
}

/**
 * Many records can share a day, so the id settles their order and keeps it the same from page to
 * page.
 */
export const newestFirst = [desc(replacements.replaceTime), desc(replacements.id)]

/**
 * Devices and names are fetched once for the whole list, and the result has one entry per row in
 * the same order. Each deviceId must still have its row, as the device is taken for granted here.
 */
export function shown(rows: Replacement[]): DeviceReplace[] {
  const machines = rowsById(
    devices,
    rows.map(({ deviceId }) => deviceId),
  )
  const nameOf = namesOf(rows.map(({ replaceUserId }) => replaceUserId))
  return rows.map(row => ({
    ...row,
    device: machines.get(row.deviceId)!,
    replaceUserName: row.replaceUserId ? nameOf(row.replaceUserId) : OUTSIDER,
  }))
}

export const findRecord = (id: string, me: Me): Replacement | undefined =>
  db
    .select()
    .from(replacements)
    .where(and(eq(replacements.id, id), within(me)))
    .get()

export const goodsOf = (replacementIds: string[]): DeviceReplaceGoods[] =>
  db
    .select()
    .from(replacementGoods)
    .where(inArray(replacementGoods.replacementId, replacementIds))
    .orderBy(asc(replacementGoods.replacementId), asc(replacementGoods.sort))
    .all()

/**
 * Both ends are included, and an upper limit of 0 means none: 10 passes with 0 and 0, and 3 passes
 * with 3 and 4.
 */
const isBetween = (amount: number, least = 0, most = 0) => amount >= least && (!most || amount <= most)

/** Names the parts that were fitted to a device in a month. */
const idOf = (deviceId: string, month: string) => `${deviceId}_${month}`
/**
 * Reverses idOf. It splits at the last underscore because a device id may contain some itself:
 * drill_2_2020-03 gives drill_2 and 2020-03.
 */
export const partsOfId = (id: string) => {
  const end = id.lastIndexOf('_')
  return { deviceId: id.slice(0, end), month: id.slice(end + 1) }
}

/** The parts that were fitted in a month to what these units had on the day, whoever has fitted them. */
const fittedFor = (unit: string, month: string, me: Me) => {
  // A unit outside the caller's becomes an empty list, and then nothing matches.
  const units = isWithin(unit, me.orgId) ? scopeOf(unit) : []
  // The team is worked out for the day of each replacement, so a device that changes hands within
  // a month is divided between its teams.
  return and(everHadBy(units), inArray(teamOn(replacements.replaceTime), units), ofMonth(month))
}

/** What the parts of each device of a unit cost in a month, the dearest first. */
export function amountsOf(
  { orgId, mouth, startMoeny, endMoeny }: Omit<Input<'GET /DeviceReplace/pageSummaryQuery'>, 'page' | 'size'>,
  me: Me,
): DeviceAmount[] {
  const month = mouth.slice(0, 7)
  // Sums of reals can carry a binary tail, which would show up in the result and spoil the
  // comparison with the limits.
  const moeny = sql<number>`round(sum(${replacements.replaceMoney}), 2)`
  // The limits apply to the total of a device, so they can be checked only after grouping.
  return db
    .select({ device: devices, moeny })
    .from(replacements)
    .innerJoin(devices, eq(devices.id, replacements.deviceId))
    .where(fittedFor(orgId || me.orgId, month, me))
    .groupBy(devices.id)
    .orderBy(desc(moeny), asc(devices.deviceCode))
    .all()
    .filter(({ moeny }) => isBetween(moeny, startMoeny, endMoeny))
    .map(({ device, moeny }) => ({ ...device, moeny, replacsIds: idOf(device.id, month) }))
}

const cost = ({ price, replaceNum }: DeviceReplaceGoods) => costOf(price, replaceNum)
/**
 * The keys are the values of desc in the request. Any other value, such as the default 0, finds no
 * entry here, and goodsOfAmount then leaves the order as it is.
 */
const orders: Record<number, (a: DeviceReplaceGoods, b: DeviceReplaceGoods) => number> = {
  1: (a, b) => cost(a) - cost(b),
  2: (a, b) => cost(b) - cost(a),
  3: (a, b) => b.replaceNum - a.replaceNum,
  4: (a, b) => a.replaceNum - b.replaceNum,
}

/** What is behind the amount of a device, each with the team that had it then. */
export function replacementsOfAmount(replacsIds: string, me: Me) {
  // The id comes from the request, so it merely selects a device and a month; fittedFor still
  // limits the result to what the caller's unit had.
  const { deviceId, month } = partsOfId(replacsIds)
  return db
    .select({ id: replacements.id, teamId: teamOn(replacements.replaceTime) })
    .from(replacements)
    .innerJoin(devices, eq(devices.id, replacements.deviceId))
    .where(and(eq(devices.id, deviceId), fittedFor(me.orgId, month, me)))
    .all()
}

/** The parts behind the amount of a device. */
export function goodsOfAmount(
  {
    replacsIds,
    desc: order = 0,
    startMoeny,
    endMoeny,
  }: Omit<Input<'GET /DeviceReplace/pageSummaryId'>, 'page' | 'size'>,
  me: Me,
): DeviceReplaceGoods[] {
  // Here the limits apply to the cost of each part, not to the total of the device. Sorting is
  // stable, so parts that tie stay in the order of goodsOf, by replacement and then by sort.
  return goodsOf(replacementsOfAmount(replacsIds, me).map(({ id }) => id))
    .filter(goods => isBetween(cost(goods), startMoeny, endMoeny))
    .sort(orders[order] ?? (() => 0))
}
