/*
 * Takes goods of one team through a transfer and a return, with the district deciding on a second
 * phone. `held` reads the stock from the database before and after each step: submitting raises
 * only `lockNum`, consent lowers `num` and frees the promise, and refusal frees it without moving
 * anything. The steps build on each other, so every expected figure is worked out from the
 * balances taken at the beginning.
 */
import type { Page } from 'playwright-core'
import { and, eq } from 'drizzle-orm'
import { expect, test } from 'vitest'
import { db } from '../server/core/database'
import { transferOrders } from '../server/features/materials/tables'
import { findStock } from '../server/features/stock/service'
import { stockGoods } from '../server/features/stock/tables'
import { logIn, tap, top, visit } from './browser'

const fill = (page: Page, label: string, text: string) => top(page).getByLabel(label).fill(text)

/** Chooses the goods in the first rows of the team's stock, and answers their codes. */
async function chooseGoods(page: Page, count: number): Promise<void> {
  await top(page).getByText('选择物资', { exact: true }).click()
  // Starts at 1 because row 0 is the heading of the table.
  for (let row = 1; row <= count; row++) await top(page).getByRole('row').nth(row).click()
  await tap(page, '确定')
}

/** What a team holds, and has promised, of the goods of which its first rows are. */
const held = (orgId: string) =>
  findStock(and(eq(stockGoods.orgId, orgId), eq(stockGoods.goodsCode, 'WZ010102'))).map(({ num, lockNum }) => ({
    num,
    lockNum,
  }))[0] ?? { num: 0, lockNum: 0 }

async function decide(page: Page, kind: string, answer: '同意' | '驳回'): Promise<void> {
  await visit(page, '/pagesB/vpage/backlog/index')
  // The district's phone stays open from one decision to the next; loading again makes its list
  // take in the order that was just submitted.
  await page.reload()
  await top(page).getByText(kind).first().click()
  await top(page).getByText('玻璃钢锚杆').waitFor()
  await tap(page, answer)
  await tap(page, '确认')
  await page.getByText('审核成功').waitFor()
}

test('goods go to another team once the district agrees, and what it refuses is put right', async () => {
  const leader = await logIn('C1001')
  const district = await logIn('B1001')
  const { page } = leader
  // Taken before anything is submitted. Later figures are differences from these, so the test does
  // not depend on how much the teams hold to begin with.
  const [own, other] = [held('team-1-1'), held('team-1-2')]

  await visit(page, '/pagesC/vpagesA/materialTransfer/index')
  await fill(page, '转移单名称', '支护材料调剂')
  await chooseGoods(page, 2)
  await fill(page, '左旋无纵筋螺纹钢锚杆转移数量', '0.1')
  await fill(page, '玻璃钢锚杆转移数量', '9999')
  await tap(page, '提交')
  await page.getByText('转移数量不能大于可转移数').waitFor()
  await fill(page, '玻璃钢锚杆转移数量', '2.25')
  // 0.1 + 2.25 = 2.35. The refused 9999 has been replaced and no longer counts.
  await top(page).getByText('转移总数量:2.35').waitFor()
  await tap(page, '提交')
  await page.getByText('转移班组和原班组不能相同').waitFor()
  await top(page).getByText('转移至班组').click()
  await top(page).getByRole('button', { name: '综采一队 - 综采一队生产二班' }).click()
  await top(page).locator('.van-popup:visible').getByText('确定').click()
  await tap(page, '提交')
  await page.getByText('提交成功').waitFor()
  // Submitted but not yet agreed: the goods are still there and merely promised. The 0.1 belongs
  // to other goods, which `held` does not look at.
  expect(held('team-1-1')).toEqual({ num: own.num, lockNum: own.lockNum + 2.25 })

  await decide(district.page, '物料转移申请', '同意')
  // With consent the 2.25 leave this team and reach the other, and the promise is gone from both.
  expect(held('team-1-1')).toEqual({ num: own.num - 2.25, lockNum: own.lockNum })
  expect(held('team-1-2')).toEqual({ num: other.num + 2.25, lockNum: other.lockNum })

  const { id } = db.select().from(transferOrders).where(eq(transferOrders.name, '支护材料调剂')).get()!
  await visit(page, `/pagesC/vpagesB/myCreation/materialTransfer/handle?id=${id}`)
  await top(page).getByText('接收班组').click()
  await top(page).getByRole('button', { name: '综采一队 - 综采一队生产一班' }).click()
  await top(page).locator('.van-popup:visible').getByText('确定').click()
  await page.getByText('不可选择本班组！').waitFor()

  await visit(page, '/pagesC/vpagesA/materialReturn/index')
  await fill(page, '退库单名称', '多余锚杆退库')
  await chooseGoods(page, 2)
  await fill(page, '左旋无纵筋螺纹钢锚杆退库数量', '1')
  await fill(page, '玻璃钢锚杆退库数量', '30')
  await tap(page, '提交')
  await page.getByText('提交成功').waitFor()
  await decide(district.page, '物料退库申请', '驳回')
  // The refused 30 have left neither a promise nor a loss, so the balance is the one after the
  // transfer.
  expect(held('team-1-1')).toEqual({ num: own.num - 2.25, lockNum: own.lockNum })

  await visit(page, '/pagesC/vpage/backlog/index')
  await top(page).getByText('我的待办').click()
  await top(page).getByText('我发起的').last().click()
  await top(page).getByText('物料退库申请').first().click()
  await top(page).getByAltText('驳回').waitFor()
  await tap(page, '重新编辑')
  // Waits until the refused order has been loaded into the form. A quantity typed earlier could be
  // overwritten by the 30 when it arrives.
  await expect.poll(() => top(page).getByLabel('玻璃钢锚杆退库数量').inputValue()).toBe('30')
  await fill(page, '玻璃钢锚杆退库数量', '3')
  await tap(page, '提交')
  await page.getByText('添加成功').waitFor()
  await decide(district.page, '物料退库申请', '同意')
  // The transfer and the corrected return together: 2.25 + 3 = 5.25.
  expect(held('team-1-1')).toEqual({ num: own.num - 5.25, lockNum: own.lockNum })
  expect([...leader.faults, ...district.faults]).toEqual([])
})
