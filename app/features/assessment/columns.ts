/** A column of a table: a field and its heading. */
export interface Column {
  label: string
  key: string
  /** Stands where there is no value, and with `zeroIsEmpty` for 0 as well. */
  empty?: string
  zeroIsEmpty?: boolean
  /** Where the text begins, for what the heading above already says. */
  from?: number
  /** For texts of any length: how many letters stand side by side at least. */
  letters?: number
  /** Only for pages that are opened with this `type`. */
  type?: string
}
