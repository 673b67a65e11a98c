/*
 * Reads maintenance plans and records from the database for the lists, the single views and the
 * reports. Conditions are put together as SQL, and the rows found are then completed with what
 * other services know: the device with its liable person, the name of its team, open tasks and
 * names of people. Plans go through `plansWhere`, devices with records through
 * `maintainedDevices`, and the records of one device through `recordsOfDevice`. Results are whole
 * lists; cutting them into pages is left to the callers.
 */
import { and, asc, desc, eq, exists, inArray, lte, not, or, sql, type SQL } from 'drizzle-orm'
import type { In } from '../../../contract/core/endpoint'
import type { DeviceMaintainRecord, maintenance } from '../../../contract/maintenance/endpoints'
import { db } from '../../core/database'
import { today } from '../../core/dates'
import { notAfter, notBefore } from '../../core/search'
import type { Me } from '../../core/session'
import { named, unitsOf } from '../archive/service'
import { findKnownDevice, isInUse, mayWorkOn, openMaintenance, withLiable, type Device } from '../devices/service'
import { devices, maintainPlans, maintainRecords } from '../devices/tables'
import { namesOf, orgNames, reachOf } from '../directory/service'

/**
 * What an endpoint is asked, without its paging. The reports can therefore use the same functions
 * as the lists.
 */
type Input<Name extends keyof typeof maintenance> = Omit<In<(typeof maintenance)[Name]>, 'page' | 'size'>

/** Rows about devices, each with its device and the team that looks after it. */
function aboutDevices<Row extends { device: Device }>(rows: Row[]) {
  // Teams and liable people are fetched once for the whole list. The devices are matched with
  // their rows by index, so their order must not change in between.
  const teams = orgNames()
  const machines = withLiable(rows.map(({ device }) => device))
  return rows.map((row, index) => ({
    ...row,
    deviceId: row.device.id,
    deviceBo: machines[index]!,
    liableOrgName: teams.get(row.device.teamId) ?? '',
  }))
}

/**
 * When a device was last maintained, by whomever unless `counted` says more. What a record dates ahead was done when it was
 * written.
 */
const lastMaintained = (counted?: SQL) => sql<string>`coalesce((
  select max(min(${maintainRecords.maintainTime}, ${maintainRecords.createdTime})) from ${maintainRecords}
  where ${and(eq(maintainRecords.deviceId, devices.id), counted)}), ${maintainPlans.lastMaintainTime})`

/**
 * The earliest due day comes first, and within a day the device code decides. A condition that
 * matches nothing gives an empty list, which the caller for a single device turns into a refusal.
 */
export function plansWhere(where: SQL | undefined, me: Me) {
  const found = db
    .select({ device: devices, plan: maintainPlans, lastMaintainTime: sql<string | null>`${lastMaintained()}` })
    .from(maintainPlans)
    .innerJoin(devices, eq(devices.id, maintainPlans.deviceId))
    .where(where)
    .orderBy(asc(maintainPlans.dueDay), asc(devices.deviceCode))
    .all()
  // Asked once for the devices found. One without an open task gets an empty `taskId`.
  const tasks = openMaintenance(found.map(({ device }) => device.id))
  return aboutDevices(found).map(({ plan, ...row }) => ({
    ...plan,
    ...row,
    orgId: row.device.orgId,
    isOwner: Number(mayWorkOn(row.device, me)),
    taskId: tasks.get(row.device.id) ?? '',
  }))
}

/**
 * Searches plans by the team of the device, not by who is liable for it. The unit, the search text
 * and the state of the plan must all match.
 */
export function findPlans({ isHandle, orgId, blurry }: Input<'GET /DeviceMaintainPlan/page'>, me: Me) {
  const units = unitsOf({ orgId }, me)
  // A plan for today is due already, and one for tomorrow is not. A device out of use is never
  // due, however old its day is.
  const isDue = and(lte(maintainPlans.dueDay, today()), isInUse)!
  // 0 asks for what is due and 1 for the rest, devices out of use included. Without a value there
  // is no condition, hence the test for `undefined` before the one for 0.
  const wanted = isHandle === undefined ? undefined : isHandle ? not(isDue) : isDue
  return plansWhere(and(inArray(devices.teamId, units), named(blurry), wanted), me)
}

/**
 * The same bounds serve the list of devices and the list of records, so a range means the same in
 * both. It looks at the time of the maintenance, not at when the record was written.
 */
const within = (range: { maintainTimeBegin?: string; maintainTimeEnd?: string }) =>
  and(
    notBefore(maintainRecords.maintainTime, range.maintainTimeBegin),
    notAfter(maintainRecords.maintainTime, range.maintainTimeEnd),
  )

/** The devices of a unit that were maintained in a range of days, or all that somebody has maintained; the newest first. */
export function maintainedDevices(
  { orgId, blurry, maintainUserId, ...range }: Input<'GET /DeviceMaintainRecord/pageGroupByDeviceId'>,
  me: Me,
) {
  // Whoever is named, members see what they have done themselves, whichever team has the device.
  const isOwn = maintainUserId ? eq(maintainRecords.maintainUserId, me.id) : undefined
  // Of machines that are out of his reach by now, he learns nothing newer than that.
  const lastMaintainTime = lastMaintained(
    isOwn && or(isOwn, inArray(devices.teamId, reachOf(me)), eq(devices.liableId, me.id)),
  )
  // Takes effect only when somebody is named; otherwise the devices are chosen by unit and this
  // query is not used.
  const own = db.select({ id: maintainRecords.deviceId }).from(maintainRecords).where(isOwn)
  // Tied to the device of the outer query. It decides whether a device is listed, not which time
  // it shows: maintained in March and again in May, it is found by a search for March and shown
  // with the time in May.
  const asked = db
    .select({ id: maintainRecords.id })
    .from(maintainRecords)
    .where(and(eq(maintainRecords.deviceId, devices.id), within(range), isOwn))
  // The left join keeps devices that have records but no plan. They still have a time, since at
  // least one record that counts must exist for a device to be listed.
  const found = db
    .select({ device: devices, plan: maintainPlans, lastMaintainTime })
    .from(devices)
    .leftJoin(maintainPlans, eq(maintainPlans.deviceId, devices.id))
    .where(
      and(
        isOwn ? inArray(devices.id, own) : inArray(devices.teamId, unitsOf({ orgId }, me)),
        named(blurry),
        exists(asked),
      ),
    )
    .orderBy(desc(lastMaintainTime), asc(devices.deviceCode))
    .all()
  // The plan is passed on under the name the contract uses, and is null for a device without one.
  return aboutDevices(found).map(row => ({ ...row, deviceMaintainPlanBo: row.plan }))
}

/**
 * The names are looked up together for the whole list, then put on each record by the id of the
 * person.
 */
export function shown<Row extends typeof maintainRecords.$inferSelect>(rows: Row[]): (Row & DeviceMaintainRecord)[] {
  const nameOf = namesOf(rows.map(({ maintainUserId }) => maintainUserId))
  return rows.map(row => ({ ...row, maintainUserName: nameOf(row.maintainUserId) }))
}

/**
 * Two limits apply at once: `until` cuts off what was written later than this person may read, and
 * the range chooses by the day of the work. Records of the same time are ordered by their id, the
 * highest first.
 */
export function recordsOfDevice({ deviceId, ...range }: Input<'GET /DeviceMaintainRecord/list'>, me: Me) {
  const { device, until } = findKnownDevice(deviceId, me)
  return shown(
    db
      .select()
      .from(maintainRecords)
      .where(and(eq(maintainRecords.deviceId, device.id), notAfter(maintainRecords.createdTime, until), within(range)))
      .orderBy(desc(maintainRecords.maintainTime), desc(maintainRecords.id))
      .all(),
  )
}
