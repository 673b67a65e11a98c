import { costOf, minus, sum } from '../../../contract/core/amounts'
import { faultOfQuantity } from '../../../contract/spareParts/rules'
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
  /** How much was free at best since it was chosen: so many may have been fitted, whoever has taken of them since. */
  most?: number
}

export const partOf = ({ num, lockNum, ...goods }: StockGoods): Part => ({
  ...goods,
  replaceNum: 1,
  free: minus(num, lockNum),
})

export const totalOf = (parts: Pick<Part, 'price' | 'replaceNum'>[]) =>
  sum(parts.map(({ price, replaceNum }) => costOf(price, replaceNum))).toFixed(2)

export function takeFree(part: Part, free: number): void {
  part.most = Math.max(part.most ?? part.free ?? (Number(part.replaceNum) || 0), free)
  part.free = free
}

function faultOf({ free, most = free, replaceNum, unit }: Part): string | undefined {
  if (most !== undefined && Number(replaceNum) > most) return `可用数量为${free}${unit}`
  return faultOfQuantity(String(replaceNum))
}

/** The first quantity that is wrong. */
export function faultOfParts(parts: Part[]): string | undefined {
  const part = parts.find(faultOf)
  return part && `${part.name}：${faultOf(part)}`
}
