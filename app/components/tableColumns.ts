/** A column of a table: what stands above it, and which field or text of a row it shows. */
export interface Column<Row> {
  label: string
  key?: keyof Row
  text?: (row: Row) => string | number
  width?: number
}
