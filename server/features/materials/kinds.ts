/*
 * Holds what differs between goods coming in, goods handed back and goods passed to another team.
 * For each kind it says which table is used, who stands on the other side, how the lines sent are
 * checked, which extra fields are shown, and what happens to the stock once the order has passed.
 * The handlers call `lines` and `people` when an order is sent, before anything is held, and
 * `onPassed` after the last agreement.
 */
import { isQuantity } from '../../../contract/core/amounts'
import type { OrderForm, OrderLine, SentLine } from '../../../contract/materials/endpoints'
import type { OrderKind } from '../../../contract/materials/kinds'
import { must, refuse } from '../../core/refusal'
import { districtOf, findOrg, leadersOf, teamsOf, usersOf } from '../directory/service'
import { addStock, goodsByCode, returnStock, stockOf, takeStock } from '../stock/service'
import { inStorageOrders, returnOrders, transferOrders } from './tables'

/**
 * The three tables share this shape, so one type serves orders of each kind.
 */
export type Order = typeof inStorageOrders.$inferSelect
type Line = Order['lines'][number]

interface Kind {
  table: typeof inStorageOrders
  partner: 'receiverId' | 'returnedId' | 'receiveTeamId'
  /** Whom the goods go to or come from. */
  people(form: OrderForm, orgId: string, present?: Order): Pick<Order, 'personId' | 'receiveTeamId'>
  /**
   * Refuses the whole order if one line does not fit; otherwise there is one stored line for each
   * line sent.
   */
  lines(sent: SentLine[]): Line[]
  /** The fields that only orders of this kind have. */
  shown(order: Order, nameOf: (id: string) => string): Partial<OrderLine>
  /**
   * Moves the goods. For kinds that draw on the stock, the goods are expected to be held under the
   * id of the order.
   */
  onPassed(order: Order): void
}

/** Somebody of the unit. Whoever stood on the order already may have left it since. */
function colleague(id = '', orgId: string, present: Order | undefined, message: string) {
  // On a new order there is no `present`, so the person has to be in the unit now.
  if (id !== present?.personId && !usersOf([orgId]).some(user => user.id === id)) refuse(message)
  return { personId: id, receiveTeamId: '' }
}

/** Goods of the stock cost what they cost when they came in, whatever the phone says. */
function stockLines(sent: SentLine[]): Line[] {
  // The order of the fields matters: a line that was read with its order carries the id of that
  // order in `id`, so the ids of the stock row are tried first.
  const idOf = ({ ids, stockGoodsId, id }: SentLine) => ids ?? stockGoodsId ?? id ?? ''
  const rows = new Map(stockOf(sent.map(idOf)).map(row => [row.id, row]))
  return sent.map(line => {
    // Code and price come from the stock row. From the line only the quantity is used, which may
    // arrive as text, so `'4'` is stored as 4.
    const { id: stockGoodsId, goodsCode, price } = must(rows.get(idOf(line)), '所选物资不在库存中')
    return { stockGoodsId, goodsCode, price, num: Number(line.num) }
  })
}

function catalogueLines(sent: SentLine[]): Line[] {
  // Goods from the catalogue have no price in the stock yet, so it must come with the line and is
  // checked like a quantity.
  if (!sent.every(({ price }) => isQuantity(price))) refuse('单价必须为0.01~9999999999.99')
  const known = goodsByCode(sent.map(({ goodsCode = '' }) => goodsCode))
  return sent.map(({ goodsCode = '', price, num }) => {
    // Only the existence of the code is checked here; the price stays the one that was sent.
    must(known.get(goodsCode), `物资目录中没有编码${goodsCode}`)
    return { goodsCode, price: Number(price), num: Number(num) }
  })
}

export const kinds: Record<OrderKind, Kind> = {
  inStorage: {
    table: inStorageOrders,
    partner: 'receiverId',
    // `of` carries the unit and the stored order, if there is one, on to `colleague`.
    people: ({ receiverId }, ...of) => colleague(receiverId, ...of, '请选择本班组的领用人'),
    lines: catalogueLines,
    shown: ({ personId }, nameOf) => ({ receiverId: personId, receiverName: nameOf(personId) }),
    // Each line is added to the unit of the order. The same goods at the same price join the row
    // that is there: 10 and 4 make 14.
    onPassed: ({ orgId, lines }) => lines.forEach(line => addStock(orgId, line)),
  },
  return: {
    table: returnOrders,
    partner: 'returnedId',
    people: ({ returnedId }, ...of) => colleague(returnedId, ...of, '请选择本班组的退库人'),
    lines: stockLines,
    shown: ({ personId }, nameOf) => ({ returnedId: personId, returnedName: nameOf(personId) }),
    // Needs no lines, as the goods are found by the order that holds them. Of 10 with 4 held, 6
    // remain in stock and 4 count as handed back.
    onPassed: ({ id }) => returnStock(id),
  },
  transfer: {
    table: transferOrders,
    partner: 'receiveTeamId',
    people({ receiveTeamId = '' }, orgId) {
      // Compared with the unit of the order. A writer who has since moved to the receiving team
      // can still send his old order again.
      if (receiveTeamId === orgId) refuse('转移班组和原班组不能相同')
      // Only teams of the same district can receive goods, and a missing team ends here, too.
      must(
        teamsOf(districtOf(orgId).id).find(({ id }) => id === receiveTeamId),
        '请选择接收班组',
      )
      // The receiving person is not chosen on the form but is the first leader of the team; a team
      // without one leaves the field empty.
      return { receiveTeamId, personId: leadersOf(receiveTeamId)[0]?.id ?? '' }
    },
    lines: stockLines,
    // The sending side is read from the order itself, the receiving side from what `people` has
    // stored.
    shown: ({ userId, orgId, personId, receiveTeamId }, nameOf) => ({
      sourceTeamId: orgId,
      sourceTeamName: findOrg(orgId)?.label ?? '',
      sourceUserId: userId,
      sourceUserName: nameOf(userId),
      receiveTeamId,
      receiveTeamName: findOrg(receiveTeamId)?.label ?? '',
      receiveUserId: personId,
      receiveUserName: nameOf(personId),
    }),
    onPassed({ id, receiveTeamId, lines }) {
      // The held goods leave the old team first and are then added to the new one. The lines carry
      // their price, so the goods cost there what they cost before.
      takeStock(id)
      lines.forEach(line => addStock(receiveTeamId, line))
    },
  },
}
