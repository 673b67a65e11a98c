/*
 * Checks which message an order form gives first, through `fault`, for new orders and for those
 * written again, whose wording and strictness differ.
 */
import { expect, test } from 'vitest'
import type { OrderKind } from '../../../contract/materials/kinds'
import type { StockGoods } from '../../../contract/stock/endpoints'
import { formOf, lineOfStock, type Line } from './forms'

const line = (num: string | number, price: string | number = 5) => ({ num, price, objnum: 7 }) as Line
/**
 * Name, partner and team are valid by default, so only the lines can be at fault.
 */
const faultOf = (kind: OrderKind, isNew: boolean, lines: Line[], name = '材料', partner = 'other') =>
  formOf(kind, isNew).fault({ name, partner, lines }, 'own')

// With 7 in stock, 7.01 is too much. '0.500' passes in a new order, where further zeros are
// allowed, but not again. An empty quantity has its own message only when new; otherwise it fails
// the format.
test.each<[OrderKind, Line[], isNew: string | undefined, again: string | undefined]>([
  ['return', [line(7)], undefined, undefined],
  ['return', [line(1), line('')], '退库数量不能空', '退库数量只能10位整数且最多2位小数'],
  ['return', [line('7.01')], '退库数量不能大于库存数', '退库数量不能大于库存数'],
  ['transfer', [line('7.01')], '转移数量不能大于可转移数', '转移数量不能大于库存数'],
  ['transfer', [line('0.500')], undefined, '转移数量只能10位整数且最多2位小数'],
  ['return', [line('01')], '退库数量只能输入小于10位的数字且最多两位小数', '退库数量只能10位整数且最多2位小数'],
  ['inStorage', [line('0.10', 12.5)], undefined, undefined],
  ['inStorage', [line('1.', '')], '入库数量只能输入10位的数字且最多两位小数', '入库数量只能10位整数且最多2位小数'],
  ['inStorage', [line(9, '')], '单价只能输入10位的数字且最多两位小数', '单价只能10位整数且最多2位小数'],
])('a line of an order: %s %j', (kind, lines, whenNew, again) => {
  expect(faultOf(kind, true, lines)).toBe(whenNew)
  expect(faultOf(kind, false, lines)).toBe(again)
})

// A new order asks for its name before its goods, one written again the other way round. Only the
// new one trims the name, so a single space passes later.
test('what is missing is asked for in the order of the form', () => {
  expect(faultOf('return', true, [], '')).toBe('请填写退库单名称')
  expect(faultOf('return', false, [], '')).toBe('请选择物资')
  expect(faultOf('return', true, [line(1)], ' ')).toBe('请填写退库单名称')
  expect(faultOf('return', false, [line(1)], ' ')).toBeUndefined()
  expect(faultOf('transfer', true, [line(1)], '材料', 'own')).toBe('转移班组和原班组不能相同')
  expect(faultOf('transfer', false, [line(1)], '材料', 'own')).toBe('不可选择本班组！')
  expect(faultOf('inStorage', true, [line(1)], '材料', '')).toBe('请选择领用人')
})

test('of goods in stock only what is not held for others can be ordered', () => {
  // 12 in stock less 2 locked leaves 10, so 11 is refused.
  const line = lineOfStock({ id: '31', num: 12, lockNum: 2 } as StockGoods)
  expect(line).toMatchObject({ stockGoodsId: '31', num: '', objnum: 10 })
  expect(faultOf('return', true, [{ ...line, num: 11, price: 5 }])).toBe('退库数量不能大于库存数')
})
