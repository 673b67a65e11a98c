/*
 * Follows one fault of a device through three roles. The member reports it in a check, the
 * district's home page counts it, the member puts it right, and the leader reads both descriptions
 * in the record. The count is compared with the one taken before the report: it goes from n to n +
 * 1 and back to n, so the steps can't change places.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { logIn, sign, tap, top, visit } from './browser'
import { openFault, putRight } from './putRight'

/** How many devices a home page counts as abnormal. */
async function abnormal(page: Page, home: string): Promise<number> {
  await visit(page, home)
  // `visit` changes only what follows the #, which loads no document. The reload starts the app
  // anew, so that the count isn't one from before.
  await page.reload()
  const card = top(page).getByRole('button', { name: /设备异常\s*\d/ })
  return Number(/\d+/.exec(await card.innerText())![0])
}

test('a member finds a leak and signs, the district sees it, and the record tells how it was put right', async () => {
  const [member, district] = await Promise.all(['A1001', 'B1001'].map(who => logIn(who)))
  const { page, faults } = member!
  const before = await abnormal(district!.page, '/pagesB/vpage/index/index')

  await visit(page, '/pagesD/deviceManagement/deviceCheck/index')
  const open = top(page)
    .getByRole('listitem')
    .filter({ hasNotText: /^$/ })
    .filter({ hasNot: page.getByAltText('已点检') })
  // Read before the check is sent: the locator is looked up anew at each use, and leaves out
  // devices that are already checked.
  const name = await open.first().locator('.title').innerText()
  await open.first().getByRole('button').click()
  await top(page).getByRole('switch', { name: '润滑系统异常' }).click()
  await tap(page, '提交并确认')
  await tap(page, '重写')
  await sign(page)
  await tap(page, '确定')
  await page.getByText('点检异常的异常描述不能为空').waitFor()
  await top(page).getByLabel('异常描述').fill('减速器渗油')
  await tap(page, '提交并确认')
  await tap(page, '确定')
  await page.getByText('点检任务提交成功！').waitFor()
  expect(await abnormal(district!.page, '/pagesB/vpage/index/index')).toBe(before + 1)

  // Whoever is liable for the device puts it right.
  await openFault(page, name)
  await top(page).getByText('减速器渗油').waitFor()
  await putRight(page, '已更换密封垫')
  expect(await abnormal(district!.page, '/pagesB/vpage/index/index')).toBe(before)

  // The leader reads the whole story, and has it written as a report.
  const leader = (await logIn('C1001')).page
  await visit(leader, '/pagesD/deviceManagement/checkRecord/index')
  await top(leader).getByRole('button').filter({ hasText: name }).first().click()
  await top(leader).getByText('减速器渗油').waitFor()
  await top(leader).getByText('已更换密封垫').waitFor()
  await tap(leader, '···')
  await tap(leader, '预览')
  const paper = top(leader).locator('canvas').first()
  await paper.waitFor()
  const width = async () => (await paper.boundingBox())!.width
  const [opened, screen] = [await width(), leader.viewportSize()!.width]
  await paper.dblclick({ position: { x: 100, y: 100 } })
  // The double tap switches between the whole sheet and an enlarged one, whichever it opened with.
  // So exactly one of the two widths exceeds the screen: on one of 390, say, 390 and 780 leave
  // one.
  await expect.poll(async () => [opened, await width()].filter(wide => wide > screen)).toHaveLength(1)

  await visit(leader, '/pagesD/deviceManagement/maintenance/index')
  await top(leader).getByRole('button').filter({ hasText: '上一次保养时间' }).first().getByAltText('保养').waitFor()
  expect(faults).toEqual([])
})
