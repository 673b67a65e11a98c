// @vitest-environment happy-dom
import { beforeAll, expect, test } from 'vitest'
import { answerWith, open, record, startWholeApp, tap } from '../../../tests/wholeApp'
import { relaunch } from '../../platform/navigator'
import { stack } from '../../platform/stack'
import { storage } from '../../platform/storage'
import { soon, top } from '../../testing'

beforeAll(startWholeApp)

const banner = (name: string, isDisable: number) => ({ banner: `/${name}.png`, link: '/activity/index', isDisable })
/**
 * Only the middle one has `isDisable` 0. The district's home shows all three, the leader's leaves
 * that one out and shows two.
 */
const banners = [banner('a', 1), banner('b', 0), banner('c', 1)]

// In the last row a single banner is offered, and the tap is expected to lead to the culture page
// although the banner's link names the activities.
test.each([
  ['/pagesB', banners, 3, '/pagesB/vpageA/activity/index'],
  ['/pagesC', banners, 2, '/pagesC/vpagesA/activity/index'],
  ['/pagesC', banners.slice(0, 1), 1, '/pagesC/vpagesA/culture/index'],
])('the home in %s shows of its banners those that are meant for it', async (tree, offered, count, page) => {
  answerWith('/Banner/query', offered)
  localStorage.launchFlag = 'true'
  await open(`${tree}/vpage/index/index`)
  const shown = () => [...top().querySelectorAll<HTMLElement>('.banners img')]
  await soon(() => expect(shown()).toHaveLength(count))
  shown()[0]!.click()
  expect(stack.at(-1)!.page.path).toBe(page)
})

// The page itself opens without a login. Only the tap on something personal must lead to the login
// form.
test('whoever is not logged in finds the login behind everything', async () => {
  localStorage.LOGIN_USER = 'false'
  relaunch('/pagesC/vpage/info/center')
  await soon(() => expect(top().textContent).toContain('我的考勤'))
  await tap('我的考勤')
  expect(stack.at(-1)!.page.path).toBe('/pages/info/loginform')
  // The tests of this file share one `localStorage`, so the login is put back for those that
  // follow.
  localStorage.LOGIN_USER = 'true'
})

// Both rows answer with the same `applyState`, so whether it is handed on can depend only on the
// list from which the application was opened.
test.each([
  ['2', '4', true],
  ['3', '4', false],
])(
  'an application on list %s is opened with its state, as long as something can be done with it',
  async (scope, applyState, isTold) => {
    record('/Apply/pageQuery', { flowClass: '请假申请', id: 'applied', sourceId: 'leave', applyState })
    await open('/pagesC/vpage/backlog/index')
    await tap('我的待办', scope === '2' ? '我发起的' : '已完成', '请假申请')
    await soon(() => expect(stack.at(-1)!.page.path).toBe('/pagesC/vpagesB/myCreation/leave/detail'))
    expect(stack.at(-1)!.query).toMatchObject({ applyId: 'applied', sourceId: 'leave' })
    // Looks for the key and not its value, since for a finished application the state must be
    // absent from the query altogether.
    expect('applyState' in stack.at(-1)!.query).toBe(isTold)
  },
)

test('whoever has done some work comes back to the work that is left', async () => {
  // The third argument brings up the tasks, among them 每月考核.
  await open('/pagesC/vpage/backlog/index', {}, 'task')
  expect(top().textContent).toContain('每月考核')
  relaunch('/start')
  // This visit goes without 'task', so what that argument brought up before must not be shown
  // again.
  await open('/pagesC/vpage/backlog/index')
  expect(top().textContent).not.toContain('每月考核')
})

test('a new version is offered before anything else', async () => {
  // While an update is on offer the start page shows it. Once the answer says there is none, the
  // same page must lead on to the home.
  record('/version/seupdate', { isUpdate: true, note: '修复问题' })
  await open('/pages/index/index')
  await soon(() => expect(top().textContent).toContain('更新提示'))
  record('/version/seupdate', { isUpdate: false })
  relaunch('/pages/index/index')
  await soon(() => expect(stack.at(-1)!.page.path).toBe('/pagesC/vpage/index/index'))
})

test('the next visit begins with the picture that the user has now', async () => {
  record('/User/findById', { avatar: '/files/new.png' })
  await open('/pagesC/vpage/info/center')
  // The stored picture has to become the one from the server just by opening the personal centre,
  // without a new login.
  await soon(() => expect(storage.get('userLogo')).toBe('/files/new.png'))
})
