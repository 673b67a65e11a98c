import { and, count, eq, gt, inArray, isNull, lt, not, or, sql, type SQL } from 'drizzle-orm'
import type { In } from '../../../contract/core/endpoint'
import type { deviceTasks as endpoints, DeviceTask } from '../../../contract/deviceTasks/endpoints'
import { DeviceTaskType } from '../../../contract/deviceTasks/types'
import { db } from '../../core/database'
import { pieceOf } from '../../core/paging'
import { must, refuse } from '../../core/refusal'
import { findRow } from '../../core/rows'
import { contains, equals } from '../../core/search'
import type { Handlers, Me } from '../../core/session'
import {
  asksFor,
  findRecord,
  handleItems,
  isDone,
  isMissed,
  itemsOf,
  maintain,
  openFaults,
  shownFaults,
  visitDevice,
  type Look,
} from '../devices/service'
import { checkStandards, devices, dueChecks, faults, maintainPlans, visits } from '../devices/tables'
import { namesOf, reachOf } from '../directory/service'
import { firstOpenDay, shiftDay } from '../workDays/service'
import { closeTasks } from './service'
import { deviceTasks } from './tables'

/** What has to be put right may come from several cycles. */
const cyclesOfFaults = sql<string | null>`(select group_concat(distinct ${checkStandards.checkCycle}) from ${faults}
  join ${checkStandards} on ${checkStandards.id} = ${faults.standardId} where ${faults.visitId} = ${deviceTasks.sourceId})`

/**
 * Checks that nobody has to begin now: what has ended can still arrive for some hours, and on a shift over midnight the
 * next day's come after it.
 */
const isOfOtherDay = (day: string) =>
  and(eq(deviceTasks.isHandle, 0), or(lt(dueChecks.lastDay, day), gt(dueChecks.firstDay, day)))

/**
 * The sourceId may belong to a due check, a visit or a maintenance plan, so all three are left
 * joins and the columns that found nothing stay null. The inner join to devices means that a task
 * whose device is gone drops out.
 */
function tasksWhere(where?: SQL, piece: Parameters<typeof pieceOf>[0] = {}): DeviceTask[] {
  // Pages count from 0 here: page 2 of size 20 skips 40 rows. The task id settles the order of
  // equal creation times, so that no row moves between pages.
  const { page, size, order } = pieceOf(piece)
  const found = db
    .select({
      device_task: deviceTasks,
      device: devices,
      due_check: dueChecks,
      device_visit: { id: visits.id, day: visits.day, checkTime: visits.checkTime },
      maintain_plan: maintainPlans,
      cycles: cyclesOfFaults,
    })
    .from(deviceTasks)
    .innerJoin(devices, eq(devices.id, deviceTasks.deviceId))
    .leftJoin(dueChecks, eq(dueChecks.id, deviceTasks.sourceId))
    .leftJoin(visits, eq(visits.id, deviceTasks.sourceId))
    .leftJoin(maintainPlans, eq(maintainPlans.id, deviceTasks.sourceId))
    .where(where)
    .orderBy(order(deviceTasks.createdTime), order(deviceTasks.id))
    .limit(size)
    .offset(page * size)
    .all()
  const nameOf = namesOf(found.map(({ device_task: { liableId } }) => liableId))
  // Device and task both have an id, and the task is spread last so that its own id wins. The
  // cycle comes from the check, else from the plan, else from the faults of the visit, where
  // several are joined by commas.
  return found.map(
    ({ device_task: task, device, due_check: check, device_visit: visit, maintain_plan: plan, cycles }) => ({
      ...device,
      ...task,
      liableName: nameOf(task.liableId),
      checkId: check?.id ?? visit?.id ?? '',
      checkCycle: check?.checkCycle ?? plan?.maintainCycle ?? cycles ?? '',
      checkDate: check?.firstDay ?? visit?.day ?? null,
      checkTime: visit?.checkTime ?? null,
    }),
  )
}

/** A task is shown to whoever has it, and to the district of its device. */
const findTask = (which: SQL, me: Me): DeviceTask | undefined =>
  tasksWhere(and(which, or(eq(deviceTasks.liableId, me.id), inArray(devices.teamId, reachOf(me)))))[0]

type Todos = In<(typeof endpoints)['GET /DeviceCheckRecord/deviceTask/count']>
/** Whoever is named, everybody sees his own. */
const todosOf = ({ isHandle, createdBy, blurry }: Todos, me: Me) =>
  and(
    eq(createdBy ? deviceTasks.createdBy : deviceTasks.liableId, me.id),
    equals(deviceTasks.isHandle, isHandle),
    or(isNull(dueChecks.id), not(isOfOtherDay(shiftDay(me.id))!)),
    contains(blurry, devices.deviceName, devices.deviceCode, devices.specsModel),
  )

/**
 * Needed before sourceId is used, since each kind of task points into another table. The id of a
 * maintenance sent to handleCheck is refused here, before anything is looked up as a check.
 */
function taskOf(id: string, taskType: DeviceTaskType) {
  const task = must(findRow(deviceTasks, id), '任务不存在')
  if (task.taskType !== taskType) refuse('任务类型不正确')
  return task
}

export const deviceTasksHandlers: Handlers<typeof endpoints> = {
  'GET /DeviceCheckRecord/deviceTask/query'({ sourceId, page, sort, ...of }, me) {
    // With a sourceId the answer has one row for each item of that check, not one for each to-do.
    // A source that is no due check, such as a plan, gives an empty list.
    if (sourceId) {
      const task = findTask(eq(deviceTasks.sourceId, sourceId), me)
      const check = findRow(dueChecks, sourceId)
      if (!task || !check) return []
      const open = shownFaults(openFaults([task.teamId]).filter(({ device }) => device.id === check.deviceId))
      // Once the check is done all its items are shown, before that just those it still asks for.
      const asked = itemsOf(check).filter(({ standardId }) => isDone(check) || asksFor(check, standardId))
      return asked.map(({ id, standardId, checkBody, checkStandard }) => {
        const fault = open.find(fault => fault.standardId === standardId) ?? null
        // The item's id replaces that of the task, so these rows can't be used to find the to-do
        // again.
        return { ...task, id, checkBody, checkStandard, fault }
      })
    }
    return tasksWhere(todosOf(of, me), { page, sort })
  },
  'GET /DeviceCheckRecord/deviceTask/count': (of, me) =>
    db
      .select({ rows: count() })
      .from(deviceTasks)
      .innerJoin(devices, eq(devices.id, deviceTasks.deviceId))
      .leftJoin(dueChecks, eq(dueChecks.id, deviceTasks.sourceId))
      .where(todosOf(of, me))
      .get()!.rows,

  'GET /DeviceTask/find': ({ id }, me) => must(findTask(eq(deviceTasks.id, id), me), '任务不存在'),

  'POST /DeviceTask/handleCheck'({ id, details, checkTime }, me, { addNote }) {
    const { sourceId, isHandle } = taskOf(id, DeviceTaskType.check)
    const check = must(findRow(dueChecks, sourceId), '点检任务不存在')
    // Items are matched by their two texts, and those without a match are left out of the visit. A
    // result of "1" is abnormal, "0" normal, and anything else counts as not looked at.
    const looks = itemsOf(check).flatMap(({ standardId, checkBody, checkStandard }): Look[] => {
      const found = details.find(item => item.checkBody === checkBody && item.checkStandard === checkStandard)
      const isAbnormal = found?.checkResult === '1' ? 1 : found?.checkResult === '0' ? 0 : null
      return found ? [{ ...found, standardId, isAbnormal, isHandle: 0 }] : []
    })
    // The visit is stored first, because its answer tells whether anything was new. Sending the
    // same again is refused if the to-do was already handled when the request came in.
    const isNew = visitDevice([check], looks, me, { begun: checkTime, addNote })
    if (!isNew && isHandle) refuse('该任务已处理，请勿重复提交')
    // He has done what he could, also if he has left something out: that stays in the check of the device.
    if (!isMissed(check, firstOpenDay(me.id))) closeTasks(eq(deviceTasks.id, id))
  },

  'POST /DeviceTask/handleMaintain'({ id, ...maintenance }, me) {
    // The device is taken from the task and put last, so a deviceId in the request can't replace
    // it. A task of the wrong kind is refused before maintain is called.
    maintain({ ...maintenance, taskId: id, deviceId: taskOf(id, DeviceTaskType.maintenance).deviceId }, me)
  },

  'POST /DeviceCheckRecord/deviceTask/handleCheckException': ({ id, details }, me, { addNote }) =>
    handleItems(
      must(findRecord(taskOf(id, DeviceTaskType.fault).sourceId, me).visit, '任务不存在'),
      details,
      me,
      addNote,
    ),
}
