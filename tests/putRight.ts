import type { Page } from 'playwright-core'
import { tap, top, visit } from './browser'

/** The to-do of a member about what a check has found at a device. */
export async function openFault(page: Page, device: string): Promise<void> {
  await visit(page, '/pagesA/vpage/backlog/index')
  await top(page).getByRole('article').filter({ hasText: '点检处理异常' }).filter({ hasText: device }).first().click()
}

/** Tells in it how its first item was put right, and sends that. */
export async function putRight(page: Page, words: string): Promise<void> {
  await tap(page, '去处理')
  await top(page).getByText('处理人员', { exact: true }).click()
  await top(page).locator('.van-popup:visible').getByText('确定').click()
  await top(page).locator('textarea').fill(words)
  await tap(page, '确定')
  await top(page).getByText(words).waitFor()
  await tap(page, '确定')
  await page.waitForURL(/backlog/)
}
