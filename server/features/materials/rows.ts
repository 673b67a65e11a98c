/*
 * Builds what the endpoints return for an order, either as one flat row for each line or as one
 * order with its goods nested under a key that depends on the kind. Both shapes share the same
 * header, whose state and times come from the approval rather than from the order itself.
 */
import type { OrderLine, OrderWithLines } from '../../../contract/materials/endpoints'
import { orderKinds, type OrderKind } from '../../../contract/materials/kinds'
import { applicationOf, lastChangeOf } from '../approvals/service'
import { findOrg, namesOf } from '../directory/service'
import { goodsByCode } from '../stock/service'
import { kinds, type Order } from './kinds'

type Header = Omit<OrderWithLines, `${string}BoList`>

function headerOf(kind: OrderKind, order: Order): Header {
  const { id, orderNum, orgId, name, description, userId, personId } = order
  // The approval is looked up by the order's id, so an order has to have one before it can be
  // shown.
  const application = applicationOf(id)!
  const nameOf = namesOf([userId, personId])
  return {
    id,
    orderNum,
    orgId,
    description,
    orderStatus: application.applyState,
    applyId: application.id,
    orgName: findOrg(orgId)?.label ?? '',
    createdByName: nameOf(userId),
    createdTime: application.createdTime,
    updatedTime: lastChangeOf(application),
    [orderKinds[kind].name]: name,
    ...kinds[kind].shown(order, nameOf),
  }
}

/** Goods that were taken out of the catalogue since. */
const unknown = { id: '', specsModel: '', unit: '', categoryId: '', categoryName: '' }

function goodsOf({ lines }: Order) {
  const known = goodsByCode(lines.map(({ goodsCode }) => goodsCode))
  return lines.map(line => {
    const { id: goodsId, ...goods } = known.get(line.goodsCode) ?? { ...unknown, name: line.goodsCode }
    // The line is spread last, so its own fields win over catalogue fields of the same name.
    return { ...goods, goodsId, ...line }
  })
}

/** One row for each line of the order. */
export function linesOf(kind: OrderKind, order: Order): OrderLine[] {
  const header = headerOf(kind, order)
  // Here the header wins wherever it shares a key with the line.
  return goodsOf(order).map(line => ({ ...line, ...header }))
}

export const withLines = (kind: OrderKind, order: Order): OrderWithLines => ({
  ...headerOf(kind, order),
  [orderKinds[kind].lines]: goodsOf(order),
})
