/*
 * Handles the three kinds of orders for goods with one set of functions, and takes what differs
 * between them from `kinds` and `orderKinds`. A form passes through `checked` and becomes an
 * order, whose way through the approvals is led by `recordsOf`. As that way goes on, goods are
 * held on submission, moved once the order has passed, and released when it is refused, taken back
 * or deleted. Reading goes line by line for one order, or order by order for a unit.
 */
import { desc, eq, like, sql } from 'drizzle-orm'
import { isQuantity } from '../../../contract/core/amounts'
import { familyOf } from '../../../contract/core/family'
import type { materials, OfOrders, OrderForm } from '../../../contract/materials/endpoints'
import { orderKinds, type OrderKind } from '../../../contract/materials/kinds'
import { db } from '../../core/database'
import { today } from '../../core/dates'
import type { Parts } from '../../core/edited'
import { QUANTITY } from '../../core/forms'
import { mapPage, pageOf, slice } from '../../core/paging'
import { refuse } from '../../core/refusal'
import { findRow } from '../../core/rows'
import type { Handlers, Me } from '../../core/session'
import { recordsOf } from '../approvals/service'
import { findOrg, findUser, isWithin } from '../directory/service'
import { lockStock, releaseStock } from '../stock/service'
import { kinds, type Order } from './kinds'
import { linesOf, withLines } from './rows'

/** RK20260301002 is the second order of that kind on that day. */
export function nextNumber(kind: OrderKind, day = today()): string {
  const { table } = kinds[kind]
  // The prefix of the kind and the day without dashes: `2026-03-01` gives `RK20260301`. Counting
  // therefore starts anew for each kind and each day.
  const start = orderKinds[kind].prefix + day.replaceAll('-', '')
  // Longer numbers come first, because as text `1000` would sort below `999` and the thousandth
  // order would be numbered again and again.
  const last = db
    .select({ orderNum: table.orderNum })
    .from(table)
    .where(like(table.orderNum, `${start}%`))
    .orderBy(desc(sql`length(${table.orderNum})`), desc(table.orderNum))
    .get()
  // The first order of a day gets `001`. The padding only fills up to three digits, so 999 is
  // followed by `1000`.
  return start + String(Number(last?.orderNum.slice(start.length) ?? 0) + 1).padStart(3, '0')
}

/**
 * Turns a form into the fields of an order or refuses it. `present` is the stored order when it is
 * sent again, and is missing for a new one.
 */
function checked(kind: OrderKind, form: OrderForm, me: Me, present?: Order) {
  const { verb, name, lines } = orderKinds[kind]
  const sent = form[lines] ?? []
  // Needed on its own, since the check of the quantities below would accept an empty list.
  if (!sent.length) refuse('请选择物资')
  if (!sent.every(({ num }) => isQuantity(num))) refuse(verb + QUANTITY)
  // Sent again, it is still about the goods of the unit for which it was written.
  const orgId = present?.orgId ?? me.orgId
  // An order sent again keeps its number and its unit. Lines and people are checked by its kind,
  // the people against the unit of the order rather than the present unit of the writer.
  return {
    orderNum: present?.orderNum ?? nextNumber(kind),
    orgId,
    name: form[name] || refuse(`请填写${verb}单名称`),
    description: form.description ?? '',
    lines: kinds[kind].lines(sent),
    ...kinds[kind].people(form, orgId, present),
  }
}

/** How people read an order that has been changed since their form was opened. */
function editingOf(kind: OrderKind) {
  const { verb, name, lines } = orderKinds[kind]
  // The field that names the other side, which is a person for two of the kinds and a team for a
  // transfer.
  const partner = kinds[kind].partner
  return {
    formOf: (order: Order): OrderForm => ({
      [name]: order.name,
      [partner]: order.receiveTeamId || order.personId,
      description: order.description,
      [lines]: order.lines,
    }),
    parts: {
      [`${verb}单名称`]: [name],
      [{ receiverId: '领用人', returnedId: '退库人', receiveTeamId: '接收班组' }[partner]]: {
        of: [partner],
        // The field may hold the id of a person or of a team, so both are tried before it is left
        // blank.
        says: (form: OrderForm) => findUser(form[partner]!)?.name ?? findOrg(form[partner]!)?.label ?? '',
      },
      备注: ['description'],
      物资: { of: [lines], says: (form: OrderForm) => `${form[lines]!.length}种` },
    } satisfies Parts<OrderForm>,
  }
}

const orderHandlers = <Kind extends OrderKind>(kind: Kind) => {
  const { table, onPassed } = kinds[kind]
  // An unknown id gives no row in spite of the `!`, so whoever passes on an id from a request has
  // to test the result, as `lines` does.
  const find = (id: string) => findRow(table, id)!
  const records = recordsOf(
    orderKinds[kind].flowClass,
    table,
    (form: OrderForm, me, present) => checked(kind, form, me, present),
    order => order.name,
    editingOf(kind),
    {
      // Taken from the order and not from its writer, who may have changed teams since.
      unit: id => find(id).orgId,
      /**
       * What is on the order is held while it waits for a decision. Refused, it is free for others, until the order is
       * sent again.
       */
      onSubmitted(id) {
        const { lines, orgId } = find(id)
        // Lines from the catalogue name no row of stock and drop out, so an order for goods coming
        // in holds nothing.
        const held = lines.flatMap(({ stockGoodsId, num }) => (stockGoodsId ? [{ stockGoodsId, num }] : []))
        lockStock(id, held, orgId)
      },
      // By now the order is decided, and its kind knows where the goods go. The three events below
      // need only the id to free what was held.
      onPassed: id => onPassed(find(id)),
      onRefused: releaseStock,
      onRevoked: releaseStock,
      onDeleted: releaseStock,
    },
  )
  // An unknown order has no lines and is not refused. For a known one `records.read` must come
  // before the lines, as it refuses those who may not read the order.
  const lines = (id: string, me: Me) => {
    if (!find(id)) return []
    records.read(id, me)
    return linesOf(kind, find(id))
  }
  // Puts the name of the family before each action. Paging differs between the two lists:
  // `pageQuery` cuts the lines of one order, `pageOrderQuery` the orders of a unit, and a unit
  // outside his own gives an empty page.
  return familyOf(
    orderKinds[kind].family as (typeof orderKinds)[Kind]['family'],
    {
      'POST add': records.add,
      'PUT update': records.update,
      'GET cancel': records.cancel,
      'DELETE deleteById': ({ id }, me) => records.delete([id], me),
      'GET query': ({ id }, me) => lines(id, me),
      'GET pageQuery': ({ id, ...paging }, me) => slice(lines(id, me), paging),
      'GET pageOrderQuery': ({ orgId = '', ...paging }, me) =>
        isWithin(orgId, me.orgId)
          ? mapPage(pageOf(table, eq(table.orgId, orgId), paging), orders =>
              orders.map(order => withLines(kind, order)),
            )
          : slice([], paging),
    } satisfies Handlers<OfOrders> as Handlers<OfOrders>,
  )
}

/**
 * The families differ in name, so the three sets can lie side by side in one object.
 */
export const materialsHandlers: Handlers<typeof materials> = {
  ...orderHandlers('inStorage'),
  ...orderHandlers('return'),
  ...orderHandlers('transfer'),
}
