import { and, asc, eq, inArray, sql, type SQL } from 'drizzle-orm'
import type { Goods, StockGoods } from '../../../contract/stock/endpoints'
import { fromHundredths, hundredths, minus, sum } from '../../../contract/core/amounts'
import { db } from '../../core/database'
import { newId } from '../../core/ids'
import { must, refuse } from '../../core/refusal'
import type { Me } from '../../core/session'
import { chainOf, scopeOf } from '../directory/service'
import { orgs } from '../directory/tables'
import { goods, goodsCategories, stockGoods, stockLocks } from './tables'

/** A quantity of one row of stock. */
interface StockLine {
  stockGoodsId: string
  num: number
}

const lockedFor = (sourceId: string) =>
  sql<number>`(select round(coalesce(sum(${stockLocks.num}), 0), 2) from ${stockLocks} where ${stockLocks.stockGoodsId} = ${stockGoods.id} and ${stockLocks.sourceId} <> ${sourceId})`

/** The units whose stock somebody may see and use: his own, those above and those below. */
export const stockUnitsOf = (me: Me) => [...chainOf(me.orgId).map(({ id }) => id), ...scopeOf(me.orgId)]

/**
 * Rows of stock with all that is known of their goods, in the order of the codes. What `sourceId` holds is free for it.
 */
export function findStock(where?: SQL, sourceId = ''): StockGoods[] {
  return db
    .select({
      id: stockGoods.id,
      orgId: stockGoods.orgId,
      orgName: orgs.label,
      goodsCode: stockGoods.goodsCode,
      code: goods.code,
      name: goods.name,
      specsModel: goods.specsModel,
      unit: goods.unit,
      categoryId: goods.categoryId,
      categoryName: goodsCategories.label,
      categoryParentId: goodsCategories.path,
      price: stockGoods.price,
      num: stockGoods.num,
      lockNum: lockedFor(sourceId),
      returnNum: stockGoods.returnNum,
    })
    .from(stockGoods)
    .innerJoin(goods, eq(goods.code, stockGoods.goodsCode))
    .innerJoin(goodsCategories, eq(goodsCategories.id, goods.categoryId))
    .innerJoin(orgs, eq(orgs.id, stockGoods.orgId))
    .where(where)
    .orderBy(asc(stockGoods.goodsCode), asc(stockGoods.price), asc(stockGoods.id))
    .all()
}

export const stockOf = (ids: string[]) => findStock(inArray(stockGoods.id, ids))

/** Goods of the catalogue with their category, by their codes. */
export function goodsByCode(codes: string[]): Map<string, Omit<Goods, 'code'>> {
  const rows = db
    .select({ item: goods, categoryName: goodsCategories.label })
    .from(goods)
    .leftJoin(goodsCategories, eq(goodsCategories.id, goods.categoryId))
    .where(inArray(goods.code, codes))
    .all()
  return new Map(
    rows.map(({ item: { code, ...item }, categoryName }) => [code, { ...item, categoryName: categoryName ?? '' }]),
  )
}

/** Adds up the lines by row of stock, and refuses them when less than that is free. */
function freeStock(lines: StockLine[], orgId?: string): { row: StockGoods; num: number }[] {
  if (lines.some(({ num }) => num < 0)) refuse('物资数量不能小于0')
  const rows = new Map(stockOf(lines.map(({ stockGoodsId }) => stockGoodsId)).map(row => [row.id, row]))
  const wanted = new Map<string, number>()
  for (const { stockGoodsId, num } of lines) wanted.set(stockGoodsId, sum([wanted.get(stockGoodsId), num]))

  return [...wanted]
    .filter(([, num]) => num > 0)
    .map(([id, num]) => {
      const row = must(rows.get(id), '所选物资不在库存中')
      if (orgId && row.orgId !== orgId) refuse(`${row.name}不在本单位库存中`)
      const free = minus(row.num, row.lockNum)
      if (hundredths(num) > hundredths(free))
        refuse(
          `第${lines.findIndex(line => line.stockGoodsId === id) + 1}行，${row.name}库存不足，可用数量为${free}${row.unit}`,
        )
      return { row, num }
    })
}

/**
 * Holds goods for a source in place of what it held before, and refuses what is not free.
 * With `orgId` the goods have to be of that unit's stock.
 */
export function lockStock(sourceId: string, lines: StockLine[], orgId?: string): void {
  releaseStock(sourceId)
  for (const { row, num } of freeStock(lines, orgId))
    db.insert(stockLocks).values({ sourceId, stockGoodsId: row.id, num }).run()
}

export function releaseStock(sourceId: string): void {
  db.delete(stockLocks).where(eq(stockLocks.sourceId, sourceId)).run()
}

const lockedBy = (sourceId: string): StockLine[] =>
  db.select().from(stockLocks).where(eq(stockLocks.sourceId, sourceId)).all()

/** Takes goods off the stock, by default those that the source held, and releases the rest. */
export function takeStock(sourceId: string, lines: StockLine[] = lockedBy(sourceId), orgId?: string): void {
  releaseStock(sourceId)
  for (const { row, num } of freeStock(lines, orgId)) {
    db.update(stockGoods)
      .set({ num: minus(row.num, num) })
      .where(eq(stockGoods.id, row.id))
      .run()
  }
}

/** Returns the goods that a source held to the store: they leave the unit's stock and count as returned. */
export function returnStock(sourceId: string): void {
  const lines = lockedBy(sourceId)
  takeStock(sourceId, lines)
  for (const { stockGoodsId, num } of lines) {
    db.update(stockGoods)
      .set({ returnNum: sql`round(${stockGoods.returnNum} + ${num}, 2)` })
      .where(eq(stockGoods.id, stockGoodsId))
      .run()
  }
}

/** Puts goods of the catalogue on a unit's shelf, beside those that cost the same. */
export function addStock(
  orgId: string,
  { goodsCode, price, num }: { goodsCode: string; price: number; num: number },
): void {
  must(db.select().from(goods).where(eq(goods.code, goodsCode)).get(), `物资目录中没有编码${goodsCode}`)
  if (num < 0) refuse('物资数量不能小于0')
  const place = { orgId, goodsCode, price: fromHundredths(hundredths(price)) }
  const row = db
    .select()
    .from(stockGoods)
    .where(and(eq(stockGoods.orgId, orgId), eq(stockGoods.goodsCode, goodsCode), eq(stockGoods.price, place.price)))
    .get()
  if (row)
    db.update(stockGoods)
      .set({ num: sum([row.num, num]) })
      .where(eq(stockGoods.id, row.id))
      .run()
  else
    db.insert(stockGoods)
      .values({ id: newId(), ...place, num })
      .run()
}
