import { index, sqliteTable, text, uniqueIndex } from 'drizzle-orm/sqlite-core'
import { words } from '../../core/columns'

interface Line {
  goodsCode: string
  price: number
  num: number
  /** The row of stock that it is taken from. Missing on goods that come in. */
  stockGoodsId?: string
}

/** Orders for goods. Their state is kept with their approval. */
const orders = (name: string) =>
  sqliteTable(
    name,
    {
      id: text().primaryKey(),
      orderNum: text().notNull(),
      userId: text().notNull(),
      /** The unit whose stock it changes. */
      orgId: text().notNull(),
      name: text().notNull(),
      /** Who gets the goods, or hands them back. */
      personId: text().notNull(),
      /** The unit that gets them, when they go to another one. */
      receiveTeamId: words(),
      description: words(),
      lines: text({ mode: 'json' }).notNull().$type<Line[]>(),
    },
    order => [uniqueIndex(`${name}_num`).on(order.orderNum), index(`${name}_org`).on(order.orgId, order.id)],
  )

export const inStorageOrders = orders('in_storage_order')
export const returnOrders = orders('return_order')
export const transferOrders = orders('transfer_order')
