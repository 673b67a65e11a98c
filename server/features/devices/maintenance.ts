import { and, desc, eq } from 'drizzle-orm'
import type { FileRecord } from '../../../contract/core/schema'
import { notOurs } from '../../../contract/devices/rules'
import { DeviceTaskType } from '../../../contract/deviceTasks/types'
import { db } from '../../core/database'
import { now, today } from '../../core/dates'
import { newId } from '../../core/ids'
import { must, refuse } from '../../core/refusal'
import { findRow } from '../../core/rows'
import { isAmong } from '../../core/search'
import type { Me } from '../../core/session'
import { closeTasks } from '../deviceTasks/service'
import { deviceTasks } from '../deviceTasks/tables'
import { nextPeriod } from './calendar'
import { mayWorkOn } from './keepers'
import { askForMaintenance } from './opening'
import { refuseRepeated } from './repeated'
import { devices, maintainPlans, maintainRecords } from './tables'

export const planOf = (deviceId: string) =>
  db.select().from(maintainPlans).where(eq(maintainPlans.deviceId, deviceId)).get()

const isOpen = (deviceIds: string[]) =>
  and(
    isAmong(deviceTasks.deviceId, deviceIds),
    eq(deviceTasks.isHandle, 0),
    eq(deviceTasks.taskType, DeviceTaskType.maintenance),
  )!

/** The tasks that ask for the maintenance of these devices, by the device. One that is not due has none. */
export const openMaintenance = (deviceIds: string[]): Map<string, string> =>
  new Map(
    db
      .select({ deviceId: deviceTasks.deviceId, id: deviceTasks.id })
      .from(deviceTasks)
      .where(isOpen(deviceIds))
      .all()
      .map(({ deviceId, id }) => [deviceId, id]),
  )

interface Maintenance {
  deviceId: string
  /** The task that whoever did it was shown. */
  taskId?: string
  maintainTime: string
  description: string
  imgList: FileRecord[]
  fileList?: FileRecord[]
}

/** Records that a device was maintained. It is due again in the period after the one in which that was done. */
export function maintain({ taskId, ...done }: Maintenance, me: Me): void {
  const { deviceId, maintainTime } = done
  const device = must(findRow(devices, deviceId), '设备不存在')
  if (!mayWorkOn(device, me)) refuse(notOurs.maintain)
  if (taskId && taskId !== openMaintenance([deviceId]).get(deviceId)) {
    const newest = db
      .select()
      .from(maintainRecords)
      .where(eq(maintainRecords.deviceId, deviceId))
      .orderBy(desc(maintainRecords.createdTime))
      .limit(1)
      .get()
    refuseRepeated('保养', newest?.maintainUserId, me)
  }
  db.insert(maintainRecords)
    .values({ ...done, id: newId(), maintainUserId: me.id, createdTime: now() })
    .run()
  closeTasks(isOpen([deviceId]))
  const plan = planOf(deviceId)
  if (!plan) return
  const [day] = [maintainTime.slice(0, 10), today()].sort()
  db.update(maintainPlans)
    .set({ dueDay: [plan.dueDay, nextPeriod(plan.maintainCycle, day!)].sort()[1] })
    .where(eq(maintainPlans.id, plan.id))
    .run()
  // What was entered late may be due once more.
  askForMaintenance([deviceId])
}
