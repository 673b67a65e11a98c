/*
 * Checks that lost requests and files cost the user neither input nor pages. Routes abort or delay
 * single requests, and `setOffline` cuts the whole browser context off. Afterwards the tests look
 * at what the form still holds, what the server has counted, or whether the page opens after all.
 */
import { expect, test } from 'vitest'
import { address, logIn, phone, top } from './browser'

test('whoever sends again because the answer got lost has asked once', async () => {
  const { page, settled } = await logIn('A1003')
  // Counts the leave requests in the approval list. The reload makes the app start anew, so the
  // number does not come from a list it still holds in memory.
  const own = async () => {
    await page.goto(`${address}/#/pagesA/vpage/backlog/index`)
    await page.reload()
    await top(page).getByRole('tab', { name: '审批待办' }).click()
    await settled()
    return top(page).getByText('请假申请').count()
  }
  const before = await own()
  await page.goto(`${address}/#/pagesA/vpageA/leave/leave`)
  await top(page).getByText('事假').waitFor()
  await top(page).getByPlaceholder('请输入').fill('家中有事')
  await page.route(
    '**/LeaveDetail/addAudit',
    async route => {
      // What is typed while the form is on its way would not arrive.
      await top(page).getByPlaceholder('请输入').click({ force: true })
      await page.keyboard.type('，急')
      await page.getByText('请勿重复点击').waitFor()
      // Whoever goes back would lose it when nothing comes of it.
      await page.goBack()
      await page.getByText('正在提交，请稍候').waitFor()
      // Whoever insists can, but not once there is an answer.
      await page.goBack()
      await page.getByRole('button', { name: '离开' }).waitFor()
      // The server receives and handles the request, then the page is denied its answer. The user
      // sees a failure although the leave is stored.
      await route.fetch()
      await route.abort()
    },
    { times: 1 },
  )
  await top(page).getByRole('button', { name: '确定' }).click()
  await page.getByText('网络连接失败，请稍后重试').waitFor()
  // The question whether to leave belongs to the pending request and has to vanish once that has
  // ended.
  await page.getByRole('button', { name: '离开' }).waitFor({ state: 'hidden' })
  await expect.poll(() => top(page).getByPlaceholder('请输入').inputValue()).toBe('家中有事')
  // Whatever is corrected meanwhile, and whatever else gets through.
  await top(page).getByPlaceholder('请输入').fill('家中有急事')
  await top(page).getByRole('button', { name: '确定' }).click()
  await page.getByText('之前提交的内容已保存，本次修改未生效').waitFor()
  expect(await page.getByText('添加成功').count()).toBe(0)
  // Two submissions, the second with a different text, still add up to one request for leave.
  expect(await own()).toBe(before + 1)
})

test('a message that a photo could not be sent goes with the back key, and the form stays', async () => {
  const { page, context } = await logIn('C1003')
  await page.goto(`${address}/#/pagesC/vpagesA/hiddenDanger/hiddenDanger`)
  await top(page).getByPlaceholder('请输入').first().fill('顶板淋水')
  await context.setOffline(true)
  const picker = page.waitForEvent('filechooser')
  await top(page).locator('.van-icon-photograph').click()
  await (await picker).setFiles({ name: 'roof.png', mimeType: 'image/png', buffer: await page.screenshot() })
  const message = page.getByText('网络连接失败')
  await message.waitFor()
  // The first step back closes only the message; the text and the failed photo have to be there
  // afterwards.
  await page.goBack()
  await message.waitFor({ state: 'hidden' })
  await expect.poll(() => top(page).getByPlaceholder('请输入').first().inputValue()).toBe('顶板淋水')
  await top(page).getByText('点击重试').waitFor()
})

test('icons that could not be loaded come with the signal', async () => {
  const { page, context } = await phone()
  const icons = '**/icons.woff2'
  await context.route(icons, route => route.abort(), { times: 1 })
  // Listening starts before the page is opened, and waiting for the failure proves that the first
  // attempt was really lost.
  const lost = page.waitForEvent('requestfailed', request => request.url().endsWith('icons.woff2'))
  await page.goto(`${address}/#/pagesA/vpageA/hiddenDanger/hiddenDanger`)
  await lost
  await expect.poll(() => page.evaluate(() => [...document.fonts].map(({ status }) => status))).toContain('loaded')
})

test('a page opens although one of its files got lost on the way', async () => {
  const { page, context } = await logIn('A1001')
  let isLost = false
  await context.route('**/assets/issues-*.js', async route => {
    // Only the first request made by `fetch` is dropped. Loads of another type, such as a script,
    // and all later ones pass.
    if (isLost || route.request().resourceType() !== 'fetch') return route.continue()
    isLost = true
    await route.abort()
  })
  await page.evaluate(() => void (location.hash = '/pagesA/vpageA/hiddenDanger/hiddenDanger'))
  await top(page).getByText('隐患描述').waitFor()
})

test('a page that was never opened opens without signal, once the app has had some', async () => {
  const files = (await (await fetch(`${address}/pages.json`)).json()) as string[]
  const { page, context } = await logIn('A1001')
  const brought = page.waitForEvent('requestfinished', {
    // The last file in the list stands for all of them: once it has arrived, the signal may go.
    predicate: request => request.url().endsWith(files.at(-1)!),
  })
  await brought
  await context.setOffline(true)
  // Changing the hash loads no new document, which would fail without a signal.
  await page.evaluate(() => void (location.hash = '/pagesC/vpagesA/hiddenDanger/hiddenDanger'))
  await top(page).getByText('隐患描述').waitFor()
})
