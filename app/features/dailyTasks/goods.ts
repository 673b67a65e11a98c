import { Role } from '../../../contract/core/roles'
import type { DailyTaskGoods } from '../../../contract/dailyTasks/endpoints'
import type { StockGoods } from '../../../contract/stock/endpoints'
import { availableOf, isTyped } from '../../components/goods/quantities'
import { open } from '../../platform/navigator'
import { routeFor } from '../../platform/tree'

/** Goods used for a daily task, as a row of the form. */
export interface GoodsRow {
  /** Missing until the goods are stored with the task. */
  id?: string
  goodsId: string
  goodsCode: string
  name: string
  specsModel: string
  unit: string
  price: number
  num: string | number
  /** The quantity as corrected by the leader. */
  verifyNum?: string | number
  /** How much is in stock for the task. */
  obtainNum?: number
}
export type QuantityKey = 'num' | 'verifyNum'

/** Quantities by the id of the goods. */
export type Reserved = Record<string, number>

/** What has left the stock, or will. */
export const usedOf = ({ num, verifyNum }: DailyTaskGoods) => verifyNum ?? num

export const rowOf = (stock: StockGoods, reserved: Reserved): GoodsRow => {
  const { id: goodsId, goodsCode, name, specsModel, unit, price } = stock
  const obtainNum = availableOf(stock, reserved[stock.id])
  return { goodsId, goodsCode, name, specsModel, unit, price, num: '', obtainNum }
}

/** Adds goods that are not in the list yet. Of the others it takes what is in stock now. */
export function joined(present: GoodsRow[], added: GoodsRow[]): GoodsRow[] {
  const newest = new Map(added.map(row => [row.goodsId, row]))
  present.forEach(row => (row.obtainNum = newest.get(row.goodsId)?.obtainNum ?? row.obtainNum))
  return [...present, ...newest.values()].filter(
    ({ goodsId }, index, all) => all.findIndex(other => other.goodsId === goodsId) === index,
  )
}

export const availableText = ({ obtainNum, unit }: GoodsRow) =>
  obtainNum === undefined ? undefined : `可用${obtainNum}${unit}`

const FORMAT = '只能10位整数且最多2位小数'

function faultOf({ obtainNum, ...row }: GoodsRow, key: QuantityKey, missing = FORMAT): string | undefined {
  const quantity = String(row[key] ?? '')
  if (!quantity) return missing
  if (obtainNum !== undefined && Number(quantity) > obtainNum) return `可用数量为${obtainNum}${row.unit}`
  if (!isTyped('more than 0', quantity)) return FORMAT
}

/** What is told about a quantity while its field is in use. */
export function faultWhileTyping(row: GoodsRow, key: QuantityKey): string | undefined {
  const quantity = String(row[key] ?? '')
  return !quantity || isTyped('more than 0', quantity) ? faultOf(row, key, '使用数量不可为空') : FORMAT
}

/**
 * Which quantities a form does not keep: more than there is, while it is typed, or on leaving the field what is none.
 */
export type Emptied = 'excess' | 'malformed'

export function isEmptied(
  what: Emptied | undefined,
  { obtainNum, ...row }: GoodsRow,
  key: QuantityKey,
  isLeaving: boolean,
) {
  if (what === 'malformed') return isLeaving && !isTyped('more than 0', row[key])
  return what === 'excess' && isTyped('more than 0', row[key]) && Number(row[key]) > (obtainNum ?? Infinity)
}

/** The same where nobody knows how much there is. */
export const withoutStock = ({ obtainNum: _, ...row }: GoodsRow): GoodsRow => row

/** The first mistake, with the number of its row. */
export function faultOfRows(rows: GoodsRow[], key: QuantityKey, missing?: string): string | undefined {
  const faults = rows.map(row => faultOf(row, key, missing))
  const place = faults.findIndex(Boolean)
  return place < 0 ? undefined : `第${place + 1}行，${faults[place]}`
}

/** The page of the goods editor. For leaders `materialInformation` is the page that confirms a report. */
const editors = {
  [Role.member]: 'materialInformation',
  [Role.leader]: 'materialInformationDeal',
  [Role.district]: 'materialInformation',
}

export const chooseGoods = async (role: Role, reserved: Reserved) =>
  (await open<GoodsRow[]>(routeFor(role, `vpageB/task/dailyTask/${editors[role]}`), {}, reserved)) ?? []
