import { and, asc, eq, gte, inArray, lte } from 'drizzle-orm'
import type { Static } from '../../../contract/core/schema'
import type { devices as endpoints, Look as SentLook } from '../../../contract/devices/endpoints'
import { db } from '../../core/database'
import { today } from '../../core/dates'
import { hasFile } from '../../core/files'
import { groupBy } from '../../core/groups'
import { mapPage, pageOf } from '../../core/paging'
import { refuse } from '../../core/refusal'
import type { Handlers, Me, Only } from '../../core/session'
import { named, unitsOf } from '../archive/service'
import { users } from '../directory/tables'
import { cycles } from './calendar'
import type { Look } from './checking'
import { currentChecks, findCheck, findDevice, finishCheck, itemsOf, withLiable } from './service'
import { devices, spotChecks } from './tables'

/** The checks whose period a day lies in. */
const dueOn = (day: string) => and(gte(spotChecks.lastDay, day), lte(spotChecks.firstDay, day))

/** What was found, in the words of whichever page sends it. What nobody has touched is normal. */
function lookOf({ standardId, isNormal, checkResult = '', description = '', ...sent }: Static<typeof SentLook>): Look {
  const isCode = /^[01]$/.test(checkResult)
  const words = isCode ? description : checkResult || description
  const isAbnormal = isNormal ?? (isCode ? Number(checkResult) : 0)
  if (isAbnormal && !words.trim()) refuse('点检异常的异常描述不能为空')
  const { imgList = [], isHandle = 0 } = sent
  return { standardId, isNormal: isAbnormal ? 1 : 0, description: words, imgList, isHandle: isHandle ? 1 : 0 }
}

/** A signature is kept for the next time. */
function sign(me: Me, signatureUrl: string | undefined): string {
  if (!signatureUrl) refuse('签名不能为空')
  if (!hasFile(signatureUrl)) refuse('签名图片无法读取，请重新签名')
  db.update(users).set({ signatureUrl }).where(eq(users.id, me.id)).run()
  return signatureUrl
}

type Entry = 'pageQueryMerge' | 'findDetailMergeCycle' | 'updateList' | 'update'

export const entryHandlers: Handlers<Only<typeof endpoints, `${string} /DeviceCheckRecord/${Entry}`>> = {
  'GET /DeviceCheckRecord/pageQueryMerge'({ orgId, blurry, checkTime = today(), ...paging }, me) {
    const units = unitsOf({ orgId: orgId ?? me.orgId }, me)
    const where = and(inArray(devices.teamId, units), eq(devices.isCheck, 1), named(blurry, units))
    return mapPage(pageOf(devices, where, paging, [asc(devices.deviceCode)]), rows => {
      const ids = rows.map(({ id }) => id)
      const found = db
        .select()
        .from(spotChecks)
        .where(and(inArray(spotChecks.deviceId, ids), dueOn(checkTime)))
        .all()
      const checks = groupBy(found, ({ deviceId }) => deviceId)
      return withLiable(rows).map(device => ({
        ...device,
        deviceId: device.id,
        isChecked: Number(!!checks.get(device.id)?.every(({ isChecked }) => isChecked)),
        cycleList: cycles.filter(cycle => checks.get(device.id)?.some(({ checkCycle }) => checkCycle === cycle)),
      }))
    })
  },

  'GET /DeviceCheckRecord/findDetailMergeCycle'({ id = '', deviceId }, me) {
    const [device] = withLiable([findDevice(deviceId ?? findCheck(id, me).deviceId, me)])
    const checks = currentChecks(device!.id)
    const items = itemsOf(checks)
    return checks.map(check => {
      const details = items.get(check.id)!
      return {
        ...device!,
        deviceId: device!.id,
        id: check.id,
        checkTaskName: `${device!.deviceName}点检`,
        cycleName: check.checkCycle,
        isChecked: String(check.isChecked),
        uncheckNum: details.filter(({ isNormal }) => isNormal === null).length,
        signatureVo: check,
        details: details.map(item => ({ ...item, checkResult: item.description })),
      }
    })
  },

  'POST /DeviceCheckRecord/updateList'(sent, me) {
    const open = sent
      .map(({ id, ...rest }) => ({ check: findCheck(id, me), ...rest }))
      .filter(({ check }) => !check.isChecked)
    if (!open.length) refuse('该设备已完成点检，请勿重复提交')
    const signatureUrl = sign(me, open[0]!.signatureVo.signatureUrl)
    for (const { check, details } of open) finishCheck(check, details.map(lookOf), me, signatureUrl)
  },

  'POST /DeviceCheckRecord/update'({ id, details }, me) {
    if (!details.length) refuse('点检明细不能为空')
    finishCheck(findCheck(id, me), details.map(lookOf), me)
  },
}
