/*
 * Plays one issued video series on two phones: the leader sends it to two members, one of them
 * signs its three chapters, and the leader then reads who has learned it. The order matters, since
 * the leader's counts of one and one come from A1001 having signed while A1002 did nothing. The
 * faults gathered by both logins are compared with an empty list at the very end.
 */
import { expect, test } from 'vitest'
import { logIn, tap, top, visit } from './browser'

const SERIES = '/pagesD/qualityImprovement/person/videoDetail?id=course-district-1-6'

test('a leader issues a series, a member studies and signs it, and both read the same progress', async () => {
  const [leader, member] = await Promise.all([logIn('C1001'), logIn('A1001')])
  const { page } = leader

  await visit(page, SERIES)
  await top(page)
    .locator('video')
    .evaluate((video: HTMLVideoElement) => video.play())
  await tap(page, '下发学习')
  // Beneath another page nothing is to be heard.
  await expect.poll(() => page.locator('video').evaluate((video: HTMLVideoElement) => video.paused)).toBe(true)
  // Pressed before a deadline is chosen, so the form has to ask for one instead of sending.
  await tap(page, '下发')
  await top(page).getByText('请选择截止时间！').waitFor()
  await top(page).getByText('学习截止时间', { exact: true }).click()
  await top(page).locator('.van-popup:visible').getByText('确定').click()
  await top(page).getByLabel('学习最短时长(s)').fill('2')
  await top(page).getByText('请选择成员').click()
  await top(page).getByRole('button', { name: '展开综采一队生产一班' }).click()
  await top(page).getByRole('checkbox', { name: /A1001/ }).click()
  await top(page).getByRole('checkbox', { name: /A1002/ }).click()
  await tap(page, '确认（2）')
  await top(page).getByText(/等2人/).waitFor()
  await tap(page, '下发')
  await page.getByText('下发成功！').waitFor()

  // The member finds it among what he has to learn, and signs chapter by chapter.
  const phone = member.page
  await visit(phone, '/pagesD/qualityImprovement/foreman/courseStudy?tabType=2')
  const card = top(phone).locator('.card', { hasText: '压缩氧自救器佩戴实操' }).first()
  await card.getByText('未学习').waitFor()
  await card.getByRole('button', { name: '压缩氧自救器佩戴实操' }).click()
  for (const chapter of ['1 打开自救器', '2 佩戴与撤离', '3 避灾路线']) {
    await tap(phone, chapter)
    await top(phone).getByText('学习签到倒计时：').waitFor()
    await tap(phone, '学习签到')
    const pad = top(phone).locator('.van-popup:visible')
    // The popup holds either a canvas to draw on or a picture. Without this wait, `count()` might
    // find neither yet and the drawing would be skipped.
    await pad.locator('canvas, img.pad').first().waitFor()
    if (await pad.locator('canvas').count()) {
      const { x, y } = (await pad.locator('canvas').boundingBox())!
      await phone.mouse.move(x + 40, y + 40)
      await phone.mouse.down()
      await phone.mouse.move(x + 160, y + 120, { steps: 5 })
      await phone.mouse.up()
    }
    // What is stored is shown, also when the course cannot be read anew.
    await phone.route(
      '**/KnowledgeBase/findByIdWithIsSign*',
      route => route.fulfill({ json: { code: 1, msg: '系统繁忙', data: null } }),
      { times: 1 },
    )
    await pad.getByRole('button', { name: '确定' }).click()
    await top(phone).getByRole('button', { name: '查看签名' }).waitFor()
  }
  await phone.goBack()
  await card.getByText('已学习').waitFor()

  await visit(page, '/pagesD/qualityImprovement/person/courseManagement')
  const issued = top(page).locator('.card', { hasText: '压缩氧自救器佩戴实操' }).first()
  // Issued to two and signed by one, which leaves 2 - 1 = 1.
  await issued.getByText('目前还有1人未开始学习').waitFor()
  await issued.getByRole('button', { name: '压缩氧自救器佩戴实操' }).click()
  await tap(page, '本节课已学名单：1人')
  await top(page).getByText('A1001').waitFor()
  await tap(page, '本节课未学名单：1人')
  await top(page).getByText('A1002').waitFor()
  // Back to the list, not to one more copy of it.
  await tap(page, '返回')
  await page.waitForURL(/courseManagement$/)
  // Had 返回 added another entry to the history, this step would end on the list or a chapter page
  // and not on the series from which everything began.
  await page.goBack()
  await page.waitForURL(/videoDetail/)

  expect([...leader.faults, ...member.faults]).toEqual([])
})
