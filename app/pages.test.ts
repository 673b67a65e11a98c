/*
 * Checks the assembled page table against itself, the kinds of application and the source text of
 * the app. Some tests look at the table alone: unique paths, the entry page, and how many pages
 * set a given field. The others turn page names into paths with routeFor, role by role, and look
 * those up in a shared set of registered paths. Missing pages are collected into a list that must
 * be empty, so a failure names them.
 */
import { expect, test } from 'vitest'
import { applicationKinds, type ApplicationKind } from '../contract/approvals/kinds'
import { Role } from '../contract/core/roles'
import { pages } from './pages'
import type { PageRecord } from './platform/pages'
import { routeFor } from './platform/tree'

test('every page is registered once, the entry page first', () => {
  expect(new Set(pages.map(page => page.path)).size).toBe(pages.length)
  expect(pages[0]!.path).toBe('/pages/index/index')
})

/** New pages only add to these. */
test.each<[keyof PageRecord, number]>([
  ['path', 723],
  ['ownBar', 159],
  ['backArrow', 3],
  ['button', 33],
  ['pullDown', 4],
  ['shrinks', 14],
  ['still', 3],
  ['ofUnit', 19],
])('no page has lost its %s', (part, known) => {
  // A field set to false counts too, as backArrow: false does, because only undefined is left out.
  expect(pages.filter(page => page[part] !== undefined).length).toBeGreaterThanOrEqual(known)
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
    button: { text: '保养记录' },
    barColor: '#fff',
    ofUnit: true,
  },
])('$path', expected => {
  // With screen and settings taken off, the rest must equal the expected frame, so a field added
  // to one of these pages fails the test as well.
  const { screen: _screen, settings: _settings, ...frame } = pages.find(page => page.path === expected.path)!
  expect(frame).toEqual(expected)
})

const paths = new Set(pages.map(page => page.path))
const roles = Object.values(Role)

test('every kind of application has its pages, for those who decide and for those who apply', () => {
  const kinds: ApplicationKind[] = Object.values(applicationKinds)
  // A kind without businessForm needs only the applicant's page.
  const needed = kinds.flatMap(({ businessForm, folder }) => [
    ...(businessForm ? [`vpageB${businessForm}`] : []),
    `vpageB/myCreation/${folder}/detail`,
  ])
  // Here the page must exist for every role, unlike in the next test, where one is enough.
  expect(needed.flatMap(page => roles.map(role => routeFor(role, page))).filter(path => !paths.has(path))).toEqual([])
})

test('whatever page the code names exists for somebody', () => {
  // Reads the files as plain text without running them. main.ts is left out: it names the gallery,
  // which it adds itself in development and which is not in this table.
  const sources = import.meta.glob<string>(['./**/*.{ts,vue}', '!./**/*.test.ts', '!./main.ts'], {
    query: '?raw',
    import: 'default',
    eager: true,
  })
  // Finds quoted names that end at the closing quote or at a question mark, so a query is cut off.
  // Names with a placeholder inside the path are not matched.
  const named = Object.values(sources).flatMap(text =>
    [...text.matchAll(/['`"]((?:vpage[A-D]?|learning|\/pages\w*)\/[\w/]+)[?'`"]/g)].map(([, page]) => page!),
  )
  // Guards the check below, which would pass without testing anything if the pattern stopped
  // matching.
  expect(named.length).toBeGreaterThan(500)
  // Some names are folders, to which the code adds the page.
  const exists = (path: string) => paths.has(path) || [...paths].some(known => known.startsWith(`${path}/`))
  // Leaders read such chapters on the page of the districts, and the code says so.
  const missing = ['/pagesC/vpagesC/expertise/subArticleDetail']
  expect(named.filter(page => !missing.includes(page) && !roles.some(role => exists(routeFor(role, page))))).toEqual([])
})
