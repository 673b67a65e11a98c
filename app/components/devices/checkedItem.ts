import type { FileRecord } from '../../../contract/core/schema'
import type { OpenFault } from '../../../contract/devices/endpoints'

/** One thing to check, and what was found. */
export interface CheckedItem {
  checkBody: string
  checkStandard: string
  /** 0: normal. 1: not. */
  checkResult: 0 | 1 | null
  description: string
  imgList: FileRecord[]
  /** What is known to be wrong with it. Whoever finds it normal has seen this. */
  fault?: OpenFault | null
}
