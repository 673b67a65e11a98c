/*
 * Tests the library of operations and the standards that plans and tasks take from it, partly by
 * requests and partly by the functions of the service. All tests share one server and its database
 * and run in order, so what one changes stays for the next. Records are kept apart by made-up
 * sources such as `item`, `task` and `own`, and the test that changes the order comes last.
 */
import { eq } from 'drizzle-orm'
import { expect, test } from 'vitest'
import type { Operation } from '../../../contract/operations/endpoints'
import { db } from '../../core/database'
import { testServer } from '../../testing'
import { copyStandard, dropStandards, inheritStandards, operationTreeOf, standardBySource } from './service'
import { operationCategories, operations, operationStandards, units } from './tables'

const { call, get, server } = await testServer()

/**
 * Looks for the category on the two upper levels only; a name that is not there makes
 * `category.id` throw.
 */
const operationsOf = async (label: string): Promise<Operation[]> => {
  const categories = await get('B1001', 'GET /OperationCategory/tree')
  const category = categories.flatMap(top => [top, ...top.children]).find(category => category.label === label)!
  return get('B1001', 'GET /Operation/tree', { categoryId: category.id })
}

test('a category has its operations and those below it, each with its parent', async () => {
  const [all, some] = [await operationsOf('掘进作业'), await operationsOf('巷道支护')]
  expect(some.map(({ label, rank }) => [label, rank])).toEqual([
    ['锚网索支护', 1],
    ['顶板锚杆支护', 2],
    ['帮部锚杆支护', 2],
    ['锚索补强', 2],
  ])
  // The place in the list is left open here, as operations of other categories can stand between
  // these.
  expect(all).toEqual(expect.arrayContaining(some))
  expect(all.length).toBeGreaterThan(some.length)
  expect(some.map(({ parentId }) => parentId)).toEqual(['', some[0]!.id, some[0]!.id, some[0]!.id])
  // The list is sorted by rank, so whoever builds a tree from it meets each parent before its
  // parts.
  all.forEach(({ parentId }, place) => {
    if (parentId) expect(all.findIndex(({ id }) => id === parentId)).toSatisfy(parent => parent >= 0 && parent < place)
  })
})

test('every operation has a whole standard, with a document that can be opened', async () => {
  for (const { id } of await operationsOf('机电检修')) {
    const standard = await get('B1001', 'GET /OperationStandard/findByOperationId', { operationId: id })
    // An empty list, an empty text or a quota of 0 each count as a gap.
    expect(Object.values(standard).every(value => (Array.isArray(value) ? value.length : value))).toBe(true)
    // The path comes as a whole URL; `new URL` without a base would throw on a relative one.
    const document = await server.inject(new URL(standard.fileList[0]!.filePath).pathname)
    expect([document.statusCode, document.headers['content-type'], document.body.slice(0, 5)]).toEqual([
      200,
      'application/pdf',
      '%PDF-',
    ])
  }
})

test('work goes on by the standard that it was planned with', async () => {
  const [, operation] = await operationsOf('巷道支护')
  copyStandard('item', operation!.id)
  db.insert(operationStandards).values({ id: 'newer', operationStandard: '新规程' }).run()
  db.update(operations).set({ standardId: 'newer' }).where(eq(operations.id, operation!.id)).run()
  // Attached after the switch, this source gets the newer standard, while `item` keeps the one
  // from before.
  copyStandard('later-item', operation!.id)
  // The standard is taken from the record of `item` and not from the operation, so `task` works by
  // the older one too.
  inheritStandards('task', 'item')

  const [planned] = await get('C1001', 'GET /PlanOperation/findBySourceId', { sourceId: 'task' })
  expect(planned).toMatchObject({ label: '顶板锚杆支护', operationId: operation!.id, timeQuota: 3.5 })
  expect(planned!.operationStandard).toContain('敲帮问顶')
  expect(await get('A1001', 'GET /PlanOperation/findById', { id: planned!.id })).toEqual(planned)
  expect(standardBySource('later-item')).toMatchObject({ operationStandard: '新规程' })
})

test('an operation whose parent is not part of the task stands at the top', async () => {
  const [work, ...parts] = await operationsOf('巷道支护')
  const rows = (blurry?: string) => operationTreeOf('own', blurry).map(({ label, parentId }) => [label, parentId])
  copyStandard('own', parts[1]!.id)
  expect(rows()).toEqual([['帮部锚杆支护', '']])
  copyStandard('own', work!.id)
  // The pair of source and operation is unique, so the second copy updates the row and the list
  // does not grow.
  copyStandard('own', work!.id)
  expect(rows()).toEqual([
    ['锚网索支护', ''],
    ['帮部锚杆支护', work!.id],
  ])
  // The name of the work lacks the word, so only the part is found and moves to the top.
  expect(rows('锚杆')).toEqual([['帮部锚杆支护', '']])
  // The code of the part is longer than that of its work, which therefore does not contain it.
  expect(rows(parts[1]!.operationCode)).toEqual([['帮部锚杆支护', '']])
  dropStandards('own')
  expect(rows()).toEqual([])
  expect(() => copyStandard('own', 'unknown')).toThrow('所选工序不存在')
})

test('units are found by part of their name', async () => {
  expect((await get('A1001', 'GET /Unit/query', { blurry: '方米' })).map(({ unit }) => unit)).toEqual([
    '平方米',
    '立方米',
  ])
  expect((await call('A1001', 'GET /Unit/query')).data.length).toBeGreaterThan(10)
})

test('categories, operations and units stand in the order that the enterprise gives them', async () => {
  const read = async () => [
    (await get('B1001', 'GET /OperationCategory/tree')).map(({ label }) => label),
    (await operationsOf('巷道支护')).map(({ label }) => label),
    (await get('B1001', 'GET /Unit/query')).map(({ unit }) => unit),
  ]
  const [categories, [work, ...parts], all] = (await read()) as [string[], [string, ...string[]], string[]]
  // The sorts of the demo data begin at 0, so -1 comes before all of them.
  const first = { sort: -1 }
  db.update(operationCategories)
    .set(first)
    .where(eq(operationCategories.label, categories.at(-1)!))
    .run()
  // Rank is compared before sort, so the last part moves ahead of the other parts but stays behind
  // the work.
  db.update(operations)
    .set(first)
    .where(eq(operations.label, parts.at(-1)!))
    .run()
  db.update(units)
    .set(first)
    .where(eq(units.unit, all.at(-1)!))
    .run()
  // The last name goes to the front: a, b, c becomes c, a, b.
  const moved = (names: string[]) => [names.at(-1), ...names.slice(0, -1)]
  expect(await read()).toEqual([moved(categories), [work, ...moved(parts)], moved(all)])
})
