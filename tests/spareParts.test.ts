/*
 * Follows replaced parts from the choice in the stock to the saved record and the summary of
 * amounts. The device read at the start and the total of 183.00 are what the later pages are
 * searched for.
 */
import { expect, test } from 'vitest'
import { logIn, tap, top, visit } from './browser'

test('somebody fits parts from the stock and of his own making, and finds them in the records and amounts', async () => {
  const { page, faults } = await logIn('A1001')
  const said = (text: string | RegExp) => top(page).getByText(text).first()
  await visit(page, '/pagesD/deviceManagement/deviceReplace/index')
  const device = await top(page)
    .getByRole('radiogroup', { name: '设备名称' })
    .getByRole('radio', { checked: true })
    .innerText()

  // What is ticked stays so with its quantity, whatever else is searched for.
  await tap(page, '选择物资')
  const search = async (text: string) => {
    await top(page).getByPlaceholder('请输入关键词搜索').fill(text)
    await tap(page, '搜索')
  }
  await search('WZ020101')
  await top(page).getByRole('checkbox', { name: '选择采煤机截齿' }).first().click()
  await tap(page, '增加采煤机截齿数量')
  await said('¥136.00元').waitFor()
  await search('WZ020301')
  await top(page).getByRole('checkbox', { name: '选择高压胶管' }).first().click()
  await tap(page, '选好了')

  await tap(page, '新增物资')
  await top(page).getByLabel('物资名称：').fill('自制垫片')
  // Three decimals are one too many. The dialog has to stay open, since only the quantity is typed
  // again.
  await top(page).getByLabel('换件数量：').fill('1.234')
  await top(page).getByRole('dialog').getByRole('button', { name: '提交' }).click()
  await page.getByText('换件数量是8位整数2位小数').waitFor()
  await top(page).getByLabel('换件数量：').fill('2')
  await top(page).getByLabel('单价(元)：').fill('0.5')
  await top(page).getByRole('dialog').getByRole('button', { name: '提交' }).click()
  // 136.00 for the picks and 2 × 0.50 = 1.00 for the washers leave 46.00 for the hose, so the
  // first choice survived the second search.
  await said('¥183.00元').waitFor()
  await top(page).locator('.page-footer').getByRole('button', { name: '提交' }).last().click()
  await page.getByText('提交成功').waitFor()

  await visit(page, '/pagesD/deviceManagement/deviceReplace/replacementRecord')
  await said('183.00元').click()
  // Only the part of the device's text before the first space is looked for.
  for (const text of ['采煤机截齿', '高压胶管', '自制垫片', device.split(' ')[0]!]) await said(text).waitFor()
  await visit(page, '/pagesD/deviceManagement/amountSummary/index')
  await said(device.split(' ')[0]!).click()
  await said('自制垫片').waitFor()
  expect(faults).toEqual([])
})
