/*
 * Hands over a shift through the form, once with the help of the schedules and once by hand until
 * the next leader has confirmed it. Before that, work() searches the database for a plan and shift
 * that really have something to hand over, because the seeded day decides which do. The helpers
 * for the wheel and the calendar each wait until their popup has gone, as the next one is found by
 * being the visible popup.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { isShift } from '../contract/scheduling/shifts'
import { db } from '../server/core/database'
import { today } from '../server/core/dates'
import { handovers } from '../server/features/handover/tables'
import { workToHandOver } from '../server/features/handover/progress'
import { plans } from '../server/features/plans/tables'
import { scheduleOn } from '../server/features/scheduling/service'
import { logIn, tap, top, visit } from './browser'

/** Takes the choice with this text from the wheel that a row opens. */
async function choose(page: Page, row: string, wanted: string | RegExp): Promise<void> {
  await top(page).getByLabel(row).click()
  const wheel = top(page).locator('.van-popup:visible')
  await wheel.getByRole('button', { name: wanted }).first().click()
  await wheel.getByText('确定').click()
  await wheel.waitFor({ state: 'hidden' })
}

/** A plan and a shift of today in which somebody of the team has done something for it. */
function work() {
  // Entries that are no shift are left out, since they cannot be chosen in the form.
  const people = scheduleOn('team-1-1', today()).filter(({ shiftType }) => isShift(shiftType))
  for (const { id: planId, planName, planStatus } of db.select().from(plans).all()) {
    // Plans in other states get an empty list of people and are passed over.
    for (const { userId, shiftType } of [1, 2, 3].includes(planStatus) ? people : []) {
      const tasks = workToHandOver({ userIds: [userId], planId, date: today() }, { orgId: 'team-1-1' })
      // A task with an empty or zero taskNum does not count as something done. The first match is
      // enough.
      if (tasks.some(({ taskNum }) => taskNum)) return { planName, shiftType }
    }
  }
  throw new Error('nobody has anything to hand over')
}

/** The calendar starts with today. */
async function chooseToday(page: Page, row: string): Promise<void> {
  await top(page).getByLabel(row).click()
  // The calendar opens with a day already selected, so one click takes it and closes the popup.
  await top(page).locator('.van-calendar__selected-day').locator('visible=true').click()
  await top(page).locator('.van-popup:visible').waitFor({ state: 'hidden' })
}

test('what the schedules know is filled in with one tap, around what has been chosen', async () => {
  const { page, faults } = await logIn('C1001')
  const { shiftType } = work()
  await visit(page, '/pagesC/vpagesA/changeShifts/index')
  await chooseToday(page, '当班日期')
  await choose(page, '当班班次', shiftType)
  // Without a line there are no names to what is filled in, and it is sent only once they have been seen.
  await page.route(/together|findByOrgId/, route => route.abort())
  await tap(page, '按排班填写')
  await page.getByText('网络连接失败').waitFor()
  await page.unroute(/together|findByOrgId/)
  // The first attempt sends nothing and asks for a check, because the names were not on the screen
  // yet.
  await tap(page, '提交')
  await page.getByText('请核对后再次提交').waitFor()
  // The aborted requests may have left faults of their own. The list is emptied in place, since
  // logIn keeps adding to this same array.
  faults.length = 0
  await top(page).getByLabel('下一班负责人').getByText('负责人：--').waitFor({ state: 'detached' })
  // The shift chosen by hand is still there after the rest was filled in.
  await top(page).getByLabel('当班班次').getByText(shiftType).waitFor()
  await tap(page, '提交')
  await page.getByText('提交成功!').waitFor()
  expect(faults).toEqual([])
})

test('a shift is handed over with its tasks and tools, and confirmed by who leads the next one', async () => {
  // With older handovers gone, the first confirmation and the first record found further down
  // belong to this test.
  db.delete(handovers).run()
  const leader = await logIn('C1001')
  const next = await logIn('C1002')
  const { page } = leader
  const { planName, shiftType } = work()

  await visit(page, '/pagesC/vpagesA/changeShifts/index')
  await tap(page, '提交')
  await page.getByText('任务进度信息不能为空').waitFor()
  await choose(page, '选择所属计划', planName)
  await chooseToday(page, '当班日期')
  await choose(page, '当班班次', shiftType)
  // The pattern wants a total that does not start with 0, so the click waits until the tasks have
  // been looked up.
  await top(page)
    .getByText(/任务总数量：[1-9]/)
    .click()
  await top(page).getByRole('row').nth(1).waitFor()
  // The heading is a row too: 6 rows are 5 tasks. The number is compared with the stored record at
  // the end.
  const tasks = (await top(page).getByRole('row').count()) - 1
  await page.goBack()

  await choose(page, '下一班班组', '综采一队生产二班')
  await chooseToday(page, '下一班日期')
  await choose(page, '下一班班次', '白班')
  await choose(page, '下一班负责人', /^C1002-/)
  await tap(page, '新增')
  await tap(page, '确定')
  await page.getByText('请选择物资').waitFor()
  await top(page).getByRole('row').nth(1).click()
  await tap(page, '确定')
  await tap(page, '提交')
  await page.getByText('交接数量是必填项').waitFor()
  await top(page).getByLabel('多参数气体检测仪交接数量').fill('2')
  // The time makes the notes unique, so finding them proves that this very handover is shown.
  const notes = `注意机尾淋水${Date.now()}`
  await top(page)
    .getByPlaceholder(/^注意事项/)
    .fill(notes)
  await tap(page, '提交')
  await page.getByText('提交成功!').waitFor()

  await visit(next.page, '/pagesC/vpage/backlog/index')
  await top(next.page).getByRole('tab', { name: '业务待办' }).click()
  await top(next.page).getByRole('article').filter({ hasText: '交接班确认' }).first().click()
  await top(next.page).getByText(notes).waitFor()
  await top(next.page).getByText('交接工器具总数量 2').waitFor()
  const other = await logIn('C1002')
  // The part of the address behind the # is the path that visit takes. The second phone opens the
  // page before the first confirms, and so holds an outdated state.
  await visit(other.page, new URL(next.page.url()).hash.slice(1))
  await top(other.page).getByText(notes).waitFor()
  await tap(next.page, '确认')
  await next.page.getByText('确认成功').waitFor()
  // On another phone it is too late, and the page tells why there is nothing left to do.
  await tap(other.page, '确认')
  await top(other.page).getByText('已确认', { exact: true }).waitFor()
  expect(await top(other.page).getByRole('button', { name: '确认' }).count()).toBe(0)

  await visit(next.page, '/pagesC/vpagesA/changeShifts/details')
  await top(next.page).getByText('提交我的').click()
  await top(next.page).getByText('下一班次: 白班').first().click()
  await top(next.page).getByText(`任务总数量：${tasks}`).waitFor()
  expect([...leader.faults, ...next.faults]).toEqual([])
})
