import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { logIn, tap, top, visit } from './browser'

const row = (page: Page, number: number) => top(page).getByRole('region', { name: `任务${number}` })

test('a leader makes a task, splits it, issues one part and finds it among those of the day', async () => {
  const { page, faults } = await logIn('C1001')
  await page.getByText('任务分派').first().click()
  await page.waitForURL(/vpagesA\/task\/index/)
  const part = (name: string) => top(page).getByRole('article').filter({ hasText: name })
  const waiting = top(page).getByRole('button', { name: /^待下发\(\d+\)/ })
  await tap(page, '新建任务')
  await tap(page, '确认')
  await top(page).getByText('请输入任务名称', { exact: true }).waitFor()
  await top(page).getByLabel('任务名称').fill('单轨吊检修')
  await tap(page, '确认')
  await part('单轨吊检修').click()
  await top(page).getByText('剩余任务占比：100%').waitFor()
  await tap(page, '自定义任务')

  await row(page, 1).getByLabel('任务内容').fill('清理单轨吊轨道')
  await tap(page, '新增自定义任务')
  await page.getByText('任务1请选择负责人员').waitFor()
  await row(page, 1).getByText('负责人员', { exact: true }).click()
  await top(page).getByRole('radio', { name: 'A1001' }).click()
  await tap(page, '确认')
  await row(page, 1).getByText('计量单位', { exact: true }).click()
  await top(page).getByRole('radio', { name: '米', exact: true }).click()
  await tap(page, '确定')
  await row(page, 1).getByLabel('分派数量').fill('2.5')
  await row(page, 1).getByLabel('任务占比').fill('12.3')
  await tap(page, '新增自定义任务')

  // The second begins as the first, with what is left of the task.
  await expect.poll(() => row(page, 2).getByLabel('任务占比').inputValue()).toBe('87.7')
  await row(page, 2).getByLabel('任务内容').fill('更换单轨吊吊链')
  await row(page, 2).getByLabel('任务占比').fill('87.71')
  await tap(page, '保存')
  await page.getByText('所有任务占比之和大于剩余任务占比，请重新分配').waitFor()
  await row(page, 2).getByLabel('任务占比').fill('10')
  await tap(page, '保存')
  await page.waitForURL(/vpagesA\/task\/index/)

  await waiting.click()
  await part('更换单轨吊吊链').waitFor()
  await part('清理单轨吊轨道').getByRole('button', { name: '下发任务' }).click()
  await part('清理单轨吊轨道').waitFor({ state: 'detached' })
  await part('更换单轨吊吊链').waitFor()
  await page.goBack()
  await tap(page, /^今日已下发/)
  await part('清理单轨吊轨道').getByText('进行中').waitFor()
  expect(faults).toEqual([])
})

test('on a slow line a second change begins with what the first one saved', async () => {
  const { page, settled } = await logIn('C1001')
  await page.evaluate(() => void (location.hash = '/pagesC/vpagesA/task/wait/index'))
  const edit = top(page)
    .getByRole('article')
    .filter({ hasText: '更换卡死、磨透的托辊' })
    .getByRole('button', { name: '编辑任务' })
  const number = row(page, 1).getByLabel('分派数量')
  await edit.click()
  await number.fill('7.25')
  await page.route('**/SubTask/*aitDailyIssuedSubTask*', async route => {
    await new Promise(resolve => setTimeout(resolve, 1000))
    await route.continue()
  })
  await tap(page, '确定')
  await edit.click()
  await number.waitFor()
  await expect.poll(() => number.inputValue()).toBe('7.25')
  await settled()
})

test('what somebody else has split off in the meantime is not issued unseen', async () => {
  const { page, settled } = await logIn('C1001')
  let unseen: { id: string } | undefined
  await page.route(
    '**/SubTask/waitDailyIssuedSubTask*',
    async route => {
      const response = await route.fetch()
      const reply = (await response.json()) as { data: { id: string }[] }
      unseen = reply.data.pop()
      await route.fulfill({ response, json: reply })
    },
    { times: 1 },
  )
  await page.evaluate(() => void (location.hash = '/pagesC/vpagesA/task/wait/index'))
  const cards = top(page).getByRole('article')
  await cards.first().waitFor()
  const seen = await cards.count()
  const sent = page.waitForRequest('**/DailyTask/add')
  await tap(page, '一键下发')
  const issued = ((await sent).postDataJSON() as { subTaskId: string }[]).map(({ subTaskId }) => subTaskId)
  expect(issued).toHaveLength(seen)
  expect(issued).not.toContain(unseen!.id)
  await settled()
  await expect.poll(() => cards.count()).toBe(1)
})

test('the second half of a double tap does nothing that nobody meant', async () => {
  const { page, settled } = await logIn('C1001')
  /** With a gloved finger. */
  const tapTwice = async (button: Locator, gap: number) => {
    const { x, y, width, height } = (await button.boundingBox())!
    const [left, upper] = [x + width / 2, y + height / 2]
    await page.touchscreen.tap(left, upper)
    await page.waitForTimeout(gap)
    await page.touchscreen.tap(left, upper)
    await page.waitForTimeout(500)
    await settled()
  }
  await visit(page, '/pagesC/vpagesA/task/index')
  const tasks = top(page).getByRole('article')
  const actions = top(page).getByLabel('更多操作').first()
  await actions.waitFor()
  const before = await tasks.allInnerTexts()
  await tapTwice(actions, 120)
  await tapTwice(page.getByRole('button', { name: '关闭' }), 160)
  expect(await tasks.allInnerTexts()).toEqual(before)

  await visit(page, '/pagesC/vpage/backlog/index')
  await top(page).getByText('业务待办').click()
  await top(page).getByText('全部').last().click()
  const choice = top(page).getByText(/^任务/).first()
  await choice.waitFor()
  await page.waitForTimeout(300)
  await tapTwice(choice, 250)
  await expect.poll(() => page.url()).toContain('/vpage/backlog/index')
})
