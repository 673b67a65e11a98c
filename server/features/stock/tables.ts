import { index, integer, primaryKey, real, sqliteTable, text, uniqueIndex } from 'drizzle-orm/sqlite-core'
import { words } from '../../core/columns'

export const goodsCategories = sqliteTable(
  'goods_category',
  {
    id: text().primaryKey(),
    label: text().notNull(),
    parentId: text(),
    /** The ids from the top down to this one, each between commas: finds everything below a category. */
    path: text().notNull(),
    sort: integer().notNull().default(0),
  },
  category => [index('goods_category_parent').on(category.parentId, category.sort)],
)

export const goods = sqliteTable(
  'goods',
  {
    id: text().primaryKey(),
    code: text().notNull(),
    name: text().notNull(),
    specsModel: words(),
    unit: text().notNull(),
    price: real().notNull(),
    categoryId: text().notNull(),
  },
  item => [uniqueIndex('goods_code').on(item.code), index('goods_category_code').on(item.categoryId, item.code)],
)

/** What a unit holds of some goods that were bought at one price. */
export const stockGoods = sqliteTable(
  'stock_goods',
  {
    id: text().primaryKey(),
    orgId: text().notNull(),
    goodsCode: text().notNull(),
    price: real().notNull(),
    num: real().notNull(),
    returnNum: real().notNull().default(0),
  },
  row => [uniqueIndex('stock_goods_row').on(row.orgId, row.goodsCode, row.price)],
)

/** Goods that are still on the shelf but held for a report or an order, the source. */
export const stockLocks = sqliteTable(
  'stock_lock',
  {
    sourceId: text().notNull(),
    stockGoodsId: text().notNull(),
    num: real().notNull(),
  },
  lock => [
    primaryKey({ columns: [lock.sourceId, lock.stockGoodsId] }),
    index('stock_lock_goods').on(lock.stockGoodsId),
  ],
)
