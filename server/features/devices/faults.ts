import { and, desc, eq, inArray, max, notInArray, sql } from 'drizzle-orm'
import { DeviceStatus } from '../../../contract/core/checkModel'
import type { FileRecord } from '../../../contract/core/schema'
import { db } from '../../core/database'
import { must, refuse } from '../../core/refusal'
import { findRow } from '../../core/rows'
import type { Me } from '../../core/session'
import { closeTasks } from '../deviceTasks/service'
import { deviceTasks } from '../deviceTasks/tables'
import { isWithin } from '../directory/service'
import { faultsOf, type SpotCheck } from './items'
import { checkStandards, devices, faults } from './tables'

/** Looks at the devices first: they are few, and the open faults of a whole mine are many. */
const isOpenAt = (teamIds: string[]) =>
  and(
    eq(faults.isOpen, 1),
    inArray(faults.deviceId, db.select({ id: devices.id }).from(devices).where(inArray(devices.teamId, teamIds))),
  )

/**
 * What is wrong with the devices of these teams now, the newest first: found by a check, put right by
 * nobody, and not looked at again since. Whatever counts or lists abnormal devices starts from here.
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
      fault: { id: faults.id, checkId: faults.checkId, description: faults.description, imgList: faults.imgList },
      standard: {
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

/** The same as numbers: the devices with what is wrong at each, and the newest check that says so. */
export const countFaults = (teamIds: string[]) =>
  db
    .select({
      deviceId: faults.deviceId,
      exceptionNumber: sql<number>`count(*)`,
      // Beside a maximum SQLite answers the other columns of the same row.
      checkId: faults.checkId,
      newest: max(faults.id),
    })
    .from(faults)
    .where(isOpenAt(teamIds))
    .groupBy(faults.deviceId)
    .orderBy(desc(max(faults.id)))
    .all()

const { InTACTNUM, REPAIRD } = DeviceStatus

/** After faults were found or put right: the state of the device, and to-dos about faults that are no more. */
export function settle(deviceId: string): void {
  const open = db
    .selectDistinct({ checkId: faults.checkId })
    .from(faults)
    .where(and(eq(faults.isOpen, 1), eq(faults.deviceId, deviceId)))
    .all()
    .map(({ checkId }) => checkId)
  closeTasks(
    and(eq(deviceTasks.deviceId, deviceId), eq(deviceTasks.taskType, '2'), notInArray(deviceTasks.sourceId, open))!,
  )
  db.update(devices)
    .set({ deviceStatus: open.length ? REPAIRD.value : InTACTNUM.value })
    .where(and(eq(devices.id, deviceId), inArray(devices.deviceStatus, [InTACTNUM.value, REPAIRD.value])))
    .run()
}

/** How a fault was put right, as forms send it. */
export interface Handling {
  /** The fault. */
  id: string
  handleBy?: string | null
  handleByName: string
  handleTime: string
  handleResult: string
  handleImgList: FileRecord[]
}

/**
 * Notes how faults of one check were put right. Forms send along what was handled before: that stays,
 * and whoever would change it learns that somebody was faster.
 */
export function handleFaults(check: SpotCheck, handlings: Handling[], me: Me): void {
  const device = must(findRow(devices, check.deviceId), '设备不存在')
  if (!isWithin(device.teamId, me.orgId)) refuse('只能处理本单位设备的异常')
  const known = new Map(faultsOf(check.id).map(fault => [fault.id, fault]))
  for (const { id, handleBy = null, handleByName, handleTime, handleResult, handleImgList } of handlings) {
    const fault = must(known.get(id), '异常项已更新，请重新进入后处理')
    if (fault.isHandle) {
      if (fault.handleByName === handleByName && fault.handleResult === handleResult) continue
      refuse(`异常“${fault.description}”已由${fault.handleByName}处理，请重新进入后查看`)
    }
    if (!handleByName) refuse('处理人员不能为空')
    db.update(faults)
      .set({ isOpen: 0, isHandle: 1, handleBy, handleByName, handleTime, handleResult, handleImgList })
      .where(eq(faults.id, id))
      .run()
  }
  settle(device.id)
}
