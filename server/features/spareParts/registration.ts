/*
 * Registers a replacement: it checks the form, takes the goods from stock and stores one record
 * with its goods rows. Device, person and the presence of goods are checked first, then every
 * goods row is read, and only then does takeStock run. Rows with a goods code are rebuilt from the
 * shelf, while rows typed by hand are kept as sent. One id, made before anything is written, links
 * the stock movement, the record and its rows.
 */
import { and, eq, inArray } from 'drizzle-orm'
import { costOf, fromHundredths, hundredths, sum } from '../../../contract/core/amounts'
import type { In } from '../../../contract/core/endpoint'
import type { spareParts } from '../../../contract/spareParts/endpoints'
import { faultOfPrice, faultOfQuantity, OUTSIDER } from '../../../contract/spareParts/rules'
import { db } from '../../core/database'
import { now } from '../../core/dates'
import { filled, pastDay } from '../../core/forms'
import { newId } from '../../core/ids'
import { must, refuse } from '../../core/refusal'
import { findRow } from '../../core/rows'
import type { Me } from '../../core/session'
import { devices } from '../devices/tables'
import { districtOf, findUser, isWithin } from '../directory/service'
import { findStock, stockUnitsOf, takeStock } from '../stock/service'
import { stockGoods } from '../stock/tables'
import { replacementGoods, replacements } from './tables'

type Registration = In<(typeof spareParts)['POST /DeviceReplace/add']>
type Goods = Registration['deviceReplaceGoods'][number]

/** Goods with a code come from a shelf, which tells everything about them but the quantity. */
function fromStock({ orgId, goodsCode, price, name }: Goods, me: Me) {
  const shelf = orgId || me.orgId
  // Unit and code are not enough, since the same goods can lie on a shelf at two prices. The price
  // goes through hundredths so that text or a binary tail from the form still equals the stored
  // number. The shelf must also be among the stock units of the caller.
  const [row] = findStock(
    and(
      inArray(stockGoods.orgId, stockUnitsOf(me)),
      eq(stockGoods.orgId, shelf),
      eq(stockGoods.goodsCode, goodsCode!),
      eq(stockGoods.price, fromHundredths(hundredths(price))),
    ),
  )
  return must(row, `${name}不在库存中`)
}

function read(goods: Goods, me: Me) {
  // The price is judged before the quantity, and the first fault is reported with the name of the
  // goods. A quantity of 1.005 is refused for its third decimal and 0.00 for being nothing.
  const fault = faultOfPrice(String(goods.price ?? '').trim()) ?? faultOfQuantity(String(goods.replaceNum).trim())
  if (fault) refuse(`${goods.name}：${fault}`)
  const replaceNum = Number(goods.replaceNum)
  if (goods.goodsCode) {
    // Name, unit and price are taken from the shelf row, so differing values in the form are not
    // recorded.
    const { id, name, goodsCode, categoryName, specsModel, unit, price } = fromStock(goods, me)
    return { stockGoodsId: id, goodsName: name, goodsCode, categoryName, specsModel, unit, price, replaceNum }
  }
  return {
    stockGoodsId: '',
    goodsName: filled(goods.name, '物资名称不能为空'),
    specsModel: goods.specsModel ?? '',
    unit: goods.unit ?? '',
    price: Number(goods.price ?? 0),
    replaceNum,
  }
}

/** The parts leave the stock with the registration, or nothing happens at all. */
export function register(
  { deviceId, replaceTime, personType, replaceUserId, deviceReplaceGoods }: Registration,
  me: Me,
): void {
  const device = findRow(devices, deviceId)
  // The device may belong to any team of the caller's district, but the person checked next must
  // be from the caller's unit or below it.
  if (!device || !isWithin(device.teamId, districtOf(me.orgId).id)) refuse('请选择设备')
  // For people from outside an id that was sent is ignored, which later leaves replaceUserId null
  // and books the work on the caller's unit.
  const person = personType === OUTSIDER ? undefined : findUser(replaceUserId ?? '')
  if (personType !== OUTSIDER && !(person && isWithin(person.orgId, me.orgId))) refuse('请选择换件人')
  if (!deviceReplaceGoods.length) refuse('请选择物资')

  const id = newId()
  // All rows are read before any stock is taken, so a fault in the last row stops the registration
  // in time.
  const goods = deviceReplaceGoods.map(row => read(row, me))
  // What was typed by hand is on no shelf, but keeps its place: a refusal names the row.
  takeStock(
    id,
    goods.map(({ stockGoodsId, replaceNum }) => ({ stockGoodsId, num: stockGoodsId ? replaceNum : 0 })),
  )
  // The unit is that of the person who did the work: if B1001 registers for user-A1001, unitId is
  // the team of A1001 while updatedBy is user-B1001.
  db.insert(replacements)
    .values({
      id,
      deviceId,
      replaceTime: pastDay(replaceTime, '换件时间不能晚于今天'),
      replaceUserId: person?.id ?? null,
      unitId: person?.orgId ?? me.orgId,
      replaceMoney: sum(goods.map(({ price, replaceNum }) => costOf(price, replaceNum))),
      updatedBy: me.id,
      updatedTime: now(),
    })
    .run()
  // The position in the form becomes sort, which goodsOf orders by. The table has no column for
  // stockGoodsId, so drizzle leaves it out.
  db.insert(replacementGoods)
    .values(goods.map((row, sort) => ({ ...row, id: newId(), replacementId: id, sort })))
    .run()
}
