// @vitest-environment happy-dom
import { beforeAll, beforeEach, expect, test } from 'vitest'
import {
  afresh,
  answerWith,
  asked,
  open,
  record,
  reply,
  sent,
  startWholeApp,
  taken,
  tap,
  told,
  write,
} from '../../../tests/wholeApp'
import { seen } from '../../components/testing'
import { back, relaunch } from '../../platform/navigator'
import { stack } from '../../platform/stack'
import { storage } from '../../platform/storage'
import { soon, top } from '../../testing'

// The filled `launchFlag` skips the introduction. The last test empties it for itself and fills it
// again.
beforeAll(() => {
  startWholeApp()
  Object.assign(localStorage, { userId: 'me', launchFlag: 'true' })
})
// Several tests compare `sent` as a whole, so requests of an earlier test must not linger in it.
beforeEach(() => {
  relaunch('/start')
  afresh()
})
const here = () => stack.at(-1)!.page.path

test('an album that is deleted leaves the list, once its owner has said so again', async () => {
  record('/ActivityPhotos/pageQuery', { id: 'album', title: '篮球赛' })
  await open('/pagesC/vpagesD/release/myRelease')
  // Cancelling must send nothing, which the next line checks before the deletion is confirmed.
  await tap('更多操作', '删除', '取消')
  expect(sent).toEqual([])
  // Keeps the row so that the end of the test can put it back. The empty list has to be in place
  // before the confirmation, because the page asks for its rows again after deleting.
  const albums = record('/ActivityPhotos/pageQuery')
  answerWith('/ActivityPhotos/pageQuery', [])
  await tap('更多操作', '删除', '确定')
  await soon(() => expect(seen()).toContain('暂无发布'))
  expect(sent).toEqual([{ name: 'DELETE /ActivityPhotos/deleteById', body: { id: 'album' } }])
  answerWith('/ActivityPhotos/pageQuery', [albums])
})

test('unread messages are counted anew after one was read, and after all were cleared', async () => {
  answerWith('/StationMessage/queryCount', 3)
  await open('/pagesC/vpagesA/message/index')
  expect(seen()).toContain('清除未读(3)')
  // Changed while the list is still open underneath. It can show 2 only by asking again once the
  // user comes back.
  answerWith('/StationMessage/queryCount', 2)
  await open('/pagesC/vpagesA/message/detail', { type: '1' })
  back()
  await soon(() => expect(seen()).toContain('清除未读(2)'))
  // Forgets the requests made so far, so that the checks below see only what clearing sends.
  afresh()
  await tap('清除未读', '再想想')
  expect(sent).toEqual([])
  answerWith('/StationMessage/queryCount', 0)
  await tap('清除未读', '是的')
  await soon(() => expect(seen()).not.toContain('(2)'))
  // Clearing is a GET, yet it changes something and so counts among what was sent.
  expect(sent).toEqual([{ name: 'GET /StationMessage/isReadByUserId', body: { userId: 'me' } }])
  expect(asked).toContain('/StationMessage/sortQuery')
})

test('the button of a to-do leads to the work, the card to its details', async () => {
  record('/DailyTask/queryApp', { directorId: 'me', status: 1 })
  // Both places are on the same card, so each round opens the backlog anew and clicks one of them.
  for (const [name, page] of [
    ['去处理', 'gohandle'],
    ['日常任务', 'detail'],
  ]) {
    await open('/pagesA/vpage/backlog/index')
    await soon(() => expect(seen()).toContain('去处理'))
    const found = [...top().querySelectorAll<HTMLElement>('.card button, .card h3')]
    // The whole trimmed text has to match, not just a part of it.
    found.find(({ textContent }) => textContent!.trim() === name)!.click()
    await soon(() => expect(here()).toBe(`/pagesA/vpageB/task/dailyTask/${page}`))
    relaunch('/start')
  }
})

test('each login tells where the phone gets its messages', async () => {
  storage.set('pushAddress', 'web-phone')
  await open('/pages/info/loginform')
  await write({ 请输入账号: 'A1001', 密码: 'Old12345' })
  // A refused login leaves the form open, so the second way to log in can be tried from the same
  // page.
  Object.assign(reply, { code: 1, msg: '密码错误' })
  await tap('立即登录')
  await soon(() => expect(told()).toBe('密码错误'))
  await tap('短信验证码登录')
  Object.assign(reply, { code: 0, msg: '' })
  await write({ 手机号: '13800000000' })
  await tap('发送验证码')
  Object.assign(reply, { code: 1, msg: '验证码错误' })
  // Nothing is tapped after this: the sixth digit alone sends the login.
  const code = top().querySelector('input')!
  code.value = '123456'
  code.dispatchEvent(new Event('input'))
  // The three are the login by password, the request for a code and the login by code. Only the
  // logins carry the address, hence `undefined` in the middle.
  await soon(() => expect(sent).toHaveLength(3))
  expect(taken().map(({ body }) => (body as { clientId?: string }).clientId)).toEqual([
    'web-phone',
    undefined,
    'web-phone',
  ])
})

test('a first start shows what the app is for, then the home of the user', async () => {
  localStorage.launchFlag = ''
  record('/version/seupdate', { isUpdate: false })
  await open('/pages/index/index')
  await soon(() => expect(top().querySelector('.van-swipe')).toBeTruthy())
  expect(here()).toBe('/pages/index/index')
  // Put back so that the introduction does not show up elsewhere.
  localStorage.launchFlag = 'true'
})
