/*
 * Plays an issue from report to acceptance with several people logged in at once, each on a page
 * of their own. The helpers are the steps between them: a leader allocates, a worker handles, and
 * whoever is in charge decides. Each step finds its issue by title in that person's backlog and
 * ends when the backlog is shown again, so the steps have to run one after the other.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { logIn, pick, tap, top, visit } from './browser'

const card = (page: Page, text: string) => top(page).locator('.card').filter({ hasText: text }).first()

async function choose(page: Page, field: string, answer: string): Promise<void> {
  // The exact match keeps longer texts that contain the field's name from being clicked.
  await top(page).getByText(field, { exact: true }).click()
  await top(page).getByRole('radio', { name: answer }).click()
  await tap(page, '确认')
}

/** A leader hands the newest issue to one of his people. */
async function allocate(leader: Page, title: string, worker: string): Promise<void> {
  await visit(leader, '/pagesC/vpage/backlog/index')
  await top(leader).getByRole('tab', { name: '业务待办' }).click()
  await card(leader, title).click()
  await tap(leader, '去处理')
  // For the other kind, the district has already set the urgency in its order.
  if (title === '隐患问题下发') await pick(leader, '紧急程度')
  await choose(leader, '负责人', worker)
  await top(leader).locator('textarea').fill('当班处理完毕')
  await tap(leader, '确定')
  await leader.waitForURL(/backlog/)
}

async function handle(worker: Page, title: string, result: string): Promise<void> {
  await visit(worker, '/pagesA/vpage/backlog/index')
  await card(worker, title).click()
  await tap(worker, '去处理')
  await top(worker).locator('textarea').fill(result)
  await photograph(worker)
  await tap(worker, '确定')
  await worker.waitForURL(/backlog/)
}

async function decide(page: Page, tree: string, title: string, result: string, answer: '同意' | '驳回'): Promise<void> {
  await visit(page, `${tree}/vpage/backlog/index`)
  await card(page, title).click()
  // The result must be on the page before the answer is given, so a decision cannot fall on an
  // earlier round.
  await top(page).getByText(result).waitFor()
  await tap(page, answer)
  await tap(page, '确认')
  await page.waitForURL(/backlog/)
}

async function photograph(page: Page): Promise<void> {
  // Each picture has one button to delete it, so the buttons count the pictures.
  const photos = top(page).getByLabel('删除图片')
  const before = await photos.count()
  // The chooser can open as soon as the button is tapped, so the wait for it starts first.
  const picking = page.waitForEvent('filechooser')
  await tap(page, '添加图片')
  await (await picking).setFiles({ name: 'photo.png', mimeType: 'image/png', buffer: png })
  // One more than before, not 1, because an edited result still has its earlier pictures.
  await expect.poll(() => photos.count()).toBe(before + 1)
}

/**
 * Declared below its use, which works because photograph runs only after the whole module has been
 * evaluated.
 */
const png = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
  'base64',
)

test('a hidden danger is reported with a picture, handed on, put right, refused, put right again and accepted', async () => {
  const people = await Promise.all(['A1002', 'C1001', 'A1003'].map(who => logIn(who)))
  // map loses the fixed length, so the cast tells the compiler that there are three pages.
  const [reporter, leader, worker] = people.map(({ page }) => page) as [Page, Page, Page]
  const danger = '胶带输送机尾部护网缺失'

  await visit(reporter, '/pagesA/vpageA/hiddenDanger/hiddenDanger')
  // Sent empty on purpose: all three missing fields have to be named at once.
  await tap(reporter, '确定')
  for (const missing of ['隐患类型', '检查级别', '隐患描述'])
    await top(reporter).getByText(`${missing}为必填项`).waitFor()
  await pick(reporter, '隐患类型')
  await pick(reporter, '检查级别')
  await top(reporter).locator('textarea').fill(danger)
  await photograph(reporter)
  await tap(reporter, '确定')
  await reporter.getByText('添加成功').waitFor()

  await allocate(leader, '隐患问题下发', 'A1003')
  await handle(worker, '隐患整改结果提交', '已临时遮挡')
  await decide(leader, '/pagesC', '隐患整改确认', '已临时遮挡', '驳回')

  await visit(worker, '/pagesA/vpage/backlog/index')
  await top(worker).getByRole('tab', { name: '审批待办' }).click()
  await card(worker, '隐患整改确认').click()
  await tap(worker, '重新编辑')
  // The refused text is filled in again, so the worker changes it instead of starting over.
  await expect.poll(() => top(worker).locator('textarea').inputValue()).toBe('已临时遮挡')
  await top(worker).locator('textarea').fill('已装新护网')
  await photograph(worker)
  await tap(worker, '确定')
  await worker.waitForURL(/backlog/)
  await card(worker, '隐患整改确认').click()
  await top(worker).getByText('重新提交').waitFor()
  // Once sent again, the result waits for the leader and cannot be edited meanwhile.
  await top(worker).getByRole('button', { name: '重新编辑' }).waitFor({ state: 'hidden' })
  await decide(leader, '/pagesC', '隐患整改确认', '已装新护网', '驳回')

  // It also waits among his tasks, with what he has written so far.
  await visit(worker, '/pagesA/vpage/backlog/index')
  await card(worker, danger).getByText('驳回').waitFor()
  await card(worker, danger).click()
  // There have been two refusals by now, so the last one is looked for.
  await top(worker).getByText('不同意').last().waitFor()
  await tap(worker, '去处理')
  await expect.poll(() => top(worker).locator('textarea').inputValue()).toBe('已装新护网')
  await top(worker).locator('textarea').fill('已装新护网并紧固')
  // No picture is added this time. The 3 counted at the end are 1 from the report, 1 from the
  // first result and 1 from the second.
  await tap(worker, '确定')
  await worker.waitForURL(/backlog/)
  // The task leaves the worker's list while the decision is pending.
  await card(worker, danger).waitFor({ state: 'hidden' })
  await decide(leader, '/pagesC', '隐患整改确认', '已装新护网并紧固', '同意')

  await visit(reporter, '/pagesA/vpageA/hiddenDanger/hiddenDanger')
  await tap(reporter, '查看记录')
  await card(reporter, danger).getByText('已完成').waitFor()
  await card(reporter, danger).click()
  await top(reporter).getByText('已装新护网并紧固').waitFor()
  await top(reporter).getByAltText('审核通过').waitFor()
  // One of the report, and both of the result.
  expect(
    await top(reporter)
      .getByRole('button', { name: /图片\d/ })
      .count(),
  ).toBe(3)
  expect(people.flatMap(({ faults }) => faults)).toEqual([])
})

test('a district orders a team to put something right, and has the last word on it', async () => {
  const people = await Promise.all(['B1001', 'C1001', 'A1003'].map(who => logIn(who)))
  const [district, leader, worker] = people.map(({ page }) => page) as [Page, Page, Page]
  const fault = '巷道管线吊挂不成直线'

  await visit(district, '/pagesB/vpageA/standard/standard')
  await pick(district, '紧急程度')
  await pick(district, '检查级别')
  await choose(district, '整改班组', '综采一队生产一班')
  await top(district).locator('textarea').first().fill(fault)
  await top(district).locator('textarea').last().fill('按标准重新吊挂')
  await tap(district, '确定')
  await district.getByText('添加成功').waitFor()

  await allocate(leader, '标准化问题下发', 'A1003')
  await handle(worker, '标准化问题结果提交', '已重新吊挂')
  await decide(leader, '/pagesC', '标准化整改确认', '已重新吊挂', '同意')

  const status = async (words: string) => {
    await visit(district, '/pagesB/vpageA/standard/record')
    await top(district).locator('.card').first().getByText(words).waitFor()
  }
  // The leader's consent does not close the issue. It goes on to the district, and the record says
  // completed only after that second consent.
  await status('待确认')
  await decide(district, '/pagesB', '标准化整改确认', '已重新吊挂', '同意')
  await status('已完成')
  expect(people.flatMap(({ faults }) => faults)).toEqual([])
})
