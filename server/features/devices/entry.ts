/*
 * Serves the pages on which checks are entered: a paged list of devices with their progress on a
 * day, the checks of one device with their items, and two ways to send results. Both ways turn
 * what was sent into looks with lookOf and hand them to visitDevice, except that a visit of one's
 * own is corrected instead. When visitDevice does not accept the looks, refuseDone answers with
 * whoever made the first visit.
 */
import { and, asc, eq, gte, inArray, lte } from 'drizzle-orm'
import type { Static } from '../../../contract/core/schema'
import type { devices as endpoints, Look as SentLook } from '../../../contract/devices/endpoints'
import { db } from '../../core/database'
import { groupBy } from '../../core/groups'
import { mapPage, pageOf } from '../../core/paging'
import { refuse } from '../../core/refusal'
import { findRow } from '../../core/rows'
import type { Handlers, Me, Only } from '../../core/session'
import { named, unitsOf } from '../archive/service'
import { checkSignature, linesOfNames } from '../directory/service'
import { users } from '../directory/tables'
import { checkedDay, shiftDay } from '../workDays/service'
import { shortestFirst } from './due'
import { openFaultCounts } from './faults'
import { mayCheck } from './keepers'
import { refuseRepeated } from './repeated'
import { takesChecks } from './retiring'
import {
  ALWAYS,
  correctVisit,
  currentChecks,
  findCheck,
  findDevice,
  findRecord,
  isDone,
  itemsOf,
  itemsOfVisits,
  visitDevice,
  visitsOf,
  withLiable,
  type DueCheck,
  type Look,
} from './service'
import { devices, dueChecks, visits } from './tables'

/** The checks whose period a day lies in. */
const dueOn = (day: string) => and(gte(dueChecks.lastDay, day), lte(dueChecks.firstDay, day))

/** What was found, in the words of whichever page sends it. What nobody has touched is normal. */
function lookOf({
  id,
  standardId,
  isNormal,
  checkResult = '',
  description = '',
  ...sent
}: Static<typeof SentLook>): Look {
  // checkResult holds either a code, 0 or 1, or the description itself. With '1' and '漏油' as
  // description, the words are '漏油' and the code decides. With '漏油' as checkResult, that is the
  // text, and only isNormal can make it abnormal.
  const isCode = /^[01]$/.test(checkResult)
  const words = isCode ? description : checkResult || description
  // Despite its name, isNormal is 1 for what is abnormal. It outranks the code, which counts only
  // where isNormal is null or absent.
  const isAbnormal = isNormal ?? (isCode ? Number(checkResult) : 0)
  if (isAbnormal && !words.trim()) refuse('点检异常的异常描述不能为空')
  const { imgList = [], isHandle = 0 } = sent
  return { id, standardId, isAbnormal: isAbnormal ? 1 : 0, description: words, imgList, isHandle: isHandle ? 1 : 0 }
}

/** A signature is kept for the next time. */
function sign(me: Me, signatureUrl: string | undefined): string {
  if (!signatureUrl) refuse('签名不能为空')
  // Checked before it is stored, since the stored one is offered again later.
  checkSignature(signatureUrl, me)
  db.update(users).set({ signatureUrl }).where(eq(users.id, me.id)).run()
  return signatureUrl
}

/**
 * markChecks keeps the first visitId of a check, so the person named is whoever visited first,
 * even if others completed it.
 */
const refuseDone = ({ visitId }: DueCheck, me: Me) =>
  refuseRepeated('点检', findRow(visits, visitId ?? '')?.checkUserId, me)

type Entry = 'pageQueryMerge' | 'findDetailMergeCycle' | 'updateList' | 'update'

export const entryHandlers: Handlers<Only<typeof endpoints, `${string} /DeviceCheckRecord/${Entry}`>> = {
  'GET /DeviceCheckRecord/pageQueryMerge'({ orgId, blurry, checkTime, ...paging }, me) {
    const units = unitsOf({ orgId: orgId ?? me.orgId }, me)
    const where = and(inArray(devices.teamId, units), takesChecks, named(blurry))
    return mapPage(pageOf(devices, where, paging, [asc(devices.deviceCode)]), rows => {
      const ids = rows.map(({ id }) => id)
      const found = db
        .select()
        .from(dueChecks)
        .where(and(inArray(dueChecks.deviceId, ids), dueOn(checkedDay(me.id, checkTime))))
        .all()
      // A device can have several checks on one day, one for each cycle, so they are grouped
      // before the rows are built.
      const checks = groupBy(found, ({ deviceId }) => deviceId)
      const faultsOf = openFaultCounts(ids)
      return withLiable(rows).map(device => {
        const due = (checks.get(device.id) ?? []).sort(shortestFirst)
        const done = due.filter(isDone)
        // A device counts as checked only when every due check is done: one of two gives 0, and so
        // does a device with nothing due. exceptionNumber is what is open now, whatever day was
        // asked for.
        return {
          ...device,
          deviceId: device.id,
          isChecked: Number(!!due.length && done.length === due.length),
          cycleList: due.map(({ checkCycle }) => checkCycle),
          doneList: done.map(({ checkCycle }) => checkCycle),
          exceptionNumber: faultsOf.get(device.id) ?? 0,
        }
      })
    })
  },

  'GET /DeviceCheckRecord/findDetailMergeCycle'({ id = '', deviceId }, me) {
    // A deviceId wins over an id. Without it, the record found by id supplies the device.
    const record = deviceId ? undefined : findRecord(id, me)
    const [device] = withLiable([record?.device ?? findDevice(deviceId!, me)])
    // Before the first visit every item is unchecked, afterwards only the skipped ones: if a visit
    // covers three of five, uncheckNum is 2 and isChecked stays '0'.
    const shown = (check: DueCheck, items = itemsOf(check)) => ({
      id: check.id,
      cycleName: check.checkCycle as string,
      visits: visitsOf(check),
      isChecked: isDone(check) ? '1' : '0',
      uncheckNum: check.visitId ? check.skipped.length : items.length,
      items,
    })
    const day = shiftDay(me.id)
    // A record whose until is not ALWAYS is shown alone, without the current checks of the device.
    const isPast = !!record && record.until !== ALWAYS
    const checks = isPast ? [] : currentChecks(device!.id, day).map(check => shown(check))
    // What was asked for comes first, whatever its day.
    if (record) {
      const { check, visit } = record
      // A visit without a check takes the shape of one that is done, with just the items seen on
      // it.
      const asked = check
        ? shown(check)
        : {
            id,
            cycleName: '',
            visits: [visit!],
            isChecked: '1',
            uncheckNum: 0,
            items: itemsOfVisits([visit!]).get(visit!.id)!,
          }
      // splice empties the list and hands back its old content before unshift fills it again.
      // Asking for the second of three gives second, first, third, and the asked one never appears
      // twice.
      checks.unshift(asked, ...checks.splice(0).filter(check => check.id !== id))
    }
    const lineOf = linesOfNames(checks.flatMap(({ visits }) => visits.map(({ checkUserId }) => checkUserId)))
    // The order of the spreads matters: id ends up as that of the check, while deviceId keeps that
    // of the device. Time and signature may come from different visits, as the last visit need not
    // be signed.
    return checks.map(({ items, visits, ...check }) => ({
      ...device!,
      deviceId: device!.id,
      isOwner: Number(mayCheck(device!, me)),
      ...check,
      checkTaskName: `${device!.deviceName}点检`,
      checkTime: day,
      checkUserName: lineOf(visits.map(({ checkUserId }) => checkUserId)),
      actualCheckTime: visits.at(-1)?.checkTime ?? null,
      signatureVo: { signatureUrl: visits.findLast(({ signatureUrl }) => signatureUrl)?.signatureUrl ?? '' },
      details: items.map(item => ({ ...item, checkResult: item.description })),
    }))
  },

  'POST /DeviceCheckRecord/updateList'(sent, me, { addNote }) {
    const checks = sent.map(({ id }) => findCheck(id, me))
    const [first] = checks
    if (!first) refuse('点检明细不能为空')
    // All the looks become one visit, and a visit belongs to one device.
    if (checks.some(({ deviceId }) => deviceId !== first.deviceId)) refuse('一次只能点检一台设备')
    // Built before signing, so that an abnormal item without a description is refused before the
    // signature is stored.
    const looks = sent.flatMap(({ details }) => details.map(lookOf))
    const signatureUrl = sign(me, sent[0]!.signatureVo.signatureUrl)
    // The first entry sent supplies signature and begin for the whole visit.
    if (!visitDevice(checks, looks, me, { begun: sent[0]!.checkTime, signatureUrl, addNote })) refuseDone(first, me)
  },

  'POST /DeviceCheckRecord/update'({ id, details, checkTime }, me, { addNote }) {
    if (!details.length) refuse('点检明细不能为空')
    const { device, check, visit } = findRecord(id, me)
    // What he said of a machine that he has left stays as it is.
    findDevice(device.id, me)
    const looks = details.map(lookOf)
    // One's own visit is corrected even if a check was found too. Someone else's visit can't be
    // changed, but an open check can still take a new one, here without a signature.
    if (visit?.checkUserId === me.id) correctVisit(visit, looks, me)
    else if (!check) refuse('只能修改本人的点检记录')
    else if (!visitDevice([check], looks, me, { begun: checkTime, addNote })) refuseDone(check, me)
  },
}
