import { expect, test } from 'vitest'
import { pages } from './pages'
import type { PageRecord } from './platform/pages'

const count = (has: (page: PageRecord) => unknown) => pages.filter(has).length

test('every page is registered once, the entry page first', () => {
  expect(pages).toHaveLength(723)
  expect(new Set(pages.map(page => page.path)).size).toBe(723)
  expect(pages[0]!.path).toBe('/pages/index/index')
})

test('the frame of the pages', () => {
  expect({
    ownBar: count(page => page.ownBar),
    noBackArrow: count(page => page.backArrow === false),
    button: count(page => page.button),
    pullDown: count(page => page.pullDown),
    shrinks: count(page => page.shrinks),
    still: count(page => page.still),
  }).toEqual({ ownBar: 159, noBackArrow: 3, button: 33, pullDown: 4, shrinks: 14, still: 3 })
})

test.each<Omit<PageRecord, 'screen'>>([
  { path: '/pages/info/loginform', title: '登录', ownBar: true },
  { path: '/pagesA/vpage/application/index', title: '应用中心', backArrow: false },
  { path: '/pagesB/vpageA/plan/detail', title: '任务列表', button: { text: '历史记录' } },
  { path: '/pagesC/vpagesA/task/wait/edit', title: '编辑任务', barColor: '#377DFF', barText: 'white' },
  { path: '/pagesC/vpagesA/hiddenDanger/hiddenDanger', title: '', ownBar: true, shrinks: true },
  { path: '/pagesC/vpagesD/collection/myCollection', title: '我的收藏', pullDown: true, still: true },
  {
    path: '/pagesD/deviceManagement/maintenance/index',
    title: '设备保养',
    button: { text: '保养记录', color: '#3370FF' },
    barColor: '#fff',
  },
])('$path', expected => {
  const { screen: _screen, settings: _settings, ...frame } = pages.find(page => page.path === expected.path)!
  expect(frame).toEqual(expected)
})
