/*
 * Works out, for a month, on which days each item of a device was normal, abnormal or missed.
 * `devicesOfMonth` only builds the filter that picks the devices; `monthOfDevices` then reads
 * visits and expired checks for all of them at once and folds them into one line per item.
 * `describeMonth` joins these lines to the device rows for the list and the PDF report, while the
 * detail handler returns them directly with their day entries. All of it is computed anew on each
 * request.
 */
import { and, asc, eq, exists, gte, inArray, lt, lte, or, sql } from 'drizzle-orm'
import type { SQLiteColumn } from 'drizzle-orm/sqlite-core'
import type { devices as endpoints, MonthLine, Outcome } from '../../../contract/devices/endpoints'
import { db } from '../../core/database'
import { monthOf, today } from '../../core/dates'
import { groupBy } from '../../core/groups'
import { mapPage, pageOf } from '../../core/paging'
import { equals } from '../../core/search'
import type { Handlers, Me, Only } from '../../core/session'
import { named, unitsOf } from '../archive/service'
import { idsByName, linesOfNames } from '../directory/service'
import { firstOpenDays } from '../workDays/service'
import { asksFor, isMissed, isOpen } from './due'
import { devices, dueChecks, visits } from './tables'
import { findDevice, standardsOf, withLiable, type Device } from './service'

interface MonthSearch {
  blurry?: string
  deviceId?: string
  checkUserId?: string
  yearMonth?: string
}

interface MonthOfDevice {
  lines: MonthLine[]
  /** All who have looked at it. */
  checkUserName: string
}

/**
 * Days are stored as text like 2027-06-02, so comparing them as text follows the calendar. Both
 * ends belong to the month, and without a month the current one is taken.
 */
const inMonth = (column: SQLiteColumn, yearMonth = today()) => {
  const { first, last } = monthOf(yearMonth)
  return and(gte(column, first), lte(column, last))
}

/** The devices that take checks, or those among them that somebody has checked in that month. */
export function devicesOfMonth({ blurry, deviceId, checkUserId, yearMonth }: MonthSearch, me: Me) {
  const units = unitsOf({ orgId: me.orgId }, me)
  // The subquery refers to the device of the outer query, so a device is found once however many
  // visits match.
  const checkedBy = (checkers: string[]) =>
    exists(
      db
        .select({ id: visits.id })
        .from(visits)
        .where(
          and(eq(visits.deviceId, devices.id), inMonth(visits.day, yearMonth), inArray(visits.checkUserId, checkers)),
        ),
    )
  // The search text may name a device or somebody who checked it that month. If it matches no
  // person, the search for the device stands alone.
  const checkers = blurry?.trim() ? idsByName(blurry) : []
  return and(
    inArray(devices.teamId, units),
    eq(devices.isCheck, 1),
    deviceId ? eq(devices.id, deviceId) : undefined,
    checkUserId ? checkedBy([checkUserId]) : undefined,
    checkers.length ? or(named(blurry), checkedBy(checkers)) : named(blurry),
  )
}

/**
 * Each thing that is looked at at these devices, with what was found on each day of the month. Something that was
 * abnormal on one visit was so that day. What nobody has looked at is missed once its period is over. With a checker
 * only what he has looked at counts: what was missed was missed by nobody.
 */
function monthOfDevices(deviceIds: string[], { yearMonth, checkUserId }: MonthSearch): Map<string, MonthOfDevice> {
  // The order by time decides in which order checkers are gathered, not the outcome of a day.
  const made = db
    .select({ day: visits.day, checkUserId: visits.checkUserId, seen: visits.seen })
    .from(visits)
    .where(
      and(
        inArray(visits.deviceId, deviceIds),
        inMonth(visits.day, yearMonth),
        equals(visits.checkUserId, checkUserId || undefined),
      ),
    )
    .orderBy(asc(visits.checkTime))
    .all()
  // A check whose last day is today can still be done, so it is left out. The person noted on the
  // check goes before the one who looks after the device now, as his first open day goes into
  // `isMissed`.
  const ofPast = db
    .select({ check: dueChecks, liableId: sql<string>`coalesce(${dueChecks.liableId}, ${devices.liableId})` })
    .from(dueChecks)
    .innerJoin(devices, eq(devices.id, dueChecks.deviceId))
    .where(
      and(
        inArray(dueChecks.deviceId, deviceIds),
        inMonth(dueChecks.lastDay, yearMonth),
        lt(dueChecks.lastDay, today()),
        isOpen,
      ),
    )
    .all()
  const firstOpen = firstOpenDays(ofPast.map(({ liableId }) => liableId))
  const missed = ofPast.flatMap(({ check, liableId }) => (isMissed(check, firstOpen(liableId)) ? check : []))
  const lineOf = linesOfNames(made.map(({ checkUserId }) => checkUserId))
  // One visit covers several items. Each gets the day and checker of its visit, so that they can
  // be regrouped by item.
  const looks = groupBy(
    made.flatMap(({ seen, ...visit }) => seen.map(one => ({ ...one, ...visit }))),
    ({ standardId }) => standardId,
  )
  // A due check belongs to a device and a cycle, not to an item, hence the joined key.
  const ended = groupBy(checkUserId ? [] : missed, ({ deviceId, checkCycle }) => deviceId + checkCycle)

  const lines = standardsOf(deviceIds).map(({ id, deviceId, checkBody, checkCycle }) => {
    const days = new Map<string, Outcome>()
    // Missed days go in first, on the last day of their period, so that a look on that same day
    // replaces them below. `asksFor` narrows the check to the items it still asks for.
    for (const check of ended.get(deviceId + checkCycle) ?? []) if (asksFor(check, id)) days.set(check.lastDay, 'omit')
    const checkers = new Set<string>()
    for (const { day, isNormal, checkUserId } of looks.get(id) ?? []) {
      // An item left out on a visit counts for nothing, and its checker is not named for it.
      if (isNormal === null) continue
      // Abnormal stays for the day: abnormal at 8 and normal at 12 gives abnormal, in either
      // order.
      if (days.get(day) !== 'abnormal') days.set(day, isNormal ? 'abnormal' : 'normal')
      checkers.add(checkUserId)
    }
    const line = {
      checkBody,
      checkCycle,
      checkUserName: lineOf(checkers),
      normal: 0,
      abnormal: 0,
      omit: 0,
    } as MonthLine
    for (const [day, outcome] of days) {
      // Each day has one outcome, so these count days and not visits: two normal looks on one day
      // add 1.
      line[outcome]++
      // 2027-06-02 becomes `day2`, without the leading zero.
      line[`day${Number(day.slice(8))}`] = outcome
    }
    return { deviceId, line, checkers }
  })
  // A device without standards gets no entry here, so both readers of the map fall back to empty
  // lines.
  return new Map(
    [...groupBy(lines, ({ deviceId }) => deviceId)].map(([id, rows]) => [
      id,
      { lines: rows.map(({ line }) => line), checkUserName: lineOf(rows.flatMap(({ checkers }) => [...checkers])) },
    ]),
  )
}

/** The devices of a month, each with what was found at its items. */
export function describeMonth(rows: Device[], search: MonthSearch) {
  const months = monthOfDevices(
    rows.map(({ id }) => id),
    search,
  )
  return withLiable(rows).map(device => {
    const { lines = [], checkUserName = '' } = months.get(device.id) ?? {}
    return {
      ...device,
      deviceId: device.id,
      checkUserName,
      children: lines.map(({ checkBody, checkCycle, checkUserName, normal, abnormal, omit }) => ({
        checkBody,
        checkCycle,
        checkUserName,
        checkedNum: normal + abnormal,
        abnormalNum: abnormal,
        omitNum: omit,
      })),
    }
  })
}

type Summary = 'summaryPageApp' | 'summaryDetailApp'

/**
 * The list is limited by the filter of `devicesOfMonth`. The detail has no such filter, so
 * `findDevice` has to refuse strangers before anything of the month is read.
 */
export const summaryHandlers: Handlers<Only<typeof endpoints, `GET /DeviceCheckRecord/${Summary}`>> = {
  'GET /DeviceCheckRecord/summaryPageApp': ({ page, size, ...search }, me) =>
    mapPage(pageOf(devices, devicesOfMonth(search, me), { page, size }, [asc(devices.deviceCode)]), rows =>
      describeMonth(rows, search),
    ),
  'GET /DeviceCheckRecord/summaryDetailApp': ({ deviceId, ...search }, me) =>
    monthOfDevices([findDevice(deviceId, me).id], search).get(deviceId)?.lines ?? [],
}
