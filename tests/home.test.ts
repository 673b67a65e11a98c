/*
 * Checks that numbers on the home page agree with the lists behind them, and that the way back
 * works from lists, questions and embedded websites. Where a website is needed, the test starts a
 * small local server, opens it through the link page and closes it at the end. Counts are read
 * from the screen and compared with what the next page shows, so no number is fixed here.
 */
import { once } from 'node:events'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { expect, test } from 'vitest'
import { sum } from '../contract/core/amounts'
import { logIn, tap, top, visit } from './browser'

test.concurrent.each([
  ['A1001', ['今日考核', '现场安全']],
  ['C1001', ['今日出勤', '班组任务']],
  ['B1001', ['今日出勤', '班组任务']],
])('the home of %s tells what waits, and leads there and back', async (who, figures) => {
  const { page, faults } = await logIn(who)
  const home = top(page)
  // A leading digit from 1 to 9 keeps the test from going on with a count of 0 that may stand
  // there before the reply.
  const waiting = home.getByText(/^我的待办（[1-9]\d*）$/)
  await waiting.waitFor()
  const count = Number(/\d+/.exec(await waiting.innerText())![0])
  await expect.poll(() => home.locator('.todos .card').count()).toBe(count)
  for (const figure of figures) await home.getByText(figure).first().waitFor()

  await home.getByRole('button', { name: '更多' }).click()
  await page.waitForURL(/backlog/)
  const tabs = top(page).getByRole('tab')
  // Adds up the first number in each tab's text. A tab without one gives undefined. It is polled
  // because the tabs can appear before their numbers.
  const counted = async () => sum((await tabs.allInnerTexts()).map(text => /\d+/.exec(text)?.[0]))
  await expect.poll(counted).toBe(count)
  await tabs.filter({ hasText: '业务待办' }).click()
  await top(page).getByRole('article').first().waitFor()

  // The way back stays in reach at the end of the list.
  await top(page).getByRole('article').last().scrollIntoViewIfNeeded()
  await top(page).getByRole('button', { name: '返回' }).click()
  await page.waitForURL(/vpage\/index/)
  await home.getByRole('button', { name: '工作台' }).click()
  await top(page).getByText('素质提升').waitFor()
  await top(page).getByRole('button', { name: '我的' }).click()
  await top(page).getByText(who).waitFor()
  expect(faults).toEqual([])
})

test('messages are read by type, or all at once', async () => {
  const { page } = await logIn('C1003')
  // Lines of a message stay apart where they are shown in one.
  await expect.poll(() => top(page).locator('.ticker').textContent()).toContain('将在30天内到期， 请及时联系')
  await top(page).getByRole('button', { name: '消息' }).click()
  // Waits until something unread is counted, or clearing it would prove nothing.
  await top(page)
    .getByText(/清除未读\([1-9]/)
    .waitFor()
  await top(page).getByText('保养提醒').click()
  await top(page).getByText('本月设备集中保养已开始').waitFor()
  await page.goBack()
  await top(page)
    .getByText(/清除未读/)
    .click()
  await page.getByRole('button', { name: '是的' }).click()
  // With 0 left, the button still asks, which gives the question that is declined next.
  await top(page).getByText('清除未读(0)').click()
  // A question that has been answered does not hold up the back key while it fades.
  await page.getByRole('button', { name: '再想想' }).click()
  await page.goBack()
  await page.waitForURL(/vpage\/index/)
})

test('a website that is not to be shown within others opens in the browser', async () => {
  // The header forbids showing the page in a frame. Port 0 has the system pick a free one, which
  // is known only once the server listens.
  const site = createServer((_, reply) =>
    reply.setHeader('x-frame-options', 'DENY').setHeader('content-type', 'text/html').end('<p>its own page</p>'),
  ).listen(0, '127.0.0.1')
  await once(site, 'listening')
  const { page } = await logIn('C1001')
  const link = `http://127.0.0.1:${(site.address() as AddressInfo).port}/`
  await visit(page, `/pagesC/vpagesA/weboutlink/index?linkSrc=${encodeURIComponent(link)}`)
  // Listening begins before the tap, so that a window that opens at once is not missed.
  const opened = page.waitForEvent('popup')
  await tap(page, '在浏览器中打开')
  await (await opened).getByText('its own page').waitFor()
  site.close()
})

test('whoever has followed links on a website comes back in one step, and goes on as before', async () => {
  const site = createServer(({ url }, reply) => {
    // Each page links to the next number: /1 leads to page 2, and that to page 3.
    const next = Number(url!.slice(1)) + 1
    reply.setHeader('content-type', 'text/html').end(`<a href="/${next}">to page ${next}</a>`)
  }).listen(0, '127.0.0.1')
  await once(site, 'listening')
  const { page } = await logIn('C1001')
  const link = `http://127.0.0.1:${(site.address() as AddressInfo).port}/`
  // Changing the hash moves within the running app and adds a step to its history, without loading
  // the page anew.
  await page.evaluate(
    hash => void (location.hash = hash),
    `/pagesC/vpagesA/weboutlink/index?linkSrc=${encodeURIComponent(link)}`,
  )
  // What lies in a frame seems to stand still while the page around it slides in.
  await top(page).locator('iframe').click({ trial: true })
  // Looked up on each use, since the frame's address changes with every link followed.
  const shown = () => page.frames().find(frame => frame.url().startsWith(link))
  await expect.poll(() => shown()).toBeDefined()
  // Links followed in a frame add steps to the history of the whole page. Going back one step at a
  // time would merely turn pages inside the frame.
  for (const next of ['to page 1', 'to page 2']) await shown()!.getByText(next).click()
  await shown()!.getByText('to page 3').waitFor()
  await top(page).getByLabel('返回').click()
  await top(page).getByText('任务分派').first().click()
  await expect.poll(() => page.url()).toContain('/vpagesA/task/index')
  // The browser's own back key has to lead home, with no step of the website left in between.
  await page.goBack()
  await expect.poll(() => page.url()).toContain('/vpage/index/index')
  site.close()
})

test('a district finds as many of its reports as the menu counts, and may only look at them', async () => {
  const { page } = await logIn('B1001')
  await visit(page, '/pagesB/vpage/backlog/index')
  await top(page).getByRole('tab', { name: '业务待办' }).click()
  await tap(page, '全部')
  // Waits for a count above 0 next to the name, which the list must then match exactly.
  const choice = top(page).getByText(/^隐患登记\s*[1-9]/)
  const count = Number(/\d+/.exec(await choice.innerText())![0])
  await choice.click()
  const reports = top(page).getByRole('article')
  await expect.poll(() => reports.filter({ hasText: '隐患描述' }).count()).toBe(count)
  await reports.first().click()
  await page.waitForURL(/vpageB\/task\/hiddenProblem\/.*status=1/)
})
