/*
 * Tries the helpers for lists against a real table of four tools: searching, paging, finding by id
 * and marking. Grouping and walking a tree are tried on rows in memory. The table is filled once
 * and shared, so a test that writes to it has to leave it as it was.
 */
import { asc, type SQL } from 'drizzle-orm'
import { sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { expect, test } from 'vitest'
import { client, db } from './database'
import { branchOf, groupBy } from './groups'
import { setMark } from './marks'
import { pageOf, slice } from './paging'
import { findRow, rowsById } from './rows'
import { contains, equals, isAmong, isInYear, isOneOf, notAfter, notBefore } from './search'

client.exec('CREATE TABLE tool (id text PRIMARY KEY, name text, code text, day text)')
const tools = sqliteTable('tool', { id: text().primaryKey(), name: text(), code: text(), day: text() })
// The rows are near misses of each other: 50% beside 500, MG_1 beside MG-1, and days on both edges
// of 2026. An unescaped % or _ in a search would find one row too many.
db.insert(tools)
  .values([
    { id: 'a', name: '锚杆50%', code: 'MG_1', day: '2025-12-31 23:59:59' },
    { id: 'b', name: '锚杆500', code: 'MG-1', day: '2026-01-01' },
    { id: 'c', name: '扳手\\大', code: 'BS', day: '2026-12-31 23:59:59' },
    { id: 'd', name: '矿灯', code: 'KD50', day: '2027-01-01' },
  ])
  .run()
/**
 * Gives the ids found as one word in ascending order, so "bd" means rows b and d.
 */
const found = (where: SQL | undefined) =>
  pageOf(tools, where, { page: 0, size: 10 }, [asc(tools.id)])
    .content.map(({ id }) => id)
    .join('')

// Mind the empty cases: undefined or an empty list for isOneOf does not filter, while an empty
// text for equals and an empty list for isAmong find nothing.
test.each<[string, SQL | undefined, string]>([
  ['part of any column', contains(' 50 ', tools.name, tools.code), 'abd'],
  ['a percent sign', contains('50%', tools.name), 'a'],
  ['an underscore', contains('G_1', tools.code), 'a'],
  ['a backslash', contains('\\', tools.name), 'c'],
  ['blanks', contains('  ', tools.name), 'abcd'],
  ['a year', isInYear(tools.day, 2026), 'bc'],
  ['days from one to another', notBefore(tools.day, '2026-01-01'), 'bcd'],
  ['days up to one', notAfter(tools.day, '2026-01-01'), 'ab'],
  ['no first day', notBefore(tools.day, undefined), 'abcd'],
  ['one value', equals(tools.code, 'BS'), 'c'],
  ['no value', equals(tools.code, undefined), 'abcd'],
  ['an empty one', equals(tools.code, ''), ''],
  ['some of several', isOneOf(tools.id, ['a', 'x']), 'a'],
  ['none of several', isOneOf(tools.id, []), 'abcd'],
  ['some of many', isAmong(tools.id, ['b', 'd', 'x']), 'bd'],
  ['some of none', isAmong(tools.id, []), ''],
])('a list is searched for %s', (_, where, expected) => expect(found(where)).toBe(expected))

// A page that is partly filled gives the total without counting: page 1 of 3 holds one row, 1 * 3
// + 1 = 4. An empty page beyond the end must be counted, because page 3 of 2 would otherwise claim
// 3 * 2 + 0 = 6.
test.each([
  [0, 3, 'abc', false],
  [1, 3, 'd', true],
  [1, 2, 'cd', true],
  [0, 4, 'abcd', true],
  [2, 2, '', true],
  [3, 2, '', true],
])('page %i of %i rows each is "%s"', (page, size, expected, last) => {
  const all = { number: page, last, totalElements: 4 }
  const { content, ...rest } = pageOf(tools, undefined, { page, size }, [asc(tools.id)])
  expect([content.map(({ id }) => id).join(''), rest]).toEqual([expected, all])
  // Lists in memory have to page exactly as the database does.
  expect(slice([...'abcd'], { page, size })).toEqual({ ...all, content: [...expected] })
})

test('the newest come first, where nobody says otherwise', () => {
  expect(pageOf(tools, undefined, { page: 0, size: 2 }).content.map(({ id }) => id)).toEqual(['d', 'c'])
})

test('what records refer to is found by its id', () => {
  expect([...rowsById(tools, ['b', null, 'b', 'x']).keys()]).toEqual(['b'])
  expect([findRow(tools, 'd')?.name, findRow(tools, 'x')]).toEqual(['矿灯', undefined])
})

test('a mark is as it is wanted, and else the other way round', () => {
  // Pairs the answer of setMark with what the table then holds, so that neither can be wrong
  // unnoticed.
  const isMarked = (isOn?: boolean) => [
    setMark(tools, equals(tools.id, 'mark'), { id: 'mark' }, isOn),
    found(equals(tools.id, 'mark')),
  ]
  const [on, off] = [
    [true, 'mark'],
    [false, ''],
  ]
  // The calls build on each other from left to right. The second true must not insert again, which
  // the primary key would reject, and the last false leaves the table without the mark.
  expect([isMarked(true), isMarked(true), isMarked(), isMarked(), isMarked(false), isMarked(false)]).toEqual([
    on,
    on,
    off,
    on,
    off,
    off,
  ])
})

// The team stands before its parent here, so the branch must not depend on the order of rows. The
// walk goes level by level: district, then team, then part.
test('a unit has all units below it, and groups stand as their first rows do', () => {
  const units = [
    { id: 'team', parentId: 'district' },
    { id: 'district', parentId: 'mine' },
    { id: 'other', parentId: 'mine' },
    { id: 'part', parentId: 'team' },
    { id: 'mine', parentId: null },
  ]
  expect(branchOf(units, 'district')).toEqual(['district', 'team', 'part'])
  // The missing parent, null, is a key like the others.
  const groups = groupBy(units, ({ parentId }) => parentId)
  expect([...groups].map(([parent, rows]) => [parent, rows.map(({ id }) => id).join()])).toEqual([
    ['district', 'team'],
    ['mine', 'district,other'],
    ['team', 'part'],
    [null, 'mine'],
  ])
})
