import { expect, test } from 'vitest'
import { address, logIn, top } from './browser'

test('whoever sends again because the answer got lost has asked once', async () => {
  const { page } = await logIn('A1003')
  const own = async () => {
    await page.goto(`${address}/#/pagesA/vpage/backlog/index`)
    await page.reload()
    await top(page).getByRole('tab', { name: '审批待办' }).click()
    await page.waitForLoadState('networkidle')
    return top(page).getByText('请假申请').count()
  }
  const before = await own()
  await page.goto(`${address}/#/pagesA/vpageA/leave/leave`)
  await top(page).getByText('事假').waitFor()
  await top(page).getByPlaceholder('请输入').fill('家中有事')
  await page.route('**/LeaveDetail/addAudit', async (route) => {
    await route.fetch()
    await route.abort()
  }, { times: 1 })
  await top(page).getByRole('button', { name: '确定' }).click()
  await page.getByText('网络连接失败，请稍后重试').waitFor()
  expect(await top(page).getByPlaceholder('请输入').inputValue()).toBe('家中有事')
  await top(page).getByRole('button', { name: '确定' }).click()
  await page.getByText('添加成功').waitFor()
  expect(await own()).toBe(before + 1)
})
