/** A column of `GoodsTable`. */
export interface GoodsColumn<Row> {
  label: string
  key: keyof Row & string
  /** A field for a quantity or a price. */
  typed?: boolean
  /** The columns without a width share what is left. */
  width?: string
  /** Something to know of the goods before a quantity is typed, below the text. */
  note?: (row: Row) => string | undefined
}
