/*
 * Registers the pages for making, listing and handing out plans, each under /pagesB/vpageA/plan
 * and loaded on demand. The choosers and the custom standard are shared components; what the
 * category chooser needs to know about plans reaches it through `settings`.
 */
import type { PageRecord } from '../../platform/pages'

/**
 * `next` and `custom` are paths without the tree and must agree with the entries for soperations
 * and customTask below. `demand` is a text for the user, asking for a category.
 */
const categories = { next: 'vpageA/plan/soperations', custom: 'vpageA/plan/customTask', demand: '请选择分类' }

export const pages: PageRecord[] = [
  { path: '/pagesB/vpageA/plan/statistics', title: '计划列表', ownBar: true, screen: () => import('./Statistics.vue') },
  { path: '/pagesB/vpageA/plan/index', title: '计划列表', screen: () => import('./PlanList.vue') },
  { path: '/pagesB/vpageA/plan/add', title: '新建计划', screen: () => import('./PlanForm.vue') },
  {
    path: '/pagesB/vpageA/plan/scate',
    title: '选择分类',
    screen: () => import('../../components/choosers/OperationCategories.vue'),
    settings: categories,
  },
  {
    path: '/pagesB/vpageA/plan/soperations',
    title: '选择工序',
    screen: () => import('../../components/choosers/OperationChooser.vue'),
  },
  { path: '/pagesB/vpageA/plan/customTask', title: '自定义任务', screen: () => import('./CustomTasks.vue') },
  {
    path: '/pagesB/vpageA/plan/customTaskDetail',
    title: '自定义任务标准',
    screen: () => import('../../components/records/CustomStandard.vue'),
  },
  {
    path: '/pagesB/vpageA/plan/detail',
    title: '任务列表',
    button: { text: '历史记录' },
    screen: () => import('./PlanItems.vue'),
  },
  { path: '/pagesB/vpageA/plan/historyRecord', title: '历史记录', screen: () => import('./History.vue') },
  { path: '/pagesB/vpageA/plan/taskItem', title: '任务分派', screen: () => import('./Allocation.vue') },
  { path: '/pagesB/vpageA/plan/records', title: '任务派发记录', ownBar: true, screen: () => import('./Records.vue') },
]
