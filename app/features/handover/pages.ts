/*
 * Lists the pages for handing over a shift, each with its title and screen. Most entries go
 * through `inTrees`, which takes a path without its tree and, for nearly all of them, the roles it
 * is for; the samples at the end carry their full path. Each screen is a function around a dynamic
 * import, so it is loaded when it is called and not along with this list.
 */
import { Role } from '../../../contract/core/roles'
import type { PageRecord } from '../../platform/pages'
import { inTrees } from '../../platform/tree'

const { member, leader, district } = Role
/**
 * The roles that fill in real handovers. The district has samples at the same paths in its own
 * tree, so adding it here would set two entries against each other.
 */
const workers = [member, leader]
/**
 * Shared by two entries: the form's own task page, and `taskProcess`, which names no roles.
 */
const tasks = () => import('./TaskContent.vue')
/**
 * Shared by two entries with the same path, of which the district's adds the setting `isShort`.
 */
const confirmation = () => import('./Confirmation.vue')

export const pages: PageRecord[] = [
  ...inTrees(
    'vpageA/changeShifts/index',
    { title: '交接班', button: { text: '历史记录' }, screen: () => import('./HandoverForm.vue') },
    workers,
  ),
  ...inTrees('vpageA/changeShifts/taskContent', { title: '任务内容', screen: tasks }, workers),
  ...inTrees(
    'vpageA/changeShifts/taskContentdetails',
    { title: '任务内容', screen: () => import('./RecordTasks.vue') },
    workers,
  ),
  ...inTrees(
    'vpageA/changeShifts/indexChoose',
    { title: '工器具选择', screen: () => import('./ToolChooser.vue') },
    workers,
  ),
  ...inTrees(
    'vpageA/changeShifts/addTools',
    { title: '新增工器具', screen: () => import('../../components/goods/ManualTool.vue') },
    workers,
  ),
  ...inTrees(
    'vpageA/changeShifts/details',
    { title: '', ownBar: true, screen: () => import('./Records.vue') },
    workers,
  ),
  ...inTrees('vpageA/changeShifts/viewdetails', { title: '详情', screen: () => import('./Record.vue') }, workers),

  ...inTrees('vpageB/task/handover/detail', { title: '详情', screen: confirmation }, workers),
  ...inTrees('vpageB/task/handover/detail', { title: '详情', screen: confirmation, settings: { isShort: true } }, [
    district,
  ]),
  ...inTrees('vpageB/task/handover/taskProcess', { title: '任务内容', screen: tasks }),

  // Samples of the forms, for districts.
  { path: '/pagesB/vpageA/changeShifts/index', title: '交接班', screen: () => import('./samples/HandoverForm.vue') },
  { path: '/pagesB/vpageA/changeShifts/taskContent', title: '任务内容', screen: () => import('./samples/Tasks.vue') },
  {
    path: '/pagesB/vpageA/changeShifts/indexChoose',
    title: '工器具选择',
    // Unlike the other samples, this one takes its screen from the common goods components.
    screen: () => import('../../components/goods/SampleChooser.vue'),
  },
  { path: '/pagesB/vpageA/changeShifts/addTools', title: '新增工器具', screen: () => import('./samples/NewTool.vue') },
]
