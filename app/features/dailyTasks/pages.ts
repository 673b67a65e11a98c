import type { PageRecord } from '../../platform/pages'

export const pages: PageRecord[] = [
  { path: '/pagesA/vpageB/task/dailyTask/detail', title: '详情' },
  { path: '/pagesC/vpagesB/task/dailyTask/detail', title: '详情' },
  { path: '/pagesB/vpageB/task/dailyTask/detail', title: '详情' },
  { path: '/pagesA/vpageB/task/dailyTask/edit', title: '修改' },
  { path: '/pagesC/vpagesB/task/dailyTask/edit', title: '修改' },
  { path: '/pagesB/vpageB/task/dailyTask/edit', title: '修改' },
  { path: '/pagesA/vpageB/task/dailyTask/addTools', title: '新增工器具' },
  { path: '/pagesC/vpagesB/task/dailyTask/addTools', title: '新增工具器' },
  { path: '/pagesA/vpageB/task/dailyTask/indexChoose', title: '选择物资' },
  { path: '/pagesC/vpagesB/task/dailyTask/indexChoose', title: '选择物资' },
  { path: '/pagesA/vpageB/task/dailyTask/taskProcessing', title: '任务提交' },
  { path: '/pagesC/vpagesB/task/dailyTask/taskProcessing', title: '任务提交' },
  { path: '/pagesA/vpageB/task/dailyTask/gohandle', title: '任务提交' },
  { path: '/pagesC/vpagesB/task/dailyTask/gohandle', title: '任务提交' },
  { path: '/pagesA/vpageB/task/dailyTask/materialInformation', title: '物资信息' },
  { path: '/pagesC/vpagesB/task/dailyTask/materialInformation', title: '确认说明' },
  { path: '/pagesC/vpagesB/task/dailyTask/materialInformationDeal', title: '物资信息' },

  { path: '/pagesA/vpageB/task/standard/detail', title: '任务标准' },
  { path: '/pagesC/vpagesB/task/standard/detail', title: '任务标准' },
  { path: '/pagesB/vpageB/task/standard/detail', title: '任务标准' },
  { path: '/pagesA/vpageB/task/material/consumption', title: '物料消耗' },
  { path: '/pagesC/vpagesB/task/material/consumption', title: '物料消耗' },
  { path: '/pagesB/vpageB/task/material/consumption', title: '物料消耗' },
]
