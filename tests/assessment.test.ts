/*
 * Has a leader score his team by day and by month in the browser, then logs in as the person
 * scored to find the same figure there. Whom to score is read from the page, not fixed: a field's
 * label yields the name, the name finds the same person's field on other pages, and his entry in
 * the list yields the job number for the login.
 */
import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { logIn, tap, top, visit } from './browser'

/**
 * Goes by the placeholder, so it covers all score fields in page order, while `scoreOf` picks one
 * person's by its label.
 */
const scores = (page: Page) => top(page).getByPlaceholder('输入分数')
const scoreOf = (page: Page, name: string) => top(page).getByLabel(`${name}的得分`)
const nameOf = async (field: Locator) => (await field.getAttribute('aria-label'))!.replace('的得分', '')
/** The name and job number of somebody in a list, which opens his details. */
const person = (page: Page, name: string) => top(page).getByRole('button', { name })
/**
 * Finds a letter with four digits, such as A1001, in the entry's text. An entry without one makes
 * the test fail right here.
 */
const codeOf = async (page: Page, name: string) => /[A-Z]\d{4}/.exec(await person(page, name).innerText())![0]

/**
 * Waits for the message to vanish too. Otherwise a second confirmation could take the old message
 * for its own.
 */
async function confirm(page: Page): Promise<void> {
  await tap(page, '确认')
  await page.getByText('考核成功').waitFor()
  await page.getByText('考核成功').waitFor({ state: 'hidden' })
}

/**
 * The match is exact, so that 95.5 is not found in a cell with 195.5. If several cells show the
 * score, the last will do.
 */
async function readsOwn(jobNumber: string, tab: string, score: string): Promise<void> {
  const { page } = await logIn(jobNumber)
  await visit(page, '/pagesA/vpageD/assessment/myAssessment')
  await top(page).getByRole('tab', { name: tab }).click()
  await top(page).getByRole('cell', { name: score, exact: true }).last().waitFor()
}

test('a day is scored from its details, and the list keeps what else was typed', async () => {
  const { page } = await logIn('C1001')
  await visit(page, '/pagesC/vpagesA/assessmentToday/assessmentToday')
  // The second field is awaited because two people are needed: one scored in his details, the
  // other in the list.
  await scores(page).nth(1).waitFor()
  const [first, second] = [await nameOf(scores(page).first()), await nameOf(scores(page).nth(1))]
  const code = await codeOf(page, first)
  // Typed but not confirmed: it has to survive the visit to the other person's details and the way
  // back.
  await scoreOf(page, second).fill('77.25')

  await person(page, first).click()
  await top(page).getByRole('heading', { name: '生产任务' }).waitFor()
  await scoreOf(page, first).fill('95.125')
  // Three decimals are refused, and the field can then be corrected in place.
  await tap(page, '确认')
  await page.getByText('只能输入数字且最多两位小数').waitFor()
  await scoreOf(page, first).fill('95.5')
  await confirm(page)
  await page.goBack()

  await expect.poll(() => scoreOf(page, first).inputValue()).toBe('95.5')
  await expect.poll(() => scoreOf(page, second).inputValue()).toBe('77.25')
  // So far 77.25 stood in the field alone. Confirming the list and loading the page anew shows
  // that it was stored.
  await confirm(page)
  await page.reload()
  await expect.poll(() => scoreOf(page, second).inputValue()).toBe('77.25')
  await readsOwn(code, '日考核', '95.5')
})

test('a confirmed month locks its days', async () => {
  const { page } = await logIn('C1001')
  await visit(page, '/pagesC/vpagesA/monthlyAssessment/monthlyAssessment')
  await scores(page).first().waitFor()
  const fields = await scores(page).all()
  const values = await Promise.all(fields.map(field => field.inputValue()))
  // Takes the first person without a score for the month. There has to be one: `indexOf` would
  // otherwise give -1, and no field.
  const name = await nameOf(fields[values.indexOf('')]!)
  const code = await codeOf(page, name)
  const sum = /本月应得分：([\d.]+)/.exec(await person(page, name).innerText())![1]!

  await scoreOf(page, name).fill('95分')
  await tap(page, '确认')
  await page.getByText(`${name}：只能输入数字且最多两位小数`).waitFor()
  // A score far from the sum takes two confirmations: the first warns of the difference, the
  // second asks for a remark. With a sum of 80, for instance, 580 is typed.
  await scoreOf(page, name).fill(String(Number(sum) + 500))
  await tap(page, '确认')
  await page.getByText('得分差异过大，请再次确认').waitFor()
  await tap(page, '确认')
  await page.getByText('请输入备注说明').waitFor()
  // The field is emptied and left before the sum itself is typed, and `confirm` then expects to
  // succeed at once, without a remark.
  await scoreOf(page, name).fill('')
  await scoreOf(page, name).blur()
  await scoreOf(page, name).fill(sum)
  await confirm(page)

  await person(page, name).click()
  // Keeps year and month of the date, 2027-03 of 2027-03-16, which the address of the monthly page
  // takes.
  const [, month] = /日期：(\d{4}-\d\d)/.exec(await top(page).getByText('日期：').first().innerText())!
  await visit(page, `/pagesC/vpagesB/task/assessmentMonthly/monthlyAssessment?assessDate=${month}`)
  const row = top(page).getByRole('row').filter({ hasText: name })
  await row.getByRole('button', { name: '查看' }).click()
  // Without work there was nothing to score on the day.
  const worked = top(page).getByRole('row').filter({ hasText: month, hasNotText: '--' })
  const [day] = /\d{4}-\d\d-\d\d/.exec(await worked.first().innerText())!
  await visit(page, `/pagesC/vpagesA/assessmentToday/assessmentToday?assessDate=${day}`)
  // The field may be shown before it is locked, so this is polled.
  await expect.poll(() => scoreOf(page, name).isDisabled()).toBe(true)
  await readsOwn(code, '月考核', sum)
})
