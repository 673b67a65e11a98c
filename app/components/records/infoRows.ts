import type { FileRecord } from '../../../contract/core/schema'
import type { Tone } from './tones'

/** A label and its value. */
export interface InfoRow {
  label: string
  value?: string | number | null
  /** Pictures instead of a text. */
  files?: readonly Pick<FileRecord, 'filePath'>[] | null
  /** See `PhotoGrid`. */
  preview?: 'all' | 'one' | 'none'
  /** Formatted text. */
  html?: string | null
  /** Several names, each as a tag. */
  tags?: string[]
  tone?: Tone
  /** Makes the value a button. */
  open?: () => void
}

/** Empty entries are skipped, so that a row can depend on a condition. */
export type InfoRowList = readonly (InfoRow | false | null | undefined)[]
