import { acting, endpoint } from '../core/endpoint'
import { familyOf } from '../core/family'
import {
  Amount,
  Code,
  Edit,
  Id,
  Instant,
  Nothing,
  paged,
  Plus,
  Some,
  Text,
  Type,
  TypedAmount,
  Words,
  type Static,
} from '../core/schema'

const names = (schema: typeof Text) => ({
  inStorageName: schema,
  returnStorageName: schema,
  transferStorageName: schema,
})
const linesOf = <Row extends typeof GoodsLine | typeof SentLine>(row: Row) => {
  const lines = Type.Array(row, { maxItems: 200 })
  return Some({ inStorageGoodsBoList: lines, returnStorageGoodsBoList: lines, transferStorageGoodsBoList: lines })
}

/** An order has the fields of its kind. */
const Order = Type.Object({
  id: Id,
  orderNum: Text,
  /** A code of `AuditStatus`. */
  orderStatus: Code,
  applyId: Id,
  /** The unit whose stock it changes. */
  orgId: Id,
  orgName: Text,
  createdByName: Text,
  createdTime: Instant,
  /** When it was last submitted or decided on. */
  updatedTime: Instant,
  description: Text,
  ...Some({
    ...names(Text),
    /** Who gets the goods that come in, and who hands back those that go. */
    receiverId: Id,
    receiverName: Text,
    returnedId: Id,
    returnedName: Text,
    sourceTeamId: Id,
    sourceTeamName: Text,
    sourceUserId: Id,
    sourceUserName: Text,
    receiveTeamId: Id,
    receiveTeamName: Text,
    receiveUserId: Id,
    receiveUserName: Text,
  }).properties,
})

const GoodsLine = Type.Object({
  goodsCode: Text,
  name: Text,
  specsModel: Text,
  unit: Text,
  categoryId: Id,
  categoryName: Text,
  price: Amount,
  num: Amount,
  /** The goods in the catalogue, and the row of stock that they are taken from. */
  goodsId: Id,
  stockGoodsId: Type.Optional(Id),
})

/** One line of an order; each repeats the order itself, and has its id. */
const OrderLine = Plus(Order, GoodsLine.properties)
export type OrderLine = Static<typeof OrderLine>

const OrderWithLines = Plus(Order, linesOf(GoodsLine).properties)
export type OrderWithLines = Static<typeof OrderWithLines>

const SentLine = Type.Object({
  num: TypedAmount,
  ...Some({
    /** For goods that come in. */
    goodsCode: Text,
    price: TypedAmount,
    /**
     * The row of stock, under the first of these names that is there: in lines of a stored order `id` is that of the
     * order.
     */
    ids: Id,
    stockGoodsId: Id,
    id: Id,
  }).properties,
})
export type SentLine = Static<typeof SentLine>

const OrderForm = Some({
  ...names(Words(200)),
  receiverId: Id,
  returnedId: Id,
  receiveTeamId: Id,
  description: Words(500),
  ...linesOf(SentLine).properties,
})
export type OrderForm = Static<typeof OrderForm>

const ById = Type.Object({ id: Id })

const ofOrders = {
  'POST add': endpoint(OrderForm, Nothing),
  /** Replaces all lines, and submits the order again. */
  'PUT update': endpoint(Edit(OrderForm, { id: Id }), Nothing),
  'GET cancel': acting(endpoint(ById, Nothing)),
  'DELETE deleteById': endpoint(ById, Nothing),
  'GET query': endpoint(ById, Type.Array(OrderLine)),
  'GET pageQuery': paged(ById, OrderLine),
  /** The orders of a unit. */
  'GET pageOrderQuery': paged(Some({ orgId: Id }), OrderWithLines),
}
export type OfOrders = typeof ofOrders

export const materials = {
  ...familyOf('InStorageOrder', ofOrders),
  ...familyOf('ReturnStorageOrder', ofOrders),
  ...familyOf('TransferStorageOrder', ofOrders),
}
