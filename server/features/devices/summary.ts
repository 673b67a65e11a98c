import { and, asc, eq, exists, gte, inArray, lt, lte, or, type SQL } from 'drizzle-orm'
import type { devices as endpoints, MonthLine, Outcome } from '../../../contract/devices/endpoints'
import { db } from '../../core/database'
import { monthOf, today } from '../../core/dates'
import { groupBy } from '../../core/groups'
import { mapPage, pageOf } from '../../core/paging'
import type { Handlers, Me, Only } from '../../core/session'
import { named, unitsOf } from '../archive/service'
import { idsByName, namesOf } from '../directory/service'
import { faults, devices, spotChecks } from './tables'
import { findDevice, standardsOf, withLiable, type Device, type SpotCheck } from './service'

interface MonthSearch {
  blurry?: string
  deviceId?: string
  checkUserId?: string
  yearMonth?: string
}

/** What counts for a month: what was done in it, and what was missed when its period ended. */
function inMonth(yearMonth = today()): SQL {
  const { first, last } = monthOf(yearMonth)
  return and(
    gte(spotChecks.countsOn, first),
    lte(spotChecks.countsOn, last),
    or(eq(spotChecks.isChecked, 1), lt(spotChecks.lastDay, today())),
  )!
}

/** The devices that take checks, or those among them that somebody has checked in that month. */
export function devicesOfMonth({ blurry, deviceId, checkUserId, yearMonth }: MonthSearch, me: Me) {
  const units = unitsOf({ orgId: me.orgId }, me)
  const checkedBy = (checkers: string[]) =>
    exists(
      db
        .select({ id: spotChecks.id })
        .from(spotChecks)
        .where(and(eq(spotChecks.deviceId, devices.id), inMonth(yearMonth), inArray(spotChecks.checkUserId, checkers))),
    )
  const checkers = blurry?.trim() ? idsByName(blurry, units) : []
  return and(
    inArray(devices.teamId, units),
    eq(devices.isCheck, 1),
    deviceId ? eq(devices.id, deviceId) : undefined,
    checkUserId ? checkedBy([checkUserId]) : undefined,
    checkers.length ? or(named(blurry, units), checkedBy(checkers)) : named(blurry, units),
  )
}

/** Each thing that is looked at at these devices, with what was found on each day of the month. */
function monthLines(deviceIds: string[], yearMonth?: string): Map<string, MonthLine[]> {
  const checks = db
    .select()
    .from(spotChecks)
    .where(and(inArray(spotChecks.deviceId, deviceIds), inMonth(yearMonth)))
    .orderBy(asc(spotChecks.countsOn))
    .all()
  const faulty = checks.filter(({ faultNum }) => faultNum).map(({ id }) => id)
  const found = new Set(
    db
      .select({ checkId: faults.checkId, standardId: faults.standardId })
      .from(faults)
      .where(inArray(faults.checkId, faulty))
      .all()
      .map(({ checkId, standardId }) => checkId + standardId),
  )
  const nameOf = namesOf(checks.map(({ checkUserId }) => checkUserId))
  const groups = groupBy(checks, ({ deviceId, checkCycle }) => deviceId + checkCycle)
  const outcomeOf = (check: SpotCheck, standardId: string): Outcome =>
    !check.isChecked || check.skipped.includes(standardId)
      ? 'omit'
      : found.has(check.id + standardId)
        ? 'abnormal'
        : 'normal'

  const lines = standardsOf(deviceIds).map(({ id, deviceId, checkBody, checkCycle }) => {
    const line = { checkBody, checkCycle, checkUserName: '', normal: 0, abnormal: 0, omit: 0 } as MonthLine
    for (const check of groups.get(deviceId + checkCycle) ?? []) {
      const outcome = outcomeOf(check, id)
      line[outcome]++
      line[`day${Number(check.countsOn.slice(8))}`] = outcome
      line.checkUserName = nameOf(check.checkUserId) || line.checkUserName
    }
    return { deviceId, line }
  })
  return new Map(
    [...groupBy(lines, ({ deviceId }) => deviceId)].map(([id, rows]) => [id, rows.map(({ line }) => line)]),
  )
}

/** The devices of a month, each with what was found at its items. */
export function describeMonth(rows: Device[], yearMonth?: string) {
  const lines = monthLines(
    rows.map(({ id }) => id),
    yearMonth,
  )
  return withLiable(rows).map(device => {
    const ofDevice = lines.get(device.id) ?? []
    return {
      ...device,
      deviceId: device.id,
      checkUserName: ofDevice.find(({ checkUserName }) => checkUserName)?.checkUserName ?? '',
      children: ofDevice.map(({ checkBody, checkCycle, normal, abnormal, omit }) => ({
        checkBody,
        checkCycle,
        checkedNum: normal + abnormal,
        abnormalNum: abnormal,
        omitNum: omit,
      })),
    }
  })
}

type Summary = 'summaryPageApp' | 'summaryDetailApp'

export const summaryHandlers: Handlers<Only<typeof endpoints, `GET /DeviceCheckRecord/${Summary}`>> = {
  'GET /DeviceCheckRecord/summaryPageApp': ({ page, size, ...search }, me) =>
    mapPage(pageOf(devices, devicesOfMonth(search, me), { page, size }, [asc(devices.deviceCode)]), rows =>
      describeMonth(rows, search.yearMonth),
    ),
  'GET /DeviceCheckRecord/summaryDetailApp': ({ deviceId, yearMonth }, me) =>
    monthLines([findDevice(deviceId, me).id], yearMonth).get(deviceId) ?? [],
}
