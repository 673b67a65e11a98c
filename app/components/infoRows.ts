import type { FileRecord } from '../../contract/core/schema'

/** One thing that a record says. */
export interface InfoRow {
  label: string
  value?: string | number | null
  /** Pictures in place of a text. */
  files?: readonly Pick<FileRecord, 'filePath'>[] | null
  /** What a tap on a picture shows large: by default it, and the others beside it. */
  preview?: 'all' | 'one' | 'none'
  /** Formatted text. */
  html?: string | null
  /** Several names, each by itself. */
  tags?: string[]
  /** Opens more about it. */
  open?: () => void
}

/** Rows that are `false` do not apply to the record. */
export type InfoRowList = readonly (InfoRow | false | null | undefined)[]
