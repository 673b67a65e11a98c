import type { Page } from 'playwright-core'
import { afterAll, expect, test, vi } from 'vitest'
import { sign, tap, top, visit } from './browser'
import { itIs, phoneOf } from './clock'
import { openFault, putRight } from './putRight'

// Before the server starts, and fills the database with records around that day. A Tuesday.
vi.hoisted(() => {
  vi.useFakeTimers({ toFake: ['Date'], shouldAdvanceTime: true, now: new Date('2027-03-16T08:10:00+08:00') })
})
afterAll(() => void vi.useRealTimers())

const device = { id: 'device-1-1', name: '采煤机', code: 'CMJ-001' }

/** Opens the check of the device, changes what has to be changed, and signs. */
async function check(page: Page, change = async () => {}): Promise<void> {
  await visit(page, `/pagesD/deviceManagement/deviceCheck/details?id=${device.id}`)
  await top(page).getByRole('switch', { name: '外观及连接螺栓异常' }).waitFor()
  await change()
  await tap(page, '提交并确认')
  await tap(page, '重写')
  await sign(page)
  await tap(page, '确定')
  await page.getByText('点检任务提交成功！').waitFor()
}
const report = (page: Page, words: string) => async () => {
  await top(page).getByRole('switch', { name: '外观及连接螺栓异常' }).click()
  await top(page).getByLabel('异常描述').fill(words)
}

/**
 * What each role reads of the device: whether something is wrong with it now, and how often its bolts were fine, loose
 * and missed.
 */
async function readBy(page: Page, tree: string): Promise<{ isAbnormal: boolean; bolts: string }> {
  await visit(page, `${tree}/secondaryPage/equipmentAbnormality/index`)
  await page.reload()
  await top(page).getByText('异常项:').first().waitFor()
  const isAbnormal = (await top(page).getByRole('button').filter({ hasText: device.name }).count()) > 0
  await visit(page, '/pagesD/deviceManagement/checkSummary')
  await top(page).getByRole('button', { name: device.code }).click()
  const counts = top(page).getByRole('row').filter({ hasText: '外观及连接螺栓' }).getByLabel(/^正常/)
  return { isAbnormal, bolts: (await counts.getAttribute('aria-label'))! }
}

test('a fault is reported, seen again by a colleague, put right and found again, and all roles read the same', async () => {
  const [member, leader, district] = [await phoneOf('A1001'), await phoneOf('C1001'), await phoneOf('B1001')]
  const morningOf = (day: string) => itIs(`2027-03-${day}T08:10:00`, member, leader, district)
  const read = async () => {
    const [mine, ...others] = await Promise.all([
      readBy(member, '/pagesA/vpageA'),
      readBy(leader, '/pagesC/vpagesA'),
      readBy(district, '/pagesB/vpageA'),
    ])
    expect(others).toEqual([mine, mine])
    return mine!
  }
  const numbers = ({ bolts }: { bolts: string }) => bolts.match(/\d+/g)!.map(Number)
  const [normal, abnormal, missed] = numbers(await read()) as [number, number, number]

  await check(member, report(member, '螺栓松动'))
  expect(await read()).toMatchObject({ isAbnormal: true })

  // The next day the leader signs without touching anything: what is known stays known.
  await morningOf('17')
  await check(leader)
  const known = await read()
  expect([known.isAbnormal, ...numbers(known)]).toEqual([true, normal, abnormal + 2, missed])

  await morningOf('18')
  await openFault(member, device.name)
  await putRight(member, '已紧固')
  await check(member)
  const handled = await read()
  expect([handled.isAbnormal, ...numbers(handled)]).toEqual([false, normal + 1, abnormal + 2, missed])

  await morningOf('19')
  await check(leader, report(leader, '螺栓又松动'))
  expect(await read()).toMatchObject({ isAbnormal: true })
  await openFault(member, device.name)
  await top(member).getByText('螺栓又松动').waitFor()

  // The whole story, each day in its own words.
  await visit(district, '/pagesD/deviceManagement/checkRecord/index')
  await top(district).getByRole('button').filter({ hasText: device.code }).click()
  await expect.poll(() => top(district).getByText('异常1项').count()).toBe(3)
})
