/*
 * Stores which goods a daily task used, first as the director reports them and then as the leader
 * confirms them. Either way the quantities are checked, names and prices are looked up in the
 * stock, and the task's rows are replaced as a whole. The stock is only read here, not changed.
 */
import { asc, eq } from 'drizzle-orm'
import { isQuantity } from '../../../contract/core/amounts'
import { db } from '../../core/database'
import { newId } from '../../core/ids'
import { must, refuse } from '../../core/refusal'
import { stockOf } from '../stock/service'
import { dailyTaskGoods } from '../tasks/tables'

type Row = typeof dailyTaskGoods.$inferInsert

/** Goods as they are called and priced now. */
function pricedGoods(goodsIds: string[]): (goodsId: string) => Omit<Row, 'id' | 'dailyTaskId' | 'place' | 'num'> {
  // One read of the stock for all rows. Goods that are missing are refused only when the returned
  // function is asked for them.
  const stock = new Map(stockOf(goodsIds).map(row => [row.id, row]))
  return goodsId => {
    const { goodsCode, name, specsModel, unit, price, categoryId, categoryName } = must(
      stock.get(goodsId),
      '所选物资不在库存中',
    )
    return { goodsId, goodsCode, name, specsModel, unit, price, categoryId, categoryName }
  }
}

const checkQuantities = (nums: number[]) =>
  nums.forEach((num, index) => isQuantity(num) || refuse(`第${index + 1}行，只能10位整数且最多2位小数`))

function store(dailyTaskId: string, rows: Omit<Row, 'id' | 'dailyTaskId' | 'place'>[]): void {
  db.delete(dailyTaskGoods).where(eq(dailyTaskGoods.dailyTaskId, dailyTaskId)).run()
  // Drizzle throws on an insert without values, and a report may have no goods.
  if (!rows.length) return
  // The order of the spread matters: a row that already has an id keeps it, while `place` is
  // always numbered anew from the position in the list.
  db.insert(dailyTaskGoods)
    .values(rows.map((row, place) => ({ id: newId(), ...row, dailyTaskId, place })))
    .run()
}

export function reportGoods(dailyTaskId: string, sent: { goodsId: string; num: number }[]): void {
  checkQuantities(sent.map(({ num }) => num))
  const priced = pricedGoods(sent.map(({ goodsId }) => goodsId))
  store(
    dailyTaskId,
    sent.map(({ goodsId, num }) => ({ ...priced(goodsId), num })),
  )
}

/**
 * Stores what the leader makes of the goods that were reported. Both quantities stay: what he left out counts as
 * not used, and what he added as not reported.
 */
export function confirmGoods(dailyTaskId: string, sent: { id?: string; goodsId: string; verifyNum: number }[]): void {
  checkQuantities(sent.map(({ verifyNum }) => verifyNum))
  const reported = db
    .select()
    .from(dailyTaskGoods)
    .where(eq(dailyTaskGoods.dailyTaskId, dailyTaskId))
    .orderBy(asc(dailyTaskGoods.place))
    .all()
  const priced = pricedGoods(sent.map(({ goodsId }) => goodsId))
  // Reported rows that some sent row names by id. They are reserved for it, so that a row without
  // an id cannot take them first.
  const named = new Set(sent.map(({ id }) => id))
  const left = new Set(reported)
  const confirmed = sent.map(({ id, goodsId, verifyNum }) => {
    const ofGoods = [...left].filter(row => row.goodsId === goodsId)
    // By id if possible, else any row of the same goods that nobody names. With 1 and 2 of the
    // same goods reported and only the second sent, the first stays in `left` and is stored with
    // `verifyNum` 0.
    const row = ofGoods.find(row => row.id === id) ?? ofGoods.find(row => !named.has(row.id))
    if (row) left.delete(row)
    // A reported row keeps the name and price of its report. Only goods that the leader adds are
    // priced now, so reported goods can be confirmed even if the stock no longer has them.
    return { ...(row ?? { ...priced(goodsId), num: 0 }), verifyNum }
  })
  store(dailyTaskId, [...confirmed, ...[...left].map(row => ({ ...row, verifyNum: 0 }))])
}
