/*
 * Fills in two report forms, one for a quality issue and one for a breach of the rules, and looks
 * each report up where it is listed. Both tests first send something incomplete, to see the
 * refusal, and then complete the same form. They share `chooseFirst`, whose returned names tell
 * what a later choice should offer or which other entry can be taken.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { logIn, pick, tap, top, visit } from './browser'

const fill = (page: Page, label: string, text: string) => top(page).getByLabel(label, { exact: true }).fill(text)
const said = (page: Page, text: string) => top(page).getByText(text, { exact: true })

/** Whoever is offered, and the first of them chosen. */
async function chooseFirst(
  page: Page,
  field: string,
  kind: 'radio' | 'checkbox',
  confirm: string | RegExp,
): Promise<string[]> {
  await said(page, field).click()
  // `allInnerTexts` takes what is there at that moment, so without this wait the list could come
  // back empty.
  await top(page).getByRole(kind).first().waitFor()
  const offered = await top(page).getByRole(kind).allInnerTexts()
  await top(page).getByRole(kind).first().click()
  await top(page).getByRole('button', { name: confirm }).click()
  return offered
}

test('a leader says who answers for a quality issue, and decides at once who puts it right', async () => {
  const { page, faults } = await logIn('C1001')
  await visit(page, '/pagesC/vpagesA/quality/quality')
  await chooseFirst(page, '所属计划', 'radio', '确定')
  for (const label of ['问题类型', '检查级别', '紧急程度']) await pick(page, label)
  await fill(page, '问题描述', '锚杆间距超过设计')
  // Whoever answers for the issue is no longer offered as a helper; the rest must appear in the
  // same order.
  const [, ...others] = await chooseFirst(page, '负责人', 'radio', '确认')
  expect(await chooseFirst(page, '协同人', 'checkbox', /^确认/)).toEqual(others)
  await fill(page, '整改要求', '补打锚杆')
  // The 负责人 chosen above does not satisfy this rule: it asks for somebody outside or inside who
  // puts the issue right.
  await tap(page, '确定')
  await page.getByText('外部责任人和内部责任人至少填一个').waitFor()

  // What is hidden is not asked for.
  await said(page, '否').click()
  await tap(page, '确定')
  await said(page, '不整改原因为必填项').waitFor()
  await said(page, '是').click()
  await fill(page, '外部责任人', '矿建处')
  await tap(page, '确定')
  await page.getByText('添加成功').waitFor()

  await visit(page, '/pagesC/vpagesA/quality/record')
  await top(page).locator('.card').first().getByText('处理中').click()
  for (const text of ['矿建处', '锚杆间距超过设计', '内部整改', '补打锚杆']) await said(page, text).waitFor()
  expect(faults).toEqual([])
})

test('a district registers who broke the rules in one of its teams, and finds it in the overview of the year', async () => {
  const { page, faults } = await logIn('B1001')
  const count = async () => {
    await visit(page, '/pagesB/vpageA/secondaryPage/siteSafety/index')
    // The pattern wants a number that does not begin with 0, so a tab still showing 三违(0) is
    // waited out. It also means that one breach must exist beforehand. From 三违(12) only the 12 is
    // kept.
    const tab = top(page).getByRole('tab', { name: /三违\([1-9]/ })
    return Number((await tab.innerText()).replace(/\D/g, ''))
  }
  const before = await count()

  await visit(page, '/pagesB/vpageA/threeDisobeying/threeDisobeying')
  for (const label of ['三违性质', '三违类型', '检查级别']) await pick(page, label)
  const [, second] = await chooseFirst(page, '违规班组', 'radio', '确认')
  await chooseFirst(page, '违规人员', 'checkbox', /^确认/)
  await top(page).getByLabel(/^删除/).waitFor()
  // Another team makes the people chosen before invalid: the form drops them, and sending it asks
  // for them again.
  await said(page, '违规班组').click()
  await top(page).getByRole('radio', { name: second! }).click()
  await tap(page, '确认')
  await fill(page, '三违描述', '未系安全带')
  await fill(page, '处理结果', '批评教育')
  await tap(page, '提交')
  await said(page, '请选择违规人员').nth(0).waitFor()
  await chooseFirst(page, '违规人员', 'checkbox', /^确认/)
  await tap(page, '提交')
  await page.getByText('添加成功').waitFor()

  // `count` also opens the overview, which is where the next line looks for the new entry.
  expect(await count()).toBe(before + 1)
  await said(page, '未系安全带').waitFor()
  expect(faults).toEqual([])
})
