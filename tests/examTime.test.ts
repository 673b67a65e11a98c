/*
 * Plays an exam of thirty minutes against a clock that the tests set: `itIs` moves the server and
 * the phones named with it, so half an hour passes in an instant. A phone that isn't named is not
 * moved along. Each test takes a person and an hour of its own, as all share one paper and one
 * database. Results are read from the page and, through `score`, from the database.
 */
import { and, eq } from 'drizzle-orm'
import type { Page } from 'playwright-core'
import { afterAll, expect, test, vi } from 'vitest'
import { db } from '../server/core/database'
import { examTakers } from '../server/features/exams/tables'
import { address, tap, top, visit } from './browser'
import { itIs, phoneOf } from './clock'

// Before the server starts, and fills the database with records around that day.
vi.hoisted(() =>
  vi.useFakeTimers({ toFake: ['Date'], shouldAdvanceTime: true, now: new Date('2027-03-10T10:00:00+08:00') }),
)
afterAll(() => void vi.useRealTimers())

const COLUMN = '/pagesD/qualityImprovement/group/exam/index'
const title = '安全生产应知应会考试'
const option = (page: Page, name: RegExp) => top(page).getByRole('button', { name })

async function open(page: Page): Promise<void> {
  await visit(page, COLUMN)
  await top(page).getByRole('article').filter({ hasText: title }).getByRole('button', { name: '开始答题' }).click()
  await top(page).getByText('剩余时间').waitFor()
}
const shows = (page: Page, time: RegExp) => top(page).getByRole('timer').getByText(time).waitFor()
async function answer(page: Page, letter: RegExp): Promise<void> {
  await option(page, letter).click()
  await tap(page, '下一题')
}
/**
 * The answer card leads from any question to the sixth, where the paper is handed in. Its overlay
 * has to be gone first, or it would catch the tap.
 */
async function handIn(page: Page): Promise<void> {
  await tap(page, '答题卡')
  await page.getByRole('button', { name: /^第6题/ }).click()
  await page.locator('.van-overlay').waitFor({ state: 'hidden' })
  await tap(page, '提交')
  await page.getByRole('button', { name: '是的' }).click()
}
/**
 * Asks the database itself; somebody without a row for this paper makes it throw.
 */
const score = (jobNumber: string) =>
  db
    .select()
    .from(examTakers)
    .where(and(eq(examTakers.userId, `user-${jobNumber}`), eq(examTakers.paperId, 'paper-safety')))
    .get()!.score

test('what is due when the time runs out goes by itself as soon as there is signal, and can be tried again', async () => {
  await itIs('2027-03-10T10:00')
  const page = await phoneOf('A1002')
  await open(page)
  await option(page, /^C/).click()
  // Whoever opens it again has as much time as is left.
  await itIs('2027-03-10T10:10', page)
  await page.reload()
  // Thirty minutes less ten leave 20:00, or 19:59 if a second has passed since.
  await shows(page, /^(19|20):/)
  // Offline before the time runs out, so the page has to notice the end by itself and keep the
  // answers until the signal is back.
  await page.context().setOffline(true)
  await itIs('2027-03-10T10:31', page)
  await top(page).getByText('考试时间已到').waitFor()
  await page.context().setOffline(false)
  await top(page).getByText('1/6').waitFor()

  // A repeat can begin without signal, and its time runs on when the page is loaded again.
  await page.context().setOffline(true)
  await tap(page, '重新答题')
  await shows(page, /^(29|30):/)
  expect(await option(page, /^C/).getAttribute('aria-pressed')).toBe('true')
  await option(page, /^A/).click()
  await itIs('2027-03-10T10:41', page)
  await page.context().setOffline(false)
  await page.reload()
  await shows(page, /^(19|20):/)
})

test('two phones show the same time, and the one that was answered last counts', async () => {
  await itIs('2027-03-10T11:00')
  const first = await phoneOf('A1003')
  await open(first)
  await answer(first, /^A/)
  await itIs('2027-03-10T11:25', first)
  const second = await phoneOf('A1003')
  await open(second)
  await shows(second, /^0[45]:/)
  await answer(second, /^C/)
  await answer(second, /^B/)

  await second.context().setOffline(true)
  await itIs('2027-03-10T11:31', first, second)
  // The first phone's A is worth nothing, hence 0/6. The second one's answers date from 11:25 and
  // arrive last; they replace the A of 11:00, and the score rises above 0.
  await top(first).getByText('0/6').waitFor()
  await top(second).getByText('考试时间已到').waitFor()
  await second.context().setOffline(false)
  await top(second).getByText('本次作答得分').waitFor()
  expect(score('A1003')).toBeGreaterThan(0)
})

test('a paper that was begun on one phone and handed in on another keeps its result', async () => {
  await itIs('2027-03-10T12:00')
  const [forgotten, used, other] = [await phoneOf('A1005'), await phoneOf('A1005'), await phoneOf('A1005')]
  for (const page of [forgotten, other, used]) await open(page)
  for (const page of [forgotten, other]) await answer(page, /^A/)
  // Leaves with an A that was never handed in. This phone comes back at 13:00, when the time has
  // been over since 12:30 and the paper was handed in with the C.
  await forgotten.goto('about:blank')
  await answer(used, /^C/)
  await handIn(used)
  await top(used).getByText('本次作答得分').waitFor()
  expect(score('A1005')).toBe(10)

  const told = `《${title}》已交卷，本次答案不计入成绩`
  await handIn(other)
  await top(other).getByText(told).waitFor()
  expect(await top(other).getByRole('timer').count()).toBe(0)
  await itIs('2027-03-10T13:00', forgotten)
  await forgotten.goto(`${address}/#${COLUMN}`)
  await forgotten.getByText(told).waitFor()
  // Nothing of the exam may wait in the phone's outbox any more; a missing entry counts as empty.
  await expect.poll(() => forgotten.evaluate(() => localStorage.getItem('outbox') ?? '')).not.toContain('Examination')
  expect(score('A1005')).toBe(10)
})

test('a paper can be answered again after the result was loaded again, from the answers that were given', async () => {
  await itIs('2027-03-10T14:00')
  const page = await phoneOf('A1007')
  await open(page)
  await answer(page, /^C/)
  await handIn(page)
  await top(page).getByText('1/6').waitFor()
  await page.reload()
  await tap(page, '重新答题')
  await shows(page, /^(29|30):/)
  expect(await option(page, /^C/).getAttribute('aria-pressed')).toBe('true')
  await page.reload()
  await shows(page, /^(29|30):/)
  await answer(page, /^C/)
  await answer(page, /^B/)
  await handIn(page)
  await top(page).getByText('本次作答得分').waitFor()
  // The C alone brings 10, as the test before shows; more means that the B of the second question
  // counted too.
  expect(score('A1007')).toBeGreaterThan(10)
  await tap(page, '返回')
  await top(page).getByText('考试专栏').first().waitFor()
})

test('a paper that went as soon as it was opened again can be repeated, too', async () => {
  await itIs('2027-03-10T15:00')
  const page = await phoneOf('A1011')
  await open(page)
  await answer(page, /^C/)
  const HAND_IN = '**/ExaminationUserPaperQuestions/add'
  // Only the handing in fails, while other requests still reach the server.
  await page.route(HAND_IN, route => route.abort())
  await page.goto('about:blank')
  await itIs('2027-03-10T15:40', page)
  await page.goto(`${address}/#${COLUMN}`)
  // `open` would wait for the remaining time, but that ended at 15:30.
  await top(page).getByRole('article').filter({ hasText: title }).getByRole('button', { name: '开始答题' }).click()
  await top(page).getByText('考试时间已到').waitFor()
  await page.unroute(HAND_IN)
  // Twenty seconds on the phone's clock set off the timers that are due by then, so the next
  // attempt comes without a real wait.
  await page.clock.fastForward('00:20')
  await top(page).getByText('1/6').waitFor()
  await tap(page, '重新答题')
  await shows(page, /^(29|30):/)
  expect(await option(page, /^C/).getAttribute('aria-pressed')).toBe('true')
})
