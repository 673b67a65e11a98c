/*
 * Runs the same typed goods through both forms and compares the first mistake that each reports.
 */
import { expect, test } from 'vitest'
import { listed, registered } from './typedParts'

const part = { name: '胶管', specsModel: 'DN50', unit: '米', price: '8', replaceNum: '2' }

// Each row changes one field of a part that both forms accept; then come the messages of
// registered and of listed, where undefined means accepted.
test.each([
  [{}, undefined, undefined],
  [{ name: '' }, '物资名称不能为空', '物资名称不能为空'],
  [{ specsModel: '' }, undefined, '规格型号不能为空'],
  [{ specsModel: '大号' }, '规格型号不能中文', '规格型号不能中文'],
  [{ price: '' }, undefined, '单价不能为空'],
  [{ price: '0.00' }, undefined, '单价不能为0'],
  [{ price: '1.234' }, '单价是8位整数2位小数', '单价是8位整数2位小数'],
  [{ replaceNum: '' }, '换件数量不能为空', '换件数量不能为空'],
  [{ replaceNum: '0' }, '换件数量不能为0', '换件数量不能为0'],
])('goods typed with %j: what the registration and the older list say', (change, first, second) => {
  expect([registered.faultOf({ ...part, ...change }), listed.faultOf({ ...part, ...change })]).toEqual([first, second])
})
