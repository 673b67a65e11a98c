// @vitest-environment happy-dom
import { beforeAll, beforeEach, expect, test } from 'vitest'
import { AuditStatus } from '../../../contract/core/recordModel'
import { orderKinds, type OrderKind } from '../../../contract/materials/kinds'
import {
  afresh,
  answerWith,
  open,
  questions,
  record,
  reply,
  sent,
  startWholeApp,
  tap,
  tick,
  told,
  write,
} from '../../../tests/wholeApp'
import { soon, top } from '../../testing'

beforeAll(startWholeApp)
// Runs before each test, while the answers below are set once as the module loads, so the tests
// count on those outlasting it.
beforeEach(afresh)

/**
 * Of 12 in stock 2 are locked, which leaves 10: further down 10.5 is refused and 10 goes through.
 */
const goods = { goodsCode: 'M1', name: '锚杆', specsModel: 'φ20', price: 3, num: 12, lockNum: 2 }
/**
 * The id is spread last so that it wins over the one in the record. The order is later expected to
 * name 31, the first of the two rows.
 */
const rows = ['31', '32'].map(id => ({ ...record('/StockGoods/pageQuery'), ...goods, id }))
answerWith('/StockGoods/pageQuery', rows)
answerWith('/StockGoods/query', rows)
answerWith('/Goods/pageQuery', [{ ...record('/Goods/pageQuery'), id: '21', code: 'M2', name: '锚杆', price: 3 }])
/**
 * Answers with one row per object given. Ids count up from 70 by place, but an id among the fields
 * wins because they are spread last: the first team stays "own team", the second becomes 71.
 */
const partners = (path: string, ...fields: object[]) =>
  answerWith(
    path,
    fields.map((fields, place) => ({ ...record(path), id: `7${place}`, ...fields })),
  )
partners('/User/findByOrgIdList', { name: '李' }, { name: '王' })
partners('/Org/findByUserId', { id: 'own team', label: '本队' }, { label: '二队' })

// Each case gives the row of the partner, the field it is sent as and the id expected. For the
// first two that is 70, the person proposed; a transfer needs 71, because the proposed team has to
// be changed.
test.each<[kind: OrderKind, partner: [row: string, field: string, id: string], quantity: string]>([
  ['inStorage', ['领用人', 'receiverId', '70'], '入库数量'],
  ['return', ['退库人', 'returnedId', '70'], '退库数量'],
  ['transfer', ['转移至班组', 'receiveTeamId', '71'], '转移数量'],
])('goods are ordered as they were chosen: %s', async (kind, [row, field, id], quantity) => {
  const { family, folder, verb, name, lines } = orderKinds[kind]
  const fromStock = kind !== 'inStorage'
  await open(`/pagesA/vpageA/${folder}/index`)
  // loadPartners passes an array holding the one team, which shows up here as plain text. A
  // transfer asks for teams instead of people.
  if (kind !== 'transfer') expect(questions['/User/findByOrgIdList']).toEqual({ ids: 'own team' })
  // Somebody is proposed.
  expect(top().textContent).toContain(kind === 'transfer' ? '本队' : '李')
  // The blanks around the name have to be trimmed: the order is expected to carry 三月 alone.
  await write({ [`${verb}单名称`]: ' 三月 ', ...(fromStock && { 备注: '多余' }) })
  await tap('选择物资')
  await tick('tr')
  await tap('确定')
  await write({ [`锚杆${quantity}`]: '10.5' })
  if (fromStock) {
    await tap('提交')
    expect([sent.length, told()]).toEqual([0, expect.stringContaining('不能大于')])
    await write({ [`锚杆${quantity}`]: '10' })
    // What is listed is not offered again.
    await tap('继续添加物资')
    expect(questions['/StockGoods/pageQuery']).toMatchObject({ orgId: 'own team', ids: '31' })
    await tap('返回')
  } else await write({ '锚杆单价(元)': '4' })
  if (kind === 'transfer') {
    // The team proposed is the own one, where the goods come from, so submitting it unchanged has
    // to fail before a request goes out.
    await tap('提交')
    expect([sent.length, told()]).toEqual([0, '转移班组和原班组不能相同'])
    await tap(row)
    top().querySelectorAll<HTMLElement>('.van-picker-column__item')[1]!.click()
    await tap('确定')
  }
  // The reply is a shared object changed in place, so it must be set back to code 0 before the
  // next attempt. A failing reply has to leave the form open and show its message.
  Object.assign(reply, { code: 1, msg: '库存不足' })
  await tap('提交')
  expect([top().dataset.path, told()]).toEqual([`/pagesA/vpageA/${folder}/index`, '库存不足'])
  Object.assign(reply, { code: 0, msg: '' })
  await tap('提交')
  // From stock the price stays the stored number 3, while a typed price or amount is sent as text.
  const line = fromStock
    ? { goodsCode: 'M1', price: 3, num: '10', stockGoodsId: '31' }
    : { goodsCode: 'M2', price: '4', num: '10.5' }
  const order = { [name]: '三月', [field]: id, description: fromStock ? '多余' : '', [lines]: [line] }
  // The first entry is the attempt that was turned down, hence the slice. Comparing the whole rest
  // also rules out a double submission.
  expect(sent.slice(1)).toEqual([{ name: `POST /${family}/add`, body: order }])
  expect([told(), top().dataset.path]).not.toContain(`/pagesA/vpageA/${folder}/index`)
})

test('an order lists its lines, ten at first, with what they add up to', async () => {
  const path = '/TransferStorageOrder/pageQuery'
  const order = { ...record(path), sourceTeamName: '一队', receiveTeamName: '二队', num: 2 }
  // Ten of the eleven orders are counted at first, 10 × 2 = 20; unfolding the last one makes it
  // 22.
  answerWith(
    path,
    Array.from({ length: 11 }, () => order),
  )
  await open('/pagesC/vpagesB/check/materialTransfer', { sourceId: '5' })
  expect(questions[path]).toEqual({ id: '5' })
  expect(top().textContent).toMatch(/转移班组：一队接收班组：二队物资转移数量：20/)
  await tap('展开更多')
  expect(top().textContent).toContain('物资转移数量：22')
})

test.each([
  [AuditStatus.Draft, ['重新编辑', '删除']],
  [AuditStatus.Unaudit, ['撤销']],
  [AuditStatus.Auditing, []],
  [AuditStatus.Pass, []],
  [AuditStatus.Refuse, ['重新编辑']],
])('an own order that is %o offers %j', async (state, offered) => {
  record('/ReturnStorageOrder/pageQuery', { orderStatus: state.value })
  // applyState is 0 in each case, so the buttons have to follow the status stored in the order
  // itself.
  await open('/pagesA/vpageB/myCreation/materialReturn/detail', { sourceId: '5', applyState: 0 })
  await soon(() => expect(top().textContent).toContain('物资退库数量'))
  const buttons = () => [...top().querySelectorAll('.page-footer button')].map(({ textContent }) => textContent!.trim())
  expect(buttons()).toEqual(offered)
  expect(top().textContent!.includes('审批流程')).toBe(state !== AuditStatus.Draft)
  const last = offered.at(-1)
  // Only the draft, whose last button deletes it, and the unaudited order, whose one button
  // withdraws it, go on from here.
  if (!last || last === '重新编辑') return
  await tap(last, '是的')
  const [name] = last === '撤销' ? ['GET /ReturnStorageOrder/cancel'] : ['DELETE /ReturnStorageOrder/deleteById']
  expect(sent).toEqual([{ name, body: { id: '5' } }])
})

test.each(Object.values(orderKinds))('the team reads its own orders: $folder', async ({ family, folder }) => {
  await open(`/pagesC/vpagesA/${folder}/record`)
  expect(questions[`/${family}/pageOrderQuery`]).toEqual({ orgId: 'own team' })
  expect(top().textContent).not.toContain('物资名称：')
  // The transfer list is registered without a `last` row, so no such time may appear for it.
  expect(/[入退]库时间：/.test(top().textContent!)).toBe(folder !== 'materialTransfer')
  await tap('展开')
  expect(top().textContent).toContain('物资名称：')
})

test('an order that was written again leads back to what is to be done', async () => {
  await open('/pagesA/vpageB/myCreation/materialReturn/handle', { id: '5' })
  expect(questions['/ReturnStorageOrder/query']).toEqual({ id: '5' })
  // What it holds itself is free for it.
  expect(questions['/StockGoods/query']).toMatchObject({ sourceId: '5' })
  await tap('提交')
  expect(sent).toMatchObject([{ name: 'PUT /ReturnStorageOrder/update', body: { id: '5' } }])
  await soon(() => expect(top().dataset.path).toBe('/pagesA/vpage/backlog/index'))
})

test('whoever has changed teams writes an order again for the old one', async () => {
  // The order starts from the old team, so the own team may receive it here, although a new
  // transfer to the own team is refused.
  record('/TransferStorageOrder/query', { orgId: 'old team', receiveTeamId: 'own team' })
  await open('/pagesA/vpageB/myCreation/materialTransfer/handle', { id: '5' })
  await tap('提交')
  expect(sent).toMatchObject([{ name: 'PUT /TransferStorageOrder/update', body: { receiveTeamId: 'own team' } }])
  record('/ReturnStorageOrder/query', { orgId: 'old team' })
  await open('/pagesA/vpageB/myCreation/materialReturn/handle', { id: '5' })
  // The people are those of the team stored in the order, which is known only once the order has
  // loaded; hence the wait.
  await soon(() => expect(questions['/User/findByOrgIdList']).toEqual({ ids: 'old team' }))
  // Its stock is no longer his to choose from.
  await tap('选择物资')
  expect([top().dataset.path, told()]).toEqual([
    '/pagesA/vpageB/myCreation/materialReturn/handle',
    expect.stringContaining('不能再添加'),
  ])
})
