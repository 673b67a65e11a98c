/*
 * Covers the ways into the app: the introduction, the password, a code by SMS, a new password and
 * the return after a session has ended, together with going back and reloading between pages. Some
 * tests use `logIn`, while others take a bare `phone` and set `launchFlag` themselves so as to
 * begin at a certain page. The server's own modules are called in this process, to look up a phone
 * number, to read the log of sent messages and to end a session.
 */
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { passLogin } from '../scripts/browser'
import { dataFolder } from '../server/core/settings'
import { findUser } from '../server/features/directory/service'
import { endSessions } from '../server/features/account/sessions'
import { address, logIn, phone, top } from './browser'

/**
 * Throws for an unknown id, so a mistyped person fails here and not later as a code that never
 * comes.
 */
const phoneOf = (userId: string) => findUser(userId)!.contactInfo

/** Has a code sent to the phone of this person, and types it in. */
async function proveByCode(page: Page, userId: string): Promise<void> {
  const number = phoneOf(userId)
  await top(page).getByPlaceholder('手机号').fill(number)
  await top(page).getByRole('button', { name: '发送验证码' }).click()
  await top(page).getByText('验证码已发送至').waitFor()
  // Reads the log anew at each call, so that polling notices the line once it is written. The last
  // line with this number is taken, which passes over codes sent to the same phone earlier.
  const sent = () =>
    readFileSync(join(dataFolder, 'sms.log'), 'utf8')
      .split('\n')
      .filter(line => line.includes(number))
      .at(-1)
  await expect.poll(sent).toBeTruthy()
  // Typed without choosing a field: the digits go to whatever has the focus, so the page must have
  // put it on the entry of the code by itself.
  await page.keyboard.type(/验证码(\d+)/.exec(sent()!)![1]!)
}

test('the first start leads over the introduction to the login, and to the home of each role', async () => {
  const { page, faults } = await phone()
  await page.goto(address)
  await page.getByText('生产任务管理').waitFor()
  // The event is sent to the button directly, which works even while the button is not in view;
  // `click()` would wait for that.
  await page.getByRole('button', { name: '立即体验' }).dispatchEvent('click')
  await page.waitForURL(/loginform/)
  expect(faults).toEqual([])

  for (const [who, tree] of [
    ['A1001', 'pagesA'],
    ['C1001', 'pagesC'],
    ['B1001', 'pagesB'],
  ] as const) {
    const { page, context } = await logIn(who)
    expect(page.url()).toContain(`${tree}/vpage/index/index`)
    await context.close()
  }
})

test('a start without signal can be tried again', async () => {
  const { page } = await phone()
  await page.route('**/version/seupdate*', route => route.abort())
  await page.goto(address)
  await page.getByText('加载失败').waitFor()
  // The block has to go before the retry, as the repeated request would be aborted like the first.
  await page.unroute('**/version/seupdate*')
  await page.getByRole('button', { name: '重试' }).click()
  await page.getByText('生产任务管理').waitFor()
  await expect.poll(() => page.getByText('加载失败').count()).toBe(0)
})

test("pages go back one by one, by arrow and by the phone's key, and a reload keeps the page", async () => {
  const { page } = await logIn('A1001')
  await page.goto(`${address}/#/pages/info/settings`)
  await top(page).getByText('登录密码').click()
  await page.waitForURL(/changePassword/)
  await top(page).getByText('立即修改').click()
  await page.waitForURL(/changePasswordDetail\?jobNumber=A1001/)
  await page.reload()
  await expect.poll(() => page.url()).toContain('changePasswordDetail?jobNumber=A1001')
  // One step by the arrow and one by the history. If the arrow had opened the former page as a new
  // entry, `goBack` would return to the detail page instead of the settings.
  await top(page).getByLabel('返回').click()
  await page.waitForURL(/changePassword\?/)
  await page.goBack()
  await page.waitForURL(/settings/)
  await top(page).getByText('138').waitFor()
})

test('a code sent by SMS opens the home of each role', async () => {
  for (const [userId, tree] of [
    ['user-A1002', 'pagesA'],
    ['user-C1002', 'pagesC'],
    ['user-B1002', 'pagesB'],
  ] as const) {
    const { page, context } = await phone()
    // An init script runs before the page's own scripts at each load, so the flag is already there
    // when the app starts.
    await page.addInitScript(() => localStorage.setItem('launchFlag', 'true'))
    await page.goto(`${address}/#/pages/info/msglogin`)
    await proveByCode(page, userId)
    await page.waitForURL(new RegExp(`${tree}/vpage/index/index`))
    await context.close()
  }
})

test('whoever has forgotten his password sets a new one with a code, and logs in with it', async () => {
  const { page } = await phone()
  await page.addInitScript(() => localStorage.setItem('launchFlag', 'true'))
  await page.goto(`${address}/#/pages/info/findpass`)
  await proveByCode(page, 'user-A1003')
  await page.waitForURL(/setpass/)
  await top(page).getByPlaceholder('输入新密码').fill('Miner2027')
  await top(page).getByPlaceholder('确认密码').fill('Miner2027')
  await top(page).getByRole('button', { name: '确定' }).click()
  await page.waitForURL(/loginform/)
  await top(page).getByPlaceholder('请输入账号').fill('A1003')
  await top(page).getByPlaceholder('密码', { exact: true }).fill('Miner2027')
  await top(page).getByRole('button', { name: '立即登录' }).click()
  await page.waitForURL(/pagesA\/vpage\/index\/index/)
})

test('a session that ends in the middle of work leads to the login once, and on from there', async () => {
  // Runs inside the page and passes on toasts about the login state as console messages. A toast
  // may vanish within moments, so looking for it from outside afterwards could miss it.
  const { page } = await logIn('A1004', () =>
    new MutationObserver(() => {
      const told = document.querySelector<HTMLElement>('.van-toast')?.innerText
      if (told?.includes('登录状态')) console.error(told)
    }).observe(document, { subtree: true, childList: true, characterData: true }),
  )
  const told: string[] = []
  page.on('console', message => message.text().includes('登录状态') && told.push(message.text()))
  await page.goto(`${address}/#/pagesA/vpage/index/index`)
  await top(page).getByText('我的待办').waitFor()
  // Ends the sessions on the server without telling the phone, which learns of it from its next
  // request. The click that follows is neither awaited nor allowed to fail the test, because the
  // page may already be leaving for the login.
  endSessions('user-A1004')
  // A request of the page that was still under way may be the first to learn of it.
  top(page)
    .getByText('更多')
    .click()
    .catch(() => undefined)
  await page.waitForURL(/loginform/)
  // Logs in on the page that is already showing the login form, so that what follows is the way on
  // from there and not a fresh start.
  await passLogin(page, 'A1004')
  await top(page).getByText('我的待办').waitFor()
  // Being led to the login is all that may be noticed: a single toast about the login state fails
  // the test.
  expect(told).toEqual([])
})

test('a link shows other websites to nobody who has not logged in', async () => {
  const { page } = await phone()
  await page.addInitScript(() => localStorage.setItem('launchFlag', 'true'))
  for (const path of ['pagesC/vpagesA/weboutlink/index?linkSrc', 'pagesD/qualityImprovement/group/weblink?url']) {
    // The two addresses differ only behind the `#`, and going from one to the other would not load
    // the app again. The blank page in between makes each a start of its own.
    await page.goto('about:blank')
    await page.goto(`${address}/#/${path}=${encodeURIComponent(`${address}/files/story-1.html`)}`)
    await page.waitForURL(/loginform/)
    expect(await page.locator('iframe').count()).toBe(0)
  }
})
