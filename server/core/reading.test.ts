/*
 * Checks what `reader` makes of values as phones send them, by schemas from the contract. One
 * table pairs what is sent with what must be read, another holds what must be refused, and both
 * read as a query. Two single tests read as a body, where empty text is kept and the length of a
 * text is tried. The rows with a UTC time expect local time to be eight hours ahead.
 */
import { expect, test } from 'vitest'
import {
  Amount,
  Code,
  Day,
  Flag,
  Id,
  Instant,
  Maybe,
  Paging,
  Several,
  Text,
  Type,
  Until,
  Words,
} from '../../contract/core/schema'
import { reader } from './reading'

const day = Type.Object({ value: Day })

// Each row is a name, a schema, what is sent and what must come out. 16:30 UTC on 5 March is 00:30
// on 6 March eight hours ahead, so a day taken in UTC would fail the first row.
test.each<[string, Parameters<typeof reader>[0], unknown, unknown]>([
  ['milliseconds', day, { value: String(Date.parse('2024-03-05T16:30:00Z')) }, { value: '2024-03-06' }],
  ['unpadded days', day, { value: '2024-3-5' }, { value: '2024-03-05' }],
  [
    'ISO text with a zone',
    Type.Object({ value: Instant }),
    { value: '2024-03-05T16:30:00.000Z' },
    { value: '2024-03-06 00:30:00' },
  ],
  ['a bare last day', Type.Object({ value: Until }), { value: '2024-03-05' }, { value: '2024-03-05 23:59:59' }],
  ['a last moment', Type.Object({ value: Until }), { value: '2024-03-05 8:00' }, { value: '2024-03-05 08:00:00' }],
  [
    'yes and no in any form',
    Type.Object({ a: Flag, b: Flag, c: Flag, d: Flag }),
    { a: 'true', b: '1', c: 'false', d: 0 },
    { a: true, b: true, c: false, d: false },
  ],
  ['one of two forms', Type.Union([Type.Literal(1), Day]), '2024-3-5', '2024-03-05'],
  [
    'nothing where there may be nothing',
    Type.Object({ end: Maybe(Day), num: Maybe(Code) }),
    { end: null, num: '' },
    {
      end: null,
      num: null,
    },
  ],
  ['joined lists', Type.Object({ ids: Several(Id) }), { ids: 'a,b' }, { ids: ['a', 'b'] }],
  ['lists by bracket', Type.Object({ ids: Several(Id) }), { 'ids[]': ['a', 'b'] }, { ids: ['a', 'b'] }],
  [
    'numbers as text',
    Type.Object({ value: Amount, state: Code }),
    { value: '12.50', state: '3' },
    { value: 12.5, state: 3 },
  ],
  [
    'unknown and empty fields',
    Type.Object({ orgId: Type.Optional(Id), name: Type.Optional(Text) }),
    { orgId: '', name: '', role: 3 },
    {},
  ],
  ['presets', Type.Object(Paging), {}, { page: 0, size: 10 }],
  [
    'characters of two units as one',
    Type.Object({ text: Type.String({ maxLength: 2 }) }),
    { text: '𠮷👷' },
    { text: '𠮷👷' },
  ],
  [
    'own files without their host',
    Type.Object({ url: Type.String({ format: 'file' }) }),
    { url: 'http://old.host:1/files/a1.png' },
    { url: '/files/a1.png' },
  ],
])('reads %s', (_what, schema, sent, read) => {
  // `true` reads as a query: there 'ids[]' is found for `ids`, and an empty optional `name` is
  // left out.
  expect(reader(schema, true)(sent)).toEqual(read)
})

// The empty `name` that a query leaves out stays here, because a plain text in a body may be
// cleared.
test('a body keeps what was emptied', () => {
  expect(reader(Type.Object({ name: Type.Optional(Text), end: Maybe(Day) }), false)({ name: '', end: null })).toEqual({
    name: '',
    end: null,
  })
})

// Mostly near misses: 0.125 has a third decimal, and '1,2,3' splits into three items where two are
// allowed.
test.each<[string, Parameters<typeof reader>[0], unknown]>([
  ['a day that does not exist', day, { value: '2024-02-31' }],
  ['three decimals', Type.Object({ value: Amount }), { value: 0.125 }],
  ['three decimals of a large number', Type.Object({ value: Amount }), { value: 600000.125 }],
  ['an amount that is none', Type.Object({ value: Amount }), { value: ' ' }],
  ['half a code', Type.Object({ value: Code }), { value: 1.5 }],
  ['neither yes nor no', Type.Object({ value: Flag }), { value: '2' }],
  ['a year of a slipped finger', day, { value: '0224-03-05' }],
  ['neither of two forms', Type.Union([Type.Literal(1), Day]), '2'],
  ['a negative page', Type.Object(Paging), { page: -1 }],
  ['a list that is too long', Type.Array(Code, { maxItems: 2 }), '1,2,3'],
  ['a record in place of a text', Type.Object({ value: Text }), { value: {} }],
  ['no number', Type.Object({ value: Code }), { value: 'x' }],
  ['a missing field', Type.Object({ id: Id }), {}],
  ['a page too large', Type.Object(Paging), { size: 100000 }],
  ['a foreign file', Type.Object({ url: Type.String({ format: 'file' }) }), { url: 'https://x.example/a.png' }],
  ['an id that is none', Type.Object({ id: Id }), { id: "1' or 1=1" }],
])('refuses %s', (_what, schema, sent) => {
  // Matches the common start of the message; after it comes the name of the field, or 请求 where the
  // value as a whole does not fit.
  expect(() => reader(schema, true)(sent)).toThrow(/参数不正确/)
})

// Too long a text has a message of its own, which the pattern above would not match.
test('a text is as long as its field allows', () => {
  const read = reader(Type.Object({ text: Words(2) }), false)
  expect(read({ text: '一二' })).toEqual({ text: '一二' })
  expect(() => read({ text: '一二三' })).toThrow('内容过长：text')
})
