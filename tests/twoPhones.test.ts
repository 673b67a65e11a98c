/*
 * Plays out edits that overlap: two pages open the same record before either saves, so the second
 * save starts from outdated values. Changes to different fields must both survive. A change to a
 * field that was altered meanwhile is refused with a dialog naming the newer value, and saving
 * once more then goes through. Each round therefore begins by opening both pages afresh, and the
 * order of the saves after that decides which page is outdated.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { db } from '../server/core/database'
import { attendances } from '../server/features/attendance/tables'
import { dailyTasks } from '../server/features/tasks/tables'
import { logIn, loseAnswer, tap, top, visit } from './browser'

const option = (page: Page, name: string) => top(page).getByRole('radio', { name })
const save = async (page: Page, button: string, done: string) => {
  await tap(page, button)
  await page.getByText(done).waitFor()
}
/** What a refusal says stays until it has been read. */
async function read(page: Page, words: string): Promise<void> {
  const dialog = page.getByRole('dialog').filter({ hasText: words })
  await dialog.waitFor()
  await dialog.getByRole('button', { name: '确定' }).click()
  // The dialog has to be gone before the test goes on with the form it was opened over.
  await dialog.waitFor({ state: 'hidden' })
}

test('what was found at roll call stays when somebody else changes whether the man is there', async () => {
  const [{ page: leader }, { page: district }] = [await logIn('C1001'), await logIn('B1001')]
  async function edit(): Promise<void> {
    for (const [page, path] of [
      [leader, '/pagesC/vpagesA/signIn/index'],
      [district, '/pagesB/vpageA/signIn/index?orgId=team-1-1'],
    ] as const) {
      await visit(page, path)
      await top(page).getByRole('button', { name: '编辑状态' }).first().click()
      await option(page, '旷工').waitFor()
    }
  }
  const recorded = () => {
    const rows = db.select().from(attendances).all()
    // Sorted by time of update, newest first, so the row is the one that the latest save touched.
    const { attendanceId, mentalityIsNormal } = rows.sort((a, b) => b.updatedTime.localeCompare(a.updatedTime))[0]!
    return { attendanceId, mentalityIsNormal }
  }

  await edit()
  await option(leader, '出勤').click()
  await save(leader, '保存', '保存成功')
  await edit()
  await top(leader).getByRole('tab', { name: '安全状态' }).click()
  await top(leader).getByRole('radio', { name: '异常' }).first().click()
  await save(leader, '保存', '保存成功')
  await option(district, '旷工').click()
  await save(district, '保存', '保存成功')
  // The district's page was opened before the leader saved 异常, so it still held the older finding.
  // Its save brings in 旷工 and must leave the 1 alone.
  expect(recorded()).toEqual({ attendanceId: 'attendance-type-5', mentalityIsNormal: 1 })

  await edit()
  await option(district, '出勤').click()
  await save(district, '保存', '保存成功')
  await option(leader, '迟到').click()
  await tap(leader, '保存')
  await read(leader, '在岗状态已改为出勤')
  // The refusal leaves the leader's own choice selected, so the next save sends 迟到 without its
  // being picked again, and this time it replaces 出勤.
  await expect.poll(() => option(leader, '迟到').getAttribute('aria-checked')).toBe('true')
  await save(leader, '保存', '保存成功')
})

test('work stays with whom it was given to when its quantity is changed on another phone', async () => {
  const [{ page: one }, { page: other }] = [await logIn('C1001'), await logIn('C1001')]
  const id = db
    .select()
    .from(dailyTasks)
    .all()
    .find(({ status, orgId }) => status === 1 && orgId === 'team-1-1')!.id
  const field = (page: Page, name: string) => top(page).getByLabel(name)
  async function edit(): Promise<void> {
    for (const page of [one, other]) {
      await visit(page, `/pagesC/vpagesA/task/assigned/detail?id=${id}`)
      await tap(page, '编辑任务')
      await field(page, '分派数量').waitFor()
    }
  }
  const task = () =>
    db
      .select()
      .from(dailyTasks)
      .all()
      .find(task => task.id === id)!
  const before = task()

  await edit()
  await top(one).getByText('负责人员', { exact: true }).click()
  // Picks somebody who is not yet selected. With the present person, the check that the director
  // has changed would fail.
  await top(one).getByRole('radio').and(top(one).locator('[aria-checked=false]')).first().click()
  await tap(one, '确认')
  await save(one, '确定', '编辑成功')
  const { directorId } = task()
  expect(directorId).not.toBe(before.directorId)
  await field(other, '分派数量').fill(String(before.taskNum - 0.5))
  await save(other, '确定', '编辑成功')
  // The other page still held the former director. Only its quantity may get through: with 10 at
  // first, the task ends at 9.5 and stays with the new person.
  expect(task()).toMatchObject({ directorId, taskNum: before.taskNum - 0.5 })

  await edit()
  await field(one, '分派数量').fill(String(before.taskNum - 1))
  await save(one, '确定', '编辑成功')
  await field(other, '分派数量').fill(String(before.taskNum - 2))
  await tap(other, '确定')
  await read(other, `分派数量已改为${before.taskNum - 1}`)
  expect(await field(other, '分派数量').inputValue()).toBe(String(before.taskNum - 2))
  // The answer gets lost, and a slip is corrected: nobody takes his own try for that of a colleague.
  await other.route('**/SubTask/add', loseAnswer, { times: 1 })
  await tap(other, '确定')
  await other.getByText('网络连接失败，请稍后重试').waitFor()
  await field(other, '分派数量').fill(String(before.taskNum - 3))
  await save(other, '确定', '编辑成功')
  // With 10 at first: 9 is saved on one phone, 8 is refused on the other, 8 is sent again and its
  // answer lost, and 7 is then saved without a second refusal.
  expect(task().taskNum).toBe(before.taskNum - 3)
})

test('of a day that is scored on two phones both keep what they have entered', async () => {
  const [{ page: one }, { page: other }] = [await logIn('C1001'), await logIn('C1001')]
  const fields = (page: Page) => top(page).getByPlaceholder('输入分数')
  const remark = (page: Page) => top(page).getByPlaceholder('请输入备注信息').first()
  const open = async () => {
    for (const page of [one, other]) {
      await visit(page, '/pages/info/settings')
      await visit(page, '/pagesC/vpagesA/assessmentToday/assessmentToday')
      // Waits for the second score field, as the first round scores two different people. The day
      // needs at least two of them.
      await fields(page).nth(1).waitFor()
    }
  }
  await open()
  await fields(one).first().fill('91')
  await top(one).getByText('备注信息').first().click()
  await remark(one).fill('顶班')
  await save(one, '确认', '考核成功')
  await fields(other).nth(1).fill('92')
  await save(other, '确认', '考核成功')
  // Nobody typed 91 on this phone. After saving its own score for the second person, the page also
  // shows what the first phone entered.
  await expect.poll(() => fields(other).first().inputValue()).toBe('91')
  expect(await remark(other).inputValue()).toBe('顶班')

  await open()
  await fields(one).first().fill('93')
  await save(one, '确认', '考核成功')
  await fields(other).first().fill('94')
  await tap(other, '确认')
  // The remark in brackets comes from the first round: saving 93 without touching it has kept it.
  await read(other, '得分已改为93（顶班）')
  await top(other).getByRole('status').getByText('得分已改为93（顶班），请核对后再提交').waitFor()
  // What was typed survives the refusal, so that the same 94 can be sent again.
  expect(await fields(other).first().inputValue()).toBe('94')
  await save(other, '确认', '考核成功')
  await expect.poll(() => top(other).getByRole('status').count()).toBe(0)

  // The same from the details of his day.
  await top(one).getByRole('article').first().getByRole('button').first().click()
  await fields(one).fill('95')
  await tap(one, '确认')
  await read(one, '得分已改为94（顶班）')
  for (const score of ['95', '96']) {
    await fields(one).fill(score)
    await save(one, '确认', '考核成功')
    // The message must vanish first. Otherwise the wait after saving 96 could be met by the one
    // still standing from 95.
    await one.getByText('考核成功').waitFor({ state: 'hidden' })
  }

  // An answer gets lost, the other one is faster with the next score, and what was sent first is meant after all.
  await one.route('**/DailyAssess/addAndSave', loseAnswer, { times: 1 })
  await fields(one).fill('97')
  await tap(one, '确认')
  await one.getByText('网络连接失败，请稍后重试').waitFor()
  await visit(other, '/pages/info/settings')
  await visit(other, '/pagesC/vpagesA/assessmentToday/assessmentToday')
  // The first phone was told that the connection failed, yet its 97 was stored: only the answer
  // was lost.
  await expect.poll(() => fields(other).first().inputValue()).toBe('97')
  await fields(other).first().fill('98')
  await save(other, '确认', '考核成功')
  await fields(one).fill('99')
  await tap(one, '确认')
  await read(one, '得分已改为98（顶班）')
  // 97 equals the score whose answer was lost, but 98 has been stored since. It must replace 98
  // and not pass for a repetition that is already done, which the reload below confirms.
  await fields(one).fill('97')
  await save(one, '确认', '考核成功')
  await other.reload()
  await expect.poll(() => fields(other).first().inputValue()).toBe('97')
})
