/*
 * Walks down two folders to a document, marks an entry, climbs back up and searches, all in one
 * login.
 */
import { expect, test } from 'vitest'
import { logIn, tap, top, visit } from './browser'

test('the drive leads down to a document and back, and remembers what is marked', async () => {
  const { page, context, faults } = await logIn('A1001')
  await visit(page, '/pagesD/panFile/index')
  await tap(page, /^01 党建工作/)
  await tap(page, /^学习资料/)
  // Waits from before the tap, or a quick answer would be missed, and on the whole context, as
  // another tab may ask for it.
  const preview = context.waitForEvent('response', response => response.url().includes('/filetransfer/preview?'))
  await tap(page, /^学习计划/)
  expect((await preview).ok()).toBe(true)
  await page.bringToFront()

  await tap(page, '更多操作')
  await tap(page, '收藏')
  await page.getByText('收藏成功').waitFor()
  await tap(page, '关闭')
  await tap(page, '01 党建工作')
  await top(page).getByText('支部会议记录').waitFor()
  await tap(page, '党政工团')

  await tap(page, '搜索')
  await top(page).getByPlaceholder('请输入关键字进行搜索').fill('安全')
  await tap(page, '搜索')
  await top(page).locator('em', { hasText: '安全' }).first().waitFor()
  expect(faults).toEqual([])
})
