import { and, asc, desc, eq, gt, inArray, isNotNull, notExists } from 'drizzle-orm'
import { alias } from 'drizzle-orm/sqlite-core'
import { db } from '../../core/database'
import { deviceCheckItems, deviceChecks, devices } from './tables'

/** How often something is checked, in the order in which pages show it. */
export const checkCycles = ['每天', '每周', '每月', '每季度', '每年']

const newerItem = alias(deviceCheckItems, 'newer_item')
const newerCheck = alias(deviceChecks, 'newer_check')

/** What is wrong with the devices of these teams now: found by a check, handled by nobody, and not looked at again since. */
export function openFaults(teamIds: string[]) {
  const lookedAtAgain = db
    .select({ id: newerItem.id })
    .from(newerItem)
    .innerJoin(newerCheck, eq(newerCheck.id, newerItem.checkId))
    .where(
      and(
        eq(newerItem.standardId, deviceCheckItems.standardId),
        isNotNull(newerItem.isNormal),
        gt(newerCheck.checkDate, deviceChecks.checkDate),
      ),
    )
  return db
    .select({ device: devices, check: deviceChecks, item: deviceCheckItems })
    .from(deviceCheckItems)
    .innerJoin(deviceChecks, eq(deviceChecks.id, deviceCheckItems.checkId))
    .innerJoin(devices, eq(devices.id, deviceChecks.deviceId))
    .where(
      and(
        eq(deviceCheckItems.isNormal, 1),
        eq(deviceCheckItems.isHandle, 0),
        eq(deviceChecks.isChecked, 1),
        inArray(devices.teamId, teamIds),
        notExists(lookedAtAgain),
      ),
    )
    .orderBy(desc(deviceChecks.checkDate), asc(devices.deviceCode), asc(deviceCheckItems.sort))
    .all()
}
