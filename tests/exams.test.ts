/*
 * Takes one paper from the first question to the result, with the signal lost after the first
 * answer. The handing in fails while offline; after the signal's return and a reload all six
 * answers still have to be there. Only then is the paper handed in, from the question that stops
 * whoever goes back. The score shows that the answers arrived as they were given.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { logIn, tap, top, visit } from './browser'

const option = (page: Page, name: RegExp) => top(page).getByRole('button', { name })
const paper = (page: Page, title: string) => top(page).getByRole('article').filter({ hasText: title })

async function open(page: Page, title: string): Promise<void> {
  await visit(page, '/pagesA/vpage/application/index')
  await top(page).getByText('考试专栏').click()
  await paper(page, title).getByRole('button', { name: '开始答题' }).click()
  await top(page).getByText('剩余时间').waitFor()
}

test('an exam is answered while the signal is gone, and nothing of it is lost', async () => {
  const { page, context } = await logIn('A1001')
  await open(page, '安全生产应知应会考试')
  await option(page, /^A/).click()
  await option(page, /^C/).click()
  await tap(page, '下一题')

  await context.setOffline(true)
  await option(page, /^B/).click()
  await tap(page, '下一题')
  // The second tap on D takes it back, so A, B and C remain.
  for (const letter of [/^C/, /^D/, /^A/, /^B/, /^D/]) await option(page, letter).click()
  await tap(page, '下一题')
  await option(page, /^B/).click()
  await tap(page, '下一题')
  await top(page).getByPlaceholder('请输入答案').first().fill('预防为主')
  await top(page).getByPlaceholder('请输入答案').last().fill('综合治理')
  await tap(page, '下一题')
  await top(page).getByPlaceholder('请输入').fill('先停止作业，再撤出人员')
  await tap(page, '提交')
  await page.getByRole('button', { name: '是的' }).click()
  await page.getByText('网络连接失败，请稍后重试').waitFor()

  await context.setOffline(false)
  await page.reload()
  await top(page).getByText('剩余时间').waitFor()
  await tap(page, '答题卡')
  await expect.poll(() => page.getByRole('button', { name: /^第\d题，已答$/ }).count()).toBe(6)
  await page.getByRole('button', { name: '第6题，已答' }).click()
  await page.locator('.van-overlay').waitFor({ state: 'hidden' })
  // Going back is asked about as long as the paper isn't handed in. Cancelling keeps it open, so
  // the second try asks again; in between the question must be hidden, or the next wait would find
  // the old one.
  await page.goBack()
  const question = page.getByText('你的试卷还未提交，请先提交试卷在离开')
  await question.waitFor()
  await page.getByRole('button', { name: '取消' }).click()
  await question.waitFor({ state: 'hidden' })
  await page.goBack()
  await question.waitFor()
  await page.getByRole('button', { name: '提交试卷' }).click()
  await page.locator('.van-dialog').waitFor({ state: 'hidden' })

  await top(page).getByText('本次作答得分').waitFor()
  // Of the last answer one point in three is missing.
  await top(page).getByText('55', { exact: true }).waitFor()
  await top(page).getByText('5/6').waitFor()
  await tap(page, '查看解析')
  await top(page).getByText('回答正确').waitFor()
  await page.goBack()
  await top(page).getByText('本次作答得分').waitFor()
  await page.goBack()
  await paper(page, '安全生产应知应会考试').getByText('已答题').waitFor()
})
