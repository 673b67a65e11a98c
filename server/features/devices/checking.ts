/*
 * Takes in what somebody saw during a check and brings faults, check, device and tasks into line
 * with it. finishCheck first has checkable refuse whoever may not hand it in, then replaces the
 * faults, and only then writes the totals, which are counted from them. What is left open goes
 * through report to the liable person as a task and a message. The same path serves a first entry
 * and a later correction.
 */
import { and, eq, inArray, ne } from 'drizzle-orm'
import type { FileRecord } from '../../../contract/core/schema'
import { notOurs } from '../../../contract/devices/rules'
import { MessageType } from '../../../contract/messages/types'
import { db } from '../../core/database'
import { now, today } from '../../core/dates'
import { newId } from '../../core/ids'
import { must, refuse } from '../../core/refusal'
import { findRow } from '../../core/rows'
import type { Me } from '../../core/session'
import { closeTasks } from '../deviceTasks/service'
import { deviceTasks } from '../deviceTasks/tables'
import { findUser } from '../directory/service'
import { sendMessage } from '../messages/service'
import { settle } from './faults'
import { faultsOf, standardsOf, type SpotCheck } from './items'
import { devices, faults, spotChecks } from './tables'

/** What somebody saw at one of the things that a check looks at. `isNormal` as in `CheckItem`. */
export interface Look {
  standardId: string
  /**
   * Despite the name, 1 means that something is wrong and 0 that all is well; null means not
   * looked at.
   */
  isNormal: 0 | 1 | null
  description: string
  imgList: FileRecord[]
  /** 1: put right on the spot. */
  isHandle: number
}

/** Only the team that looks after a device checks it. */
function checkable(check: SpotCheck, me: Me) {
  const device = must(findRow(devices, check.deviceId), '设备不存在')
  if (device.teamId !== me.orgId) refuse(notOurs.check)
  // Whoever did the check gets past this and may correct it; a colleague from the same team may
  // not.
  if (check.isChecked && check.checkUserId !== me.id)
    refuse(`该设备已由${findUser(check.checkUserId!)?.name ?? '他人'}完成点检，请勿重复提交`)
  // The last day itself still counts: a check ending today can be handed in until midnight.
  if (check.lastDay < today()) refuse('点检周期已结束，请重新进入点检')
  return device
}

/** Hands the faults to whoever is liable for the device. */
function report(check: SpotCheck, device: typeof devices.$inferSelect, expectNum: number, me: Me): void {
  // The id follows from the check, so a correction finds the same task again. It then gets the new
  // number and is open once more, but keeps who created it and when.
  const id = `task-${check.id}-faults`
  const task = { liableId: device.liableId, isHandle: 0, expectNum }
  db.insert(deviceTasks)
    .values({
      ...task,
      id,
      taskType: '2',
      deviceId: device.id,
      createdBy: me.id,
      createdTime: now(),
      sourceId: check.id,
    })
    .onConflictDoUpdate({ target: deviceTasks.id, set: task })
    .run()
  sendMessage({
    type: MessageType.spotCheck,
    title: '点检异常',
    context: `${device.deviceName}点检发现${expectNum}项异常，请及时处理。`,
    receiveIds: [device.liableId],
    keyExtend: check.id,
  })
}

/**
 * Finishes the check of one period, or corrects it while the period lasts. What is looked at again
 * is no longer open from before; what has been put right stays as it was found.
 */
export function finishCheck(check: SpotCheck, looks: Look[], me: Me, signatureUrl = check.signatureUrl): void {
  const device = checkable(check, me)
  const seen = new Map(looks.map(look => [look.standardId, look]))
  const standards = standardsOf([device.id]).filter(({ checkCycle }) => checkCycle === check.checkCycle)
  // A thing left out and one sent with null both count as not looked at. Looks at things outside
  // this device and cycle are dropped.
  const lookedAt = standards.filter(({ id }) => (seen.get(id)?.isNormal ?? null) !== null).map(({ id }) => id)
  const handled = faultsOf(check.id).filter(({ isHandle }) => isHandle)
  // A correction keeps the time of the first entry, so the day on which the check counts does not
  // move.
  const time = check.actualCheckTime ?? now()

  // Makes room for the corrected entry: faults of this check that were not put right go, and those
  // in handled stay.
  db.delete(faults)
    .where(and(eq(faults.checkId, check.id), eq(faults.isHandle, 0)))
    .run()
  db.update(faults)
    .set({ isOpen: 0 })
    .where(
      and(
        eq(faults.isOpen, 1),
        eq(faults.deviceId, device.id),
        inArray(faults.standardId, lookedAt),
        ne(faults.checkId, check.id),
      ),
    )
    .run()
  // A thing whose fault was already put right under this check gets no second fault. One put right
  // on the spot is stored as closed, with the checker as the one who did it.
  const found = lookedAt
    .map(id => seen.get(id)!)
    .filter(({ isNormal, standardId }) => isNormal && !handled.some(fault => fault.standardId === standardId))
    .map(({ standardId, description, imgList, isHandle }) => ({
      id: newId(),
      checkId: check.id,
      deviceId: device.id,
      standardId,
      description: description.trim(),
      imgList,
      isOpen: 1 - isHandle,
      isHandle,
      ...(isHandle && { handleBy: me.id, handleByName: me.name, handleTime: time }),
    }))
  // Drizzle throws on an insert without values, and a check without faults is the usual case.
  if (found.length) db.insert(faults).values(found).run()

  // With one fault put right earlier and two found now, faultNum is 3.
  db.update(spotChecks)
    .set({
      isChecked: 1,
      countsOn: time.slice(0, 10),
      checkUserId: me.id,
      actualCheckTime: time,
      signatureUrl,
      faultNum: handled.length + found.length,
      skipped: standards.map(({ id }) => id).filter(id => !lookedAt.includes(id)),
    })
    .where(eq(spotChecks.id, check.id))
    .run()
  db.update(devices).set({ lastCheckId: check.id, lastCheckTime: time }).where(eq(devices.id, device.id)).run()

  closeTasks(and(eq(deviceTasks.taskType, '1'), eq(deviceTasks.sourceId, check.id))!)
  const open = found.filter(({ isOpen }) => isOpen).length
  // Faults put right on the spot need nobody else, so they are left out of the number.
  if (open) report(check, device, open, me)
  settle(device.id)
}
