// @vitest-environment happy-dom
import { beforeAll, expect, test } from 'vitest'
import { Role } from '../../../contract/core/roles'
import { asked, open, record } from '../../../tests/wholeApp'
import { quiet, startVisits } from '../../../tests/visits'
import { here, tap } from '../../components/testing'
import { pressBack, relaunch } from '../../platform/navigator'
import type { Query } from '../../platform/stack'
import { routeFor } from '../../platform/tree'
import { soon } from '../../testing'

beforeAll(startVisits)

const { member, leader } = Role
const machines = '/pagesD/deviceManagement'

// The start page stands here three times because it has to ask three things anew, each checked in
// a case of its own.
test.each<[page: string, path: string]>([
  [`${machines}/index`, '/Device/query'],
  [`${machines}/index`, '/DeviceCheckRecord/countDeviceBy'],
  [`${machines}/index`, '/DeviceReplace/pageSummaryQuery'],
  [`${machines}/deviceCheck/index`, '/DeviceCheckRecord/pageQueryMerge'],
  [`${machines}/maintenance/index`, '/DeviceMaintainPlan/page'],
  ['/pagesC/vpagesB/task/spotCheck/spotCheck', '/DeviceTask/find'],
  ['/pagesC/vpagesA/equipmentSpotcheck/erroMaindetails', '/DeviceCheckRecord/findDetailById'],
])('whoever comes back to %s finds what %s says by then', async (page, path) => {
  relaunch('/start')
  await open(page, { id: '7' })
  // Any other page would do; it only has to cover the first, so that there is something to come
  // back from.
  await open(`${machines}/abnormalEquipment`)
  // Empties the shared list in place. The requests of the first visit would otherwise satisfy the
  // check below without any new one.
  asked.length = 0
  pressBack()
  await soon(() => expect(asked).toContain(path))
})

// `next` is only a part of the path, as the role decides on the rest. The label ··· opens the menu
// in which the following label is found.
test.each<[role: Role, page: string, taps: string[], next: string, query: Query]>([
  [leader, `${machines}/index`, ['保养记录'], `${machines}/serviceRecord/index`, {}],
  [leader, `${machines}/index`, ['当前异常设备'], `${machines}/abnormalEquipment`, {}],
  [leader, `${machines}/index`, ['本月换件金额(元)'], `${machines}/amountSummary/index`, {}],
  [leader, `${machines}/deviceCheck/index`, ['···', '点检记录'], `${machines}/checkRecord/index`, {}],
  [leader, `${machines}/deviceCheck/index`, ['···', '点检汇总'], `${machines}/checkSummary`, {}],
  [leader, 'vpageA/equipmentSpotcheck/erroMaindetails', ['点检项明细'], 'routinecheckdetails', { id: '7' }],
  [member, 'vpageA/equipmenTmaint/index', ['保养记录'], 'equipmenTmaint/maintenanceRecord', {}],
  [leader, 'vpageB/task/spotCheck/spotCheck', ['去处理'], 'task/spotCheck/toAllocate', { id: '7' }],
  [leader, 'vpageB/task/maintenance/maintenance', ['去处理'], 'task/maintenance/handle', { id: '7' }],
])('for role %i, %s leads after %j to %s', async (role, page, taps, next, query) => {
  // Only a task that is still open offers 去处理, which two of the cases tap.
  record('/DeviceTask/find', { isHandle: 0 })
  Object.assign(localStorage, { authType: role })
  relaunch('/start')
  await open(routeFor(role, page), { id: '7' })
  await tap(...taps)
  await quiet()
  // `toMatchObject` looks at the listed fields only, so whatever else `here` returns does not
  // matter.
  expect(here()).toMatchObject({ path: expect.stringContaining(next), query })
})
