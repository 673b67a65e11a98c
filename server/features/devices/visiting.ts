import { and, asc, eq, gt } from 'drizzle-orm'
import { notOurs } from '../../../contract/devices/rules'
import { db } from '../../core/database'
import { now } from '../../core/dates'
import { newId } from '../../core/ids'
import { must, refuse } from '../../core/refusal'
import { findRow } from '../../core/rows'
import type { Me, Visitor } from '../../core/session'
import { namesOf } from '../directory/service'
import { checkedDay, firstOpenDay } from '../workDays/service'
import { asksFor, currentChecks, isDone, isMissed } from './due'
import { standardsOf, type DueCheck, type Visit } from './items'
import type { Look } from './judging'
import { mayCheck } from './keepers'
import { FOUND_NORMAL, handled, judged, keepVisit, type Handled, type Judged } from './keeping'
import { devices, visits, type Seen } from './tables'

interface Round {
  /** When whoever hands it in has begun. */
  begun?: string
  signatureUrl?: string
  /** An earlier visit that this one adds to. */
  earlier?: Visit
  /** Counts all of it, also where a colleague has looked before. */
  isWhole?: boolean
  addNote?: Visitor['addNote']
}

/** The day of a visit, or the nearest to it that all of these checks ask for. */
function dayWithin(checks: DueCheck[], day: string): string {
  const until = [day, ...checks.map(({ lastDay }) => lastDay)].sort()[0]!
  return [until, ...checks.map(({ firstDay }) => firstDay)].sort().at(-1)!
}

const OVER = '点检周期已结束'

/**
 * Somebody has looked at a device, for some of its checks. Of what was looked at before in the same period only
 * what is new about faults counts: forms send the rest along. Of what arrives too late for its period only the
 * faults count. Answers false if nothing is new.
 */
export function visitDevice(checks: DueCheck[], looks: Look[], me: Me, round: Round = {}): boolean {
  const device = must(findRow(devices, checks[0]?.deviceId ?? ''), '设备不存在')
  if (!mayCheck(device, me)) refuse(notOurs.check)
  const firstOpen = firstOpenDay(me.id)
  const over = checks.filter(check => isMissed(check, firstOpen))
  const open = checks.filter(check => !isDone(check) && !over.includes(check))
  if (looks.every(({ isAbnormal }) => isAbnormal === null)) refuse('点检结果不能为空')

  const { begun, signatureUrl = '', earlier, isWhole, addNote } = round
  const cycleOf = new Map(standardsOf([device.id]).map(({ id, checkCycle }) => [id, checkCycle]))
  const checkOf = (standardId: string) => checks.find(({ checkCycle }) => checkCycle === cycleOf.get(standardId))
  const counted = judged(device.id, looks, earlier?.seen).filter(({ standardId, isAbnormal, verdict }) => {
    const check = isAbnormal !== null && checkOf(standardId)
    if (check && over.includes(check)) return isAbnormal && verdict !== 'nothing'
    return check && (isWhole || asksFor(check, standardId) || verdict !== 'nothing')
  })
  if (!counted.length && over.length) refuse(`${OVER}，请重新进入点检`)
  if (!counted.length) return false
  if (over.length)
    addNote?.(`${over.map(({ checkCycle }) => checkCycle).join('、')}的${OVER}，其中只有发现的异常已保存`)

  // The first visit for a check says of all its items what was seen, or that nobody has looked.
  const first = new Set(
    counted.map(({ standardId }) => checkOf(standardId)!).filter(check => !check.visitId && !over.includes(check)),
  )
  const takenBack = looks.filter(({ isAbnormal }) => isAbnormal === null).map(({ standardId }) => standardId)
  const isLeftOut = (id: string) => first.has(checkOf(id)!) || takenBack.includes(id)
  const visit = {
    ...{ id: newId(), deviceId: device.id, checkUserId: me.id, signatureUrl, faultNum: 0, ...earlier },
    day: dayWithin(open, checkedDay(me.id, begun)),
    checkTime: now(),
    seen: [
      ...(earlier?.seen ?? []).filter(({ standardId }) => !isLeftOut(standardId)),
      ...[...cycleOf.keys()].filter(isLeftOut).map(standardId => ({ standardId, isNormal: null })),
    ],
  }
  keepVisit(
    visit,
    checks.filter(check => !over.includes(check)),
    counted,
    me,
  )
  return true
}

/** What others have seen at a device after a visit, the newest look at each thing. */
function seenSince({ deviceId, checkTime }: Visit): Map<string, Seen & { since: Handled }> {
  const later = db
    .select()
    .from(visits)
    .where(and(eq(visits.deviceId, deviceId), gt(visits.checkTime, checkTime)))
    .orderBy(asc(visits.checkTime))
    .all()
  const nameOf = namesOf(later.map(({ checkUserId }) => checkUserId))
  return new Map(
    later.flatMap(({ seen, checkUserId: id, checkTime }) =>
      seen
        .filter(({ isNormal }) => isNormal !== null)
        .map(one => [one.standardId, { ...one, since: handled({ id, name: nameOf(id) }, checkTime, FOUND_NORMAL) }]),
    ),
  )
}

/**
 * Somebody corrects what he said of an earlier visit. That changes a fault only if nobody has looked or put it right
 * since.
 */
export function correctVisit(visit: Visit, looks: Look[], me: Me): void {
  const later = seenSince(visit)
  const corrected = judged(visit.deviceId, looks, visit.seen).map((look): Judged => {
    const newer = later.get(look.standardId)
    if (!newer) return look.shown?.isHandle ? { ...look, open: undefined, verdict: 'nothing' } : look
    if (look.isAbnormal && !look.shown && !newer.isNormal) return { ...look, verdict: 'found', since: newer.since }
    return { ...look, open: undefined, verdict: 'nothing' }
  })
  keepVisit(visit, currentChecks(visit.deviceId, visit.day), corrected, me)
}
