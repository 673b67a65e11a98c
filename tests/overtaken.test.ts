/*
 * Lets one phone fall behind: it loads a record, then a second phone or the stock service changes
 * that record, and the late phone submits what it still has on its screen. Each time it must be
 * told so and then show the current state, and where an entry can still be used, it stays in the
 * form. The records are looked up in the database or taken from the top of a list, so suitable
 * ones must exist. Apart from the lock on goods, the tests do not undo their changes.
 */
import { and, eq, ne, sql } from 'drizzle-orm'
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { db } from '../server/core/database'
import { dailyQuestions } from '../server/features/exams/tables'
import { planItems, plans } from '../server/features/plans/tables'
import { findStock, lockStock, releaseStock } from '../server/features/stock/service'
import { stockGoods } from '../server/features/stock/tables'
import { dailyTasks, subTasks } from '../server/features/tasks/tables'
import { logIn, sign, tap, top, visit } from './browser'
import { openFault, putRight } from './putRight'

/**
 * An account named twice is signed in twice, which gives two separate phones. The pages come in
 * the order of the names, whichever login is done first.
 */
const phones = (...people: string[]) => Promise.all(people.map(async who => (await logIn(who)).page))
const button = (page: Page, name: string) => top(page).getByRole('button', { name })
/** What has to be read stays until it is confirmed. */
async function read(page: Page, words: string): Promise<void> {
  const dialog = page.getByRole('dialog').filter({ hasText: words })
  await dialog.waitFor()
  await dialog.getByRole('button', { name: '确定' }).click()
  // The next tap would otherwise meet the closing dialog instead of the page.
  await dialog.waitFor({ state: 'hidden' })
}

test('whoever reports work learns that its unit has been changed since, and keeps what he has typed', async () => {
  const [member, leader] = (await phones('A1001', 'C1001')) as [Page, Page]
  const inWork = and(eq(dailyTasks.directorId, 'user-A1001'), eq(dailyTasks.status, 1))
  const task = db.select().from(dailyTasks).where(inWork).get()!
  // Nothing of it has been done before.
  db.delete(dailyTasks)
    .where(and(eq(dailyTasks.subTaskId, task.subTaskId), ne(dailyTasks.id, task.id)))
    .run()
  db.update(subTasks).set({ completedNum: 0 }).where(eq(subTasks.id, task.subTaskId)).run()

  await visit(member, `/pagesA/vpageB/task/dailyTask/detail?id=${task.id}`)
  await tap(member, '去处理')
  await top(member).getByText(`最多${task.taskNum}${task.unit}`).waitFor()
  await top(member).getByLabel('完成数量').fill('1')
  await top(member).getByLabel('实际工时').fill('8')

  // The member's form is filled in but not sent while the leader changes unit and quantity beneath
  // it.
  await visit(leader, `/pagesC/vpagesA/task/assigned/detail?id=${task.id}`)
  await tap(leader, '编辑任务')
  await top(leader).getByText('计量单位', { exact: true }).click()
  await top(leader).getByRole('radio', { name: '吨', exact: true }).click()
  await tap(leader, '确定')
  await top(leader).getByLabel('分派数量').fill('600')
  await tap(leader, '确定')
  await leader.getByText('编辑成功').waitFor()

  await tap(member, '提交')
  await read(member, '派发数量已改为600吨')
  await top(member).getByText('最多600吨').waitFor()
  // The old entry stays although the unit has changed, so the member decides himself what to
  // report in the new one.
  expect(await top(member).getByLabel('完成数量').inputValue()).toBe('1')
  await top(member).getByLabel('完成数量').fill('550')
  await tap(member, '提交')
  await member.waitForURL(/backlog/)
  // Read from the database instead of the page, to see that the second attempt was saved with the
  // new unit.
  expect(db.select().from(dailyTasks).where(eq(dailyTasks.id, task.id)).get()).toMatchObject({
    status: 3,
    completedNum: 550,
    unit: '吨',
  })
})

test('goods that somebody else has taken are offered as far as they are left', async () => {
  const [page] = (await phones('C1001')) as [Page]
  const goods = findStock(and(eq(stockGoods.orgId, 'team-1-1'), eq(stockGoods.goodsCode, 'WZ010102')))[0]!
  // What others have locked is still in stock but cannot be had: of 10 pieces with 3 locked, 7 are
  // free.
  const free = goods.num - goods.lockNum
  await visit(page, '/pagesC/vpagesA/materialTransfer/index')
  await top(page).getByLabel('转移单名称').fill('调剂锚杆')
  await top(page).getByText('选择物资', { exact: true }).click()
  await top(page).getByRole('row').filter({ hasText: goods.name }).first().click()
  await tap(page, '确定')
  const line = top(page).locator('.goods .row').filter({ hasText: goods.name })
  await line.getByText(String(free), { exact: true }).waitFor()
  await line.getByRole('textbox').fill('5')
  await top(page).getByText('转移至班组').click()
  await top(page).getByRole('button', { name: '综采一队 - 综采一队生产二班' }).click()
  await top(page).locator('.van-popup:visible').getByText('确定').click()

  // Leaves exactly two. With 7 free, 5 are locked here, and the 5 already typed into the form are
  // too many. The name is the key under which the lock is released at the end.
  lockStock('another order', [{ stockGoodsId: goods.id, num: free - 2 }])
  await tap(page, '提交')
  await page.getByText(`可用数量为2${goods.unit}`).waitFor()
  await line.getByText('2', { exact: true }).waitFor()
  // Only the available quantity is refreshed; the typed one is left for the user to correct.
  expect(await line.getByRole('textbox').inputValue()).toBe('5')
  releaseStock('another order')
})

test('of a plan that two people give out, the slower one is offered what is left', async () => {
  const [first, late] = (await phones('B1001', 'B1001')) as [Page, Page]
  // More than 1 must be left, so that the first phone can give out all but 1 and still send a
  // positive number. With 10 planned and 4 given out, `left` is 6, the first phone gives out 5,
  // and 1 remains for the late one.
  const item = db
    .select()
    .from(planItems)
    .innerJoin(plans, eq(plans.id, planItems.planId))
    .where(and(eq(plans.orgId, 'district-1'), eq(plans.planStatus, 1), sql`task_num > allocated_num + 1`))
    .get()!.plan_item
  const left = item.taskNum - item.allocatedNum
  for (const page of [first, late]) {
    await visit(page, `/pagesB/vpageA/plan/detail?id=${item.planId}`)
    await top(page).getByRole('radio', { name: item.operationLabel }).click()
    await tap(page, '确定')
    await top(page).getByText('责任班组').click()
    await top(page).getByRole('radio', { name: '综采一队生产一班' }).click()
    await tap(page, '确认')
  }
  const field = (page: Page) => top(page).getByLabel('分派数量')
  // The field starts with everything that was left when the page was loaded, with two decimals,
  // such as 6.00. The late phone sends this number unchanged.
  expect(await field(late).inputValue()).toBe(left.toFixed(2))
  await field(first).fill(String(left - 1))
  await tap(first, '分派')
  await first.getByText('分派成功').waitFor()
  await tap(late, '分派')
  await late.getByText(`分派数量不能大于待分配数量（剩余1${item.unit}）`).waitFor()
  // After the refusal the field holds the remainder, so the same button succeeds at the second
  // tap.
  await expect.poll(() => field(late).inputValue()).toBe('1.00')
  await tap(late, '分派')
  await late.getByText('分派成功').waitFor()
})

test('work that a colleague has issued waits no longer after a refusal', async () => {
  const [first, late] = (await phones('C1001', 'C1001')) as [Page, Page]
  for (const page of [first, late]) {
    await visit(page, '/pagesC/vpagesA/task/wait/index')
    // Both phones get the same task from the top of the list because nothing is issued until both
    // have opened it.
    await top(page).getByRole('article').first().locator('h3, h2').first().click()
    await button(page, '下发任务').waitFor()
    await top(page).getByText('待下发', { exact: true }).waitFor()
  }
  await tap(first, '下发任务')
  await first.getByText('下发成功').waitFor()
  await tap(late, '下发任务')
  await late.getByText('已下发，请勿重复下发').waitFor()
  // The refused page has to fetch the new state by itself, as the test does not reload it.
  await button(late, '下发任务').waitFor({ state: 'detached' })
  expect(await top(late).getByText('待下发', { exact: true }).count()).toBe(0)
})

test('a device that a colleague has checked shows what he has found, and what he has put right', async () => {
  const [first, late] = (await phones('A1001', 'A1001')) as [Page, Page]
  let device = ''
  for (const page of [first, late]) {
    await visit(page, '/pagesD/deviceManagement/deviceCheck/index')
    const open = top(page)
      .getByRole('listitem')
      .filter({ hasNotText: /^$/ })
      .filter({ hasNot: page.getByAltText('已点检') })
    // Neither phone has submitted yet, so both find the same first unchecked device, and the name
    // kept from the second pass holds for both.
    device = await open.first().locator('.title').innerText()
    await open.first().getByRole('button').click()
    await top(page).getByText('未点检').waitFor()
  }
  // Only the first phone reports a fault. The late one submits its form as it was, so the
  // description it shows afterwards comes from the server.
  await top(first).getByRole('switch').first().click()
  await top(first).getByLabel('异常描述').fill('护板开裂')
  for (const page of [first, late]) {
    await tap(page, '提交并确认')
    await tap(page, '重写')
    await sign(page)
    await tap(page, '确定')
    // The wait makes sure that the first report is saved before the late phone begins to send. The
    // late phone gets no such message, so nothing is awaited there.
    if (page === first) await page.getByText('点检任务提交成功！').waitFor()
  }
  await top(late).getByText('已点检', { exact: true }).waitFor()
  expect(await top(late).getByLabel('异常描述').inputValue()).toBe('护板开裂')

  // Both must have the fault open while it still waits to be dealt with; only then does the first
  // phone put it right.
  for (const page of [first, late]) {
    await openFault(page, device)
    await top(page).getByText('护板开裂').waitFor()
    await top(page).getByText('待处理').waitFor()
  }
  await putRight(first, '已补焊')
  await tap(late, '去处理')
  await top(late).getByText('处理人员', { exact: true }).click()
  await top(late).locator('.van-popup:visible').getByText('确定').click()
  await top(late).locator('textarea').fill('已更换')
  await tap(late, '确定')
  // After the first 确定 the text stands on the page; the refusal is awaited only after the second.
  await top(late).getByText('已更换').waitFor()
  await tap(late, '确定')
  await late.getByText('请重新进入后查看').waitFor()
  await top(late).getByText('已处理').waitFor()
  // The page shows the first phone's remedy, not the 已更换 that was typed here.
  await top(late).getByText('已补焊').waitFor()
  expect(await button(late, '确定').count()).toBe(0)
})

test('of two answers to the question of the day the first one counts, and the second phone says so', async () => {
  const [first, late] = (await phones('A1003', 'A1003')) as [Page, Page]
  // One with options.
  db.update(dailyQuestions).set({ sourceType: 0 }).run()
  // At least one question of type 0 must exist. Its type, options and right answers are copied to
  // all rows, so whichever question the phones are given has the options A and B.
  const [pattern] = db.select().from(dailyQuestions).where(eq(dailyQuestions.type, 0)).all()
  const { type, options, corrects } = pattern!
  db.update(dailyQuestions).set({ type, options, corrects }).run()
  const option = (page: Page, letter: string) => top(page).getByText(`${letter}选项.`)
  for (const [page, letter] of [
    [first, 'A'],
    [late, 'B'],
  ] as const) {
    await visit(page, '/pagesD/qualityImprovement/foreman/dailyQuestion/index')
    await option(page, letter).click()
  }
  await tap(first, '提交')
  await first.getByText(/^回答(正确|错误)$/).waitFor()
  await tap(late, '提交')
  await read(late, '以第一次的答案为准')
  await button(late, '提交').waitFor({ state: 'detached' })
  const marks = (page: Page) => top(page).locator('.card.spaced').innerHTML()
  // The phones chose A and B. Equal markup means that the late one now shows the choice and marks
  // of the first.
  expect(await marks(late)).toBe(await marks(first))
})
