// @vitest-environment happy-dom
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { back, push } from '../../platform/navigator'
import { pageWith, settled, soon, startApp, top } from '../../testing'
import { pages } from './pages'

const leave = { name: '梁宏伟', createdTime: '2026-03-05 08:00:00', leaveReason: '复查', fliePath: [], status: 4 }
/**
 * What the server holds now; undefined stands for a record that it cannot find.
 */
let record: typeof leave | undefined

const buttons = () => [...top().querySelectorAll('.page-footer button')].map(({ textContent }) => textContent)
const stamp = () => top().querySelector('.stamp')?.getAttribute('alt')

beforeAll(() => {
  // Reads `record` anew at each request, so a test changes the server by assigning to it. Without
  // a record the leave address answers code 1 and the message; other addresses get an empty object
  // with code 0.
  vi.stubGlobal('fetch', async (address: string) => {
    const reply = (data: unknown) => new Response(JSON.stringify({ code: data ? 0 : 1, msg: '记录不存在', data }))
    return reply(address.includes('/LeaveDetail/') ? record : {})
  })
  startApp([pageWith('/start'), ...pages])
})
// A fresh copy each time, since the tests replace the record and one even removes it.
beforeEach(() => (record = { ...leave }))

test('nothing can be decided on an application that could not be loaded', async () => {
  record = undefined
  push('/pagesC/vpagesB/check/leaveApplication', { sourceId: 'leave-1', taskId: 'task-1' })
  await soon(() => expect(top().textContent).toContain('记录不存在'))
  expect(buttons()).toEqual([])
  record = { ...leave, status: 1 }
  // The button in the alert loads again on the same page; the decision may appear only after that
  // succeeds.
  top().querySelector<HTMLElement>('[role=alert] button')!.click()
  await soon(() => expect(buttons()).toEqual(['驳回', '同意']))
})

test('once a refused application is corrected, its page shows it as it is now', async () => {
  push('/pagesA/vpageB/myCreation/leave/detail', { sourceId: 'leave-1', applyState: 4 })
  await soon(() => expect(buttons()).toEqual(['重新编辑']))
  expect(stamp()).toBe('驳回')
  push('/start')
  await settled()
  // Changed while the page lies beneath another, so only a new request on the way back can show
  // it.
  record = { ...leave, status: 1, leaveReason: '住院' }
  back()
  await soon(() => expect(buttons()).toEqual(['撤销']))
  // Undefined means that there is no stamp element at all in state 1.
  expect([stamp(), top().textContent!.includes('住院')]).toEqual([undefined, true])
})
