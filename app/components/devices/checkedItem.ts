import type { FileRecord } from '../../../contract/core/schema'

/** One thing to check, and what was found. */
export interface CheckedItem {
  checkBody: string
  checkStandard: string
  /** 0: normal. 1: not. */
  checkResult: 0 | 1 | null
  description: string
  imgList: FileRecord[]
}
