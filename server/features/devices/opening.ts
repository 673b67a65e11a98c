import { and, asc, desc, eq, notExists, gte, sql } from 'drizzle-orm'
import { DeviceTaskType } from '../../../contract/deviceTasks/types'
import { MessageType } from '../../../contract/messages/types'
import { db } from '../../core/database'
import { addDays, now, today } from '../../core/dates'
import { groupBy } from '../../core/groups'
import { newId } from '../../core/ids'
import { isAmong } from '../../core/search'
import { deviceTasks } from '../deviceTasks/tables'
import { ringsIf, sendMessage } from '../messages/service'
import { cycles, periodOf, periodsBetween, type Cycle, type Period } from './calendar'
import { namesForKeepers } from './keepers'
import { passOnDevices } from './passingOn'
import { isInUse, takesChecks } from './retiring'
import { checkStandards, devices, maintainPlans, dueChecks } from './tables'

/** So many devices at a time, so that nobody has to wait for all of them. */
const AT_ONCE = 100

function someDevices(): string[][] {
  const ids = db
    .select({ id: devices.id })
    .from(devices)
    .orderBy(asc(devices.id))
    .all()
    .map(({ id }) => id)
  return Array.from({ length: Math.ceil(ids.length / AT_ONCE) }, (_, part) =>
    ids.slice(part * AT_ONCE, (part + 1) * AT_ONCE),
  )
}

/** Opens the checks of one period for those of these devices that have something to look at in that cycle. */
const openChecks = (cycle: Cycle, { firstDay, lastDay }: Period, ids: string[]) =>
  db.run(sql`
    insert or ignore into ${dueChecks} (id, device_id, check_cycle, first_day, last_day, counts_on)
    select ${devices.id} || ${`-${'dwmqy'[cycles.indexOf(cycle)]}${firstDay.replaceAll('-', '')}`},
      ${devices.id}, ${cycle}, ${firstDay}, ${lastDay}, ${lastDay}
    from ${devices}
    where ${isAmong(devices.id, ids)} and ${takesChecks} and exists (select 1 from ${checkStandards}
      where ${checkStandards.deviceId} = ${devices.id} and ${checkStandards.checkCycle} = ${cycle})`)

/** All periods from the newest that was opened until today, so that a server which was down misses none. */
export function* openPeriods(from = today()): Generator {
  for (const cycle of cycles) {
    const newest = db
      .select({ day: dueChecks.firstDay })
      .from(dueChecks)
      .where(eq(dueChecks.checkCycle, cycle))
      .orderBy(desc(dueChecks.firstDay))
      .limit(1)
      .get()
    for (const period of periodsBetween(cycle, newest?.day ?? from, today()))
      for (const ids of someDevices()) yield openChecks(cycle, period, ids)
  }
}

interface Added {
  type: string
  deviceId: string
  liableId: string
  sourceId: string
}

const addTasks = (rows: ReturnType<typeof sql>) =>
  db.all<Added>(sql`
    insert or ignore into ${deviceTasks} (id, task_type, device_id, liable_id, source_id, created_time)
    ${rows}
    returning task_type as type, device_id as deviceId, liable_id as liableId, source_id as sourceId`)

const checkTasks = (cycle: Cycle, ids: string[]) =>
  addTasks(sql`
    select 'task-' || ${dueChecks.id}, ${DeviceTaskType.check}, ${devices.id}, ${devices.liableId}, ${dueChecks.id}, ${now()}
    from ${dueChecks} join ${devices} on ${devices.id} = ${dueChecks.deviceId}
    where ${dueChecks.checkCycle} = ${cycle} and ${dueChecks.firstDay} = ${periodOf(cycle, today()).firstDay}
      and ${dueChecks.visitId} is null and ${isAmong(dueChecks.deviceId, ids)}`)

const maintenanceTasks = (ids: string[]) =>
  addTasks(sql`
    select 'task-' || ${maintainPlans.id} || '-' || ${newId()}, ${DeviceTaskType.maintenance}, ${devices.id}, ${devices.liableId}, ${maintainPlans.id}, ${now()}
    from ${maintainPlans} join ${devices} on ${devices.id} = ${maintainPlans.deviceId}
    where ${maintainPlans.dueDay} <= ${today()} and ${isInUse} and ${isAmong(maintainPlans.deviceId, ids)}
      and not exists (select 1 from ${deviceTasks}
        where ${deviceTasks.sourceId} = ${maintainPlans.id} and ${deviceTasks.isHandle} = 0)`)

/** So long what was found on a check that was missed may still arrive. Its task is shown to nobody. */
const DAYS_LATE = 7

function dropMissed(): void {
  const open = db
    .select({ id: dueChecks.id })
    .from(dueChecks)
    .where(and(eq(dueChecks.id, deviceTasks.sourceId), gte(dueChecks.lastDay, addDays(today(), -DAYS_LATE))))
  db.delete(deviceTasks)
    .where(and(eq(deviceTasks.isHandle, 0), eq(deviceTasks.taskType, DeviceTaskType.check), notExists(open)))
    .run()
}

/** One message for each device, however many of its cycles begin on the same day. */
function announce(added: Added[]): void {
  const nameOf = namesForKeepers(added.map(({ deviceId }) => deviceId))
  for (const [task] of groupBy(added, ({ type, deviceId }) => type + deviceId).values()) {
    const isCheck = task!.type === DeviceTaskType.check
    sendMessage({
      type: isCheck ? MessageType.spotCheck : MessageType.maintenance,
      title: isCheck ? '点检提醒' : '保养提醒',
      context: `${nameOf(task!.deviceId)}${isCheck ? '今日需要点检' : '已到保养时间'}，请按时完成。`,
      receiveIds: [task!.liableId],
      keyExtend: task!.sourceId,
    })
  }
}

/** Whether a machine still asks its keeper for something that a reminder of this night was about, in whichever cycle. */
function waits(receiverId: string, sourceId: string): boolean {
  const source = db.select().from(deviceTasks).where(eq(deviceTasks.sourceId, sourceId)).get()
  if (!source) return false
  const open = and(
    eq(deviceTasks.liableId, receiverId),
    eq(deviceTasks.isHandle, 0),
    eq(deviceTasks.deviceId, source.deviceId),
    eq(deviceTasks.taskType, source.taskType),
    gte(deviceTasks.createdTime, today()),
  )
  return !!db.select({ id: deviceTasks.id }).from(deviceTasks).where(open).get()
}
ringsIf(MessageType.spotCheck, waits)
ringsIf(MessageType.maintenance, waits)

/** Asks for the maintenance that is due at these devices, unless that has been done already. */
export const askForMaintenance = (ids: string[]) => announce(maintenanceTasks(ids))

/** What a new day brings, bit by bit: checks, to-dos and messages. Carried out again it adds nothing. */
export function* openDay(): Generator {
  yield passOnDevices()
  yield* openPeriods()
  yield dropMissed()
  for (const ids of someDevices())
    yield announce([...cycles.flatMap(cycle => checkTasks(cycle, ids)), ...maintenanceTasks(ids)])
}
