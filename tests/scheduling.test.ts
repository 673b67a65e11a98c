/*
 * Publishes a week of shifts for a district by repeating the previous one, then checks it in the
 * database, in the calendar and in the record. All dates derive from the last day already planned,
 * so at least one schedule must exist.
 */
import { expect, test } from 'vitest'
import { eq } from 'drizzle-orm'
import { db } from '../server/core/database'
import { addDays } from '../server/core/dates'
import { schedules } from '../server/features/scheduling/tables'
import { logIn, tap, top, visit } from './browser'

test('a district goes on as last week, and sees what it has published', async () => {
  const { page, faults } = await logIn('B1001')
  const planned = () => db.select().from(schedules).where(eq(schedules.orgId, 'district-1')).all()
  // Dates written year first sort correctly as plain text.
  const last = planned()
    .map(({ endTime }) => endTime)
    .sort()
    .at(-1)!
  await visit(page, '/pagesB/vpageA/personSchedu/index')
  await tap(page, '新建排班')

  // A day that is taken says so at once, and the range can begin on the next tap.
  const day = (date: string) => top(page).getByRole('button', { name: date })
  const free = addDays(last, 1)
  await day(free).waitFor()
  // If the free day is the first of a month, as 2024-06-01 after 2024-05-31, the taken one is a
  // page back.
  if (!(await day(last).count())) await tap(page, '上个月')
  await day(last).click()
  await page.getByText('不能选择已排班的日期').waitFor()

  await tap(page, '沿用上周排班')
  await top(page).getByText('综采一队生产一班').waitFor()
  await tap(page, '去排班')
  await tap(page, '发布排班')
  await page.getByText('发布成功').waitFor()
  // Both ends count, so six days later makes a full week.
  expect(planned()).toContainEqual(expect.objectContaining({ beginTime: free, endTime: addDays(free, 6) }))

  await top(page)
    .locator('[aria-pressed=true]', { hasText: free.slice(8) })
    .waitFor()
  await top(page).getByText('综采一队生产一班').waitFor()
  await tap(page, '查看排班记录')
  const first = top(page).getByRole('columnheader').nth(1)
  // 2024-05-06 becomes 5.6, without leading zeros, as the column heading writes it.
  const written = free.slice(5).split('-').map(Number).join('.')
  await expect.poll(() => first.innerText()).toMatch(new RegExp(`\\s${written}$`))
  expect(faults).toEqual([])
})
