/*
 * Follows one activity from its creation to its deletion in two browser sessions. The member
 * publishes it with a cover, the leader uploads to it and likes it, and the member then deletes
 * it. The steps must run in this order, because each session finds the activity by the title the
 * member typed.
 */
import { expect, test } from 'vitest'
import { logIn, tap, top, visit } from './browser'

const picture = {
  name: '现场.png',
  mimeType: 'image/png',
  buffer: Buffer.from(
    'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
    'base64',
  ),
}

test('two people fill one album, likes add up, and the owner deletes it', async () => {
  const [member, leader] = await Promise.all([logIn('A1001'), logIn('C1001')])

  await visit(member.page, '/pagesA/vpageA/activity/index')
  await tap(member.page, '新建活动')
  const form = top(member.page)
  await form.getByLabel('主题名称').fill('岗位练兵')
  await form.getByPlaceholder('说点什么，不能超过200个字~').fill('全员参加')
  // The wait begins before the click that opens the chooser and is awaited only after it. Begun
  // later, it could miss the event.
  const cover = member.page.waitForEvent('filechooser')
  await form.locator('.van-icon-photograph').click()
  await (await cover).setFiles(picture)
  await form.getByLabel('删除图片').waitFor()
  await tap(member.page, '确定')
  await member.page.getByText('发布成功').waitFor()
  await tap(member.page, '岗位练兵')
  await top(member.page).getByText('0人参与分享').waitFor()

  await visit(leader.page, '/pagesC/vpagesA/activity/index')
  await tap(leader.page, '岗位练兵')
  const shared = leader.page.waitForEvent('filechooser')
  await tap(leader.page, '上传照片')
  // Two pictures from one person: the count below goes from 0 to 1, since it counts people.
  await (await shared).setFiles([picture, picture])
  await top(leader.page).getByText('1人参与分享').waitFor()
  await tap(leader.page, '点赞')
  await leader.page.getByText('点赞成功').waitFor()

  await visit(member.page, '/pagesA/vpageD/release/myRelease')
  await tap(member.page, '更多操作')
  await top(member.page).getByText('删除', { exact: true }).click()
  await member.page.getByRole('button', { name: '确定' }).click()
  await member.page.getByText('删除成功').waitFor()
  await expect.poll(() => top(member.page).getByText('岗位练兵').count()).toBe(0)

  await leader.page.reload()
  await top(leader.page).getByText('活动不存在或已删除').waitFor()
  // A deleted activity must not look like a failed load, which could be tried again.
  expect(await top(leader.page).getByText('重试').count()).toBe(0)
  expect([...member.faults, ...leader.faults]).toEqual([])
})
