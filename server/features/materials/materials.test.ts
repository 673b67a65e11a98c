/*
 * Sends orders of the three kinds through the server, lets leaders and the district decide on
 * them, and compares the stock after each course. `shelf` makes a row of stock with a price of its
 * own, `send` writes an order on it, `actions` moves the order on, and `held` reads what the teams
 * have at the latest price. Since that price is shared by the tests, `held` speaks of the row made
 * last. People, teams and some orders come with the test server.
 */
import { eq } from 'drizzle-orm'
import { expect, test } from 'vitest'
import type { OrderForm } from '../../../contract/materials/endpoints'
import { orderKinds, type OrderKind } from '../../../contract/materials/kinds'
import { db } from '../../core/database'
import { testServer } from '../../testing'
import { events } from '../approvals/tables'
import { users } from '../directory/tables'
import { addStock, findStock } from '../stock/service'
import { stockGoods } from '../stock/tables'
import { nextNumber } from './handlers'
import { kinds } from './kinds'

/**
 * One server and one database for all tests, so what a test changes about people has to be put
 * back.
 */
const { call, get, decide } = await testServer()

/**
 * Raised by each call of `shelf`, so no two rows made there have the same price.
 */
let price = 70_000
/** A row of its own on the shelf of A1001's team, told apart by what it cost. */
function shelf(num: number): string {
  addStock('team-1-1', { goodsCode: 'WZ010101', price: ++price, num })
  // Found by its price, because `addStock` is not asked for the id here.
  return findStock(eq(stockGoods.price, price))[0]!.id
}
/** What the teams hold at that price. */
const held = () =>
  Object.fromEntries(
    findStock(eq(stockGoods.price, price)).map(({ orgId, num, lockNum, returnNum }) => [
      orgId.slice(5),
      returnNum ? [num, lockNum, returnNum] : [num, lockNum],
    ]),
  )

/**
 * Fills in the partner fields of all three kinds at once; each kind reads its own and leaves the
 * others alone.
 */
const formOf = (kind: OrderKind, lines: object[]) =>
  ({
    [orderKinds[kind].name]: '支护材料',
    [orderKinds[kind].lines]: lines,
    receiverId: 'user-A1002',
    returnedId: 'user-A1002',
    receiveTeamId: 'team-1-2',
  }) as OrderForm
/**
 * Builds the path from the family of the kind, and keeps it a literal type so that the answer is
 * typed as well.
 */
const pathOf = <Action extends string>(kind: OrderKind, action: Action) =>
  `/${orderKinds[kind].family}/${action}` as const

/**
 * Writes an order and returns its id.
 */
async function send(kind: OrderKind, lines: object[], who = 'A1001'): Promise<string> {
  await get(who, `POST ${pathOf(kind, 'add')}`, formOf(kind, lines))
  // The id is taken from the first application in the sender's list for that kind, which relies on
  // the newest standing first.
  const { content } = await get(who, 'GET /Apply/pageQuery', { flowClass: orderKinds[kind].flowClass })
  return content[0]!.sourceId
}

/**
 * The steps an order can go through, keyed by the words that appear in the titles of the tests.
 * Each gets the id of the order, and its kind where the path depends on it.
 */
const actions = {
  'the leader agrees': (id: string) => decide('C1001', id),
  'the district agrees': (id: string) => decide('B1001', id),
  'the leader refuses': (id: string) => decide('C1001', id, '不同意'),
  'the district refuses': (id: string) => decide('B1002', id, '不同意'),
  'it is taken back': (id: string, kind: OrderKind) => get('A1001', `GET ${pathOf(kind, 'cancel')}`, { id }),
  'six are sent': async (id: string, kind: OrderKind) => {
    // The line is sent back as it was read, with only the quantity changed. So it also carries the
    // id of the order, which must not be taken for that of the stock row.
    const [line] = await get('A1001', `GET ${pathOf(kind, 'query')}`, { id })
    await get('A1001', `PUT ${pathOf(kind, 'update')}`, { ...formOf(kind, [{ ...line, num: '6' }]), id })
  },
}

/** Of ten on the shelf four are on the order. In stock, held, and handed back so far, by team. */
test.each<[OrderKind, (keyof typeof actions)[], after: ReturnType<typeof held>]>([
  ['return', [], { '1-1': [10, 4] }],
  ['return', ['it is taken back'], { '1-1': [10, 0] }],
  ['return', ['the leader refuses'], { '1-1': [10, 0] }],
  ['return', ['the leader refuses', 'six are sent'], { '1-1': [10, 6] }],
  ['return', ['the leader agrees'], { '1-1': [10, 4] }],
  ['return', ['the leader agrees', 'the district refuses'], { '1-1': [10, 0] }],
  ['return', ['the leader agrees', 'the district agrees'], { '1-1': [6, 0, 4] }],
  ['transfer', [], { '1-1': [10, 4] }],
  ['transfer', ['the leader refuses', 'six are sent', 'the leader agrees'], { '1-1': [10, 6] }],
  ['transfer', ['the leader agrees', 'the district agrees'], { '1-1': [6, 0], '1-2': [4, 0] }],
  [
    'transfer',
    ['the leader refuses', 'six are sent', 'the leader agrees', 'the district agrees'],
    { '1-1': [4, 0], '1-2': [6, 0] },
  ],
  ['inStorage', ['the leader agrees'], { '1-1': [10, 0] }],
  ['inStorage', ['the leader agrees', 'the district agrees'], { '1-1': [14, 0] }],
])('the stock once a %s order is sent, then %j', async (kind, events, after) => {
  // Has to run before the line is made, as an order for goods coming in uses the price that this
  // call has just set. Code and price then match the row, and the 4 are added to its 10.
  const id = shelf(10)
  const line = kind === 'inStorage' ? { goodsCode: 'WZ010101', price: String(price), num: '4' } : { id, num: '4' }
  const order = await send(kind, [line])
  // One after the other, since each step needs the state that the one before it has left.
  for (const event of events) await actions[event](order, kind)
  expect(held()).toEqual(after)
})

// A return by a member and a transfer by his leader are sent at the same time for a single piece.
test('only one of two orders gets the last piece', async () => {
  const id = shelf(1)
  const codes = await Promise.all(
    (['return', 'transfer'] as const).map(kind =>
      call(kind === 'return' ? 'A1001' : 'C1001', `POST ${pathOf(kind, 'add')}`, formOf(kind, [{ id, num: 1 }])),
    ),
  )
  // Either of the two may come first, so the codes are sorted: one is accepted, one refused.
  expect(codes.map(({ code }) => code).sort()).toEqual([0, 1])
  // The piece is held once and has not left the shelf.
  expect(held()).toEqual({ '1-1': [1, 1] })
})

// Each row gives the lines, the message expected and, where needed, changes to the form. With 10
// on the shelf, 10.01 is too much, and so are 6 and 5 on two lines, because lines for the same row
// are added up.
test.each<[string, OrderKind, lines: (id: string) => object[], RegExp, changes?: object]>([
  ['more than is free', 'return', id => [{ id, num: 10.01 }], /可用数量为10根$/],
  [
    'the same row of stock on two lines',
    'transfer',
    id => [
      { id, num: 6 },
      { id, num: 5 },
    ],
    /可用数量为10根$/,
  ],
  ['nothing of something', 'return', id => [{ id, num: 0 }], /退库数量必须为/],
  ['no goods', 'return', () => [], /请选择物资/],
  ['no name', 'return', id => [{ id, num: 1 }], /请填写退库单名称/, { returnStorageName: '' }],
  ["another team's stock", 'return', () => [{ id: 'stock-team-1-2-WZ010101', num: 1 }], /不在本单位库存中/],
  ['goods that nobody knows', 'inStorage', () => [{ goodsCode: 'WZ99', num: 1, price: 1 }], /物资目录/],
  ['goods without a price', 'inStorage', () => [{ goodsCode: 'WZ010101', num: 1 }], /单价必须为/],
  ['to the own team', 'transfer', id => [{ id, num: 1 }], /不能相同/, { receiveTeamId: 'team-1-1' }],
  ['to another district', 'transfer', id => [{ id, num: 1 }], /请选择接收班组/, { receiveTeamId: 'team-2-1' }],
  ['by somebody of another team', 'return', id => [{ id, num: 1 }], /本班组的退库人/, { returnedId: 'user-C1002' }],
])('refused, with nothing held: %s', async (_, kind, lines, message, changes = {}) => {
  // The changes come last and so replace what `formOf` has filled in.
  const sent = { ...formOf(kind, lines(shelf(10))), ...changes }
  expect(await call('A1001', `POST ${pathOf(kind, 'add')}`, sent)).toMatchObject({
    code: 1,
    msg: expect.stringMatching(message),
  })
  // A refusal must leave nothing behind, not even for lines that would have fitted on their own.
  expect(held()).toEqual({ '1-1': [10, 0] })
})

// Of 10 pieces, 4 are on an order that is refused, and a colleague then puts 7 on his own.
test('what was refused is free for others, and sent again only as far as it still is', async () => {
  const id = shelf(10)
  const order = await send('return', [{ id, num: 4 }])
  await decide('C1001', order, '不同意')
  const other = await send('transfer', [{ id, num: 7 }], 'A1002')
  const again = (num: number) =>
    call('A1001', 'PUT /ReturnStorageOrder/update', { ...formOf('return', [{ ids: id, num }]), id: order })
  // Only 10 - 7 = 3 are free by now, so the 4 of the old order no longer fit.
  expect(await again(4)).toMatchObject({ code: 1, msg: expect.stringMatching(/可用数量为3根$/) })
  expect(await again(3)).toMatchObject({ code: 0 })
  // Both orders together, 7 and 3, hold the whole shelf.
  expect(held()).toEqual({ '1-1': [10, 10] })
  await decide('C1001', order)
  await decide('B1001', order)
  // The return has passed: 3 have left the stock and count as handed back, and the 7 of the other
  // order are still held.
  expect(held()).toEqual({ '1-1': [7, 7, 3] })
  // Taking back the transfer frees its own 7 and leaves the goods handed back untouched.
  await get('A1002', 'GET /TransferStorageOrder/cancel', { id: other })
  expect(held()).toEqual({ '1-1': [7, 0, 3] })
})

// The order is written for 4 and sent again for 6, so the numbers expected are 10 - 6 and 10 + 6.
// All of it must happen in team-1-1, though the writer is in team-1-2 by then.
test.each<[OrderKind, after: ReturnType<typeof held>]>([
  ['return', { '1-1': [4, 0, 6] }],
  ['transfer', { '1-1': [4, 0], '1-2': [6, 0] }],
  ['inStorage', { '1-1': [16, 0] }],
])('whoever has changed teams since his %s order was refused sends it again for the old one', async (kind, after) => {
  const id = shelf(10)
  // Changes the unit directly in the database, without touching his orders.
  const move = (orgId: string) => db.update(users).set({ orgId }).where(eq(users.id, 'user-A1004')).run()
  const line = kind === 'inStorage' ? { goodsCode: 'WZ010101', price: String(price) } : { id }
  const order = await send(kind, [{ ...line, num: 4 }], 'A1004')
  await actions['the leader refuses'](order)
  move('team-1-2')
  // Of the old team's stock he reads what stands on his order, and nothing else.
  expect((await get('A1004', 'GET /StockGoods/pageQuery', { orgId: 'team-1-1' })).content).toEqual([])
  // Asks for the row on his order and for another of the same team, naming the order as the reason
  // for asking.
  const others = { idList: [id, 'stock-team-1-1-WZ010101'], sourceId: order }
  const free = await get('A1004', 'GET /StockGoods/query', others)
  // He sees only the row on his order, with all 10 free since the refusal. An order for goods
  // coming in names no row of stock, so it opens none.
  expect(free.map(({ id, num }) => [id, num])).toEqual(kind === 'inStorage' ? [] : [[id, 10]])
  // The line is read from the stored order and sent again with another quantity, as somebody would
  // do who corrects it.
  const [stored] = await get('A1004', `GET ${pathOf(kind, 'query')}`, { id: order })
  const again = { ...formOf(kind, [{ ...stored, num: 6 }]), id: order }
  await get('A1004', `PUT ${pathOf(kind, 'update')}`, again)
  // Once the order waits for a decision again, it no longer lets him read the old team's stock.
  expect(await get('A1004', 'GET /StockGoods/query', others)).toEqual([])
  await actions['the leader agrees'](order)
  await actions['the district agrees'](order)
  expect(held()).toEqual(after)
  // The next kind uses the same person and expects him in his old team.
  move('team-1-1')
})

// The number must survive the refusal and the second sending, although the form does not contain
// it.
test('an order that is written again keeps its number, and tells when it has last moved', async () => {
  const id = await send('return', [{ id: shelf(10), num: 4 }])
  const read = async () => (await get('A1001', 'GET /ReturnStorageOrder/query', { id }))[0]!
  const { orderNum } = await read()
  await actions['the leader refuses'](id)
  await actions['six are sent'](id, 'return')
  // Every event gets this time, so the order can only have it as `updatedTime` if that is read
  // from the events.
  db.update(events).set({ time: '2030-01-01 08:00:00' }).run()
  expect(await read()).toMatchObject({ orderNum, updatedTime: '2030-01-01 08:00:00' })
})

test('what comes from the stock costs what it cost, whatever the phone says', async () => {
  // A line that was read with its order has the id of that, too.
  const id = await send('return', [{ ids: shelf(10), id: 'order', num: 1, price: 0.01 }])
  // The price is that of the shelf and not the 0.01 that was sent, and `id` in the answer is that
  // of the order.
  expect(await get('A1001', 'GET /ReturnStorageOrder/query', { id })).toMatchObject([{ id, price, num: 1 }])
})

// Goes through the states of one return and tries to change or cancel it in each, as its writer
// and as somebody else.
test('an order that has moved on is not changed, nor is it by anybody else', async () => {
  const id = shelf(10)
  const order = await send('return', [{ id, num: 4 }])
  // 99 is more than the shelf holds. The messages expected are about the state or the owner, so
  // these must be checked before the goods.
  const form = { ...formOf('return', [{ id, num: 99 }]), id: order }
  const update = (who: string) => call(who, 'PUT /ReturnStorageOrder/update', form)
  const cancel = (who: string) => call(who, 'GET /ReturnStorageOrder/cancel', { id: order })
  expect((await update('A1001')).msg).toMatch(/待审核/)
  expect((await cancel('C1001')).msg).toMatch(/自己的申请/)
  await decide('C1001', order)
  // One agreement is enough to keep the writer from taking the order back.
  expect((await cancel('A1001')).msg).toMatch(/审核中/)
  await decide('B1001', order)
  expect((await update('A1001')).msg).toMatch(/审核通过/)
  expect((await update('A1002')).msg).toMatch(/自己的申请/)
  // None of the attempts has moved anything: the 4 pieces went back once, by the two agreements.
  expect(held()).toEqual({ '1-1': [6, 0, 4] })
})

// Two rows of stock are on one transfer, so that it has two lines to page through.
test('the district reads an order line by line, and the team finds it among its own', async () => {
  const [first, second] = [shelf(10), shelf(10)]
  const id = await send('transfer', [
    { id: first, num: 0.1 },
    { id: second, num: 0.2 },
  ])
  await decide('C1001', id)
  // Pages count from 0, so page 1 with a size of 1 is the second line, and also the last.
  const { content, last } = await get('B1002', 'GET /TransferStorageOrder/pageQuery', { id, size: 1, page: 1 })
  expect(last).toBe(true)
  expect(content).toMatchObject([
    { id, num: 0.2, orderStatus: 2, sourceTeamName: '综采一队生产一班', receiveTeamName: '综采一队生产二班' },
  ])
  // A colleague from the team who did not write the order is refused its lines.
  expect((await call('A1003', 'GET /TransferStorageOrder/query', { id })).code).toBe(1)
  const ofTeam = (who: string) => get(who, 'GET /TransferStorageOrder/pageOrderQuery', { orgId: 'team-1-1' })
  // By team the order comes as one entry with both lines in it. The leader of the other team gets
  // an empty page, not a refusal.
  expect((await ofTeam('C1001')).content[0]).toMatchObject({ id, transferStorageGoodsBoList: [{}, {}] })
  expect((await ofTeam('C1002')).content).toEqual([])
})

// Two stored orders are renumbered to 999 and 1000 of one day. As text the 999 sorts higher, so a
// plain sort would give 1000 once more instead of 1001.
test('orders are numbered on after the thousandth of a day', () => {
  const { table } = kinds.inStorage
  const [first, second] = db.select().from(table).limit(2).all()
  db.update(table).set({ orderNum: 'RK20260301999' }).where(eq(table.id, first!.id)).run()
  db.update(table).set({ orderNum: 'RK202603011000' }).where(eq(table.id, second!.id)).run()
  expect(nextNumber('inStorage', '2026-03-01')).toBe('RK202603011001')
})

// One order is refused before the account is disabled and one after it; in both cases the goods
// must become free.
test('what is refused to somebody who leaves holds no goods, whichever comes first', async () => {
  const id = shelf(10)
  // The two are sent one after the other and hold 4 and 5 of the same 10 pieces.
  const orders = [await send('return', [{ id, num: 4 }], 'A1008'), await send('return', [{ id, num: 5 }], 'A1008')]
  expect(held()).toEqual({ '1-1': [10, 9] })
  await decide('C1001', orders[0]!, '不同意')
  await get('A1008', 'PUT /User/accountUpdate', { id: 'user-A1008', isDisabled: 1 })
  // Only the 4 of the refused order are free. Disabling the account does not release the 5 that
  // still wait for a decision.
  expect(held()).toEqual({ '1-1': [10, 5] })
  await decide('C1001', orders[1]!, '不同意')
  // The later refusal works without an active writer and frees the rest.
  expect(held()).toEqual({ '1-1': [10, 0] })
})

// Each kind has its own names for title and people, and the transfer shows both the sending and
// the receiving side.
test.each<[OrderKind, object]>([
  ['inStorage', { inStorageName: '支护材料', receiverId: 'user-A1002', receiverName: '邓金山' }],
  ['return', { returnStorageName: '支护材料', returnedId: 'user-A1002', returnedName: '邓金山' }],
  [
    'transfer',
    {
      ...{ transferStorageName: '支护材料', receiveTeamId: 'team-1-2', receiveTeamName: '综采一队生产二班' },
      ...{
        receiveUserId: 'user-C1002',
        receiveUserName: '贺国庆',
        sourceUserName: '梁宏伟',
        sourceUserId: 'user-A1001',
      },
      ...{ sourceTeamId: 'team-1-1', sourceTeamName: '综采一队生产一班' },
    },
  ],
])('an order is read as it was written: %s', async (kind, people) => {
  const stockGoodsId = shelf(10)
  // Goods coming in get a code and price other than those of the shelf, so that the answer cannot
  // have been read from there.
  const line = kind === 'inStorage' ? { goodsCode: 'WZ010102', price: 30.5 } : { id: stockGoodsId }
  const form = { ...formOf(kind, [{ ...line, num: 2.5 }]), description: '急用' }
  await get('A1001', `POST ${pathOf(kind, 'add')}`, form)
  const { content: sent } = await get('A1001', 'GET /Apply/pageQuery', { flowClass: orderKinds[kind].flowClass })
  const { id: applyId, sourceId: id, createdTime } = sent[0]!
  // After the leader has agreed, the order is under way, which is why the header below expects
  // status 2.
  await decide('C1001', id)
  db.update(events).set({ time: '2031-01-01 08:00:00' }).run()
  // What does not depend on the goods. It must be the same whether the order is read by its lines
  // or as a whole.
  const header = {
    ...people,
    ...{ id, applyId, description: '急用', orgId: 'team-1-1', orgName: '综采一队生产一班', orderStatus: 2 },
    ...{ createdByName: '梁宏伟', createdTime, updatedTime: '2031-01-01 08:00:00' },
    orderNum: expect.stringMatching({ inStorage: /^RK/, return: /^TK/, transfer: /^ZY/ }[kind]),
  }
  // For the kinds that draw on the stock only the id was sent, so code, name and price must have
  // been filled in from the row.
  const goods =
    kind === 'inStorage'
      ? { goodsCode: 'WZ010102', name: '玻璃钢锚杆', specsModel: 'MGSL18/2000', unit: '根', price: 30.5, num: 2.5 }
      : { goodsCode: 'WZ010101', name: '左旋无纵筋螺纹钢锚杆', price, num: 2.5, stockGoodsId }
  // Read line by line, the header is repeated on the line, together with the goods and their
  // category.
  expect(await get('C1001', `GET ${pathOf(kind, 'query')}`, { id })).toMatchObject([
    { ...header, ...goods, categoryName: '锚杆锚索' },
  ])
  const { content } = await get('C1001', `GET ${pathOf(kind, 'pageOrderQuery')}`, { orgId: 'team-1-1' })
  // Read as a whole, the header stands once and the goods lie in the list named by the kind.
  expect(content[0]).toMatchObject({ ...header, [orderKinds[kind].lines]: [goods] })
  // An unknown order gives no lines and no refusal.
  expect(await get('C1001', `GET ${pathOf(kind, 'query')}`, { id: 'none' })).toEqual([])
})
