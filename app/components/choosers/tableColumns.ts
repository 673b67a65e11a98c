/** A column of `TickTable`: shows the field `key` of a row, or what `text` makes of the row. */
export interface Column<Row> {
  label: string
  key?: keyof Row
  text?: (row: Row) => string | number
  width?: number
}
