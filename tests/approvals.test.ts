/*
 * Follows one leave application through two people's browsers: the member hands it in, the leader
 * refuses, the member rewrites it and the leader agrees. A second page of the leader is opened
 * before the refusal and stays open, to meet an application that has changed meanwhile. The steps
 * build on one another, and the history read at the end has to show all four of them in order.
 */
import { expect, test } from 'vitest'
import { logIn, top, visit } from './browser'

/**
 * Typed once and searched for afterwards: it tells this leave from others that have the same title
 * in the lists.
 */
const reason = '回家参加妹妹婚礼'

test('a leave is asked for, refused, written again and agreed to', async () => {
  const member = await logIn('A1002')
  const leader = await logIn('C1001')
  const [his, hers] = [member.page, leader.page]

  await top(his).getByRole('button', { name: '请假申请' }).click()
  await top(his).getByText('事假').waitFor()
  // Sent without a reason, the form has to ask for one and stay open, as it is filled in next.
  await top(his).getByRole('button', { name: '确定' }).click()
  await top(his).getByText('请输入请假事由').waitFor()
  await top(his).getByPlaceholder('请输入').fill(reason)
  // The phone's back key closes the wheel, not the form.
  await top(his).getByText('请假类型').click()
  // The wheel must be open before going back, or the step back would leave the form itself.
  await top(his).getByText('病假').waitFor()
  await his.goBack()
  await top(his).getByText('病假').waitFor({ state: 'hidden' })
  await top(his).getByRole('button', { name: '确定' }).click()
  await his.getByText('添加成功').waitFor()

  // Starts from a reloaded list and takes the first leave in it. Waiting for the reason makes sure
  // that it is the right one before anything is decided.
  const decide = async (answer: '驳回' | '同意', words: string) => {
    await visit(hers, '/pagesC/vpage/backlog/index')
    await hers.reload()
    await top(hers).getByText('请假申请').first().click()
    await top(hers).getByText(reason).waitFor()
    await top(hers).getByRole('button', { name: answer }).click()
    await top(hers).getByPlaceholder('请输入审核意见').fill(words)
    await top(hers).getByRole('button', { name: '确认' }).click()
    await hers.getByText('审核成功').waitFor()
    await hers.waitForURL(/backlog/)
  }
  // This has to come before the refusal, so that the page still holds the first version when it is
  // used again further down.
  const { page: late } = await logIn('C1001')
  await visit(late, '/pagesC/vpage/backlog/index')
  await top(late).getByText('请假申请').first().click()
  await top(late).getByText(reason).waitFor()
  await decide('驳回', '当天有检修任务')

  // Nothing leads back to what has been decided, nor through the same list again.
  await hers.goBack()
  // One step back from the list has to arrive at the start page, past the form that was decided
  // on.
  await hers.waitForURL(/vpage\/index\/index/)

  const openOwn = async () => {
    await visit(his, '/pagesA/vpage/backlog/index')
    await top(his).getByRole('tab', { name: '审批待办' }).click()
    await top(his).getByText('请假申请').first().click()
    await top(his).getByText(reason).waitFor()
  }
  await openOwn()
  await top(his).getByAltText('驳回').waitFor()
  await top(his).getByText('当天有检修任务').waitFor()
  await top(his).getByRole('button', { name: '重新编辑' }).click()
  // `inputValue` reads what is there at the moment, and the old reason may be filled in a little
  // later, hence the poll.
  await expect.poll(() => top(his).getByPlaceholder('请输入').inputValue()).toBe(reason)
  await top(his).getByRole('button', { name: '确定' }).click()
  await his.getByText('更新成功').waitFor()

  // Who has had it open all the time agrees to what it is now.
  await top(late).getByRole('button', { name: '同意' }).click()
  // The first confirmation is turned down, since the step on this page has been decided already.
  // The page then shows the new version, and the second one goes through. The words are typed just
  // once, yet the history must have them, so they have to outlast the reload.
  await top(late).getByPlaceholder('请输入审核意见').fill('注意安全')
  await top(late).getByRole('button', { name: '确认' }).click()
  await late.getByText('该审批已处理').waitFor()
  await top(late).getByText('重新提交').waitFor()
  await top(late).getByRole('button', { name: '同意' }).click()
  await top(late).getByRole('button', { name: '确认' }).click()
  await late.getByText('审核成功').waitFor()
  await openOwn()
  const history = top(his).getByRole('listitem')
  // `allInnerTexts` does not wait for entries, so their number is awaited first.
  await expect.poll(() => history.count()).toBe(4)
  expect((await history.allInnerTexts()).map(text => text.replace(/\s+/g, ' '))).toEqual([
    expect.stringContaining('提交申请'),
    expect.stringContaining('不同意 当天有检修任务'),
    expect.stringContaining('重新提交'),
    expect.stringContaining('同意 注意安全'),
  ])
  expect([...member.faults, ...leader.faults]).toEqual([])
})
