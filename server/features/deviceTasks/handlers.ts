import { and, asc, desc, eq, type SQL } from 'drizzle-orm'
import type { deviceTasks as endpoints, DeviceTask } from '../../../contract/deviceTasks/endpoints'
import { db } from '../../core/database'
import { must } from '../../core/refusal'
import { contains, equals } from '../../core/search'
import type { Handlers } from '../../core/session'
import { namesOf } from '../directory/service'
import { deviceCheckItems, deviceChecks, devices } from '../devices/tables'
import { deviceTasks } from './tables'

function tasksWhere(where?: SQL): DeviceTask[] {
  const found = db
    .select()
    .from(deviceTasks)
    .innerJoin(devices, eq(devices.id, deviceTasks.deviceId))
    .leftJoin(deviceChecks, eq(deviceChecks.id, deviceTasks.checkId))
    .where(where)
    .orderBy(desc(deviceTasks.id))
    .all()
  const nameOf = namesOf(found.map(({ device_task: { liableId } }) => liableId))
  return found.map(({ device_task: task, device, device_check: check }) => ({
    ...device,
    ...task,
    liableName: nameOf(task.liableId),
    sourceId: task.checkId,
    checkCycle: check?.checkCycle ?? '',
    checkDate: check?.checkDate ?? null,
    checkTime: check?.actualCheckTime ?? null,
  }))
}

export const deviceTasksHandlers: Handlers<typeof endpoints> = {
  'GET /DeviceCheckRecord/deviceTask/query'({ sourceId, isHandle, createdBy, blurry }, me) {
    if (sourceId) {
      const [task] = tasksWhere(eq(deviceTasks.checkId, sourceId))
      const items = db
        .select()
        .from(deviceCheckItems)
        .where(eq(deviceCheckItems.checkId, sourceId))
        .orderBy(asc(deviceCheckItems.sort))
        .all()
      return task ? items.map(({ id, checkBody, checkStandard }) => ({ ...task, id, checkBody, checkStandard })) : []
    }
    // Whoever is named, everybody sees his own.
    const mine = eq(createdBy ? deviceTasks.createdBy : deviceTasks.liableId, me.id)
    return tasksWhere(
      and(
        mine,
        equals(deviceTasks.isHandle, isHandle),
        contains(blurry, devices.deviceName, devices.deviceCode, devices.specsModel),
      ),
    )
  },

  'GET /DeviceTask/find': ({ id }) => must(tasksWhere(eq(deviceTasks.id, id))[0], '任务不存在'),
}
