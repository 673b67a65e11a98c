import { and, asc, desc, eq, exists, gte, inArray, lte, ne, or } from 'drizzle-orm'
import type { devices as endpoints } from '../../../contract/devices/endpoints'
import { db } from '../../core/database'
import { today } from '../../core/dates'
import { groupBy } from '../../core/groups'
import { mapPage, pageOf } from '../../core/paging'
import { rowsById } from '../../core/rows'
import { contains } from '../../core/search'
import type { Handlers, Me, Only } from '../../core/session'
import { unitsOf } from '../archive/service'
import { findOrg, idsByName, namesOf, orgNames } from '../directory/service'
import { cycles } from './calendar'
import { findCheck, findDevice, itemsOf, visitOf, withLiable, type Device, type SpotCheck } from './service'
import { devices, spotChecks } from './tables'

interface Search {
  blurry?: string
  teamId?: string
}

/** Devices that were ever checked, by their newest check. */
export function checkedDevices({ blurry, teamId }: Search, me: Me) {
  const units = unitsOf({ orgId: teamId ?? me.orgId }, me)
  const checkers = blurry?.trim() ? idsByName(blurry, units) : []
  const byThem = db
    .select({ id: spotChecks.id })
    .from(spotChecks)
    .where(and(eq(spotChecks.id, devices.lastCheckId), inArray(spotChecks.checkUserId, checkers)))
  return and(
    ne(devices.lastCheckId, ''),
    inArray(devices.teamId, units),
    or(
      contains(blurry, devices.deviceName, devices.deviceCode, devices.specsModel),
      checkers.length ? exists(byThem) : undefined,
    ),
  )
}

export function newestChecks(rows: Device[]) {
  const checks = rowsById(
    spotChecks,
    rows.map(({ lastCheckId }) => lastCheckId),
  )
  const nameOf = namesOf([...checks.values()].map(({ checkUserId }) => checkUserId))
  const teams = orgNames()
  return withLiable(rows).map(device => ({
    ...device,
    deviceId: device.id,
    id: device.lastCheckId,
    teamName: teams.get(device.teamId) ?? '',
    checkUserName: nameOf(checks.get(device.lastCheckId)!.checkUserId),
    actualCheckTime: device.lastCheckTime,
    isChecked: 1,
  }))
}

interface Range {
  id?: string
  deviceId?: string
  checkTimeStart?: string
  checkTimeEnd?: string
}

/** The checks of a device in a range, those that were handed in together as one. */
export function submissions(
  { id = '', deviceId, checkTimeStart = '', checkTimeEnd = `${today()} 23:59:59` }: Range,
  me: Me,
) {
  const device = findDevice(deviceId ?? findCheck(id, me).deviceId, me)
  const checks = db
    .select()
    .from(spotChecks)
    .where(
      and(
        eq(spotChecks.deviceId, device.id),
        eq(spotChecks.isChecked, 1),
        gte(spotChecks.countsOn, checkTimeStart.slice(0, 10)),
        lte(spotChecks.countsOn, checkTimeEnd.slice(0, 10)),
        gte(spotChecks.actualCheckTime, checkTimeStart),
        lte(spotChecks.actualCheckTime, checkTimeEnd),
      ),
    )
    .orderBy(desc(spotChecks.actualCheckTime), asc(spotChecks.id))
    .all()
  const items = itemsOf(checks)
  const nameOf = namesOf(checks.map(({ checkUserId }) => checkUserId))
  const inOrder = (a: SpotCheck, b: SpotCheck) => cycles.indexOf(a.checkCycle) - cycles.indexOf(b.checkCycle)
  const groups = [...groupBy(checks, ({ actualCheckTime }) => actualCheckTime!)].map(([checkTime, together]) => ({
    checkTime,
    checkUserName: nameOf(together[0]!.checkUserId),
    signatureVo: together[0]!.signatureUrl ? together[0]! : null,
    details: together
      .sort(inOrder)
      .flatMap(check => items.get(check.id)!)
      .map(item => ({ ...item, checkResult: item.description })),
  }))
  return { device, groups }
}

type Records = 'pageQueryRecent' | 'findDetailList' | 'findDetailById'

export const recordHandlers: Handlers<Only<typeof endpoints, `GET /DeviceCheckRecord/${Records}`>> = {
  'GET /DeviceCheckRecord/findDetailById'({ id }, me) {
    const check = findCheck(id, me)
    const [device] = withLiable([findDevice(check.deviceId, me)])
    return {
      ...device!,
      deviceId: device!.id,
      id,
      checkTaskName: `${device!.deviceName}点检`,
      isChecked: check.isChecked,
      teamName: findOrg(device!.teamId)?.label ?? '',
      checkUserName: namesOf([check.checkUserId])(check.checkUserId),
      checkTime: check.actualCheckTime ?? check.firstDay,
      cycleName: check.checkCycle,
      details: [...itemsOf(visitOf(id)).values()]
        .flat()
        .map(item => ({ ...item, checkResult: String(item.isNormal ?? '') })),
    }
  },

  'GET /DeviceCheckRecord/pageQueryRecent': ({ page, size, ...search }, me) =>
    mapPage(
      pageOf(devices, checkedDevices(search, me), { page, size }, [
        desc(devices.lastCheckTime),
        asc(devices.deviceCode),
      ]),
      newestChecks,
    ),

  'GET /DeviceCheckRecord/findDetailList': (range, me) => ({ deviceCheckResultVos: submissions(range, me).groups }),
}
