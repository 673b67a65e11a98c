/*
 * Hands the maintenance pages to devicePages, keyed by path: plans, an entry and the records, each
 * with a screen that is imported only when asked for.
 */
import { devicePages, more } from '../../components/devices/devicePages'

export const pages = devicePages({
  'maintenance/index': {
    title: '设备保养',
    button: { text: '保养记录' },
    ofUnit: true,
    screen: () => import('./Plans.vue'),
  },
  'maintenance/detail': { title: '保养详情', screen: () => import('./Entry.vue') },
  'serviceRecord/index': { title: '保养记录', button: more, ofUnit: true, screen: () => import('./Records.vue') },
  'serviceRecord/details': { title: '保养记录详情', button: more, screen: () => import('./DeviceRecords.vue') },
})
