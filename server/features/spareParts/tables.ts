import { index, integer, real, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { words } from '../../core/columns'

/** Parts that somebody fitted to a device on one day. */
export const replacements = sqliteTable(
  'replacement',
  {
    id: text().primaryKey(),
    deviceId: text().notNull(),
    replaceTime: text().notNull(),
    /** Nobody for people from outside. */
    replaceUserId: text(),
    /** Whose work it was: the unit of that person, or the one that registered people from outside. */
    unitId: text().notNull(),
    replaceMoney: real().notNull(),
    updatedBy: text().notNull(),
    updatedTime: text().notNull(),
  },
  replacement => [
    index('replacement_unit').on(replacement.unitId, replacement.replaceTime),
    index('replacement_device').on(replacement.deviceId, replacement.replaceTime),
  ],
)

export const replacementGoods = sqliteTable(
  'replacement_goods',
  {
    id: text().primaryKey(),
    replacementId: text().notNull(),
    sort: integer().notNull(),
    goodsName: text().notNull(),
    goodsCode: words(),
    categoryName: words(),
    specsModel: words(),
    unit: words(),
    price: real().notNull(),
    replaceNum: real().notNull(),
  },
  goods => [index('replacement_goods_of').on(goods.replacementId, goods.sort)],
)
