/*
 * Lists the pages around device checks and hands them to `devicePages`. Each screen is a function
 * around a dynamic import, so asking for it is what loads its component.
 */
import { devicePages, more } from '../../components/devices/devicePages'

/**
 * Keys continue `/pagesD/deviceManagement/`, so `useBackToDue` reaches `deviceCheck/index` by its
 * full path.
 */
export const pages = devicePages({
  checkTask: { title: '点检任务', screen: () => import('./SingleCheck.vue') },
  abnormalEquipment: { title: '当前异常设备', ofUnit: true, screen: () => import('./AbnormalNow.vue') },
  checkSummary: { title: '点检汇总', button: more, ofUnit: true, screen: () => import('./MonthSummary.vue') },
  summaryDetails: { title: '点检汇总详情', ownBar: true, screen: () => import('./MonthGrid.vue') },

  'deviceCheck/index': { title: '设备点检', button: more, ofUnit: true, screen: () => import('./DueDevices.vue') },
  'deviceCheck/details': {
    title: '设备点检',
    button: { ...more, text: '' },
    // The button above is a copy, so `more` itself stays unchanged for the other pages.
    screen: () => import('./DeviceCheck.vue'),
  },

  'checkException/checkExceptionHandle': { title: '设备异常处理', screen: () => import('./CheckException.vue') },
  'checkException/handle': { title: '异常处理', screen: () => import('./HandleFault.vue') },

  'checkRecord/index': { title: '点检记录', button: more, ofUnit: true, screen: () => import('./NewestChecks.vue') },
  'checkRecord/details': { title: '点检详情', button: more, screen: () => import('./CheckHistory.vue') },
})
