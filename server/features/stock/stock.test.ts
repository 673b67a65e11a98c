/*
 * Checks the bookkeeping of stock by calling the service directly, and the lookups by requests to
 * a test server under different users. Rows made by `shelf` have a price of their own, and the
 * tables of cases put the test's name before each source, so cases do not disturb each other's
 * quantities or holds. A case is a list of `Use` steps, run in order against one such row.
 */
import { eq } from 'drizzle-orm'
import { expect, test } from 'vitest'
import { transaction } from '../../core/database'
import { testServer } from '../../testing'
import { addStock, findStock, lockStock, releaseStock, returnStock, stockOf, takeStock } from './service'
import { stockGoods } from './tables'

const { get } = await testServer()

/**
 * Raised before each use, so it keeps the price of the latest shelf row; the test on joining goods
 * relies on that.
 */
let price = 50_000
/** A row of its own on the first team's shelf, told apart by what it cost. */
function shelf(num: number): string {
  // Without a new price, `addStock` would add to the row that already has this unit, code and
  // price.
  addStock('team-1-1', { goodsCode: 'WZ010101', price: ++price, num })
  return findStock(eq(stockGoods.price, price))[0]!.id
}

type Use = (source: string, row: string) => void
/**
 * Several numbers become several lines for the same row: 6 and 5 ask for 11 together.
 */
const lock =
  (source: string, ...nums: number[]): Use =>
  (test, row) =>
    lockStock(
      test + source,
      nums.map(num => ({ stockGoodsId: row, num })),
    )
/**
 * Without numbers the lines are undefined, so `takeStock` falls back on what the source held. A
 * single 0 is a line of its own: the hold is released and nothing is taken.
 */
const take =
  (source: string, ...nums: number[]): Use =>
  (test, row) =>
    takeStock(test + source, nums.length ? nums.map(num => ({ stockGoodsId: row, num })) : undefined)
const release =
  (source: string): Use =>
  test =>
    releaseStock(test + source)
const giveBack =
  (source: string): Use =>
  test =>
    returnStock(test + source)

// Starts from 10 each time. Taking 6 and 3.5 where 4 were held leaves 0.5, as the hold is released
// before the free quantity is worked out. A second `take` finds no hold and so changes nothing.
// `returnNum` is compared just where a case names it.
test.each<[string, Use[], { num: number; lockNum: number; returnNum?: number }]>([
  ['a report holds its goods', [lock('a', 3.3)], { num: 10, lockNum: 3.3 }],
  ['sent again it holds only the new', [lock('a', 8), lock('a', 9)], { num: 10, lockNum: 9 }],
  ['two share a row to the last hundredth', [lock('a', 0.1), lock('b', 0.2), lock('c', 9.7)], { num: 10, lockNum: 10 }],
  ['what is released is free again', [lock('a', 10), release('a'), lock('b', 10)], { num: 10, lockNum: 10 }],
  ['what was held is taken', [lock('a', 4), lock('b', 5), take('a')], { num: 6, lockNum: 5 }],
  ['taken twice it is gone once', [lock('a', 4), take('a'), take('a')], { num: 6, lockNum: 0 }],
  ['more may be taken than was held', [lock('a', 4), take('a', 6, 3.5)], { num: 0.5, lockNum: 0 }],
  ['or nothing', [lock('a', 4), take('a', 0)], { num: 10, lockNum: 0 }],
  ['what goes back to the store is counted', [lock('a', 4), giveBack('a')], { num: 6, lockNum: 0, returnNum: 4 }],
])('%s', (name, uses, after) => {
  const row = shelf(10)
  uses.forEach(use => use(name, row))
  expect(stockOf([row])).toMatchObject([after])
})

// The last number in a message is what is free for that source: with 6 held by a and 2 by b, a may
// hold up to 10 - 2 = 8, so 9 is refused.
test.each<[string, Use[], Use, RegExp]>([
  ['more than there is', [], lock('a', 10.01), /库存不足，可用数量为10根$/],
  ['the same goods in two lines', [], lock('a', 6, 5), /可用数量为10根$/],
  ['what another holds', [lock('a', 6)], lock('b', 5), /可用数量为4根$/],
  [
    'a larger quantity than before, which keeps the old one',
    [lock('a', 6), lock('b', 2)],
    lock('a', 9),
    /可用数量为8根$/,
  ],
  ['taking what another holds', [lock('a', 4), lock('b', 6)], take('a', 5), /可用数量为4根$/],
  ['less than nothing', [], take('a', -1), /不能小于0/],
])('refused, with nothing changed: %s', (name, before, use, message) => {
  const row = shelf(10)
  before.forEach(use => use(name, row))
  // Read after the preparing steps, so the comparison covers the holds that they made.
  const held = stockOf([row])
  // The transaction is what brings the old hold back: `lockStock` and `takeStock` release it
  // before they check the new quantity, and the refusal comes after that.
  expect(() => transaction(() => use(name, row))).toThrow(message)
  expect(stockOf([row])).toEqual(held)
})

test('goods of another team are not to be had', () => {
  // The quantity would be enough, so it is the unit that causes the refusal.
  expect(() => lockStock('order', [{ stockGoodsId: shelf(1), num: 1 }], 'team-1-2')).toThrow(/不在本单位库存中/)
})

test('goods join those of the same code and price', () => {
  // 0.1 and 0.2 add up to 0.30000000000000004 as plain numbers; the exact 0.3 below shows that the
  // sum is rounded to hundredths.
  const row = shelf(0.1)
  addStock('team-1-1', { goodsCode: 'WZ010101', price, num: 0.2 })
  addStock('team-1-2', { goodsCode: 'WZ010101', price, num: 5 })
  // Code and price are equal here, so the ids decide the order: the row made first needs the
  // smaller one.
  expect(findStock(eq(stockGoods.price, price)).map(({ orgId, num }) => [orgId, num])).toEqual([
    ['team-1-1', 0.3],
    ['team-1-2', 5],
  ])
  // The same id now has both quantities, so no second row was made.
  expect(stockOf([row])).toMatchObject([{ num: 0.3 }])
  expect(() => addStock('team-1-1', { goodsCode: 'unknown', price, num: 1 })).toThrow(/物资目录/)
  expect(() => addStock('team-1-1', { goodsCode: 'WZ010101', price, num: -1 })).toThrow(/不能小于0/)
})

/**
 * Without an `orgId` the query falls back on the unit of the user who asks.
 */
const stockOfTeam = (query: object, who = 'A1001') => get(who, 'GET /StockGoods/query', query)

test('a category finds the goods of all below it, and is named on their path', async () => {
  // The text 'null' asks for the top categories, just as a missing parent does.
  const roots = await get('A1001', 'GET /GoodsCategory/findByParentId', { parentId: 'null' })
  const all = await stockOfTeam({})
  let found = 0
  for (const { id } of roots) {
    const rows = await stockOfTeam({ categoryId: id })
    const below = await get('A1001', 'GET /GoodsCategory/findByParentId', { parentId: id })
    expect(rows).toEqual(all.filter(({ categoryParentId }) => categoryParentId.includes(id)))
    // Turns each pair into one string, because a Set would compare the arrays by identity.
    const kinds = (all: [id: string, name: string][]) => new Set(all.map(String))
    // The sets must agree both ways: each category right below the root has stock in this team,
    // and no row belongs to the root itself or to a deeper level.
    expect(kinds(rows.map(({ categoryId, categoryName }) => [categoryId, categoryName]))).toEqual(
      kinds(below.map(({ id, label }) => [id, label])),
    )
    found += rows.length
  }
  // Each row counts under one root, so the parts add up to the whole.
  expect(found).toBe(all.length)
})

test('the chooser lists what is there, page by page, without the rows that the form has', async () => {
  const all = await stockOfTeam({ orgId: 'team-1-1' })
  const present = all.filter(({ num }) => num > 0)
  // Makes sure that there are empty rows for the `num` filter to leave out.
  expect(present.length).toBeLessThan(all.length)
  const ids = present.slice(0, 2).map(({ id }) => id)
  const page = await get('A1001', 'GET /StockGoods/pageQuery', {
    orgId: 'team-1-1',
    num: 0,
    ids: ids.join(),
    code: '',
    blurry: '',
    categoryId: '',
    page: 1,
    size: 10,
  })
  // Pages count from 0. Two rows are excluded and page 0 takes ten more, so page 1 covers places
  // 12 to 21 of `present`.
  expect(page).toEqual({ content: present.slice(12, 22), number: 1, last: false, totalElements: present.length - 2 })
  const some = { orgId: 'team-1-1', blurry: present[0]!.name, size: 1000 }
  expect(await get('A1001', 'GET /StockGoods/pageDeviceQuery', some)).toEqual(
    await get('A1001', 'GET /StockGoods/pageQuery', some),
  )
  expect(await stockOfTeam({ idList: ids })).toEqual(present.slice(0, 2))
})

test.each([
  ['his own', 'A1001', 'team-1-1', true],
  ['that of his district', 'A1001', 'district-1', true],
  ['not that of a neighbour', 'A1001', 'team-1-2', false],
  ['that of a team below him', 'B1001', 'team-1-2', true],
  ['not that of another district', 'B1001', 'team-2-1', false],
])('whose stock somebody sees: %s', async (_, who, orgId, isSeen) => {
  expect((await stockOfTeam({ orgId }, who)).length > 0).toBe(isSeen)
  expect((await get(who, 'GET /StockGoods/pageQueryAll', { orgId })).totalElements > 0).toBe(isSeen)
  // `findStock` knows no user, so it supplies ids even of stock that he may not see; asking for
  // them by id must not get round the limit.
  expect(
    (await stockOfTeam({ idList: findStock(eq(stockGoods.orgId, orgId)).map(({ id }) => id) }, who)).length > 0,
  ).toBe(isSeen)
})

test('what a record holds is free for itself, for as long as it holds it', async () => {
  const row = shelf(10)
  const lockNum = async (sourceId?: string) =>
    (await get('C1001', 'GET /StockGoods/query', { idList: [row], sourceId }))[0]!.lockNum
  const hold = (sourceId: string, num: number) => lockStock(sourceId, [{ stockGoodsId: row, num }])
  hold('own', 4)
  hold('another', 5)
  // Without a source both holds count, 4 + 5 = 9; for 'own' just the other 5 do.
  expect([await lockNum(), await lockNum('own')]).toEqual([9, 5])
  releaseStock('own')
  expect([await lockNum(), await lockNum('own')]).toEqual([5, 5])
})

test('rows of stock stand in the order of their codes, and then of what they cost', async () => {
  const rows = await stockOfTeam({ orgId: 'team-1-1' })
  // Padding makes text sort like numbers: 9.50 becomes 000000000950 and stands before
  // 000000001200, while "950" would come after "1200".
  const keys = rows.map(({ goodsCode, price }) => `${goodsCode} ${String(Math.round(price * 100)).padStart(12, '0')}`)
  // Some goods must have several prices, or the order by price would go untested.
  expect(new Set(rows.map(({ goodsCode }) => goodsCode)).size).toBeLessThan(rows.length)
  // `toSorted` copies; sorting in place would compare the list with itself.
  expect(keys).toEqual(keys.toSorted())
})

test('the catalogue tells of all goods where they belong', async () => {
  const categories = await get('A1001', 'GET /GoodsCategory/query')
  const labelOf = new Map(categories.map(({ id, label }) => [id, label]))
  const tops = categories.filter(({ parentId }) => !parentId)
  expect(tops).toMatchObject(await get('A1001', 'GET /GoodsCategory/findByParentId', {}))
  expect(categories.filter(({ parentId }) => parentId && !labelOf.has(parentId))).toEqual([])
  const { content, totalElements } = await get('A1001', 'GET /Goods/pageQuery', { size: 1000 })
  // The page has to hold the whole catalogue, or the check of names would cover a part of it.
  expect(content).toHaveLength(totalElements)
  // Goods without a known category fail here, since the handler gives '' where the map gives
  // undefined.
  expect(content.map(({ categoryName }) => categoryName)).toEqual(
    content.map(({ categoryId }) => labelOf.get(categoryId)),
  )
})
