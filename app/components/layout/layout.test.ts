// @vitest-environment happy-dom
import { beforeAll, expect, test, vi } from 'vitest'
import { settled, top } from '../../testing'
import { here, seen, show, startPlaces, tap } from '../testing'
import BottomSheet from './BottomSheet.vue'
import DraggableButton from './DraggableButton.vue'
import KtTabs from './KtTabs.vue'
import KtUcellItem from './KtUcellItem.vue'
import KtUnavbar from './KtUnavbar.vue'
import KtUtabs from './KtUtabs.vue'
import LoggedIn from './LoggedIn.vue'
import MenuSheet from './MenuSheet.vue'
import { mouseDrag } from './mouseDrag'
import SplashSlides from './SplashSlides.vue'
import TabBar from './TabBar.vue'
import TermsPopup from './TermsPopup.vue'

/**
 * Nine pages, three for each root. They have to exist because the bar leads to a different root
 * depending on role and `tree`.
 */
const homes = ['/pagesA/vpage', '/pagesB/vpage', '/pagesC/vpage'].flatMap(root => [
  `${root}/index/index`,
  `${root}/application/index`,
  `${root}/info/center`,
])
beforeAll(() => {
  // Scrolling is made to do nothing, so the outcome of no test here hangs on it.
  HTMLElement.prototype.scrollTo = () => undefined
  startPlaces('/pages/info/loginform', ...homes)
})

/**
 * A badge of 0 is not shown, and 120 is above what `KtTabs` writes out: it says 99+, where
 * `KtUtabs` says 120. `value` and `key` both identify a tab, so that either can be the one a page
 * uses.
 */
const list = [
  { value: 0, label: '待办', badge: 0, key: 'a' },
  { value: 1, label: '已办', badge: 120, key: 'b' },
]

// Each case gives its title, the part, its props and the text that is seen, where ✓ stands before
// what is chosen.
test.each<[string, object, object, string]>([
  ['tabs with what waits there', KtTabs, { list, modelValue: 1 }, '待办 ✓ 已办 99+'],
  ['tabs with keys of their own', KtTabs, { list, modelValue: 'a', valueName: 'key', labelName: 'key' }, '✓ a b 99+'],
  ['tabs with a line', KtUtabs, { list, modelValue: 'b', name: 'key' }, '待办 ✓ 已办 120'],
  ['a choice with its count', KtUcellItem, { item: { label: '早班', num: 3, unit: '人' }, active: true }, '✓ 早班 3'],
  [
    'a choice with another text',
    KtUcellItem,
    { item: { label: '早班', num: 3, unit: '人' }, valueName: 'unit' },
    '早班 人',
  ],
  ['a bar', KtUnavbar, { title: '任务' }, '返回 任务'],
  ['a bar without an arrow', KtUnavbar, { title: '任务', isBackIcon: false }, '任务'],
  [
    'a bar with a word in place of the arrow',
    KtUnavbar,
    { title: '任务', isBackIcon: false, backText: '取消' },
    '取消 取消 任务',
  ],
  ['the main pages', TabBar, {}, 'home 首页 work 工作台 center 我的'],
  ['a page that belongs to a main page', TabBar, { current: '工作台' }, 'home 首页 ✓ work-ac 工作台 center 我的'],
  ['a sheet', BottomSheet, { show: true, title: '更多' }, '更多 关闭 更多'],
  [
    'the terms of privacy',
    TermsPopup,
    { modelValue: 'privacy' },
    '隐私政策 关闭 隐私政策 我们只收集完成班组工作所需要的信息，并说明用途。 一、收集的信息。姓名、工号、手机号码、所属班',
  ],
  ['no terms', TermsPopup, {}, ''],
])('%s', async (_, part, props, expected) => {
  await show(part, props)
  // Only the terms are longer than 60 characters. Their beginning is enough to tell which of the
  // texts is shown.
  expect.soft(seen().slice(0, 60)).toBe(expected)
})

test.each([KtTabs, KtUtabs])('a tab is chosen', async part => {
  const { props } = await show(part, { list, modelValue: 1 })
  await tap('待办')
  // The chosen value is 0, which must not be mistaken for no choice. Four characters reach just
  // past the tick and the name of the first tab.
  expect([props.modelValue, seen().slice(0, 4)]).toEqual([0, '✓ 待办'])
})

test('a bar leads back, or where its page wants', async () => {
  await show(KtUnavbar)
  await tap('返回')
  // Without a function of its own the bar goes to the page beneath. With `customBack` it calls
  // that instead, and the path stays as it was.
  expect(here().path).toBe('/second')
  const customBack = vi.fn()
  await show(KtUnavbar, { customBack, backText: '取消' })
  await tap('取消')
  expect([customBack.mock.calls.length, here().path]).toEqual([1, '/pagesC/part'])
})

// The role decides on the root, 1 for pagesA and 3 for pagesB, but a `tree` that is given goes
// before the role.
test.each([
  [1, undefined, '/pagesA/vpage/application/index'],
  [3, undefined, '/pagesB/vpage/application/index'],
  [3, 1, '/pagesA/vpage/application/index'],
] as const)('the main pages of role %i', async (role, tree, path) => {
  await show(TabBar, { tree }, { role })
  await tap('工作台')
  expect(here().path).toBe(path)
})

test('a sheet closes with its button, and a menu with a choice', async () => {
  const sheet = await show(BottomSheet, { show: true })
  await tap('关闭')
  expect(sheet.props.show).toBe(false)
  const menu = await show(MenuSheet, { show: true, title: '更多', actions: [{ name: '收藏' }, { name: '下发' }] })
  await tap('下发')
  // The menu closes itself, and tells the action together with its place in the list, counted from
  // 0.
  expect([menu.props.show, menu.told]).toEqual([false, [['select', { name: '下发' }, 1]]])
  const terms = await show(TermsPopup, { modelValue: 'agreement' })
  await tap('关闭')
  // No terms at all is how the popup is closed, the same state as in the case without props above.
  expect(terms.props.modelValue).toBeUndefined()
})

test('the introduction is seen once', async () => {
  const { told } = await show(SplashSlides)
  expect(seen()).toBe(
    'splash-img1 生产任务管理 生产进度及时更新，项目成本自动核算 splash-img2 安全质量巡检 现场问题一键下发，结果反馈实时共享 splash-img3 设备点检保养 日常维护智能提醒，设备异常敏捷处理 立即体验',
  )
  await tap('立即体验')
  // Local storage holds text, so the flag is 'true' and not a boolean.
  expect([told, localStorage.launchFlag]).toEqual([[['done']], 'true'])
})

test('a floating button is moved by a drag, and only a tap counts', async () => {
  const { told } = await show(DraggableButton, { label: '新建' })
  const button = top().querySelector<HTMLElement>('[aria-label=新建]')!
  // No real pointer has the id 1, so capturing it is made to do nothing.
  Object.assign(button, { setPointerCapture: () => undefined })
  const press = async (type: string, clientX = 0, clientY = 0) => {
    button.dispatchEvent(new PointerEvent(type, { clientX, clientY, pointerId: 1 }))
    await settled()
  }
  const places = []
  // Four stories in a row: a move without a press does nothing; 5 pixels each way are still a tap;
  // 30 and 40 pixels are a drag, which leaves the button there and tells nothing; and a drag that
  // is cancelled puts it back from -40, -50 to -30, -40, where it had begun.
  for (const [type, x, y] of [
    ['pointermove', 90, 90],
    ['pointerdown', 100, 100],
    ['pointermove', 95, 95],
    ['pointerup', 95, 95],
    ['pointerdown', 100, 100],
    ['pointermove', 70, 60],
    ['pointerup', 70, 60],
    ['pointerdown', 100, 100],
    ['pointermove', 90, 90],
    ['pointercancel', 90, 90],
  ] as const) {
    await press(type, x, y)
    // The last number counts the taps told so far. It rises once, at the first `pointerup`.
    places.push(`${type} ${button.style.transform} ${told.length}`)
  }
  expect(places).toEqual([
    'pointermove translate(0px, 0px) 0',
    'pointerdown translate(0px, 0px) 0',
    'pointermove translate(0px, 0px) 0',
    'pointerup translate(0px, 0px) 1',
    'pointerdown translate(0px, 0px) 1',
    'pointermove translate(-30px, -40px) 1',
    'pointerup translate(-30px, -40px) 1',
    'pointerdown translate(-30px, -40px) 1',
    'pointermove translate(-40px, -50px) 1',
    'pointercancel translate(-30px, -40px) 1',
  ])
})

test('a mouse drags a row along, and chooses nothing when it lets go', () => {
  const row = document.createElement('div')
  const { pointerdown, pointermove, clickCapture } = mouseDrag()
  // Sends a fresh click through the handler, and answers 1 if it was kept from the row's content,
  // otherwise 0.
  const stopped = () => {
    const event = new Event('click')
    const stop = vi.spyOn(event, 'stopPropagation')
    clickCapture(event)
    return stop.mock.calls.length
  }
  // Has just the four fields that the handler reads, hence the cast.
  const move = (movementX: number, given = {}) =>
    pointermove({
      pointerType: 'mouse',
      buttons: 1,
      movementX,
      currentTarget: row,
      ...given,
    } as unknown as PointerEvent)
  row.scrollLeft = 50
  pointerdown()
  move(-5)
  move(9, { buttons: 0 })
  move(9, { pointerType: 'touch' })
  // Moving by -5 takes 50 to 55. The two moves by 9 are ignored, one for having no button pressed,
  // the other for being a touch. A way of exactly 5 is not above the limit, so the click goes
  // through.
  expect([row.scrollLeft, stopped()]).toEqual([55, 0])
  move(4)
  // The way adds up whatever its direction: 5 and 4 make 9, and the click is stopped, though the
  // row is just 1 from where it began.
  expect([row.scrollLeft, stopped()]).toEqual([51, 1])
  pointerdown()
  // A new press begins the way at 0 again, otherwise a plain click after a drag would be lost.
  expect(stopped()).toBe(0)
})

test('a page that only its link decides is for those who are logged in', async () => {
  await show(LoggedIn, {}, { slots: { default: () => '内部' } })
  expect(seen()).toBe('内部')
  localStorage.LOGIN_USER = 'false'
  await show(LoggedIn, {}, { slots: { default: () => '内部' } })
  expect(here().path).toBe('/pages/info/loginform')
  // The storage is shared by the tests of this file, so the login is put back for whatever runs
  // after this one.
  localStorage.LOGIN_USER = 'true'
})
