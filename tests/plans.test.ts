/*
 * Walks a plan from the district that makes it to the team that does it, through real pages, and
 * compares the result with the database. The second test builds on the first: it needs the plan
 * ZX-1 and its task 更换托辊, ten of which were given to 综采一队生产一班. Quantities go down from plan to
 * team to person, and what the leader confirms goes back up as progress of task and plan. Pages
 * are waited for, while the stock and the plan are read directly, so each such read has to follow
 * a sign on the page that the server is done.
 */
import { and, eq } from 'drizzle-orm'
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { sum } from '../contract/core/amounts'
import { db } from '../server/core/database'
import { plans } from '../server/features/plans/tables'
import { findStock } from '../server/features/stock/service'
import { stockGoods } from '../server/features/stock/tables'
import { logIn, tap, top, visit } from './browser'

test('a district makes a plan of weighted tasks and gives one of them to a team', async () => {
  const { page, faults } = await logIn('B1001')
  const screen = top(page)
  // Hides the imported `tap` within this test: this one takes no page, as there is only one.
  const tap = (name: string) => screen.getByRole('button', { name }).click()
  const task = (number: number) => screen.getByRole('region', { name: `任务${number}` })

  await screen.getByText('计划下发').click()
  await screen.getByText('未开始').first().waitFor()
  await tap('新建计划')
  await screen.getByPlaceholder('请输入计划名称').fill('皮带机头硐室整修')
  await screen.getByPlaceholder('请输入计划编码').fill('计划-1')
  // What is wrong with the code must not push the next field away from under the finger.
  await screen.getByText('请选择人员').tap()
  await screen.getByRole('checkbox').first().click()
  await tap('确认(已选1人)')

  // One by the enterprise's standard …
  await tap('新增任务')
  await screen.getByRole('button', { name: '综采作业' }).click()
  await screen.getByRole('radio').nth(1).click()
  await tap('下一步')
  await screen.getByRole('checkbox').first().click()
  await tap('确定')
  // Every task gets a quantity of 10 and the first unit offered, so that the tasks differ only in
  // weight. `number` counts from 1, as the headings do.
  const fill = async (number: number, weight: string) => {
    await task(number).getByPlaceholder('请输入任务数量').fill('10')
    await task(number).getByText('请选择计量单位').click()
    await screen.getByRole('radio').first().click()
    await tap('确定')
    await task(number).getByPlaceholder('请输入权重').fill(weight)
  }
  await fill(1, '10.34')

  // … and three in the district's own words.
  await tap('新增任务')
  await tap('自定义任务')
  // The dialog already has an empty first task, so only the second and third have to be added. It
  // counts from 1 again; in the plan these three become tasks 2 to 4, behind the standard one.
  for (const [index, name] of ['清理浮煤', '更换托辊', '刷白巷帮'].entries()) {
    if (index) await tap('新增任务')
    await task(index + 1)
      .locator('textarea')
      .first()
      .fill(name)
  }
  await tap('确定')
  await fill(2, '31.46')
  await fill(3, '51.46')
  await fill(4, '6.7')
  // 10.34 + 31.46 + 51.46 + 6.7 are 99.96, so 0.04 are missing until the last weight becomes 6.74.
  await screen.getByText('还差 0.04%').waitFor()
  // Two things are wrong at this point, and the code is reported first. Only when it is free of
  // Chinese characters does the next attempt get as far as the weights.
  await tap('确定')
  await screen.getByText('计划编码不能包含汉字').waitFor()
  await screen.getByPlaceholder('请输入计划编码').fill('ZX-1')
  await tap('确定')
  await page.getByText('权重之和必须为100').waitFor()
  await task(4).getByPlaceholder('请输入权重').fill('6.74')
  await screen.getByText('权重合计 100.00%').waitFor()
  await tap('确定')

  await screen.getByText('皮带机头硐室整修').click()
  // One radio for each of the four tasks. `count` does not wait by itself, hence the poll.
  await expect.poll(() => screen.getByRole('radio').count()).toBe(4)
  await screen.getByRole('radio', { name: '更换托辊' }).click()
  await tap('确定')
  await screen.getByText('责任班组').click()
  await screen.getByRole('radio', { name: '综采一队生产一班' }).click()
  await tap('确认')
  // Just above the ten of the task is refused, exactly ten is accepted: the limit itself still
  // counts as allowed.
  await screen.getByLabel('分派数量').fill('10.01')
  await tap('分派')
  await page.getByText('分派数量不能大于待分配数量').waitFor()
  await screen.getByLabel('分派数量').fill('10')
  await tap('分派')
  await tap('是')
  await screen.getByRole('radio', { name: /更换托辊.*进行中/ }).waitFor()

  await screen.getByText('历史记录').click()
  await screen.getByText('综采一队生产一班').waitFor()
  expect(faults).toEqual([])
})

test('the team does its part of it, and every figure follows what the leader confirms', async () => {
  // The pages come back in the order of the numbers, whoever is logged in first.
  const [leader, member, district] = await Promise.all(
    ['C1001', 'A1001', 'B1001'].map(async who => (await logIn(who)).page),
  )
  const card = (page: Page, text: string) => top(page).getByRole('article').filter({ hasText: text })

  // The leader gives six of the ten to one of his people …
  await leader!.getByText('任务分派').first().click()
  await card(leader!, '更换托辊').first().click()
  await tap(leader!, '自定义任务')
  const row = top(leader!).getByRole('region', { name: '任务1' })
  await row.getByLabel('任务内容').fill('更换机头段托辊')
  await row.getByText('负责人员', { exact: true }).click()
  await top(leader!).getByRole('radio', { name: 'A1001' }).click()
  await tap(leader!, '确认')
  await row.getByText('计量单位', { exact: true }).click()
  await top(leader!).getByRole('radio', { name: '米', exact: true }).click()
  await tap(leader!, '确定')
  // Six of ten are also 60 %, so quantity and share agree: 4.5 of 6 make 75 % of 60 %, which is
  // the same 45 % as 4.5 of 10.
  await row.getByLabel('分派数量').fill('6')
  await row.getByLabel('任务占比').fill('60')
  await tap(leader!, '下发任务')
  await tap(leader!, '否')

  // … who reports five of them and two rolls of the store …
  await visit(member!, '/pagesA/vpage/backlog/index')
  await card(member!, '更换托辊').first().getByRole('button', { name: '去处理' }).click()
  // The limit is now the six handed to this person, no longer the ten of the team.
  await top(member!).getByLabel('完成数量').fill('6.01')
  await top(member!).getByLabel('实际工时').fill('16')
  await tap(member!, '提交')
  await top(member!).getByText('完成数量不能大于下发的任务数量').waitFor()
  await top(member!).getByLabel('完成数量').fill('5')
  await tap(member!, '添加物资信息')
  await tap(member!, '选择物资')
  await top(member!).getByRole('row').nth(1).click()
  await tap(member!, '确定')
  await top(member!).getByPlaceholder('请输入', { exact: true }).fill('2')
  await tap(member!, '确认')
  // Which goods come first depends on the stock, so the code is read from the page instead of
  // being fixed here.
  const code = await top(member!).locator('.goods .row').nth(1).locator('span').nth(1).innerText()
  // One code may lie in several rows of the team's stock, so both figures are sums over all of
  // them.
  const stock = () => {
    const rows = findStock(and(eq(stockGoods.goodsCode, code), eq(stockGoods.orgId, 'team-1-1')))
    return { num: sum(rows.map(({ num }) => num)), lockNum: sum(rows.map(({ lockNum }) => lockNum)) }
  }
  // Has to be taken before the report is sent, as that already changes the locked number.
  const before = stock()
  await tap(member!, '提交')
  await member!.waitForURL(/backlog/)
  // A report only reserves: the two rolls are locked, but still counted as present.
  expect(stock()).toEqual({ num: before.num, lockNum: before.lockNum + 2 })

  // … of which the leader finds four and a half, and one and a half rolls.
  await visit(leader!, '/pagesC/vpage/backlog/index')
  await top(leader!).getByRole('tab', { name: '业务待办' }).click()
  await card(leader!, '更换托辊').first().getByRole('button', { name: '直接确认' }).click()
  await tap(leader!, '修改内容')
  // Waits until the reported five stand in the field, so that 4.5 replaces them and is not typed
  // into a form still being filled.
  await expect.poll(() => top(leader!).getByLabel('实际完成数量').inputValue()).toBe('5')
  await top(leader!).getByLabel('实际完成数量').fill('4.5')
  await top(leader!).locator('.goods input').fill('1.5')
  await tap(leader!, '确认')
  await leader!.waitForURL(/backlog/)
  await top(leader!).getByRole('tab', { name: '业务待办' }).waitFor()
  // Confirming takes the 1.5 rolls really used out of the stock and lifts the whole lock of two,
  // not just 1.5 of it.
  expect(stock()).toEqual({ num: before.num - 1.5, lockNum: before.lockNum })

  await visit(leader!, '/pagesC/vpagesA/task/index')
  // 4.5 of 10 are 45 %, and 45 % of a weight of 51.46 are 23.16 %.
  await card(leader!, '更换托辊').first().getByText('45%').waitFor()
  await card(leader!, '更换托辊').first().getByText('4.5/10').waitFor()
  // Nothing has been done for the other three tasks, so this one's 23.157, rounded to 23.16, is
  // the progress of the whole plan.
  expect(db.select().from(plans).where(eq(plans.planCode, 'ZX-1')).get()).toMatchObject({ planSchedule: 23.16 })
  await district!.getByText('计划下发').first().click()
  await top(district!).getByRole('button').filter({ hasText: 'ZX-1' }).getByText('23.16%').waitFor()
})
