/*
 * Answers the read requests for the goods catalogue, its categories and the stock of units;
 * nothing here writes. Filters become SQL conditions, where a part left undefined drops out of
 * `and`. Requests for stock end in `findStock` with a condition on whose rows the user may see.
 * The stock pages are cut by `slice` from the full list of rows found.
 */
import { and, asc, eq, gt, inArray, isNull, notInArray, or, sql } from 'drizzle-orm'
import type { stock } from '../../../contract/stock/endpoints'
import { AuditStatus } from '../../../contract/core/recordModel'
import type { In } from '../../../contract/core/endpoint'
import { db } from '../../core/database'
import { mapPage, pageOf, slice } from '../../core/paging'
import { findRow } from '../../core/rows'
import { contains } from '../../core/search'
import type { Handlers, Me } from '../../core/session'
import { applicationOf } from '../approvals/service'
import { returnOrders, transferOrders } from '../materials/tables'
import { findStock, stockUnitsOf } from './service'
import { goods, goodsCategories, stockGoods } from './tables'

type Search = In<(typeof stock)['GET /StockGoods/query']>

const { Draft, Refuse } = AuditStatus
/** What stands on an order that somebody can still send, or send again: also after he has changed teams. */
function goodsToSend(orderId: string, me: Me): string[] {
  // An id without an application has no state that passes, so it yields no goods.
  const application = applicationOf(orderId)
  const canSend = application?.applyState === Draft.value || application?.applyState === Refuse.value
  if (!canSend || application.createdBy !== me.id) return []
  const order = findRow(returnOrders, orderId) ?? findRow(transferOrders, orderId)
  // A line without stock rows adds nothing, and one with several adds each of them.
  return order?.lines.flatMap(({ stockGoodsId = [] }) => stockGoodsId) ?? []
}

/**
 * Units out of the user's reach are dropped silently, so asking for a neighbour's stock gives an
 * empty list and no refusal.
 */
const within = (me: Me, orgIds: string[]) => {
  const reach = stockUnitsOf(me)
  return inArray(
    stockGoods.orgId,
    orgIds.filter(id => reach.includes(id)),
  )
}

/**
 * The commas keep ids whole: in the path ",1,12," the search for ",12," succeeds, but ",2," finds
 * nothing. A category's path ends with its own id, so its own goods match as well.
 */
const belowCategory = (id: string) => sql`instr(${goodsCategories.path}, ${`,${id},`})`

const matching = ({ blurry, code, categoryId }: Pick<Search, 'blurry' | 'code' | 'categoryId'>) =>
  and(
    contains(blurry, goods.code, goods.name, goods.specsModel),
    contains(code, goods.code),
    categoryId
      ? inArray(
          goods.categoryId,
          db.select({ id: goodsCategories.id }).from(goodsCategories).where(belowCategory(categoryId)),
        )
      : undefined,
  )

/**
 * Compares `num` with undefined because 0 is a real filter: it keeps rows with more than nothing
 * on the shelf. `ids` are the rows to leave out.
 */
const search = ({ orgId, num, ids, ...rest }: Search, me: Me) =>
  findStock(
    and(
      within(me, [orgId ?? me.orgId]),
      num === undefined ? undefined : gt(stockGoods.num, num),
      ids?.length ? notInArray(stockGoods.id, ids) : undefined,
      matching(rest),
    ),
  )

/**
 * Hands back a query that has not run, so that callers can still narrow it.
 */
const categories = () => db.select().from(goodsCategories).orderBy(asc(goodsCategories.sort), asc(goodsCategories.id))

export const stockHandlers: Handlers<typeof stock> = {
  'GET /Goods/pageQuery'({ page, size, ...rest }) {
    const names = new Map(
      categories()
        .all()
        .map(({ id, label }) => [id, label]),
    )
    return mapPage(pageOf(goods, matching(rest), { page, size }, [asc(goods.code)]), rows =>
      rows.map(item => ({ ...item, categoryName: names.get(item.categoryId) ?? '' })),
    )
  },

  'GET /GoodsCategory/findByParentId': ({ parentId }) =>
    categories()
      .where(
        parentId && parentId !== 'null' ? eq(goodsCategories.parentId, parentId) : isNull(goodsCategories.parentId),
      )
      .all(),

  'GET /GoodsCategory/query': () =>
    categories()
      .all()
      .map(category => ({ ...category, parentId: category.parentId ?? '' })),

  'GET /StockGoods/query'({ idList, sourceId = '', ...rest }, me) {
    if (!idList) return search(rest, me)
    // Rows of the user's own unsent order stay visible even when their unit is out of his reach.
    const isShown = or(inArray(stockGoods.orgId, stockUnitsOf(me)), inArray(stockGoods.id, goodsToSend(sourceId, me)))
    // With the source given, what it holds itself is not counted in `lockNum`.
    return findStock(and(inArray(stockGoods.id, idList), isShown), sourceId)
  },
  'GET /StockGoods/pageQuery': ({ page, size, ...rest }, me) => slice(search(rest, me), { page, size }),
  'GET /StockGoods/pageDeviceQuery': ({ page, size, ...rest }, me) => slice(search(rest, me), { page, size }),
  'GET /StockGoods/pageQueryAll': ({ page, size, orgId, blurry }, me) =>
    slice(findStock(and(within(me, orgId), matching({ blurry }))), { page, size }),
}
