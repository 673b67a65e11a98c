/*
 * Drives several phones against the same server to see what becomes of those who act on an
 * outdated page. In the first and the last test one account is signed in twice, and both phones
 * load the same record before either saves, as the order of these steps makes the conflict. The
 * test between them uses one phone and follows a selection through two searches.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { addDays, today } from '../server/core/dates'
import { chooseDay, logIn, tap, top, visit } from './browser'

test('whoever decides too late sees what has become of it, and keeps his opinion', async () => {
  const [{ page: his }, { page: first }, { page: late }] = await Promise.all([
    logIn('A1004'),
    logIn('C1001'),
    logIn('C1001'),
  ])
  const reason = '陪家人去医院复查'
  await visit(his, '/pagesA/vpageA/leave/leave')
  await top(his).getByText('事假').waitFor()
  await top(his).getByPlaceholder('请输入').fill(reason)
  await tap(his, '确定')
  await his.getByText('添加成功').waitFor()

  const begin = async (page: typeof his) => {
    await visit(page, '/pagesC/vpage/backlog/index')
    await page.reload()
    await top(page).getByText('请假申请').first().click()
    await top(page).getByText(reason).waitFor()
    await tap(page, '同意')
    await top(page).getByPlaceholder('请输入审核意见').fill('早去早回')
  }
  // The late phone opens the request first and stops short of confirming, so its page still shows
  // the undecided state when the other one decides.
  await begin(late)
  await begin(first)
  await tap(first, '确认')
  await first.getByText('审核成功').waitFor()

  const steps = top(late).getByRole('listitem')
  // Counted before the refused attempt, so that a refresh which drops steps from the list is
  // noticed.
  const before = await steps.count()
  await tap(late, '确认')
  await late.getByText('该审批已处理').waitFor()
  // These words can only come from the first phone's decision. The late phone typed the same, but
  // the value of an input is not part of the inner text.
  await expect.poll(() => steps.allInnerTexts().then(texts => texts.join())).toContain('早去早回')
  expect(await steps.count()).toBeGreaterThanOrEqual(before)
  await top(late).getByRole('button', { name: '驳回' }).waitFor({ state: 'detached' })
  expect(await top(late).getByPlaceholder('请输入审核意见').inputValue()).toBe('早去早回')
})

test('a search that finds nobody leaves nobody to issue to, and opens the teams of those it finds', async () => {
  const { page } = await logIn('B1001')
  await visit(page, '/pagesB/vpageC/deliveryPerson?id=library-expertise-7&type=4')
  const team = top(page).locator('.team', { hasText: 'A1001' })
  await top(page).getByRole('checkbox', { name: /A1001/ }).click()
  await team.getByRole('button', { name: /^展开/ }).click()
  await top(page).getByRole('checkbox', { name: /A1001/ }).waitFor({ state: 'hidden' })

  const search = async (text: string) => {
    await top(page).getByRole('searchbox').fill(text)
    await page.keyboard.press('Enter')
  }
  await search('没有这个人')
  await top(page).getByText('暂无数据').waitFor()
  // A1001 was ticked before the search. That nobody counts as selected now shows that the search
  // has dropped the tick, and the check of `aria-checked` below that it does not come back.
  await tap(page, '确定')
  await page.getByText('请先选择下发人员').waitFor()

  await search('A1001')
  // The team was folded up before, so the checkbox can only become visible if the search unfolds
  // it.
  const found = top(page).getByRole('checkbox', { name: /A1001/ })
  await found.waitFor()
  expect(await found.getAttribute('aria-checked')).toBe('false')
})

test('two people who change a schedule at the same time keep the changes of both', async () => {
  const phones = await Promise.all([logIn('C1001'), logIn('C1001')])
  const tomorrow = addDays(today(), 1)
  const cell = (page: Page, row: number) => top(page).locator('.rows td').nth(row)
  const open = async ({ page, settled }: (typeof phones)[0]) => {
    await visit(page, '/pagesC/vpagesA/personSchedu/editSchedule')
    await top(page).getByText('选择日期').waitFor()
    await chooseDay(page, tomorrow)
    await settled()
    await chooseDay(page, tomorrow)
    await top(page).getByText('A1001').waitFor()
    await tap(page, '去修改')
    await page.locator('.page.turned').waitFor()
  }
  const set = async (page: Page, row: number) => {
    await cell(page, row).click()
    await top(page).getByRole('button', { name: '设置班次' }).click()
    await top(page).getByText('休', { exact: true }).last().click()
  }
  for (const phone of phones) await open(phone)
  const [{ page: first }, { page: late }] = phones
  await set(first, 0)
  await set(late, 1)
  // The late phone does not know of the first one's change. It also shows that row 0 did not start
  // as 休, so the value found there at the end was really set by the first phone.
  expect(await cell(late, 0).innerText()).not.toBe('休')
  // The late phone publishes last, with an old value in row 0. If its whole table were saved as
  // shown, the first change would be lost.
  for (const page of [first, late]) {
    await tap(page, '发布排班')
    await page.getByText('发布成功').waitFor()
  }
  await open(phones[0])
  expect(await Promise.all([0, 1].map(row => cell(first, row).innerText()))).toEqual(['休', '休'])
})
