import { expect, test } from 'vitest'
import { address, logIn, phone, top } from './browser'

test('the first start leads over the introduction to the login, and to the home of each role', async () => {
  const { page, faults } = await phone()
  await page.goto(address)
  await page.getByText('生产任务管理').waitFor()
  await page.getByRole('button', { name: '立即体验' }).dispatchEvent('click')
  await page.waitForURL(/loginform/)
  expect(faults).toEqual([])

  for (const [who, tree] of [['A1001', 'pagesA'], ['C1001', 'pagesC'], ['B1001', 'pagesB']] as const) {
    const { page, context } = await logIn(who)
    expect(page.url()).toContain(`${tree}/vpage/index/index`)
    await context.close()
  }
})

test('pages go back one by one, by arrow and by the phone\'s key, and a reload keeps the page', async () => {
  const { page } = await logIn('A1001')
  await page.goto(`${address}/#/pages/info/settings`)
  await top(page).getByText('登录密码').click()
  await page.waitForURL(/changePassword/)
  await top(page).getByText('立即修改').click()
  await page.waitForURL(/changePasswordDetail\?jobNumber=A1001/)
  await page.reload()
  expect(page.url()).toContain('changePasswordDetail?jobNumber=A1001')
  await top(page).getByLabel('返回').click()
  await page.waitForURL(/changePassword\?/)
  await page.goBack()
  await page.waitForURL(/settings/)
  await top(page).getByText('138').waitFor()
})
