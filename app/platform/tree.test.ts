// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { Role } from '../../contract/core/roles'
import { inTrees, roleOf, routeFor } from './tree'

const { member, leader, district } = Role

// The routes of each row stand in the order member, leader, district. The folder is swapped only
// where a letter from A to D follows `vpage`: for a leader 'vpageA/' becomes 'vpagesA/', while
// 'vpage/' stays.
test.each([
  ['vpageA/leave/leave', '/pagesA/vpageA/leave/leave', '/pagesC/vpagesA/leave/leave', '/pagesB/vpageA/leave/leave'],
  ['vpage/index/index', '/pagesA/vpage/index/index', '/pagesC/vpage/index/index', '/pagesB/vpage/index/index'],
  [
    'learning/index',
    '/pagesD/qualityImprovement/foreman/index',
    '/pagesD/qualityImprovement/person/index',
    '/pagesD/qualityImprovement/group/index',
  ],
])('%s is a page of each role', (page, ...routes) => {
  const roles = [member, leader, district]
  expect(roles.map(role => routeFor(role, page))).toEqual(routes)
  // The way back has to hold too: each route must name the role it was made for.
  expect(routes.map(roleOf)).toEqual(roles)
})

test('a shared page belongs to whoever opens it, and a whole route is one page for all', () => {
  localStorage.setItem('authType', '3')
  // '/pagesABC/x' starts with '/pagesA' but not with '/pagesA/', so it counts as shared and falls
  // to the stored role.
  expect([roleOf('/pagesD/deviceManagement/index'), roleOf('/pagesABC/x')]).toEqual([district, district])
  expect(routeFor(leader, '/pages/info/settings')).toBe('/pages/info/settings')
  // A role without a tree, such as 0, gets the pages of a member.
  expect(routeFor(0 as Role, 'vpageA/a')).toBe('/pagesA/vpageA/a')
  const record = { title: '请假', screen: async () => ({ default: {} }) }
  expect(inTrees('vpageA/a', record, [leader])).toEqual([{ path: '/pagesC/vpagesA/a', ...record }])
  expect(inTrees('vpageA/a', record)).toHaveLength(3)
})
