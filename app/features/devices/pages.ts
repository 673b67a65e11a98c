import type { PageRecord } from '../../platform/pages'

export const pages: PageRecord[] = [
  { path: '/pagesD/deviceManagement/checkTask', title: '点检任务', barColor: '#fff' },
  { path: '/pagesD/deviceManagement/abnormalEquipment', title: '当前异常设备', barColor: '#fff' },
  {
    path: '/pagesD/deviceManagement/checkSummary',
    title: '点检汇总',
    button: { text: '···', color: '#333333' },
    barColor: '#fff',
  },
  { path: '/pagesD/deviceManagement/summaryDetails', title: '点检汇总详情', ownBar: true, barColor: '#fff' },

  {
    path: '/pagesD/deviceManagement/deviceCheck/index',
    title: '设备点检',
    button: { text: '···', color: '#333333' },
    barColor: '#fff',
  },
  {
    path: '/pagesD/deviceManagement/deviceCheck/details',
    title: '设备点检',
    button: { text: '', color: '#333333' },
    barColor: '#fff',
  },

  { path: '/pagesD/deviceManagement/checkException/checkExceptionHandle', title: '设备异常处理', barColor: '#fff' },
  { path: '/pagesD/deviceManagement/checkException/handle', title: '异常处理', barColor: '#fff' },

  {
    path: '/pagesD/deviceManagement/checkRecord/index',
    title: '点检记录',
    button: { text: '···', color: '#333333' },
    barColor: '#fff',
  },
  {
    path: '/pagesD/deviceManagement/checkRecord/details',
    title: '点检详情',
    button: { text: '···', color: '#333333' },
    barColor: '#fff',
  },
]
