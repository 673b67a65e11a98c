import { minus } from '../../../contract/core/amounts'
import type { StockGoods } from '../../../contract/stock/endpoints'

/** More than 0, with up to ten digits and two decimals. */
export const QUANTITY = /^(?:[1-9]\d{0,9}(?:\.\d{1,2})?|0\.(?!0+$)\d{1,2})$/

/** The same, and below 1 any number of zeros may follow: 0.500. */
export const LOOSE_QUANTITY = /^(?:[1-9]\d{0,9}(?:\.\d{1,2})?|0\.\d?[1-9]0*)$/

export type Typed = string | number | null | undefined

export const isQuantity = (typed: Typed, rule = QUANTITY) => rule.test(String(typed ?? ''))

/** What may become a quantity with the next keystroke. */
export const isUnfinished = (typed: Typed) => /^(?:0(?:\.0?)?|[1-9]\d{0,9}\.)?$/.test(String(typed ?? ''))

/** What is in stock and held for nobody; `own` is what is held for the record that is being written. */
export const availableOf = ({ num, lockNum }: Pick<StockGoods, 'num' | 'lockNum'>, own = 0) =>
  minus(num, minus(lockNum, own))
