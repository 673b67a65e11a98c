import { and, eq, lte } from 'drizzle-orm'
import { db } from '../../core/database'
import { now } from '../../core/dates'
import { newId } from '../../core/ids'
import { rowsById } from '../../core/rows'
import type { Me } from '../../core/session'
import { markChecks } from './due'
import { reportFaults, settle } from './faults'
import { openFaultsAt, type DueCheck, type Fault, type Visit } from './items'
import { judge, type Look } from './judging'
import { devices, faults, visits, type Seen } from './tables'

/** A look with what is known of its item, and what it means for that. */
export interface Judged extends Look {
  open?: Fault
  shown?: Fault
  verdict: ReturnType<typeof judge>
  /** Who has found it in order since. */
  since?: Handled
}

/**
 * Looks at a device, each with what it means. What the same visit has `seen` before is known to whoever corrects it, also
 * when he got no answer then.
 */
export function judged(deviceId: string, looks: Look[], seen: Seen[] = []): Judged[] {
  const waiting = openFaultsAt(deviceId)
  const own = new Map(seen.map(({ standardId, faultId }) => [standardId, faultId]))
  const named = rowsById(
    faults,
    looks.map(({ id }) => id ?? null),
  )
  return looks.map(look => {
    const open = waiting.get(look.standardId)
    const isOwn = !look.isAbnormal && !!open && open.id === own.get(look.standardId)
    const shown = look.id === undefined || isOwn ? open : named.get(look.id)
    return { ...look, open, shown, verdict: judge(look, open, shown) }
  })
}

export const handled = (by: { id: string; name: string }, handleTime: string, handleResult = '') => ({
  isHandle: 1,
  handleBy: by.id,
  handleByName: by.name,
  handleTime,
  handleResult,
})
export type Handled = ReturnType<typeof handled>
export const FOUND_NORMAL = '点检确认正常'

/** Does with the fault what a look means for it, and answers what the visit keeps of the look. */
function takeOver({ verdict, open, shown, since, ...look }: Judged, visit: Visit, me: Me): Seen {
  const { standardId, isAbnormal, isHandle } = look
  const seen = { standardId, isNormal: isAbnormal }
  const known = open ?? shown
  if (verdict === 'put right')
    db.update(faults)
      .set(handled(me, now(), FOUND_NORMAL))
      .where(eq(faults.id, open!.id))
      .run()
  if (!isAbnormal) return seen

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
    return { ...seen, ...words, faultId: id }
  }
  if (verdict === 'found again') db.update(faults).set(change).where(eq(faults.id, known!.id)).run()
  return { ...seen, ...words, faultId: known?.id }
}

/** Keeps what was seen on a visit, and tells whoever looks after the device what is new. */
export function keepVisit(visit: Visit, checks: DueCheck[], looks: Judged[], me: Me): void {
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
