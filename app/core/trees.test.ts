/*
 * Checks how flat records become trees and trees become flat lists again. Records are written as
 * short texts such as 'b<a', and trees are drawn back into texts such as 'a(b)', so a whole shape
 * is compared at once.
 */
import { expect, test } from 'vitest'
import { formartTree, listToTree, treeFormartList, type Branch, type Node } from './trees'

interface Row {
  id: string | number
  parentId?: string | number | null
}

/** a(b c(d)) */
const drawn = (items: (Branch<Row> | Node<Row>)[] = []): string =>
  items.map(({ id, children }) => id + (children?.length ? `(${drawn(children)})` : '')).join(' ')

/** 'b<a': b, whose parent is a. */
const rows = (text: string): Row[] =>
  text.split(' ').map(item => {
    // Without '<' the parent is an empty text, which makes the record a root.
    const [id = '', parentId = ''] = item.split('<')
    return { id, parentId }
  })

test.each([
  ['in list order', rows('d<c a c<a b<a e'), 'a(c(d) b) e'],
  ['without orphans and loops', rows('a b<x c<d d<c e<e'), 'a'],
  ['when an id comes again beneath itself', rows('a a<a'), 'a(a)'],
  ['by ids of the same kind only', [{ id: 5 }, { id: 6, parentId: '5' }], '5'],
])('hangs records %s', (_what, list, tree) => {
  expect(drawn(formartTree(list))).toBe(tree)
  // The second time shows that hanging the records has not changed the list.
  expect(drawn(formartTree(list))).toBe(tree)
})

test('flattens level by level, and what was flattened can be hung again', () => {
  const flat = treeFormartList(formartTree(rows('a b<a c<b d e<d')))
  // Both roots come first, then b and e, then c.
  expect(flat.map(item => item.id)).toEqual(['a', 'd', 'b', 'e', 'c'])
  expect(flat.some(item => 'children' in item)).toBe(false)
  expect(drawn(formartTree(flat))).toBe('a(b(c)) d(e)')
})

test('flattens a loop once', () => {
  const loop: Branch<Row> = { id: 'a' }
  // The loop leads back to a itself, so a walk that does not remember what it has visited would
  // never end.
  loop.children = [{ id: 'b', children: [loop] }]
  expect(treeFormartList([loop]).map(item => item.id)).toEqual(['a', 'b'])
})

test('links both ways, by fields of any name', () => {
  const list = [
    { operationId: 'x', name: '支护', parentId: 5 },
    { operationId: 10, name: '掘进' },
    { operationId: '5', name: '运输', parentId: '' },
    { operationId: 'y', name: '无主', parentId: 'gone' },
    { operationId: 'p', name: '环', parentId: 'q' },
    { operationId: 'q', name: '环', parentId: 'p' },
  ]
  // Unlike above, the number 5 finds the text '5' here. The record without a parent and the loop
  // of p and q are left out, so 10 is the only other root.
  const [first, ...others] = listToTree(list, 'operationId', 'name')
  expect(first).toMatchObject({ value: '5', label: '运输', children: [{ value: 'x', label: '支护' }] })
  expect(first?.children?.[0]?.parent).toBe(first)
  expect(others.map(item => item.value)).toEqual([10])
})
