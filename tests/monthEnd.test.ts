/*
 * Moves the clock across the turn of the year and checks what still belongs to the old day or
 * month and what to the new one. The first test settles December with its last day, calls the roll
 * of 1 January and corrects the month on the 2nd. The other answers the question of 31 December
 * after midnight. `itIs` changes the time while a page stays open, and `wake` then lets the app
 * notice it, so their order matters.
 */
import { gte } from 'drizzle-orm'
import type { Page } from 'playwright-core'
import { afterAll, expect, test, vi } from 'vitest'
import { db } from '../server/core/database'
import { attendances } from '../server/features/attendance/tables'
import { tap, top, visit } from './browser'
import { itIs, phoneOf } from './clock'

// Before the server starts, and fills the database with records around that day.
const evening = vi.hoisted(() => {
  // Only `Date` is replaced, so real timers and waits go on as usual, and the false time keeps
  // running from nine in the evening.
  const now = new Date('2026-12-31T21:00:00+08:00')
  vi.useFakeTimers({ toFake: ['Date'], shouldAdvanceTime: true, now })
  return now
})
afterAll(() => void vi.useRealTimers())

/** The phone has slept, and the app comes back to the foreground. */
const wake = (page: Page) => page.evaluate(() => void document.dispatchEvent(new Event('visibilitychange')))

/** An assessment that waits for the leader, by its first day. */
const waiting = (page: Page, title: string, date: string) =>
  top(page).getByRole('article').filter({ hasText: title }).filter({ hasText: date })
async function openTodos(page: Page): Promise<void> {
  await visit(page, '/pagesC/vpage/backlog/index')
  await top(page).getByText('业务待办').click()
}

test('the last day of a month is settled with it, and the first one has its own roll call', async () => {
  const page = await phoneOf('C1001')
  await visit(page, '/pagesC/vpagesA/signIn/index')
  // The page is opened on the old day and used on the new one. Without noticing the change it
  // would call the roll for 31 December.
  await top(page).getByRole('tab', { name: '早班' }).click()
  await itIs('2027-01-01T07:30:00', page)
  await wake(page)
  const person = top(page).getByRole('article').first()
  await person.getByRole('button', { name: '点击签到' }).click()
  await person.getByText('已签到').waitFor()
  const calls = db.select({ date: attendances.date }).from(attendances).where(gte(attendances.date, '2027')).all()
  // The dates are compared as text, where '2027-01-01' comes after '2027' and all days of 2026
  // before it. The single entry shows that one tap made one record.
  expect(calls).toEqual([{ date: '2027-01-01' }])

  await openTodos(page)
  await waiting(page, '每日考核', '2026-12-31').waitFor()
  // The daily assessment has to stand before the monthly one. It was waited for above, so its
  // position cannot be the -1 that would pass as smaller too.
  const titles = (await top(page).getByRole('article').allInnerTexts()).join()
  expect(titles.indexOf('每日考核')).toBeLessThan(titles.indexOf('每月考核'))
  await waiting(page, '每月考核', '2026-12-01').click()
  const scores = top(page).getByPlaceholder('输入分数')
  await scores.first().waitFor()
  const sums = await top(page).getByText('本月应得分：').allInnerTexts()
  // Gives each person the full score: the text behind the colon of his sum is typed into the field
  // at the same place.
  for (const [place, field] of (await scores.all()).entries()) await field.fill(sums[place]!.split('：')[1]!)
  await tap(page, '确认')
  // The first attempt names the day that is still open. Once this is confirmed, the second one
  // settles that day along with the month.
  await page.getByText('12月31日：').waitFor()
  await page.getByRole('button', { name: '确定' }).click()
  await tap(page, '确认')
  await page.getByText('考核成功').waitFor()

  await openTodos(page)
  await top(page).getByRole('article').first().waitFor()
  // '2026-12' fits both the daily 2026-12-31 and the monthly 2026-12-01, so zero means that both
  // are settled. The wait before it keeps a list that has not loaded yet from passing as an empty
  // one.
  await expect.poll(() => waiting(page, '考核', '2026-12').count()).toBe(0)
  await visit(page, '/pagesC/vpagesA/assessmentToday/assessmentToday?assessDate=2026-12-31')
  await top(page).getByText('本月考核已确认，得分不能修改').first().waitFor()
  await top(page).getByRole('button', { name: '31', pressed: true }).waitFor()

  // The next morning: what was forgotten on the last day comes with the month.
  await visit(page, '/pagesC/vpagesA/monthlyAssessment/monthlyAssessment')
  await itIs('2027-01-02T07:30:00', page)
  await wake(page)
  // Adds 95 to the first person's sum, so that 900 would become 995. The reload below shows that
  // the changed figure was stored and not just left in the field.
  const corrected = String(Number(sums[0]!.split('：')[1]) + 95)
  await scores.first().fill(corrected)
  await top(page).getByPlaceholder('请输入备注信息').first().fill('补12月31日得分')
  await tap(page, '确认')
  await page.getByText('考核成功').waitFor()
  await page.reload()
  await expect.poll(() => scores.first().inputValue()).toBe(corrected)
})

test.each([
  ['A1002', 'on a phone that was left open', false],
  ['A1003', 'begun before, on a phone that has slept since', true],
])('the question of the last day is answered after midnight by %s, %s', async (jobNumber, _, hasSlept) => {
  // Earlier tests have moved the clock into January, so each case goes back to the same evening.
  vi.setSystemTime(evening)
  const page = await phoneOf(jobNumber)
  await visit(page, '/pagesD/qualityImprovement/foreman/dailyQuestion/index')
  const heading = top(page).getByRole('article').getByRole('heading').first()
  const question = await heading.innerText()
  // One case chooses its answer before midnight and must keep it through the sleep; the other
  // chooses after midnight on a page that was never woken.
  if (hasSlept) await tap(page, /^A选项/)
  await itIs('2027-01-01T00:04:00', page)
  await (hasSlept ? wake(page) : tap(page, /^A选项/))
  await tap(page, '提交')
  await tap(page, '查看解析')
  await top(page).getByText('正确答案：').waitFor()
  expect(await heading.innerText()).toBe(question)

  // Once the old question has been answered, waking brings the one of the new day. Before that,
  // the same event had to leave the question alone.
  await wake(page)
  await top(page).getByRole('button', { name: '提交' }).waitFor()
  expect(await heading.innerText()).not.toBe(question)
})
