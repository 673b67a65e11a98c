import { endpoint } from '../core/endpoint'
import { Amount, Id, Maybe, paged, Plus, Several, Some, Text, Type, type Static } from '../core/schema'

export const GoodsCategory = Type.Object({
  id: Id,
  label: Text,
  /** Empty for a category at the top. */
  parentId: Text,
})
export type GoodsCategory = Static<typeof GoodsCategory>

const described = { name: Text, specsModel: Text, unit: Text, price: Amount, categoryId: Id, categoryName: Text }

/** Goods that can be ordered: the catalogue. */
export const Goods = Type.Object({ id: Id, code: Text, ...described })
export type Goods = Static<typeof Goods>

/** Goods that a unit holds: one row for each code and price. */
export const StockGoods = Type.Object({
  id: Id,
  orgId: Id,
  orgName: Text,
  goodsCode: Text,
  /** The same as `goodsCode`. */
  code: Text,
  ...described,
  /** The ids of the category and of all above it, each between commas. */
  categoryParentId: Text,
  num: Amount,
  /** How much of `num` is held for reports and orders that nobody has decided on yet. */
  lockNum: Amount,
  /** How much of it the unit has handed back so far. */
  returnNum: Amount,
})
export type StockGoods = Static<typeof StockGoods>

const Search = Some({
  /** Part of the code, name or model. */
  blurry: Text,
  code: Text,
  /** With everything below it. */
  categoryId: Id,
})

const StockSearch = Plus(Search, {
  orgId: Type.Optional(Id),
  /** Only rows that hold more than this. */
  num: Type.Optional(Amount),
  /** Rows to leave out. */
  ids: Type.Optional(Several(Id)),
})

export const stock = {
  'GET /Goods/pageQuery': paged(Search, Goods),
  'GET /GoodsCategory/findByParentId': endpoint(
    Some({ parentId: Maybe(Id) }),
    Type.Array(Type.Pick(GoodsCategory, ['id', 'label'])),
  ),
  'GET /GoodsCategory/query': endpoint(Some({ orgId: Id }), Type.Array(GoodsCategory)),

  /**
   * With `idList` exactly those rows, otherwise what the filter leaves of one unit's stock. What the record `sourceId`
   * holds is not counted as held: it can use that itself.
   */
  'GET /StockGoods/query': endpoint(
    Plus(StockSearch, { idList: Type.Optional(Several(Id)), sourceId: Type.Optional(Id) }),
    Type.Array(StockGoods),
  ),
  'GET /StockGoods/pageQuery': paged(StockSearch, StockGoods),
  'GET /StockGoods/pageDeviceQuery': paged(StockSearch, StockGoods),
  /** The stock of several units. */
  'GET /StockGoods/pageQueryAll': paged(Type.Object({ orgId: Several(Id), blurry: Type.Optional(Text) }), StockGoods),
}
