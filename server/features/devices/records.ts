/*
 * Answers questions about checks that were made: a page of devices with their newest check, all
 * visits to one device in a range, and one record in detail. The page joins a search condition
 * with a step that turns device rows into check rows. The other two first look up the device or
 * record for whoever asks, and build their answer from what that lookup returns.
 */
import { and, asc, between, desc, eq, exists, inArray, lte, ne, or } from 'drizzle-orm'
import type { devices as endpoints } from '../../../contract/devices/endpoints'
import { db } from '../../core/database'
import { now } from '../../core/dates'
import { mapPage, pageOf } from '../../core/paging'
import { rowsById } from '../../core/rows'
import { contains } from '../../core/search'
import type { Handlers, Me, Only } from '../../core/session'
import { unitsOf } from '../archive/service'
import { findOrg, idsByName, namesOf, orgNames } from '../directory/service'
import { findKnownDevice, findRecord, isDone, itemsOf, itemsOfVisits, withLiable, type Device } from './service'
import { devices, visits } from './tables'

interface Search {
  blurry?: string
  teamId?: string
}

/** Devices that were ever checked, by their newest check. */
export function checkedDevices({ blurry, teamId }: Search, me: Me) {
  // Without a chosen team the search starts from the asker's own unit.
  const units = unitsOf({ orgId: teamId ?? me.orgId }, me)
  // Blank text is not looked up as a name. The list of checkers is then empty, and the condition
  // on them is left out below, since `or` skips undefined.
  const checkers = blurry?.trim() ? idsByName(blurry) : []
  // Tied to the outer device by its last visit, so a name matches only whoever made the newest
  // check, not those who came before.
  const byThem = db
    .select({ id: visits.id })
    .from(visits)
    .where(and(eq(visits.id, devices.lastVisitId), inArray(visits.checkUserId, checkers)))
  // Has to stay for `newestChecks`, which takes it for granted that each row's last visit is
  // found.
  return and(
    ne(devices.lastVisitId, ''),
    inArray(devices.teamId, units),
    or(
      contains(blurry, devices.deviceName, devices.deviceCode, devices.specsModel),
      checkers.length ? exists(byThem) : undefined,
    ),
  )
}

export function newestChecks(rows: Device[]) {
  const checks = rowsById(
    visits,
    rows.map(({ lastVisitId }) => lastVisitId),
  )
  const nameOf = namesOf([...checks.values()].map(({ checkUserId }) => checkUserId))
  const teams = orgNames()
  // The order of the keys counts: the device is spread first, then its id moves to `deviceId` and
  // `id` becomes that of the visit.
  return withLiable(rows).map(device => ({
    ...device,
    deviceId: device.id,
    id: device.lastVisitId,
    teamName: teams.get(device.teamId) ?? '',
    checkUserName: nameOf(checks.get(device.lastVisitId)!.checkUserId),
    actualCheckTime: device.lastVisitTime,
    isChecked: 1,
  }))
}

interface Range {
  id?: string
  deviceId?: string
  checkTimeStart?: string
  checkTimeEnd?: string
}

/** Both ends of a range are the same when one visit is meant. */
export const isOneTime = ({ checkTimeStart, checkTimeEnd }: Range) =>
  !!checkTimeStart && checkTimeStart === checkTimeEnd

/**
 * The visits to a device in a range of days, or at one time. One that was sent after midnight is found by the day that
 * it counts for, and by the date that stands on it.
 */
export function submissions(range: Range, me: Me) {
  // A range without an end runs until now.
  const { id = '', deviceId, checkTimeStart = '', checkTimeEnd = now() } = range
  // A device id takes precedence over a record id. Either way `until` comes along, the latest time
  // this person may read.
  const { device, until } = deviceId ? findKnownDevice(deviceId, me) : findRecord(id, me)
  // The limit applies whatever range was asked for. For example, a visit sent at 00:10 on the 12th
  // that counts for the 11th is found by a range of either day: by `day` for the 11th, by
  // `checkTime` for the 12th. For one exact time only `checkTime` is compared, and the day it
  // counts for plays no part.
  const found = db
    .select()
    .from(visits)
    .where(
      and(
        eq(visits.deviceId, device.id),
        lte(visits.checkTime, until),
        isOneTime(range)
          ? eq(visits.checkTime, checkTimeStart)
          : or(
              between(visits.day, checkTimeStart.slice(0, 10), checkTimeEnd.slice(0, 10)),
              between(visits.checkTime, checkTimeStart, checkTimeEnd),
            ),
      ),
    )
    .orderBy(desc(visits.checkTime), desc(visits.id))
    .all()
  const items = itemsOfVisits(found)
  const nameOf = namesOf(found.map(({ checkUserId }) => checkUserId))
  // Here the result of an item is its description, while `findDetailById` gives `isNormal` as
  // text. Each visit needs an entry in `items`, even one with nothing in it, or this fails.
  const groups = found.map(visit => ({
    checkTime: visit.checkTime,
    checkUserName: nameOf(visit.checkUserId),
    signatureVo: visit.signatureUrl ? visit : null,
    details: items.get(visit.id)!.map(item => ({ ...item, checkResult: item.description })),
  }))
  return { device, groups }
}

type Records = 'pageQueryRecent' | 'findDetailList' | 'findDetailById'

export const recordHandlers: Handlers<Only<typeof endpoints, `GET /DeviceCheckRecord/${Records}`>> = {
  'GET /DeviceCheckRecord/findDetailById'({ id }, me) {
    // A record may have a visit, a due check or both, and one of them has to be there. Without a
    // visit the items come from the check, its first day stands in for the time, and the checker
    // stays blank. Without a check it counts as checked.
    const { check, visit, ...record } = findRecord(id, me)
    // Spread first in the answer, so that the id asked for replaces the device's own, which is
    // kept as `deviceId`.
    const [device] = withLiable([record.device])
    const items = visit ? itemsOfVisits([visit]).get(visit.id)! : itemsOf(check!)
    return {
      ...device!,
      deviceId: device!.id,
      id,
      checkTaskName: `${device!.deviceName}点检`,
      isChecked: Number(!check || isDone(check)),
      teamName: findOrg(device!.teamId)?.label ?? '',
      checkUserId: visit?.checkUserId ?? '',
      checkUserName: visit ? namesOf([visit.checkUserId])(visit.checkUserId) : '',
      checkTime: visit?.checkTime ?? check!.firstDay,
      cycleName: check?.checkCycle ?? '',
      details: items.map(item => ({ ...item, checkResult: String(item.isNormal ?? '') })),
    }
  },

  'GET /DeviceCheckRecord/pageQueryRecent': ({ page, size, ...search }, me) =>
    mapPage(
      pageOf(devices, checkedDevices(search, me), { page, size }, [
        desc(devices.lastVisitTime),
        asc(devices.deviceCode),
      ]),
      newestChecks,
    ),

  'GET /DeviceCheckRecord/findDetailList': (range, me) => ({ deviceCheckResultVos: submissions(range, me).groups }),
}
