// @vitest-environment happy-dom
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { afresh, answerWith, open, questions, record, reply, sent, startWholeApp, tap } from '../../../tests/wholeApp'
import { search } from '../../../tests/visits'
import { seen } from '../../components/testing'
import { relaunch } from '../../platform/navigator'
import { stack } from '../../platform/stack'
import { storage } from '../../platform/storage'
import { soon, top } from '../../testing'

// The app is started once for all tests here, which therefore share localStorage and the prepared
// answers. The filled `launchFlag` skips the introduction. `fetch` is spied on so that a later
// test can swap what it answers.
beforeAll(() => {
  startWholeApp()
  vi.spyOn(globalThis, 'fetch')
  Object.assign(localStorage, { userId: 'me', launchFlag: 'true' })
  record('/version/seupdate', { isUpdate: false })
})
beforeEach(() => {
  relaunch('/start')
  afresh()
})
/**
 * Reads the stack at each call, so `soon` can repeat it until the page has changed.
 */
const here = () => stack.at(-1)!.page.path

// The role is text because localStorage holds nothing else. Roles 1 and 3 land in different trees.
// The last row is not logged in and ends at the login form whatever its role.
test.each([
  ['1', 'true', '/pagesA/vpage/index/index'],
  ['3', 'true', '/pagesB/vpage/index/index'],
  ['2', 'false', '/pages/info/loginform'],
])('after the first start with role %s, logged in: %s, the introduction leads to %s', async (role, isIn, page) => {
  Object.assign(localStorage, { authType: role, LOGIN_USER: isIn, launchFlag: '' })
  await open('/pages/index/index')
  await tap('立即体验')
  await soon(() => expect(here()).toBe(page))
  // localStorage is filled with text, but `storage.get` hands back a real boolean.
  expect(storage.get('launchFlag')).toBe(true)
  // It is shown once.
  relaunch('/pages/index/index')
  await soon(() => expect(here()).toBe(page))
  // Later tests need a user who is logged in, and the start without signal expects the tree of
  // role 2.
  Object.assign(localStorage, { authType: '2', LOGIN_USER: 'true' })
})

test('the page of a website shows the one that it was opened with', async () => {
  await open('/pagesC/vpagesA/weboutlink/index', { linkSrc: 'https://mine.example/rules' })
  // `soon` tries again as long as its callback throws, so the frame is certain to exist
  // afterwards.
  const frame = await soon(() => {
    const found = top().querySelector('iframe')
    if (!found) throw new Error('no website')
    return found
  })
  const inner = document.implementation.createHTMLDocument()
  // `contentDocument` has only a getter, so a plain assignment would not replace it. The page
  // writes into the document on `load`, hence the swap comes before the event.
  Object.defineProperty(frame, 'contentDocument', { value: inner })
  frame.dispatchEvent(new Event('load'))
  expect(inner.querySelector('object')!.data).toBe('https://mine.example/rules')
})

test('the user reads and changes what he says about himself', async () => {
  record('/User/findById', { signature: '安全第一' })
  await open('/pagesC/vpagesD/info/userInfo')
  await tap('个性签名')
  await soon(() => expect(here()).toBe('/pagesC/vpagesD/signature/personalSignature'))
  await soon(() => expect(top().querySelector('textarea')!.value).toBe('安全第一'))
})

test('a like is shown at once, and gone again when the server refuses it', async () => {
  // The list gets exactly one story with 3 likes, so one like must make it 4.
  const row = record('/PublicityManuscript/pageQuery')
  answerWith('/PublicityManuscript/pageQuery', [{ ...row, id: 'story', liked: false, likeNum: 3 }])
  await open('/pagesC/vpagesA/activity/index')
  await tap('宣传稿件', '点赞')
  expect(seen()).toContain('✓点赞 icon-zan-ac 4')
  // The refusal is set after the first like went through, so it meets only the second tap. That
  // tap takes the like back, and the refusal restores the 4.
  Object.assign(reply, { code: 1, msg: '暂不能点赞' })
  await tap('点赞')
  await soon(() => expect(seen()).toContain('✓点赞 icon-zan-ac 4'))
  expect(sent.map(({ body }) => body)).toEqual([
    { id: 'story', isOn: 'true' },
    { id: 'story', isOn: 'false' },
  ])
})

test('each list of the activities keeps what it was searched for', async () => {
  await open('/pagesC/vpagesA/activity/index')
  await search('篮球')
  expect(questions['/ActivityPhotos/pageQuery']).toEqual({ blurry: '篮球' })
  await tap('宣传稿件')
  // The search of one list must not reach the question of the other.
  expect(questions['/PublicityManuscript/pageQuery']).toEqual({})
  expect(seen()).not.toContain('篮球')
  await tap('日常剪影')
  expect(seen()).toContain('篮球')
})

test('a start without signal can be tried again', async () => {
  // The usual answers are kept here and put back before the second try. The failing ones are built
  // per call, since the body of a Response can be read only once.
  const answer = vi.mocked(fetch).getMockImplementation()
  vi.mocked(fetch).mockImplementation(async () => Response.json({ code: 1, msg: '暂时无法连接' }))
  await open('/pages/index/index')
  await soon(() => expect(seen()).toContain('重试'))
  vi.mocked(fetch).mockImplementation(answer!)
  await tap('重试')
  await soon(() => expect(here()).toBe('/pagesC/vpage/index/index'))
})

test('messages of a type stand under its name', async () => {
  // The name comes from `stit` in the query.
  await open('/pagesC/vpagesA/message/detail', { type: '1', stit: '点检提醒' })
  expect(top().querySelector('.van-nav-bar, header')!.textContent).toContain('点检提醒')
})
