/*
 * Lists the pages for daily tasks, the standards of work and the goods consumed, each as a path
 * with a title and the screen to load. Trees often share a screen and differ only in `settings`,
 * so a change to a screen reaches several paths. Where a tree needs another screen, it has an
 * entry of its own, and the `inTrees` call beside it names the roles that are left.
 */
import { Role } from '../../../contract/core/roles'
import type { PageRecord } from '../../platform/pages'
import { inTrees } from '../../platform/tree'

/**
 * The loaders are functions, so a screen is imported when its loader is called and not when this
 * list is read.
 */
const detail = () => import('./Detail.vue')
const manual = () => import('../../components/goods/ManualTool.vue')
const report = () => import('./Report.vue')
const editor = () => import('./GoodsEditor.vue')
const standard = () => import('./Standard.vue')

/**
 * One ending can lead to different screens: `materialInformation` is the goods editor in tree A
 * and the confirmation in tree C, where the editor is `materialInformationDeal`. `editors` in
 * `goods.ts` relies on this, so the two must change together. In `by`, the order counts: the
 * source named first is preferred when the query has ids for several.
 */
export const pages: PageRecord[] = [
  { path: '/pagesA/vpageB/task/dailyTask/detail', title: '详情', screen: detail },
  { path: '/pagesC/vpagesB/task/dailyTask/detail', title: '详情', screen: detail, settings: { hasUnits: true } },
  { path: '/pagesB/vpageB/task/dailyTask/detail', title: '详情', screen: () => import('./DetailSample.vue') },
  ...inTrees('vpageB/task/dailyTask/edit', { title: '修改', screen: () => import('./EditStub.vue') }),
  { path: '/pagesA/vpageB/task/dailyTask/addTools', title: '新增工器具', screen: manual },
  { path: '/pagesC/vpagesB/task/dailyTask/addTools', title: '新增工具器', screen: manual },
  ...inTrees('vpageB/task/dailyTask/indexChoose', { title: '选择物资', screen: () => import('./StockChooser.vue') }, [
    Role.member,
    Role.leader,
  ]),
  { path: '/pagesA/vpageB/task/dailyTask/taskProcessing', title: '任务提交', screen: report },
  {
    path: '/pagesC/vpagesB/task/dailyTask/taskProcessing',
    title: '任务提交',
    screen: report,
    settings: { empties: 'excess' },
  },
  ...inTrees('vpageB/task/dailyTask/gohandle', { title: '任务提交', screen: report, settings: { showsTask: true } }, [
    Role.member,
    Role.leader,
  ]),
  { path: '/pagesA/vpageB/task/dailyTask/materialInformation', title: '物资信息', screen: editor },
  {
    path: '/pagesC/vpagesB/task/dailyTask/materialInformation',
    title: '确认说明',
    // Opened with the id of a task that is not waiting for confirmation, this page says so and
    // offers no buttons.
    screen: () => import('./Confirmation.vue'),
  },
  { path: '/pagesC/vpagesB/task/dailyTask/materialInformationDeal', title: '物资信息', screen: editor },

  {
    path: '/pagesA/vpageB/task/standard/detail',
    title: '任务标准',
    screen: standard,
    settings: { by: ['operation', 'dailyTask'] },
  },
  {
    path: '/pagesC/vpagesB/task/standard/detail',
    title: '任务标准',
    screen: standard,
    settings: { by: ['operation', 'work', 'dailyTask'] },
  },
  {
    path: '/pagesB/vpageB/task/standard/detail',
    title: '任务标准',
    screen: standard,
    settings: { by: ['catalogue', 'work'] },
  },
  ...inTrees('vpageB/task/material/consumption', { title: '物料消耗', screen: () => import('./Consumption.vue') }, [
    Role.member,
    Role.leader,
  ]),
  {
    path: '/pagesB/vpageB/task/material/consumption',
    title: '物料消耗',
    // Tree B has its own screen here, which is why the entry above is limited to members and
    // leaders.
    screen: () => import('./ConsumptionSample.vue'),
  },
]
