/*
 * Moves users to other teams and roles by writing to the server's database while their phones are
 * signed in, and checks that the open page catches up. The page learns of a change when a
 * `visibilitychange` event is sent to it, or when it is reloaded. A change must therefore be
 * written first, and the page is polled afterwards because neither helper waits for it to react.
 */
import { eq } from 'drizzle-orm'
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { db } from '../server/core/database'
import { attendances } from '../server/features/attendance/tables'
import { usersOf } from '../server/features/directory/service'
import { users } from '../server/features/directory/tables'
import { logIn, tap, top, visit } from './browser'

/** People change teams and roles in the database itself. */
const change = (who: string, values: Partial<typeof users.$inferInsert>) =>
  db
    .update(users)
    .set(values)
    .where(eq(users.id, `user-${who}`))
    .run()
/**
 * `document.hidden` is not touched, so the page sees a return to the front although it has been
 * visible all along.
 */
const comeBack = (page: Page) => page.evaluate(() => void document.dispatchEvent(new Event('visibilitychange')))
const stored = (page: Page, key: string) => page.evaluate(key => localStorage.getItem(key), key)

test('a phone follows its owner to another team and into another role, and no form is lost on the way', async () => {
  // Whoever has signed in stays with his team until the end of the day.
  db.delete(attendances).where(eq(attendances.userId, 'user-A1005')).run()
  const { page, faults } = await logIn('A1005')
  await tap(page, '请假申请')
  await top(page).getByText('事假').waitFor()
  await top(page).getByPlaceholder('请输入').fill('搬家')
  change('A1005', { orgId: 'team-1-2' })
  await comeBack(page)
  // Once the new team is stored, the refresh has demonstrably happened. Without this wait the next
  // check could read the form before anything had threatened it.
  await expect.poll(() => stored(page, 'orgIDs')).toBe('team-1-2')
  expect(await top(page).getByPlaceholder('请输入').inputValue()).toBe('搬家')
  await tap(page, '确定')
  await page.getByText('添加成功').waitFor()

  // His new leader decides, and then he leads himself.
  const leader = await logIn('C1002')
  await visit(leader.page, '/pagesC/vpage/backlog/index')
  await top(leader.page).getByText('请假申请').first().click()
  await top(leader.page).getByText('搬家').waitFor()
  change('A1005', { role: 2 })
  await comeBack(page)
  await page.waitForURL(/pagesC\/vpage\/index/)
  await top(page).getByText('今日出勤').first().waitFor()
  expect(faults).toEqual([])
})

test('a leader who changes teams calls the roll of the new one, at once or when the app starts', async () => {
  const { page } = await logIn('C1003')
  const callsRollOf = async (teamId: string) => {
    const names = usersOf([teamId]).map(({ name }) => name)
    const called = async () => await top(page).getByRole('article').allInnerTexts()
    const isOurs = (text: string) => names.some(name => text.includes(name))
    // One article that contains a member's name is enough. While no article is shown the list is
    // empty, which does not contain `true`, so the poll goes on.
    await expect.poll(async () => (await called()).map(isOurs)).toContain(true)
  }
  await visit(page, '/pagesC/vpagesA/signIn/index')
  await callsRollOf('team-1-3')
  // He has begun to look around.
  await tap(page, '列表模式')
  await tap(page, '卡片模式')
  change('C1003', { orgId: 'team-2-1' })
  await comeBack(page)
  await callsRollOf('team-2-1')
  change('C1003', { orgId: 'team-2-2' })
  // No event is sent this time: the reload alone has to bring the new team.
  await page.reload()
  await callsRollOf('team-2-2')
})
