/*
 * Takes one team from planning its shifts through a leave to its attendance, then compares the
 * figures that different people read. The team's size comes from the directory, so the expected
 * numbers follow the data. Each step needs the one before: the plan comes before the attendance,
 * and the leave has to be agreed to before the others are signed in.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { addDays, today } from '../server/core/dates'
import { usersOf } from '../server/features/directory/service'
import { chooseDay, logIn, loseAnswer, tap, top, visit } from './browser'

/** The numbers of a line such as 总人数: 10 实际考勤: 7 其他: 3 */
const numbersIn = async (page: Page, place: string) =>
  ((await top(page).locator(place).first().innerText()).match(/\d+/g) ?? []).map(Number)

test('a leader plans an empty team and calls it; member, leader and district read the same figures', async () => {
  // The first of the team will ask for leave, the others will be present. With ten people, `all`
  // is 10 and the figures below have to be 10, 9 and 1.
  const [ill, ...others] = usersOf(['team-2-3'])
  const all = others.length + 1
  const { page, settled } = await logIn('C1006')

  await visit(page, '/pagesC/vpagesA/personSchedu/index')
  await tap(page, '新建排班')
  await top(page).getByText('两班制').waitFor()
  // The plan covers seven days, today and the six after it. The page has to settle after the first
  // choice before the last day is chosen.
  await chooseDay(page, today())
  await settled()
  await chooseDay(page, addDays(today(), 6))
  await tap(page, '选择人员')
  await tap(page, '全选')
  await tap(page, `确定（已选${all}人）`)
  await tap(page, '去排班')
  await page.locator('.page.turned').waitFor()
  const names = top(page).locator('.rows th')
  // Tapping a name takes in its row, so the shift chosen next goes to the whole team.
  for (let row = 0; row < all; row++) await names.nth(row).click()
  await top(page).getByRole('button', { name: '设置班次' }).click()
  await top(page).getByText('白班', { exact: true }).click()
  // Set before the tap, and for one request only: the first publishing ends in the network
  // message, the second goes through. The page must keep the plan in between, and the count
  // afterwards has to be the team's size.
  await page.route('**/PersonScheduling/add', loseAnswer, { times: 1 })
  await tap(page, '发布排班')
  await page.getByText('网络连接失败，请稍后重试').waitFor()
  await tap(page, '发布排班')
  await page.getByText('发布成功').waitFor()
  await top(page).getByText(`白班：${all}人`).waitFor()

  const member = await logIn(ill!.jobNumber)
  await visit(member.page, '/pagesA/vpageA/leave/leave')
  await top(member.page).getByText('事假').waitFor()
  await top(member.page).getByPlaceholder('请输入').fill('家中老人住院')
  await tap(member.page, '确定')
  await member.page.getByText('添加成功').waitFor()
  await visit(page, '/pagesC/vpage/backlog/index')
  await top(page).getByText('请假申请').first().click()
  await top(page).getByText('家中老人住院').waitFor()
  await tap(page, '同意')
  await top(page).getByPlaceholder('请输入审核意见').fill('路上注意安全')
  await tap(page, '确认')
  await page.getByText('审核成功').waitFor()

  await visit(page, '/pagesC/vpagesA/signIn/index')
  // The leave already shows for the one who is away, so signing in the rest offers one person
  // fewer than the team has.
  await top(page).getByRole('article').filter({ hasText: ill!.name }).getByText('事假').waitFor()
  await tap(page, '批量签到')
  await tap(page, `保存为出勤状态(${all - 1})`)
  await page.getByText('签到成功').waitFor()
  // Total, present and other, in the order of the page. They are polled, since they may change
  // only after the message has appeared.
  await expect.poll(() => numbersIn(page, 'dl')).toEqual([all, all - 1, 1])

  await visit(page, '/pagesC/vpagesA/salary/index')
  await expect.poll(() => numbersIn(page, 'figure')).toEqual([all, all - 1, 1])

  const district = await logIn('B1003')
  await visit(district.page, '/pagesB/vpageA/signIn/signIn')
  // `numbersIn` takes every run of digits in the card. The 二 in the team's name is not matched by
  // `\d`, so the name adds no figure.
  const card = `button:has-text("掘进二队支护班")`
  await expect.poll(() => numbersIn(district.page, card)).toEqual([all, all - 1, 1])

  // The member's own page names the kind of leave, where the others count him under the rest.
  await visit(member.page, '/pagesA/vpageD/attendance/myAttendance')
  await top(member.page).getByText('出勤状态：事假').waitFor()
})
