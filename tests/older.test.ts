import { expect, test } from 'vitest'
import { logIn, tap, top, visit } from './browser'

/** Takes away what web views of 2020 do not have. */
function forget(): void {
  const missing: [object, string[]][] = [
    [Array.prototype, ['at', 'findLast', 'findLastIndex', 'toSorted', 'toReversed', 'toSpliced', 'with']],
    [String.prototype, ['at']],
    [Object, ['hasOwn', 'groupBy']],
    [Promise, ['withResolvers', 'any']],
    [AbortSignal, ['timeout', 'any']],
    [Crypto.prototype, ['randomUUID']],
    [HTMLElement.prototype, ['inert']],
    [window, ['structuredClone', 'scheduler']],
  ]
  for (const [owner, names] of missing) for (const name of names) delete (owner as Record<string, unknown>)[name]
}

test('the app works in a web view of 2020', async () => {
  const { page, faults } = await logIn('A1004', forget)
  await visit(page, '/pagesA/vpageA/leave/leave')
  await top(page).getByPlaceholder('请输入').fill('家中有事')
  await tap(page, '确定')
  await page.getByText('添加成功').waitFor()
  await visit(page, '/pagesA/vpage/backlog/index')
  await top(page).getByRole('tab', { name: '审批待办' }).click()
  await top(page).getByText('请假申请').first().click()
  await top(page).getByText('家中有事').waitFor()
  expect(faults).toEqual([])
})
