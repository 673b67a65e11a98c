import type { Page } from 'playwright-core'
import { afterAll, expect, test, vi } from 'vitest'
import { logIn, tap, top, visit } from './browser'

const people = { member: 'A1001', leader: 'C1001', district: 'B1001' }
type Who = keyof typeof people
const list: Record<Who, string> = {
  member: '/pagesA/vpageA/secondaryPage/equipmentAbnormality/index',
  leader: '/pagesC/vpagesA/secondaryPage/equipmentAbnormality/index',
  district: '/pagesB/vpageA/secondaryPage/equipmentAbnormality/index',
}
afterAll(() => void vi.useRealTimers())

test('a fault is reported, seen again by a colleague, put right and found again, and all read the same', async () => {
  const opened = await Promise.all(
    (Object.keys(people) as Who[]).map(async who => [who, await logIn(people[who])] as const),
  )
  const pages = Object.fromEntries(opened.map(([who, { page }]) => [who, page])) as Record<Who, Page>
  const start = Date.now()
  for (const page of Object.values(pages)) await page.clock.install()

  /** So many days later at half past eight, for the server and on every phone. */
  async function passDays(days: number): Promise<void> {
    const morning = new Date(start + days * 86_400_000).setHours(8, 30, 0, 0)
    vi.useFakeTimers({ toFake: ['Date'], now: morning })
    for (const page of Object.values(pages)) await page.clock.setSystemTime(morning)
  }
  async function check(page: Page, words?: string): Promise<void> {
    await visit(page, '/pagesD/deviceManagement/deviceCheck/details?id=device-1-1')
    await page.reload()
    if (words) {
      const oil = top(page).getByRole('switch', { name: '润滑系统异常' })
      if ((await oil.getAttribute('aria-checked')) === 'false') await oil.click()
      await top(page).getByLabel('异常描述').fill(words)
    }
    await tap(page, '提交并确认')
    await top(page).getByText('本次确认：每天3项', { exact: true }).waitFor()
    await tap(page, '确定')
    await page.getByText('点检任务提交成功！').waitFor()
  }
  /** What each of them reads about the device. */
  const read = () =>
    Promise.all(
      (Object.keys(people) as Who[]).map(async who => {
        await visit(pages[who], list[who])
        await pages[who].reload()
        await top(pages[who]).getByRole('button').filter({ hasText: '异常项' }).first().waitFor()
        const device = top(pages[who]).getByRole('button').filter({ hasText: 'MG750/1940-WD' })
        if (!(await device.count())) return ''
        await device.first().click()
        await top(pages[who]).getByText('异常描述').first().waitFor()
        return (await top(pages[who]).getByRole('article').allInnerTexts()).join().replace(/\s+/g, ' ')
      }),
    )

  await passDays(1)
  await check(pages.member, '减速器渗油')
  await passDays(2)
  await check(pages.leader)
  const [seen, ...alike] = await read()
  expect(seen).toContain('减速器渗油')
  expect(alike).toEqual([seen, seen])

  await passDays(3)
  await visit(pages.member, '/pagesA/vpage/backlog/index')
  await pages.member.reload()
  const task = top(pages.member).getByRole('article').filter({ hasText: '点检处理异常' }).filter({ hasText: '采煤机' })
  await task.first().waitFor()
  expect(await task.count()).toBe(1)
  await task.click()
  await tap(pages.member, '去处理')
  await top(pages.member).getByText('处理人员', { exact: true }).click()
  await top(pages.member).locator('.van-popup:visible').getByText('确定').click()
  await tap(pages.member, '确定')
  await top(pages.member).getByText('重新处理').waitFor()
  await tap(pages.member, '确定')
  await pages.member.waitForURL(/backlog/)
  expect(await read()).toEqual(['', '', ''])

  await check(pages.leader, '又渗油')
  const [again, ...others] = await read()
  expect(again).toContain('又渗油')
  expect(others).toEqual([again, again])
  expect(opened.flatMap(([, { faults }]) => faults)).toEqual([])
})
