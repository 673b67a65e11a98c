/*
 * Lists the page records of scheduling, where leaders and districts share the same screens and
 * differ only in the `kind` in the settings. Each pair of role and kind runs through one list of
 * pages, and `inTrees` turns every entry into records for that role. Further records with full
 * paths load sample screens, and a last one shows members and leaders their own shifts. Screens
 * are imported inside functions, so a module is loaded only when its function is called.
 */
import { Role } from '../../../contract/core/roles'
import type { PageRecord } from '../../platform/pages'
import { inTrees } from '../../platform/tree'

const home = { title: '排班', screen: () => import('./Schedules.vue') }
const chooser = { title: '', ownBar: true, screen: () => import('./ChooseRows.vue') } as const
const grid = { title: '', ownBar: true, screen: () => import('./Grid.vue') } as const
const form = () => import('./PlanForm.vue')
const records = { title: '排班记录', ownBar: true, screen: () => import('./Records.vue') } as const

/** Leaders schedule the people of their team, districts their teams. */
const copies = (
  [
    [Role.leader, 'people'],
    [Role.district, 'teams'],
  ] as const
).flatMap(([role, kind]) => {
  const settings = { kind }
  // A page's own settings are spread after the kind, so `changes: true` joins it instead of
  // replacing it. The form and the grid rely on that flag to tell editing from creating.
  const page = (tail: string, record: Omit<PageRecord, 'path'>) =>
    inTrees(`vpageA/personSchedu/${tail}`, { ...record, settings: { ...settings, ...record.settings } }, [role])
  return [
    ...page('index', home),
    ...page('selectPersonAll', chooser),
    ...page('createSchedule', { title: '新增排班', screen: form }),
    ...page('toSchedule', grid),
    ...page('editSchedule', { title: '修改排班', screen: form, settings: { changes: true } }),
    ...page('toEditSchedule', { ...grid, settings: { changes: true } }),
    ...page('scheduInfo', records),
  ]
})

export const pages: PageRecord[] = [
  ...copies,

  {
    path: '/pagesA/vpageA/personSchedu/index',
    title: '排班',
    ownBar: true,
    screen: () => import('./samples/Home.vue'),
  },
  { path: '/pagesA/vpageA/personSchedu/selectPerson', title: '人员选择', screen: () => import('./samples/Form.vue') },
  {
    path: '/pagesA/vpageA/personSchedu/selectPersonAll',
    title: '',
    ownBar: true,
    screen: () => import('./samples/Chooser.vue'),
  },
  {
    path: '/pagesA/vpageA/personSchedu/toSchedule',
    title: '',
    ownBar: true,
    screen: () => import('./samples/Grid.vue'),
  },

  ...inTrees('vpageD/scheduling/myScheduling', { title: '我的排班', screen: () => import('./MyShifts.vue') }, [
    Role.member,
    Role.leader,
  ]),
]
