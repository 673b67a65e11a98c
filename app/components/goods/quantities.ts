import { minus } from '../../../contract/core/amounts'
import type { StockGoods } from '../../../contract/stock/endpoints'

/** How quantities are typed, with up to ten digits and two decimals. Forms differ in what they take below 1. */
const formats = {
  'more than 0': /^(?:[1-9]\d{0,9}(?:\.\d{1,2})?|0\.(?!0+$)\d{1,2})$/,
  /** 0.500, too. */
  'more than 0, with further zeros': /^(?:[1-9]\d{0,9}(?:\.\d{1,2})?|0\.\d?[1-9]0*)$/,
  '1 or more': /^[1-9]\d{0,9}(?:\.\d{1,2})?$/,
}

export type Typed = string | number | null | undefined

export const isTyped = (format: keyof typeof formats, typed: Typed) => formats[format].test(String(typed ?? ''))

/** What may become a quantity with the next keystroke. */
export const isUnfinished = (typed: Typed) => /^(?:0(?:\.0?)?|[1-9]\d{0,9}\.)?$/.test(String(typed ?? ''))

/** What is in stock and held for nobody; `own` is what is held for the record that is being written. */
export const availableOf = ({ num, lockNum }: Pick<StockGoods, 'num' | 'lockNum'>, own = 0) =>
  minus(num, minus(lockNum, own))
