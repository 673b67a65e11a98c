import { costOf, minus, sum } from '../../../contract/core/amounts'
import type { StockGoods } from '../../../contract/stock/endpoints'

/** A part that is going to be registered: from a shelf, or typed by hand. */
export interface Part {
  /** Empty for what was typed. */
  id: string
  name: string
  specsModel: string
  unit: string
  price: string | number
  replaceNum: string | number
  orgId?: string
  goodsCode?: string
  categoryName?: string
  /** How much of it is free. */
  free?: number
}

export const partOf = ({ num, lockNum, ...goods }: StockGoods): Part => ({
  ...goods,
  replaceNum: 1,
  free: minus(num, lockNum),
})

export const totalOf = (parts: Pick<Part, 'price' | 'replaceNum'>[]) =>
  sum(parts.map(({ price, replaceNum }) => costOf(price, replaceNum))).toFixed(2)
