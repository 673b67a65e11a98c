import type { PageRecord } from '../../platform/pages'

export const pages: PageRecord[] = [
  { path: '/pagesB/vpageA/plan/statistics', title: '计划列表', ownBar: true },
  { path: '/pagesB/vpageA/plan/index', title: '计划列表' },
  { path: '/pagesB/vpageA/plan/add', title: '新建计划' },
  { path: '/pagesB/vpageA/plan/scate', title: '选择分类' },
  { path: '/pagesB/vpageA/plan/soperations', title: '选择工序' },
  { path: '/pagesB/vpageA/plan/customTask', title: '自定义任务' },
  { path: '/pagesB/vpageA/plan/customTaskDetail', title: '自定义任务标准' },
  { path: '/pagesB/vpageA/plan/detail', title: '任务列表', button: { text: '历史记录' } },
  { path: '/pagesB/vpageA/plan/historyRecord', title: '历史记录' },
  { path: '/pagesB/vpageA/plan/taskItem', title: '任务分派' },
  { path: '/pagesB/vpageA/plan/records', title: '任务派发记录', ownBar: true },
]
