/*
 * Drives the app in a browser through requests that get lost, and checks what is sent again, how
 * often and with which content. A test logs in, puts a route on one endpoint, acts until the
 * failure shows, then repeats the step, restarts the app or lets time pass. Each route has to be
 * in place before the action that sends the request. With `times: 1` it affects one request and
 * the repeat gets through; without it, it stays until `unroute`.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { address, logIn, loseAnswer, phone, sign, tap, top, visit } from './browser'

/** Closes the app and starts it anew. */
const restart = async (page: Page, path: string) => {
  // Going straight to another hash would keep the loaded document and everything in its memory.
  // The blank page in between forces a real load, while the browser's storage remains.
  await page.goto('about:blank')
  await page.goto(`${address}/#${path}`)
}
const HOME = '/pagesA/vpage/index/index'

test('study time that found no signal goes when the app starts again, once', async () => {
  const { page, settled } = await logIn('A1001')
  // Header and body are both kept, so that a repeat can be compared with the first attempt as a
  // whole. The event also fires for requests that a route then fails.
  const sent: [name: string | undefined, body: string | null][] = []
  page.on('request', request => {
    if (request.url().endsWith('/ReUserLearning/subLearning'))
      sent.push([request.headers()['request-name'], request.postData()])
  })
  await page.route('**/ReUserLearning/subLearning', loseAnswer, { times: 1 })
  await visit(page, '/pagesD/qualityImprovement/foreman/videoDetail?id=course-district-1-6')
  await top(page).getByText('课程简介').waitFor()
  await page.goBack()
  // Without this wait the first restart could come before there is anything to send again.
  await expect.poll(() => sent.length).toBe(1)
  await settled()
  // The first start has to send the kept study time, the second has to send nothing: one attempt
  // and one repeat make two entries.
  for (let start = 0; start < 2; start++) {
    await restart(page, HOME)
    await top(page).getByText('首页').first().waitFor()
    await settled()
  }
  // The first entry equals itself, so this checks that there are exactly two and that the second
  // repeats the first.
  expect(sent).toEqual([sent[0], sent[0]])
})

test('a paper whose time runs out while the app is closed is handed in, and not answered anew', async () => {
  const { page } = await logIn('A1002')
  // Installed before the app is loaded anew, so that its timers and dates follow a clock the test
  // can move.
  await page.clock.install()
  const papers = '/pagesD/qualityImprovement/foreman/exam/index'
  const open = () => top(page).getByRole('button', { name: '开始答题' }).first().click()
  await restart(page, papers)
  await open()
  await top(page).getByText('剩余时间').waitFor()
  await top(page).getByRole('button', { name: /^C/ }).click()
  // Stays in force over the restart, so no attempt to hand in gets through until the route is
  // removed below.
  await page.route('**/ExaminationUserPaperQuestions/add', route => route.abort())
  await page.goto('about:blank')
  // Thirty-one minutes pass while none of the app's code is loaded, so it can notice the end only
  // when it starts again.
  await page.clock.fastForward('31:00')
  await page.goto(`${address}/#${papers}`)
  await open()
  await top(page).getByText('考试时间已到，答案已保留，有信号时自动交卷').waitFor()
  expect(await top(page).getByText('剩余时间').count()).toBe(0)

  const refusal = '您已提交过本试卷，成绩以第一次提交为准'
  await page.unroute('**/ExaminationUserPaperQuestions/add')
  // A refusal arrives as an ordinary reply with HTTP status 200; only the `code` in its body says
  // that it failed.
  await page.route(
    '**/ExaminationUserPaperQuestions/add',
    route => route.fulfill({ json: { code: 400, msg: refusal, data: null } }),
    { times: 1 },
  )
  // Nothing is tapped here: the next attempt has to come by itself within these twenty seconds.
  await page.clock.fastForward('00:20')
  await top(page).getByText(refusal).waitFor()
})

test('a star that is tapped again after a lost answer is set, and the page beneath knows of all that follows', async () => {
  const { page, settled } = await logIn('A1001')
  await page.route('**/KnowledgeCollect/collect*', loseAnswer, { times: 1 })
  await visit(page, '/pagesD/qualityImprovement/foreman/search?blurry=压缩氧自救器佩戴实操')
  // Names match on a part by default, and 取消收藏 contains 收藏. Without `exact` the button that
  // removes the star would be found too.
  await top(page).getByRole('button', { name: '收藏', exact: true }).click()
  await page.getByText('网络连接失败，请稍后重试').waitFor()
  await top(page).getByRole('button', { name: '收藏', exact: true }).click()
  await page.getByText('收藏成功').waitFor()

  await top(page).getByRole('button', { name: '压缩氧自救器佩戴实操' }).click()
  await top(page).getByText('课程简介').waitFor()
  await top(page).getByRole('button', { name: '取消收藏', exact: true }).first().click()
  await page.getByText('取消收藏成功').waitFor()
  await page.goBack()
  // The star was removed on the page above. The search page has to show that after going back,
  // without being opened anew.
  await top(page).getByRole('button', { name: '收藏', exact: true }).waitFor()
  await settled()
})

test('a moment is posted once, when all of its photos are up, and only the lost one is sent again', async () => {
  const { page } = await logIn('A1001')
  await visit(page, '/pagesA/vpageA/activity/index')
  await top(page).locator('.card button').first().click()
  await top(page).getByText('活动简介').waitFor()
  const moments = top(page).locator('.moments > li')
  const before = await moments.count()
  let uploads = 0
  // Counts every attempt, the aborted one included. Of the three photos, the second to be
  // requested fails.
  await page.route('**/functionCommon/upload', route => (++uploads === 2 ? route.abort() : route.continue()))
  // The wait begins before the tap, since the event would be missed if it came first.
  const picker = page.waitForEvent('filechooser')
  await top(page).getByRole('button', { name: '上传照片' }).click()
  const buffer = await page.screenshot()
  await (await picker).setFiles(['1', '2', '3'].map(name => ({ name: `${name}.png`, mimeType: 'image/png', buffer })))
  await page.getByText('还有1个文件未上传').waitFor()

  // Set before the retry, because the retry sends the missing photo and then posts without another
  // tap.
  await page.route('**/SplendidMoment/add', loseAnswer, { times: 1 })
  await page.getByRole('button', { name: '重试' }).click()
  await page.getByText('网络连接失败，内容可能已经发布').waitFor()
  await page.getByRole('button', { name: '重试' }).click()
  await page.getByText('发布成功').waitFor()
  await expect.poll(() => moments.count()).toBe(before + 1)
  // Three first attempts and one repeat make four. The second retry concerns the post alone and
  // must not upload anything.
  expect(uploads).toBe(4)

  // Whoever gives up sees whether it has been posted.
  await page.route('**/SplendidMoment/add', loseAnswer, { times: 1 })
  const again = page.waitForEvent('filechooser')
  await top(page).getByRole('button', { name: '上传照片' }).click()
  await (await again).setFiles([{ name: '4.png', mimeType: 'image/png', buffer }])
  await page.getByText('内容可能已经发布').waitFor()
  await page.getByRole('button', { name: '取消' }).click()
  // The earlier post already made it `before + 1`. This one counts as well, although its answer
  // was lost and the user gave up.
  await expect.poll(() => moments.count()).toBe(before + 2)
})

test('scores that found no signal are sent again as they were typed', async () => {
  const { page, context } = await logIn('C1001')
  await visit(page, '/pagesC/vpagesA/assessmentToday/assessmentToday')
  const score = top(page).getByPlaceholder('输入分数').first()
  await score.fill('87.5')
  await context.setOffline(true)
  const confirm = top(page).getByRole('button', { name: '确认' })
  for (let tries = 0; tries < 2; tries++) {
    await confirm.click()
    await page.getByText('网络连接失败，请稍后重试').waitFor()
    // The message has to be gone before the next round, which would otherwise take the old one for
    // its own.
    await page.getByText('网络连接失败，请稍后重试').waitFor({ state: 'hidden' })
  }
  expect(await score.inputValue()).toBe('87.5')
  await context.setOffline(false)
  await confirm.click()
  await page.getByText('考核成功').waitFor()
  await page.reload()
  await expect.poll(() => score.inputValue()).toBe('87.5')
})

test('a score that was corrected after its answer got lost is the one that counts', async () => {
  const { page } = await logIn('C1003')
  await visit(page, '/pagesC/vpagesA/monthlyAssessment/monthlyAssessment')
  const score = top(page).getByPlaceholder('输入分数').first()
  // The field is filled only after loading, and `Number('')` would give 0 as the starting score.
  await expect.poll(() => score.inputValue()).not.toBe('')
  const sum = Number(await score.inputValue())
  await top(page).getByPlaceholder('备注').first().fill('按工时调整')
  const rows = '**/MonthlyAssess/query*'
  // While this is blocked, the page cannot learn from a fresh query what became of the first
  // attempt.
  await page.route(rows, route => route.abort())
  await page.route('**/MonthlyAssess/checkUpdate', loseAnswer, { times: 1 })
  const confirm = async (typed: number) => {
    await score.fill(String(typed))
    await tap(page, '确认')
  }
  // With a score of 90, the first attempt sends 91 and loses its answer, the second sends 92, and
  // 92 has to be there after the reload.
  await confirm(sum + 1)
  await page.getByText('网络连接失败，请稍后重试').waitFor()
  await page.unroute(rows)
  await confirm(sum + 2)
  await page.getByText('考核成功').waitFor()
  await page.reload()
  await expect.poll(() => score.inputValue()).toBe(String(sum + 2))
})

test('a code from a message is typed once, also when it finds no signal', async () => {
  const { page } = await phone()
  await page.goto(`${address}/#/pages/info/findpass`)
  await page.getByPlaceholder('手机号').fill('13800138000')
  await page.getByRole('button', { name: '发送验证码' }).click()
  await page.route('**/checkCode', route => route.abort(), { times: 1 })
  // No button follows: filling in the sixth digit is enough to send the code.
  await page.getByLabel('验证码').fill('123456')
  await page.getByText('网络连接失败，没有收到验证结果').waitFor()
  const sent = page.waitForRequest(request => request.url().endsWith('/checkCode'))
  await page.getByRole('button', { name: '重试' }).click()
  expect((await sent).postDataJSON()).toMatchObject({ code: '123456' })
})

test('a check is signed and counted once, whatever gets lost', async () => {
  const { page } = await logIn('A1001')
  await visit(page, '/pagesD/deviceManagement/deviceCheck/index')
  // Leaves out list items without text and those already marked as checked, so that `first()` is
  // one still to be done.
  const isOpen = { hasNotText: /^$/, hasNot: page.getByAltText('已点检') }
  await top(page).getByRole('listitem').filter(isOpen).first().getByRole('button').click()
  await tap(page, '提交并确认')
  await tap(page, '重写')
  await sign(page)
  await page.route('**/functionCommon/upload', route => route.abort(), { times: 1 })
  await tap(page, '确定')
  await page.getByText('还有1个文件未上传').waitFor()
  await page.getByRole('button', { name: '取消' }).click()
  await tap(page, '提交并确认')
  // The signature is still there after cancelling, so nobody has to sign a second time.
  await top(page).getByAltText('签名').waitFor()
  await page.route('**/DeviceCheckRecord/updateList', loseAnswer, { times: 1 })
  await tap(page, '确定')
  await page.getByText('网络连接失败，请稍后重试').waitFor()
  await tap(page, '提交并确认')
  await tap(page, '确定')
  await page.getByText('点检任务提交成功！').waitFor()
  expect(await page.locator('.van-dialog:visible').count()).toBe(0)
})
