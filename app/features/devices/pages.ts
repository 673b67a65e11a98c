import type { PageRecord } from '../../platform/pages'

const at = (page: string) => `/pagesD/deviceManagement/${page}`
/** Their button exports what is listed, or opens a menu. */
const more = { text: '···', color: '#333333' }

export const pages: PageRecord[] = [
  { path: at('checkTask'), title: '点检任务', barColor: '#fff', screen: () => import('./SingleCheck.vue') },
  { path: at('abnormalEquipment'), title: '当前异常设备', barColor: '#fff', screen: () => import('./AbnormalNow.vue') },
  {
    path: at('checkSummary'),
    title: '点检汇总',
    button: more,
    barColor: '#fff',
    screen: () => import('./MonthSummary.vue'),
  },
  {
    path: at('summaryDetails'),
    title: '点检汇总详情',
    ownBar: true,
    barColor: '#fff',
    screen: () => import('./MonthGrid.vue'),
  },

  {
    path: at('deviceCheck/index'),
    title: '设备点检',
    button: more,
    barColor: '#fff',
    screen: () => import('./DueDevices.vue'),
  },
  {
    path: at('deviceCheck/details'),
    title: '设备点检',
    button: { text: '', color: '#333333' },
    barColor: '#fff',
    screen: () => import('./DeviceCheck.vue'),
  },

  {
    path: at('checkException/checkExceptionHandle'),
    title: '设备异常处理',
    barColor: '#fff',
    screen: () => import('./CheckException.vue'),
  },
  { path: at('checkException/handle'), title: '异常处理', barColor: '#fff', screen: () => import('./HandleFault.vue') },

  {
    path: at('checkRecord/index'),
    title: '点检记录',
    button: more,
    barColor: '#fff',
    screen: () => import('./NewestChecks.vue'),
  },
  {
    path: at('checkRecord/details'),
    title: '点检详情',
    button: more,
    barColor: '#fff',
    screen: () => import('./CheckHistory.vue'),
  },
]
