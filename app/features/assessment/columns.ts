/** A column of a table: a field and its heading. */
export interface Column {
  label: string
  key: string
  /** Stands where there is no value. */
  empty?: string
}
