import { and, asc, eq, gte, inArray, lte } from 'drizzle-orm'
import type { FileRecord } from '../../../contract/core/schema'
import { db } from '../../core/database'
import { groupBy } from '../../core/groups'
import { rowsById } from '../../core/rows'
import { cycles, type Cycle } from './calendar'
import { checkStandards, faults, visits, type dueChecks, type Seen } from './tables'

export type DueCheck = typeof dueChecks.$inferSelect
export type Visit = typeof visits.$inferSelect
export type Standard = typeof checkStandards.$inferSelect
export type Fault = typeof faults.$inferSelect

/** One thing that a check looks at, with what was found and what became of it. */
export interface CheckItem {
  /** That of the fault, if there is one: by it a fault is handled, and forms tell that they have shown it. */
  id: string
  standardId: string
  checkBody: string
  checkStandard: string
  checkCycle: Cycle
  /** 0: normal. 1: not. null: nobody has looked. */
  isNormal: 0 | 1 | null
  description: string
  imgList: FileRecord[]
  isHandle: number
  handleBy: string | null
  handleByName: string
  handleTime: string | null
  handleResult: string
  handleImgList: FileRecord[]
}

/** What has to be looked at at a device, in its order. */
export const standardsOf = (deviceIds: string[]): Standard[] =>
  db
    .select()
    .from(checkStandards)
    .where(inArray(checkStandards.deviceId, deviceIds))
    .orderBy(asc(checkStandards.deviceId), asc(checkStandards.sort))
    .all()

/** What waits to be put right at a device, by what it was found at. */
export const openFaultsAt = (deviceId: string): Map<string, Fault> =>
  new Map(
    db
      .select()
      .from(faults)
      .where(and(eq(faults.isHandle, 0), eq(faults.deviceId, deviceId)))
      .all()
      .map(fault => [fault.standardId, fault]),
  )

/** An item, by the fault that was found there and by what was seen of it, if that is known. */
function itemOf({ id, checkBody, checkStandard, checkCycle }: Standard, fault?: Fault, seen?: Seen): CheckItem {
  return {
    isHandle: fault?.isHandle ?? 0,
    handleBy: fault?.handleBy ?? null,
    handleByName: fault?.handleByName ?? '',
    handleTime: fault?.handleTime ?? null,
    handleResult: fault?.handleResult ?? '',
    handleImgList: fault?.handleImgList ?? [],
    id: fault?.id ?? id,
    standardId: id,
    checkBody,
    checkStandard,
    checkCycle,
    isNormal: seen ? seen.isNormal : fault ? 1 : null,
    description: seen?.description ?? fault?.description ?? '',
    imgList: seen?.imgList ?? fault?.imgList ?? [],
  }
}

const orderOf = ({ checkCycle }: CheckItem) => cycles.indexOf(checkCycle)

/** What was seen on several visits, by the id of the visit. */
export function itemsOfVisits(rows: Visit[]): Map<string, CheckItem[]> {
  const standards = groupBy(standardsOf([...new Set(rows.map(({ deviceId }) => deviceId))]), row => row.deviceId)
  const found = rowsById(
    faults,
    rows.flatMap(({ seen }) => seen.flatMap(({ faultId }) => faultId ?? [])),
  )
  return new Map(
    rows.map(({ id, deviceId, seen }) => {
      const byStandard = new Map(seen.map(one => [one.standardId, one]))
      const items = (standards.get(deviceId) ?? []).flatMap(standard => {
        const one = byStandard.get(standard.id)
        return one ? itemOf(standard, found.get(one.faultId ?? ''), one) : []
      })
      return [id, items.sort((a, b) => orderOf(a) - orderOf(b))]
    }),
  )
}

/** The faults that a visit was the first to find, as they are now. */
export function faultsFoundOn({ id, deviceId }: Visit): CheckItem[] {
  const found = db.select().from(faults).where(eq(faults.visitId, id)).all()
  return standardsOf([deviceId]).flatMap(standard =>
    found.filter(({ standardId }) => standardId === standard.id).map(fault => itemOf(standard, fault)),
  )
}

/** What was seen in the period of a check: the newest look at each thing. */
export const seenIn = ({ deviceId, firstDay, lastDay }: DueCheck): Map<string, Seen> =>
  new Map(
    db
      .select({ seen: visits.seen })
      .from(visits)
      .where(and(eq(visits.deviceId, deviceId), gte(visits.day, firstDay), lte(visits.day, lastDay)))
      .orderBy(asc(visits.checkTime))
      .all()
      .flatMap(({ seen }) => seen.filter(({ isNormal }) => isNormal !== null).map(one => [one.standardId, one])),
  )

/**
 * What a check asks to be looked at, with what was seen in its period. Where nobody has looked yet, what is known
 * to be wrong is shown as it is.
 */
export function itemsOf(check: DueCheck): CheckItem[] {
  const seen = check.visitId ? seenIn(check) : new Map<string, Seen>()
  const open = openFaultsAt(check.deviceId)
  const found = rowsById(
    faults,
    [...seen.values()].map(({ faultId }) => faultId ?? null),
  )
  return standardsOf([check.deviceId])
    .filter(({ checkCycle }) => checkCycle === check.checkCycle)
    .map(standard => {
      const one = seen.get(standard.id)
      return itemOf(standard, one ? found.get(one.faultId ?? '') : open.get(standard.id), one)
    })
}
