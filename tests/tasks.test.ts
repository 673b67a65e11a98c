/*
 * Plays a team leader's work with tasks in the browser: making, splitting, issuing, confirming and
 * closing them. The tests use the server's own database directly, both to prepare a state and to
 * change something behind the back of an open page, as a colleague would. The page learns of it
 * only through its requests. Order matters: the second test looks up the task that the first one
 * makes and counts on the shares given out there.
 */
import { and, eq } from 'drizzle-orm'
import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { db } from '../server/core/database'
import { addDays, today } from '../server/core/dates'
import type { Me } from '../server/core/session'
import { saveSubTasks } from '../server/features/tasks/splitting'
import { dailyTasks, subTasks, taskTeams, teamTasks } from '../server/features/tasks/tables'
import { logIn, tap, top, visit } from './browser'
import { passOn, playClock } from './glove'

/**
 * A condition, not a result: each query applies it afresh. A daily task that a test moves to
 * another status no longer matches, and later tests pick a different one.
 */
const isOpen = and(eq(dailyTasks.orgId, 'team-1-1'), eq(dailyTasks.status, 1))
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
  // A further row needs a complete one before it. With only the content filled in, the first row
  // is refused and its missing person named.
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
  // 12.3 + 87.71 = 100.01, the smallest excess that two decimals allow.
  await row(page, 2).getByLabel('任务占比').fill('87.71')
  await tap(page, '保存')
  await page.getByText('所有任务占比之和大于剩余任务占比，请重新分配').waitFor()
  // Leaves 100 − 12.3 − 10 = 77.7 percent of the task, which the next test uses up.
  await row(page, 2).getByLabel('任务占比').fill('10')
  await tap(page, '保存')
  await page.waitForURL(/vpagesA\/task\/index/)

  await waiting.click()
  await part('更换单轨吊吊链').waitFor()
  await part('清理单轨吊轨道').getByRole('button', { name: '下发任务' }).click()
  // The issued part has to leave the list while the other one stays: issuing concerns a single
  // part.
  await part('清理单轨吊轨道').waitFor({ state: 'detached' })
  await part('更换单轨吊吊链').waitFor()
  await page.goBack()
  await tap(page, /^今日已下发/)
  await part('清理单轨吊轨道').getByText('进行中').waitFor()
  expect(faults).toEqual([])
})

test('when a colleague is faster, the rows stay and the page tells what is left', async () => {
  // Made by the test before; without it there is no row and `task.id` throws.
  const task = db.select().from(teamTasks).where(eq(teamTasks.taskName, '单轨吊检修')).get()!
  const { page } = await logIn('C1001')
  await visit(page, `/pagesC/vpagesA/task/custom?id=${task.id}`)
  const first = row(page, 1)
  await first.getByLabel('任务内容').fill('检查单轨吊制动')
  await first.getByText('负责人员', { exact: true }).click()
  await top(page).getByRole('radio', { name: 'A1001' }).click()
  await tap(page, '确认')
  await first.getByText('计量单位', { exact: true }).click()
  await top(page).getByRole('radio', { name: '处', exact: true }).click()
  await tap(page, '确定')
  await first.getByLabel('分派数量').fill('1')
  // Everything that is left at this moment, so any share given out elsewhere makes it too much.
  await first.getByLabel('任务占比').fill('77.7')

  const work = { teamTaskId: task.id, type: 1, taskName: '润滑单轨吊', directorId: 'user-A1002', memberList: [] }
  const days = { beginTime: today(), endTime: today() }
  // Saved past the browser, so the open page still believes in 77.7 percent. Afterwards 77.7 − 40
  // = 37.7 are left.
  saveSubTasks([{ ...work, ...days, taskNum: 1, unit: '台', weight: 40 }], {
    id: 'user-C1001',
    orgId: task.orgId,
  } as Me)
  await tap(page, '保存')
  await page.getByText('所有任务占比之和大于剩余任务占比，请重新分配（剩余37.7%）').waitFor()
  // The page has to show the new remainder itself, not only name it in the message.
  await top(page).getByText('37.7%', { exact: true }).waitFor()
  // The refusal must not empty the row: correcting the share is enough to save it.
  expect(await first.getByLabel('任务内容').inputValue()).toBe('检查单轨吊制动')
  await first.getByLabel('任务占比').fill('37.7')
  await tap(page, '保存')
  await page.getByText('保存成功').waitFor()
})

test('a task on which several teams work names whose it is, wherever it is given out', async () => {
  const taskName = '顺槽联合检修'
  const { id } = db
    .select()
    .from(teamTasks)
    .where(and(eq(teamTasks.orgId, 'team-1-2'), eq(teamTasks.status, 1)))
    .get()!
  db.update(teamTasks).set({ taskName }).where(eq(teamTasks.id, id)).run()
  // The task belongs to `team-1-2`; this row adds `team-1-1` as a second team working on it.
  db.insert(taskTeams).values({ taskId: id, orgId: 'team-1-1', place: 1 }).run()
  const { page } = await logIn('C1001')
  await visit(page, '/pagesC/vpagesA/task/index')
  const whose = top(page).getByText(/^负责班组：综采一队/)
  const card = top(page).getByRole('article').filter({ hasText: taskName })
  // Filtering by the label as well requires the card itself to name the responsible team, before
  // the two pages behind it are checked.
  await card.filter({ hasText: '负责班组：' }).click()
  await page.waitForURL(/task\/detail/)
  await whose.waitFor()
  await tap(page, '自定义任务')
  await page.waitForURL(/task\/custom/)
  await whose.waitFor()
})

test('what was not reported yesterday is closed in the morning and issued again', async () => {
  // Moves every open daily task of the team to yesterday, so that none of them counts as reported
  // or as issued today.
  db.update(dailyTasks)
    .set({ dailyTime: addDays(today(), -1), taskName: '昨日未提交' })
    .where(isOpen)
    .run()
  const { subTaskId } = db.select().from(dailyTasks).where(isOpen).get()!
  db.update(subTasks).set({ taskName: '昨日未提交' }).where(eq(subTasks.id, subTaskId)).run()
  const { page, faults } = await logIn('C1001')
  await visit(page, '/pagesC/vpagesA/task/wait/index')
  // The locator is evaluated at each use, so it finds the card first under the one tab and, after
  // the closing, under the other.
  const card = top(page).getByRole('article').filter({ hasText: '昨日未提交' })
  await top(page).getByText('其他未下发').click()
  await card.getByText(`${addDays(today(), -1)}的任务未提交`).waitFor()
  await card.getByRole('button', { name: '去处理' }).click()
  await tap(page, '关闭任务')
  await page.getByRole('dialog').getByRole('button', { name: '确定' }).click()
  await page.getByText('操作成功').waitFor()
  await top(page).getByText('今日待下发').click()
  await card.getByRole('button', { name: '下发任务' }).click()
  await page.getByText('下发成功').waitFor()
  // Once issued again, the part must no longer wait for today.
  await card.waitFor({ state: 'detached' })
  expect(faults).toEqual([])
})

test('what was reported yesterday is confirmed one after the other', async () => {
  const names = ['昨日提交甲', '昨日提交乙']
  // Read once before the loop. The updates take rows out of `isOpen`, so querying inside it would
  // shift the places.
  const open = db.select().from(dailyTasks).where(isOpen).all()
  for (const [place, taskName] of names.entries()) {
    const { id, subTaskId } = open[place]!
    const report = { status: 3, completedNum: 0, completedHours: 8, dailyTime: addDays(today(), -1) }
    db.update(dailyTasks).set(report).where(eq(dailyTasks.id, id)).run()
    db.update(subTasks).set({ taskName }).where(eq(subTasks.id, subTaskId)).run()
  }
  const { page } = await logIn('C1001')
  await visit(page, '/pagesC/vpagesA/task/wait/index')
  await top(page).getByText('其他未下发').click()
  // The tab is opened only once: after the first confirmation the second report has to be within
  // reach without choosing it again.
  for (const name of names) {
    const card = top(page).getByRole('article').filter({ hasText: name })
    await card.getByRole('button', { name: '去确认' }).click()
    await tap(page, '确认')
    await card.waitFor({ state: 'detached' })
  }
  await top(page).getByText('其他未下发').waitFor()
})

test('a report stays with whoever has written it when the work is closed meanwhile', async () => {
  const { id } = db.select().from(dailyTasks).where(isOpen).get()!
  // Makes the person who logs in the one responsible for the work, before the form is opened.
  db.update(dailyTasks).set({ directorId: 'user-C1001' }).where(eq(dailyTasks.id, id)).run()
  const { page, settled } = await logIn('C1001')
  await visit(page, `/pagesC/vpagesB/task/dailyTask/gohandle?id=${id}`)
  const remark = top(page).getByLabel('备注')
  await top(page).getByLabel('完成数量').fill('0')
  await top(page).getByLabel('实际工时').fill('8')
  await remark.fill('顶板淋水，已停机')
  // Closed in the database while the form is filled in, so the page finds out only when it
  // submits.
  db.update(dailyTasks).set({ status: 5 }).where(eq(dailyTasks.id, id)).run()
  await tap(page, '提交')
  await top(page).getByText('该任务已提交或已关闭').waitFor()
  await settled()
  expect(await remark.inputValue()).toBe('顶板淋水，已停机')
  // What was written can still be read and copied, but there is nothing left to submit it with.
  expect(await top(page).getByRole('button', { name: '提交' }).count()).toBe(0)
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
  // The pattern leaves the first letter open, so it fits the name with a small or a capital one.
  // Each matching request is held back for a second.
  await page.route('**/SubTask/*aitDailyIssuedSubTask*', async route => {
    await new Promise(resolve => setTimeout(resolve, 1000))
    await route.continue()
  })
  await tap(page, '确定')
  // Tapped right after saving, while answers are still slow. A form filled from the old list would
  // not show 7.25.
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
      // The server's reply loses its last entry on the way. The part exists on the server, but the
      // page does not know of it.
      unseen = reply.data.pop()
      await route.fulfill({ response, json: reply })
    },
    { times: 1 },
  )
  await page.evaluate(() => void (location.hash = '/pagesC/vpagesA/task/wait/index'))
  const cards = top(page).getByRole('article')
  await cards.first().waitFor()
  const seen = await cards.count()
  // The request is awaited from before the tap, because its body tells which parts were issued.
  const sent = page.waitForRequest('**/DailyTask/add')
  await tap(page, '一键下发')
  const issued = ((await sent).postDataJSON() as { subTaskId: string }[]).map(({ subTaskId }) => subTaskId)
  // As many parts as cards were on the screen, and the withheld one is not among them.
  expect(issued).toHaveLength(seen)
  expect(issued).not.toContain(unseen!.id)
  await settled()
  // The route applied only once, so the next list is complete and shows the withheld part as the
  // only one left.
  await expect.poll(() => cards.count()).toBe(1)
})

test('the second half of a double tap does nothing that nobody meant', async () => {
  const { page, settled } = await logIn('C1001', playClock)
  const pass = passOn(page)
  /** With a gloved finger. */
  const tapTwice = async (button: Locator, gap: number) => {
    // The position is read once, before the first tap. The second tap hits the same spot, whatever
    // has appeared there by then.
    const { x, y, width, height } = (await button.boundingBox())!
    const [left, upper] = [x + width / 2, y + height / 2]
    await page.touchscreen.tap(left, upper)
    // What has been opened slides under the finger.
    await page.waitForTimeout(gap)
    await pass(gap)
    await page.touchscreen.tap(left, upper)
    await pass(500)
    await settled()
  }
  await visit(page, '/pagesC/vpagesA/task/index')
  const tasks = top(page).getByRole('article')
  const actions = top(page).getByLabel('更多操作').first()
  await actions.waitFor()
  // The texts of all cards serve as the state to compare with: neither double tap may change a
  // task.
  const before = await tasks.allInnerTexts()
  await tapTwice(actions, 120)
  await tapTwice(page.getByRole('button', { name: '关闭' }), 160)
  expect(await tasks.allInnerTexts()).toEqual(before)

  await visit(page, '/pagesC/vpage/backlog/index')
  await top(page).getByText('业务待办').click()
  await top(page).getByText('全部').last().click()
  const choice = top(page).getByText(/^任务/).first()
  // Once it has come to rest.
  await choice.click({ trial: true })
  await tapTwice(choice, 250)
  // The second tap must not open anything lying beneath the choice, which would lead to another
  // page.
  await expect.poll(() => page.url()).toContain('/vpage/backlog/index')
})
