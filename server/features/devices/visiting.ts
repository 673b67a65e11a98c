import { and, asc, eq, gt, lte } from 'drizzle-orm'
import { notOurs } from '../../../contract/devices/rules'
import { db } from '../../core/database'
import { now, today } from '../../core/dates'
import { newId } from '../../core/ids'
import { must, refuse } from '../../core/refusal'
import { findRow, rowsById } from '../../core/rows'
import type { Me, Visitor } from '../../core/session'
import { namesOf } from '../directory/service'
import { dayOfWork } from './calendar'
import { asksFor, currentChecks, isDone, isMissed, markChecks } from './due'
import { reportFaults, settle } from './faults'
import { openFaultsAt, standardsOf, type DueCheck, type Fault, type Visit } from './items'
import { judge, type Look } from './judging'
import { devices, faults, visits, type Seen } from './tables'

/** A look with what is known of its item, and what it means for that. */
interface Judged extends Look {
  open?: Fault
  shown?: Fault
  verdict: ReturnType<typeof judge>
  /** Who has found it in order since. */
  since?: Handled
}

function judged(deviceId: string, looks: Look[]): Judged[] {
  const waiting = openFaultsAt(deviceId)
  const named = rowsById(
    faults,
    looks.map(({ id }) => id ?? null),
  )
  return looks.map(look => {
    const open = waiting.get(look.standardId)
    const shown = look.id === undefined ? open : named.get(look.id)
    return { ...look, open, shown, verdict: judge(look, open, shown) }
  })
}

const handled = (by: { id: string; name: string }, handleTime: string, handleResult = '') => ({
  isHandle: 1,
  handleBy: by.id,
  handleByName: by.name,
  handleTime,
  handleResult,
})
type Handled = ReturnType<typeof handled>
const FOUND_NORMAL = '点检确认正常'

/** Does with the fault what a look means for it, and answers what the visit keeps of the look. */
function takeOver({ verdict, open, shown, since, ...look }: Judged, visit: Visit, me: Me): Seen {
  const { standardId, isNormal, isHandle } = look
  const known = open ?? shown
  if (verdict === 'put right')
    db.update(faults)
      .set(handled(me, now(), FOUND_NORMAL))
      .where(eq(faults.id, open!.id))
      .run()
  if (!isNormal) return { standardId, isNormal }

  // Whoever ticks it once more without a word means what is known.
  const { description, imgList } = look.description.trim() || look.imgList.length ? look : (known ?? look)
  const words = { description: description.trim(), imgList }
  const change = { ...words, ...(isHandle && handled(me, now())), ...since }
  if (verdict === 'found') {
    const id = newId()
    const found = { deviceId: visit.deviceId, visitId: visit.id, foundBy: me.id, foundTime: visit.checkTime }
    db.insert(faults)
      .values({ id, standardId, ...found, ...change })
      .run()
    return { standardId, isNormal, ...words, faultId: id }
  }
  if (verdict === 'found again') db.update(faults).set(change).where(eq(faults.id, known!.id)).run()
  return { standardId, isNormal, ...words, faultId: known?.id }
}

/** Keeps what was seen on a visit, and tells whoever looks after the device what is new. */
function keep(visit: Visit, checks: DueCheck[], looks: Judged[], me: Me): void {
  const seen = looks.map(look => takeOver(look, visit, me))
  const others = visit.seen.filter(old => seen.every(({ standardId }) => standardId !== old.standardId))
  const kept = { ...visit, seen: [...others, ...seen] }
  kept.faultNum = kept.seen.filter(({ isNormal }) => isNormal).length
  db.insert(visits).values(kept).onConflictDoUpdate({ target: visits.id, set: kept }).run()
  db.update(devices)
    .set({ lastVisitId: kept.id, lastVisitTime: kept.checkTime })
    .where(and(eq(devices.id, kept.deviceId), lte(devices.lastVisitTime, kept.checkTime)))
    .run()
  markChecks(checks, kept)
  reportFaults(kept, looks.filter(look => look.verdict === 'found' && !look.isHandle && !look.since).length)
  settle(kept.deviceId)
}

interface Round {
  /** When whoever hands it in has begun. */
  begun?: string
  signatureUrl?: string
  /** An earlier visit that this one adds to. */
  earlier?: Visit
  /** Counts all of it, also where a colleague has looked before. */
  isWhole?: boolean
  tell?: Visitor['tell']
}

const OVER = '点检周期已结束'

/**
 * Somebody has looked at a device, for some of its checks. Of what was looked at before in the same period only
 * what is new about faults counts: forms send the rest along. Of what arrives too late for its period only the
 * faults count. Answers false if nothing is new.
 */
export function visitDevice(checks: DueCheck[], looks: Look[], me: Me, round: Round = {}): boolean {
  const device = must(findRow(devices, checks[0]?.deviceId ?? ''), '设备不存在')
  if (device.teamId !== me.orgId) refuse(notOurs.check)
  const over = checks.filter(isMissed)
  const open = checks.filter(check => !isDone(check) && !over.includes(check))
  if (looks.every(({ isNormal }) => isNormal === null)) refuse('点检结果不能为空')

  const { begun = today(), signatureUrl = '', earlier, isWhole, tell } = round
  const cycleOf = new Map(standardsOf([device.id]).map(({ id, checkCycle }) => [id, checkCycle]))
  const checkOf = (standardId: string) => checks.find(({ checkCycle }) => checkCycle === cycleOf.get(standardId))
  const counted = judged(device.id, looks).filter(({ standardId, isNormal, verdict }) => {
    const check = isNormal !== null && checkOf(standardId)
    if (check && over.includes(check)) return isNormal && verdict !== 'nothing'
    return check && (isWhole || asksFor(check, standardId) || verdict !== 'nothing')
  })
  if (!counted.length && over.length) refuse(`${OVER}，请重新进入点检`)
  if (!counted.length) return false
  if (over.length) tell?.(`${over.map(({ checkCycle }) => checkCycle).join('、')}的${OVER}，其中只有发现的异常已保存`)

  // The first visit for a check says of all its items what was seen, or that nobody has looked.
  const first = new Set(
    counted.map(({ standardId }) => checkOf(standardId)!).filter(check => !check.visitId && !over.includes(check)),
  )
  const takenBack = looks.filter(({ isNormal }) => isNormal === null).map(({ standardId }) => standardId)
  const isLeftOut = (id: string) => first.has(checkOf(id)!) || takenBack.includes(id)
  const visit = {
    ...{ id: newId(), deviceId: device.id, checkUserId: me.id, signatureUrl, faultNum: 0, ...earlier },
    day: dayOfWork([begun, ...open.map(({ lastDay }) => lastDay)].sort()[0]!),
    checkTime: now(),
    seen: [
      ...(earlier?.seen ?? []).filter(({ standardId }) => !isLeftOut(standardId)),
      ...[...cycleOf.keys()].filter(isLeftOut).map(standardId => ({ standardId, isNormal: null })),
    ],
  }
  keep(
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

/** Somebody corrects what he said of an earlier visit. That changes a fault only if nobody has looked or put it right since. */
export function correctVisit(visit: Visit, looks: Look[], me: Me): void {
  const later = seenSince(visit)
  const corrected = judged(visit.deviceId, looks).map((look): Judged => {
    const newer = later.get(look.standardId)
    if (!newer) return look.shown?.isHandle ? { ...look, open: undefined, verdict: 'nothing' } : look
    if (look.isNormal && !look.shown && !newer.isNormal) return { ...look, verdict: 'found', since: newer.since }
    return { ...look, open: undefined, verdict: 'nothing' }
  })
  keep(visit, currentChecks(visit.deviceId, visit.day), corrected, me)
}
