import { and, count, desc, eq, inArray, max, sql } from 'drizzle-orm'
import { DeviceStatus } from '../../../contract/core/checkModel'
import type { OpenFault } from '../../../contract/devices/endpoints'
import { DeviceTaskType } from '../../../contract/deviceTasks/types'
import { MessageType } from '../../../contract/messages/types'
import { db } from '../../core/database'
import { now } from '../../core/dates'
import { findRow } from '../../core/rows'
import { deviceTasks } from '../deviceTasks/tables'
import { namesOf } from '../directory/service'
import { sendMessage } from '../messages/service'
import type { Visit } from './items'
import { namesForKeepers } from './keepers'
import { checkStandards, devices, faults } from './tables'

/** Looks at the devices first: they are few, and the open faults of a whole mine are many. */
const isOpenAt = (teamIds: string[]) =>
  and(
    eq(faults.isHandle, 0),
    inArray(faults.deviceId, db.select({ id: devices.id }).from(devices).where(inArray(devices.teamId, teamIds))),
  )

/**
 * What is wrong with the devices of these teams now, the newest first. Whatever counts or lists abnormal
 * devices starts from here.
 */
export const openFaults = (teamIds: string[]) =>
  db
    .select({
      device: {
        id: devices.id,
        deviceName: devices.deviceName,
        deviceCode: devices.deviceCode,
        specsModel: devices.specsModel,
        liableId: devices.liableId,
        teamId: devices.teamId,
      },
      fault: {
        id: faults.id,
        description: faults.description,
        imgList: faults.imgList,
        foundBy: faults.foundBy,
        foundTime: faults.foundTime,
      },
      standard: {
        standardId: checkStandards.id,
        checkBody: checkStandards.checkBody,
        checkStandard: checkStandards.checkStandard,
        checkCycle: checkStandards.checkCycle,
      },
    })
    .from(faults)
    .innerJoin(devices, eq(devices.id, faults.deviceId))
    .innerJoin(checkStandards, eq(checkStandards.id, faults.standardId))
    .where(isOpenAt(teamIds))
    .orderBy(desc(faults.id))
    .all()

/** How much is wrong with each of these devices. */
export const openFaultCounts = (deviceIds: string[]): Map<string, number> =>
  new Map(
    db
      .select({ id: faults.deviceId, open: count() })
      .from(faults)
      .where(and(eq(faults.isHandle, 0), inArray(faults.deviceId, deviceIds)))
      .groupBy(faults.deviceId)
      .all()
      .map(({ id, open }) => [id, open]),
  )

/** What is wrong with some devices, as it travels. */
export function shownFaults(found: ReturnType<typeof openFaults>): OpenFault[] {
  const nameOf = namesOf(found.map(({ fault }) => fault.foundBy))
  return found.map(({ standard, fault }) => ({
    ...standard,
    ...fault,
    checkResult: fault.description,
    foundByName: nameOf(fault.foundBy),
  }))
}

/** The same as numbers: the devices with how much is wrong at each, and who has found the newest of it. */
export const countFaults = (teamIds: string[]) =>
  db
    .select({
      deviceId: faults.deviceId,
      exceptionNumber: sql<number>`count(*)`,
      // Beside a maximum SQLite answers the other columns of the same row.
      foundBy: faults.foundBy,
      newest: max(faults.id),
    })
    .from(faults)
    .where(isOpenAt(teamIds))
    .groupBy(faults.deviceId)
    .orderBy(desc(max(faults.id)))
    .all()

const { InTACTNUM, REPAIRD } = DeviceStatus

/** After faults were found or put right: the state of the device, and what is left of the to-dos about them. */
export function settle(deviceId: string): void {
  const left = db
    .select({ visitId: faults.visitId, num: count() })
    .from(faults)
    .where(and(eq(faults.isHandle, 0), eq(faults.deviceId, deviceId)))
    .groupBy(faults.visitId)
    .all()
  const waiting = db
    .select()
    .from(deviceTasks)
    .where(
      and(
        eq(deviceTasks.deviceId, deviceId),
        eq(deviceTasks.isHandle, 0),
        eq(deviceTasks.taskType, DeviceTaskType.fault),
      ),
    )
    .all()
  for (const { id, sourceId } of waiting) {
    const num = left.find(({ visitId }) => visitId === sourceId)?.num
    // One that is done says how much there was to do.
    const state = num ? { expectNum: num } : { isHandle: 1, expectNum: foundOn(sourceId) }
    db.update(deviceTasks).set(state).where(eq(deviceTasks.id, id)).run()
  }
  db.update(devices)
    .set({ deviceStatus: left.length ? REPAIRD.value : InTACTNUM.value })
    .where(and(eq(devices.id, deviceId), inArray(devices.deviceStatus, [InTACTNUM.value, REPAIRD.value])))
    .run()
}

const foundOn = (visitId: string): number =>
  db.select({ num: count() }).from(faults).where(eq(faults.visitId, visitId)).get()!.num

/**
 * Hands what a visit was the first to find to whoever is liable for the device. All of it is one task. Whoever has found
 * it himself knows.
 */
export function reportFaults(visit: Visit, num: number): void {
  if (!num) return
  const { id, liableId } = findRow(devices, visit.deviceId)!
  const task = { liableId, isHandle: 0, expectNum: num }
  db.insert(deviceTasks)
    .values({
      ...task,
      id: `task-${visit.id}-faults`,
      taskType: DeviceTaskType.fault,
      deviceId: visit.deviceId,
      createdBy: visit.checkUserId,
      createdTime: now(),
      sourceId: visit.id,
    })
    .onConflictDoUpdate({ target: deviceTasks.id, set: task })
    .run()
  if (liableId === visit.checkUserId) return
  sendMessage({
    type: MessageType.spotCheck,
    // No 点检: whoever reads it has to put something right, not to check.
    title: '设备异常',
    context: `${namesForKeepers([id])(id)}点检发现${num}项异常，请在待办中处理。`,
    receiveIds: [liableId],
    keyExtend: visit.id,
  })
}
