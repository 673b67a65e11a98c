import { and, desc, eq, inArray, or, type SQL } from 'drizzle-orm'
import type { deviceTasks as endpoints, DeviceTask } from '../../../contract/deviceTasks/endpoints'
import { db } from '../../core/database'
import { must, refuse } from '../../core/refusal'
import { findRow } from '../../core/rows'
import { contains, equals } from '../../core/search'
import type { Handlers, Me } from '../../core/session'
import { finishCheck, handleItems, itemsOf, maintain } from '../devices/service'
import { devices, maintainPlans, spotChecks } from '../devices/tables'
import { namesOf, reachOf } from '../directory/service'
import { deviceTasks } from './tables'

/** Nobody reads on further in what is done. */
const MOST = 300

function tasksWhere(where?: SQL): DeviceTask[] {
  const found = db
    .select()
    .from(deviceTasks)
    .innerJoin(devices, eq(devices.id, deviceTasks.deviceId))
    .leftJoin(spotChecks, eq(spotChecks.id, deviceTasks.sourceId))
    .leftJoin(maintainPlans, eq(maintainPlans.id, deviceTasks.sourceId))
    .where(where)
    .orderBy(desc(deviceTasks.createdTime), desc(deviceTasks.id))
    .limit(MOST)
    .all()
  const nameOf = namesOf(found.map(({ device_task: { liableId } }) => liableId))
  return found.map(({ device_task: task, device, spot_check: check, maintain_plan: plan }) => ({
    ...device,
    ...task,
    liableName: nameOf(task.liableId),
    checkId: check?.id ?? '',
    checkCycle: check?.checkCycle ?? plan?.maintainCycle ?? '',
    checkDate: check?.firstDay ?? null,
    checkTime: check?.actualCheckTime ?? null,
  }))
}

/** A task is shown to whoever has it, and to the district of its device. */
const findTask = (which: SQL, me: Me): DeviceTask | undefined =>
  tasksWhere(and(which, or(eq(deviceTasks.liableId, me.id), inArray(devices.teamId, reachOf(me)))))[0]

/** A task that still has to be done. */
function openTask(id: string, taskType: '0' | '1' | '2') {
  const task = must(findRow(deviceTasks, id), '任务不存在')
  if (task.taskType !== taskType) refuse('任务类型不正确')
  if (task.isHandle) refuse('该任务已处理，请勿重复提交')
  return task
}

export const deviceTasksHandlers: Handlers<typeof endpoints> = {
  'GET /DeviceCheckRecord/deviceTask/query'({ sourceId, isHandle, createdBy, blurry }, me) {
    if (sourceId) {
      const task = findTask(eq(deviceTasks.sourceId, sourceId), me)
      const check = findRow(spotChecks, sourceId)
      return task && check
        ? itemsOf([check])
            .get(check.id)!
            .map(({ id, checkBody, checkStandard }) => ({ ...task, id, checkBody, checkStandard }))
        : []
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

  'GET /DeviceTask/find': ({ id }, me) => must(findTask(eq(deviceTasks.id, id), me), '任务不存在'),

  'POST /DeviceTask/handleCheck'({ id, details }, me) {
    const check = must(findRow(spotChecks, openTask(id, '1').sourceId), '点检任务不存在')
    const looks = itemsOf([check])
      .get(check.id)!
      .flatMap(({ standardId, checkBody, checkStandard }) => {
        const found = details.find(item => item.checkBody === checkBody && item.checkStandard === checkStandard)
        const isNormal = found?.checkResult === '1' ? (1 as const) : found?.checkResult === '0' ? (0 as const) : null
        return found ? { ...found, standardId, isNormal, isHandle: 0 } : []
      })
    finishCheck(check, looks, me)
  },

  'POST /DeviceTask/handleMaintain': ({ id, ...maintenance }, me) =>
    maintain({ ...maintenance, deviceId: openTask(id, '0').deviceId }, me),

  'POST /DeviceCheckRecord/deviceTask/handleCheckException': ({ id, details }, me) =>
    handleItems(openTask(id, '2').sourceId, details, me),
}
