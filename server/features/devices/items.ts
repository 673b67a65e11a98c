import { asc, eq, inArray } from 'drizzle-orm'
import type { FileRecord } from '../../../contract/core/schema'
import { db } from '../../core/database'
import { groupBy } from '../../core/groups'
import { checkStandards, faults, spotChecks } from './tables'

export type SpotCheck = typeof spotChecks.$inferSelect
export type Standard = typeof checkStandards.$inferSelect
export type Fault = typeof faults.$inferSelect

/** One thing that a check looks at, with what was found and what became of it. */
export interface CheckItem {
  /** That of the fault, if there is one: by it a fault is handled. */
  id: string
  standardId: string
  checkBody: string
  checkStandard: string
  checkCycle: string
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

export const faultsOf = (checkId: string): Fault[] => db.select().from(faults).where(eq(faults.checkId, checkId)).all()

const nothing = {
  description: '',
  imgList: [],
  isHandle: 0,
  handleBy: null,
  handleByName: '',
  handleTime: null,
  handleResult: '',
  handleImgList: [],
}

/** The items of several checks, by the id of the check. */
export function itemsOf(checks: SpotCheck[]): Map<string, CheckItem[]> {
  const standards = groupBy(
    standardsOf([...new Set(checks.map(({ deviceId }) => deviceId))]),
    ({ deviceId }) => deviceId,
  )
  const withFaults = checks.filter(({ faultNum }) => faultNum).map(({ id }) => id)
  const found = new Map(
    (withFaults.length ? db.select().from(faults).where(inArray(faults.checkId, withFaults)).all() : []).map(fault => [
      fault.checkId + fault.standardId,
      fault,
    ]),
  )
  const itemOf = (check: SpotCheck, { id, checkBody, checkStandard, checkCycle }: Standard): CheckItem => {
    const fault = found.get(check.id + id)
    const isSeen = check.isChecked && !check.skipped.includes(id)
    return {
      ...nothing,
      ...fault,
      id: fault?.id ?? id,
      standardId: id,
      checkBody,
      checkStandard,
      checkCycle,
      isNormal: fault ? 1 : isSeen ? 0 : null,
    }
  }
  return new Map(
    checks.map(check => [
      check.id,
      (standards.get(check.deviceId) ?? [])
        .filter(({ checkCycle }) => checkCycle === check.checkCycle)
        .map(standard => itemOf(check, standard)),
    ]),
  )
}
