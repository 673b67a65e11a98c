/*
 * Checks what becomes of a submission whose answer never reaches the phone, although the server
 * has stored it. Each entry of `forms` describes one page as data, and the first test takes them
 * all through the same course: send, lose the answer, slip, correct and send again. There the
 * first wording stays and the correction is refused with a dialog. Schedules behave the other way
 * round in the second test, where the last sending replaces the first. Both tests read the tables
 * directly, so the database decides and not what the page says.
 */
import { desc, eq } from 'drizzle-orm'
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { db } from '../server/core/database'
import { today } from '../server/core/dates'
import type { Me } from '../server/core/session'
import { leaves } from '../server/features/leave/tables'
import { planItems } from '../server/features/plans/tables'
import { plannedShifts, schedules } from '../server/features/scheduling/tables'
import { createTask } from '../server/features/tasks/creation'
import { subTasks, teamTasks } from '../server/features/tasks/tables'
import { chooseDay, logIn, loseAnswer, tap, top, visit } from './browser'

const LOST = '网络连接失败，请稍后重试'
const KEPT = '之前提交的内容已保存，本次修改未生效'

/**
 * The second plan item of this name. It is read anew at each call, so that `stored` sees the
 * quantity after the submissions and not the one from before.
 */
const item = () => db.select().from(planItems).where(eq(planItems.operationLabel, '设备列车前移')).all()[1]!
const taskOf = (taskName: string) => db.select().from(teamTasks).where(eq(teamTasks.taskName, taskName)).get()!

/**
 * What the shared test needs to know of a page. `open` must leave the form ready to send except
 * for `field`, which the test itself fills, empties and fills again.
 */
interface Form {
  who: string
  open: (page: Page) => Promise<unknown>
  /** What is emptied by a slip and filled in again, and what the form says of it. */
  field: string
  /**
   * The first wording is the one expected in the database; the corrected one must leave no trace
   * there.
   */
  words: [first: string, corrected: string]
  slip: string
  button: string
  request: string
  /** What has come of it. */
  stored: () => unknown
  once: unknown
}

const forms: Record<string, Form> = {
  'a task': {
    who: 'C1001',
    open: page => visit(page, '/pagesC/vpagesA/task/add'),
    ...{ field: '任务名称', words: ['清理水仓', '清理一号水仓'], slip: '请输入任务名称', button: '确认' },
    request: 'Task/selfBuidPlan',
    // The pattern fits both wordings, so a second record would appear as a second entry instead of
    // being filtered out.
    stored: () =>
      db
        .select()
        .from(teamTasks)
        .all()
        .flatMap(({ taskName }) => (/水仓/.test(taskName) ? taskName : [])),
    once: ['清理水仓'],
  },
  'all of a task that is split': {
    who: 'C1001',
    async open(page) {
      // Only the id and the team are filled in, and the cast covers the rest of `Me`. The task is
      // created without the page, since only its splitting is tested here.
      const [day, me] = [today(), { id: 'user-C1001', orgId: 'team-1-1' } as Me]
      createTask({ taskName: '检修绞车', beginTime: day, endTime: day, operationList: [] }, me)
      await visit(page, `/pagesC/vpagesA/task/custom?id=${taskOf('检修绞车').id}`)
      await top(page).getByText('负责人员', { exact: true }).click()
      await top(page).getByRole('radio', { name: 'A1001' }).click()
      await tap(page, '确认')
      await top(page).getByText('计量单位', { exact: true }).click()
      await top(page).getByRole('radio', { name: '米', exact: true }).click()
      await tap(page, '确定')
      await top(page).getByLabel('分派数量').fill('1')
      await top(page).getByLabel('任务占比').fill('100')
    },
    ...{ field: '任务内容', words: ['更换钢丝绳', '更换绞车钢丝绳'], slip: '请输入任务内容', button: '下发任务' },
    request: 'SubTask/addFromApp',
    stored: () =>
      db
        .select()
        .from(subTasks)
        .where(eq(subTasks.teamTaskId, taskOf('检修绞车').id))
        .all()
        .map(({ taskName, weight }) => [taskName, weight]),
    once: [['更换钢丝绳', 100]],
  },
  'a quantity for a team': {
    who: 'B1001',
    async open(page) {
      await visit(page, `/pagesB/vpageA/plan/detail?id=${item().planId}`)
      await top(page).getByRole('radio', { name: '设备列车前移' }).click()
      await tap(page, '确定')
      await top(page).getByText('责任班组').click()
      await top(page).getByRole('radio', { name: '综采一队生产一班' }).click()
      await tap(page, '确认')
    },
    ...{ field: '分派数量', words: ['4', '5'], slip: '任务数量必须为0.01~9999999999.99', button: '分派' },
    request: 'Task/issueTask',
    // A running total shows a double booking at once: 4 is right, 5 would mean that the correction
    // replaced it, and 9 that both were added.
    stored: () => item().allocatedNum,
    once: 4,
  },
  'an application for leave': {
    who: 'A1002',
    open: page => visit(page, '/pagesA/vpageA/leave/leave'),
    ...{ field: '请假事由', words: ['孩子开学', '送孩子开学'], slip: '请输入请假事由', button: '确定' },
    request: 'LeaveDetail/addAudit',
    stored: () =>
      db
        .select()
        .from(leaves)
        .all()
        .flatMap(({ leaveReason }) => (/开学/.test(leaveReason) ? leaveReason : [])),
    once: ['孩子开学'],
  },
}

test.each(Object.entries(forms))(
  'after a lost answer and a slip it is one record, and nothing says otherwise: %s',
  async (_, { who, open, field, words: [first, corrected], slip, button, request, stored, once }) => {
    const { page } = await logIn(who)
    await open(page)
    const typed = top(page).getByLabel(field)
    await typed.fill(first)
    // Only the first request is caught; the corrected one reaches the server and gets its answer
    // through.
    await page.route(`**/${request}`, loseAnswer, { times: 1 })
    await tap(page, button)
    await page.getByText(LOST).waitFor()
    // The refused attempt in between must not make the form forget that an earlier sending is
    // still unsettled, or the correction would go out as a new record.
    await typed.fill('')
    await tap(page, button)
    await page.getByText(slip).first().waitFor()
    await typed.fill(corrected)
    await tap(page, button)
    await page.getByRole('dialog').filter({ hasText: KEPT }).waitFor()
    // A message of success beside the dialog would claim that the correction had been stored.
    // Hidden elements with such words do not count.
    expect(
      await page
        .getByText(/成功|已下发$/)
        .filter({ visible: true })
        .count(),
    ).toBe(0)
    expect(stored()).toEqual(once)
  },
)

test.each([
  ['people', 'C1001', '/pagesC/vpagesA', 'PersonScheduling/add', 'PersonScheduling/updateApp'],
  ['teams', 'B1001', '/pagesB/vpageA', 'GroupclientScheduling/add', 'GroupclientScheduling/update'],
])('a schedule is what was sent last, whichever answer got lost: %s', async (kind, who, tree, add, update) => {
  const { page } = await logIn(who)
  const cells = top(page).locator('.rows td')
  // Picks a shift by its place among the popup's buttons that contain 班, so 0 and 1 stand for two
  // different choices.
  const give = async (place: number) => {
    await tap(page, '设置班次')
    await top(page).locator('.van-popup:visible button', { hasText: '班' }).nth(place).click()
  }
  // Sends one schedule twice with a different shift in its first cell, and loses the first answer.
  // It returns the sorted dates of what is stored, from which the later edit takes its first and
  // last day.
  const publish = async (request: string, shifts: [first: number, corrected: number]) => {
    await page.route(`**/${request}`, loseAnswer, { times: 1 })
    await cells.first().click()
    await give(shifts[0])
    await tap(page, '发布排班')
    await page.getByText(LOST).waitFor()
    await cells.first().click()
    await give(shifts[1])
    // Read before sending, as the page may move on afterwards. Both sides are sorted because the
    // rows come in no fixed order, and days stored twice would still show by the greater length.
    const shown = await cells.allInnerTexts()
    await tap(page, '发布排班')
    await page.getByText('发布成功').waitFor()
    // Unlike the forms above, no dialog may object here: the second sending simply holds.
    expect(await page.locator('.van-dialog:visible').allInnerTexts()).toEqual([])
    const { id } = db.select().from(schedules).orderBy(desc(schedules.createdTime)).get()!
    const days = db.select().from(plannedShifts).where(eq(plannedShifts.schedulingId, id)).all()
    expect(days.map(({ shiftType }) => shiftType).sort()).toEqual(shown.sort())
    return days.map(({ date }) => date).sort()
  }

  await visit(page, `${tree}/personSchedu/createSchedule`)
  await tap(page, '沿用上周排班')
  await tap(page, '去排班')
  if (kind === 'people') {
    const names = top(page).locator('.rows th')
    // `match` gives an array, which `Number` turns into its single entry: ['12'] becomes 12. The
    // poll then waits until that many names are listed, so that nobody is left out of the loop.
    const all = Number((await top(page).getByText('总人数').innerText()).match(/\d+/))
    await expect.poll(() => names.count()).toBe(all)
    for (const name of await names.all()) await name.click()
    await give(0)
  }
  const days = await publish(add, [0, 1])

  await visit(page, `${tree}/personSchedu/editSchedule`)
  // The dates are sorted, so these two mark the span that is to be edited.
  for (const day of [days[0]!, days.at(-1)!]) await chooseDay(page, day)
  await tap(page, '去修改')
  await publish(update, [0, 1])
})
