/*
 * Fills the demo with orders of each kind for three people, in the states that `courses` lists for
 * them. For each order it writes the row, then its application with the decisions taken so far,
 * and then holds the goods if the order still waits. Users, units and stock must be there
 * beforehand, because orders are made from what `findUser` and `findStock` return. Quantities,
 * purposes and times are computed from positions in the lists, so the orders vary without chance.
 */
import { eq, gt, and } from 'drizzle-orm'
import { AuditStatus } from '../../../contract/core/recordModel'
import { Role } from '../../../contract/core/roles'
import { orderKinds, type OrderKind } from '../../../contract/materials/kinds'
import type { StockGoods } from '../../../contract/stock/endpoints'
import { db } from '../../core/database'
import { idAt, pick, timeAgo } from '../../core/demo'
import { demoApplication, type ApplyState } from '../approvals/service'
import { findUser, leadersOf, usersOf } from '../directory/service'
import { findStock, lockStock } from '../stock/service'
import { stockGoods } from '../stock/tables'
import { nextNumber } from './handlers'
import { kinds } from './kinds'

const { Draft, Unaudit, Auditing, Pass, Refuse, Cancel } = AuditStatus
const purposes = ['工作面支护材料', '输送机检修配件', '电缆及接线盒', '液压配件', '通风防尘器材', '检修工具']

/** Who has orders in which states. What a leader or the district asks for is decided in one step. */
const courses: [jobNumber: string, states: ApplyState[]][] = [
  ['A1001', [Unaudit.value, Auditing.value, Refuse.value, Pass.value, Cancel.value, Draft.value]],
  ['C1001', [Unaudit.value, Refuse.value, Pass.value, Cancel.value, Draft.value]],
  ['B1001', [Unaudit.value, Refuse.value, Draft.value]],
]
/**
 * In these states the goods on an order are held; a refused, cancelled or drafted one leaves them
 * free.
 */
const holding: ApplyState[] = [Unaudit.value, Auditing.value]
/**
 * How many times an order was agreed to: as often as there are steps once it has passed, once
 * while it is under way, otherwise not at all.
 */
const agreed = (state: ApplyState, steps: number) => (state === Pass.value ? steps : Number(state === Auditing.value))

/**
 * Metres get a fraction, so that the demo shows one; other units alternate between 1 and 2 from
 * line to line.
 */
const quantityOf = ({ unit }: StockGoods, place: number) => (unit === '米' ? 2.5 : 1 + (place % 2))

export function materialsDemo(): void {
  for (const [jobNumber, states] of courses) {
    const user = findUser(`user-${jobNumber}`)!
    // Only rows with more than 15 in stock are used, which leaves room for several orders on the
    // same row. There must be at least one, or no line could be made.
    const shelf = findStock(and(eq(stockGoods.orgId, user.orgId), gt(stockGoods.num, 15)))
    const colleague = usersOf([user.orgId]).at(-1)!
    ;(Object.keys(orderKinds) as OrderKind[]).forEach((kind, k) =>
      states.forEach((state, s) => {
        // The states of one person lie four days apart and the kinds one day: the third state of
        // the second kind is 2 * 4 + 1 = 9 days old.
        const days = s * 4 + k
        // The minute always has two digits, since it runs from 10 to at most 10 + 20 + 5 = 35.
        const createdTime = timeAgo(days, `09:${10 + k * 10 + s}`)
        const id = idAt(createdTime)
        // One is long enough to fill several pages.
        const count = jobNumber === 'C1001' && kind === 'return' && state === Unaudit.value ? 25 : 2 + ((k + s) % 3)
        // What comes into the stock is not taken from a row there, so those lines carry no
        // `stockGoodsId`.
        const fromStock = kind !== 'inStorage'
        const lines = Array.from({ length: count }, (_, place) => {
          // Starts at another row for each order and wraps round at the end of the shelf.
          const row = pick(shelf, (k * 7 + s * 3 + place) % shelf.length)
          const { id: stockGoodsId, goodsCode, price } = row
          return { goodsCode, price, num: quantityOf(row, place), ...(fromStock && { stockGoodsId }) }
        })
        // Only a transfer has a receiving team, and its person is a leader of that team. For the
        // other kinds it is a colleague from the same unit.
        const receiveTeamId = kind === 'transfer' ? 'team-1-2' : ''
        db.insert(kinds[kind].table)
          .values({
            id,
            orderNum: nextNumber(kind, createdTime.slice(0, 10)),
            userId: user.id,
            orgId: user.orgId,
            name: `${pick(purposes, k + s)}${orderKinds[kind].verb}`,
            personId: receiveTeamId ? leadersOf(receiveTeamId)[0]!.id : colleague.id,
            receiveTeamId,
            description: fromStock ? '工作面推进，多余物资清点后处理' : '',
            lines,
          })
          .run()
        // A passed order of a member has two agreements and that of anybody else one. A refused
        // order has a single refusal, made at the first step.
        const decisions = [
          ...Array<'同意'>(agreed(state, user.role === Role.member ? 2 : 1)).fill('同意'),
          ...(state === Refuse.value ? (['不同意'] as const) : []),
        ]
        // The state is handed over only for drafts and cancelled orders, which have no decisions
        // to show it. Decisions fall at 16:20 and 17:20, after the order was written in the
        // morning.
        demoApplication({
          kind: orderKinds[kind].flowClass,
          sourceId: id,
          by: user.id,
          createdTime,
          ...((state === Draft.value || state === Cancel.value) && { state }),
          decisions: decisions.map((result, step) => ({
            result,
            message: result === '同意' ? '' : '请核对数量后重新提交',
            time: timeAgo(days, `1${6 + step}:20`),
          })),
        })
        // Comes last, with the same id as the order, because goods are held and released by the id
        // of their order.
        if (fromStock && holding.includes(state))
          lockStock(
            id,
            lines.map(({ stockGoodsId, num }) => ({ stockGoodsId: stockGoodsId!, num })),
          )
      }),
    )
  }
}
