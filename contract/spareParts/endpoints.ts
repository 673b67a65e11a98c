import { drawing, endpoint } from '../core/endpoint'
import {
  Amount,
  Code,
  Day,
  Id,
  Instant,
  Maybe,
  Nothing,
  paged,
  Plus,
  Several,
  Some,
  Text,
  Type,
  Words,
  type Static,
} from '../core/schema'

const Device = Type.Object({ id: Id, deviceCode: Text, deviceName: Text, specsModel: Text })

/** A part that was fitted to a device. */
export const DeviceReplaceGoods = Type.Object({
  id: Id,
  goodsName: Text,
  goodsCode: Text,
  categoryName: Text,
  specsModel: Text,
  unit: Text,
  price: Amount,
  replaceNum: Amount,
})
export type DeviceReplaceGoods = Static<typeof DeviceReplaceGoods>

/** Parts that somebody fitted to a device on one day. */
export const DeviceReplace = Type.Object({
  id: Id,
  device: Device,
  replaceTime: Day,
  replaceUserName: Text,
  replaceMoney: Amount,
})
export type DeviceReplace = Static<typeof DeviceReplace>

/** As it was typed. */
const Typed = Type.Unsafe<string | number>(Words(20))

const NewGoods = Type.Object({
  name: Words(100),
  price: Type.Optional(Maybe(Typed)),
  replaceNum: Typed,
  /** Goods from a shelf: the unit that it belongs to, their code, and the price. Typed goods have no code. */
  orgId: Type.Optional(Maybe(Text)),
  goodsCode: Type.Optional(Maybe(Text)),
  specsModel: Type.Optional(Maybe(Words(100))),
  unit: Type.Optional(Maybe(Words(20))),
})

const NewReplace = Type.Object({
  deviceId: Text,
  replaceTime: Day,
  /** One of `personTypes`. */
  personType: Text,
  replaceUserId: Type.Optional(Text),
  deviceReplaceGoods: Type.Array(NewGoods, { maxItems: 200 }),
})

const Filter = Some({
  /** Part of the name, code or model of the goods. */
  blurry: Text,
  categoryId: Text,
  /** yyyy-MM */
  replaceTimeYYYYMM: Text,
  /** The unit of who did it. */
  userOrgId: Id,
  /** A unit with all below it. */
  orgId: Id,
  orgIdList: Several(Id),
})

/** What the parts of one device cost in one month. */
export const DeviceAmount = Type.Object({
  deviceName: Text,
  deviceCode: Text,
  specsModel: Text,
  deviceMap: Text,
  moeny: Amount,
  /** Names the device and the month. */
  replacsIds: Text,
})
export type DeviceAmount = Static<typeof DeviceAmount>

/** Bounds of the amount; 0 is none. */
const bounds = { startMoeny: Type.Optional(Amount), endMoeny: Type.Optional(Amount) }
const Month = Type.Object({ orgId: Type.Optional(Id), mouth: Day, ...bounds })
const OfDevice = Type.Object({
  replacsIds: Text,
  /** The order: 0 as entered, 1 the cheapest first, 2 the dearest first, 3 the most first, 4 the fewest first. */
  desc: Type.Optional(Code),
  ...bounds,
})

export const spareParts = {
  'POST /DeviceReplace/add': endpoint(NewReplace, Nothing),
  /** The devices of a unit, those with the newest parts first. */
  'GET /DeviceReplace/selector': endpoint(Some({ teamId: Id, orgId: Id }), Type.Array(Device)),

  'GET /DeviceReplace/pageQueryApp': paged(Filter, DeviceReplace),
  'GET /DeviceReplace/find': endpoint(
    Type.Object({ id: Id }),
    Plus(DeviceReplace, { updatedBy: Id, updatedTime: Instant, deviceReplaceGoods: Type.Array(DeviceReplaceGoods) }),
  ),

  // Reports answer their address.
  'GET /DeviceReplace/exportPdf': drawing(endpoint(Filter, Text)),
  'GET /DeviceReplace/GoodsexportExcelpdf': drawing(endpoint(Type.Object({ id: Id }), Text)),
  'GET /DeviceReplace/SummaryexportPdf': drawing(endpoint(Month, Text)),
  'GET /DeviceReplace/SummaryIdexportPdf': drawing(endpoint(OfDevice, Text)),

  'GET /DeviceReplace/pageSummaryQuery': paged(Month, DeviceAmount),
  'GET /DeviceReplace/pageSummaryId': paged(OfDevice, DeviceReplaceGoods),
}
