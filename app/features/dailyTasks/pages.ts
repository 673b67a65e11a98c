import type { PageRecord } from '../../platform/pages'

const detail = () => import('./Detail.vue')
const stub = () => import('./EditStub.vue')
const manual = () => import('./ManualGoods.vue')
const chooser = () => import('./StockChooser.vue')
const report = () => import('./Report.vue')
const editor = () => import('./GoodsEditor.vue')
const standard = () => import('./Standard.vue')
const consumption = () => import('./Consumption.vue')

export const pages: PageRecord[] = [
  { path: '/pagesA/vpageB/task/dailyTask/detail', title: '详情', screen: detail },
  { path: '/pagesC/vpagesB/task/dailyTask/detail', title: '详情', screen: detail, settings: { hasUnits: true } },
  { path: '/pagesB/vpageB/task/dailyTask/detail', title: '详情', screen: () => import('./DetailSample.vue') },
  { path: '/pagesA/vpageB/task/dailyTask/edit', title: '修改', screen: stub },
  { path: '/pagesC/vpagesB/task/dailyTask/edit', title: '修改', screen: stub },
  { path: '/pagesB/vpageB/task/dailyTask/edit', title: '修改', screen: stub },
  { path: '/pagesA/vpageB/task/dailyTask/addTools', title: '新增工器具', screen: manual },
  { path: '/pagesC/vpagesB/task/dailyTask/addTools', title: '新增工具器', screen: manual },
  { path: '/pagesA/vpageB/task/dailyTask/indexChoose', title: '选择物资', screen: chooser },
  { path: '/pagesC/vpagesB/task/dailyTask/indexChoose', title: '选择物资', screen: chooser },
  { path: '/pagesA/vpageB/task/dailyTask/taskProcessing', title: '任务提交', screen: report },
  { path: '/pagesC/vpagesB/task/dailyTask/taskProcessing', title: '任务提交', screen: report },
  { path: '/pagesA/vpageB/task/dailyTask/gohandle', title: '任务提交', screen: report, settings: { showsTask: true } },
  { path: '/pagesC/vpagesB/task/dailyTask/gohandle', title: '任务提交', screen: report, settings: { showsTask: true } },
  { path: '/pagesA/vpageB/task/dailyTask/materialInformation', title: '物资信息', screen: editor },
  { path: '/pagesC/vpagesB/task/dailyTask/materialInformation', title: '确认说明', screen: () => import('./Confirmation.vue') },
  { path: '/pagesC/vpagesB/task/dailyTask/materialInformationDeal', title: '物资信息', screen: editor },

  { path: '/pagesA/vpageB/task/standard/detail', title: '任务标准', screen: standard, settings: { by: ['operation', 'dailyTask'] } },
  { path: '/pagesC/vpagesB/task/standard/detail', title: '任务标准', screen: standard, settings: { by: ['operation', 'work', 'dailyTask'] } },
  { path: '/pagesB/vpageB/task/standard/detail', title: '任务标准', screen: standard, settings: { by: ['catalogue', 'work'] } },
  { path: '/pagesA/vpageB/task/material/consumption', title: '物料消耗', screen: consumption },
  { path: '/pagesC/vpagesB/task/material/consumption', title: '物料消耗', screen: consumption },
  { path: '/pagesB/vpageB/task/material/consumption', title: '物料消耗', screen: () => import('./ConsumptionSample.vue') },
]
