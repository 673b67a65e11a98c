/*
 * Checks the rules for a typed quantity of goods without any page. The first table pairs a text
 * with the message shown while typing and with whether it may still become a valid number. The
 * second checks at which moment a form empties a field, given which kind of mistake it does not
 * keep.
 */
import { expect, test } from 'vitest'
import { isUnfinished } from '../../components/goods/quantities'
import { faultWhileTyping, isEmptied, type Emptied, type GoodsRow } from './goods'

/**
 * Made up of the `obtainNum` and the `unit` of the row that the test builds.
 */
const TOO_MUCH = '可用数量为118桶'
/**
 * Has to match the text in `goods.ts`, which is not exported there.
 */
const FORMAT = '只能10位整数且最多2位小数'

// The format is judged before the amount: 12345678901 is far above 118 and still gets the message
// on the format, while 118.01 is well formed and gets the one on the stock. 118 itself is allowed.
test.each<[string, string | undefined, isUnfinished?: boolean]>([
  ['', '使用数量不可为空', true],
  ['0', FORMAT, true],
  ['0.', FORMAT, true],
  ['0.0', FORMAT, true],
  ['12.', FORMAT, true],
  ['0.05', undefined],
  ['118', undefined],
  ['118.01', TOO_MUCH],
  ['1.234', FORMAT],
  ['012', FORMAT],
  ['12345678901', FORMAT],
  ['-1', FORMAT],
  ['1e2', FORMAT],
])('a quantity of "%s": %s', (num, fault, unfinished = false) => {
  expect(faultWhileTyping({ num, obtainNum: 118, unit: '桶' } as GoodsRow, 'num')).toBe(fault)
  expect(isUnfinished(num)).toBe(unfinished)
})

// The two booleans at the end are the results while typing and on leaving. Excess is emptied at
// either moment, a malformed text only on leaving, since "12." may be on its way to "12.5".
test.each<[string, Emptied | undefined, whileTyping: boolean, onLeaving: boolean]>([
  ['118.01', 'excess', true, true],
  ['118', 'excess', false, false],
  ['1.234', 'excess', false, false],
  ['1.234', 'malformed', false, true],
  ['118.01', 'malformed', false, false],
  ['118.01', undefined, false, false],
])('a field with "%s" of a form that empties %s', (num, what, ...emptied) => {
  const row = { num, obtainNum: 118 } as GoodsRow
  // `false` comes first, so the results line up with the order of the columns.
  expect([false, true].map(isLeaving => isEmptied(what, row, 'num', isLeaving))).toEqual(emptied)
})
