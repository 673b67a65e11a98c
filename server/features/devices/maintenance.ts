import { and, eq } from 'drizzle-orm'
import type { FileRecord } from '../../../contract/core/schema'
import { notOurs } from '../../../contract/devices/rules'
import { db } from '../../core/database'
import { now, today } from '../../core/dates'
import { newId } from '../../core/ids'
import { must, refuse } from '../../core/refusal'
import { findRow } from '../../core/rows'
import type { Me } from '../../core/session'
import { closeTasks } from '../deviceTasks/service'
import { deviceTasks } from '../deviceTasks/tables'
import { isWithin } from '../directory/service'
import { nextPeriod } from './calendar'
import { devices, maintainPlans, maintainRecords } from './tables'

export const planOf = (deviceId: string) =>
  db.select().from(maintainPlans).where(eq(maintainPlans.deviceId, deviceId)).get()

interface Maintenance {
  deviceId: string
  maintainTime: string
  description: string
  imgList: FileRecord[]
  fileList?: FileRecord[]
}

/** Records that a device was maintained. It is due again in the next period of its cycle. */
export function maintain({ deviceId, maintainTime, description, imgList, fileList }: Maintenance, me: Me): void {
  const device = must(findRow(devices, deviceId), '设备不存在')
  if (!isWithin(device.teamId, me.orgId)) refuse(notOurs.maintain)
  db.insert(maintainRecords)
    .values({
      id: newId(),
      deviceId,
      maintainTime,
      description,
      imgList,
      fileList,
      maintainUserId: me.id,
      createdTime: now(),
    })
    .run()
  const plan = planOf(deviceId)
  if (plan)
    db.update(maintainPlans)
      .set({
        lastMaintainTime: [plan.lastMaintainTime ?? '', maintainTime].sort()[1],
        dueDay: nextPeriod(plan.maintainCycle, today()),
      })
      .where(eq(maintainPlans.id, plan.id))
      .run()
  closeTasks(and(eq(deviceTasks.deviceId, deviceId), eq(deviceTasks.taskType, '0'))!)
}
