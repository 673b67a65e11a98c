import type { PageRecord } from '../../platform/pages'

export const pages: PageRecord[] = [
  {
    path: '/pagesD/deviceManagement/serviceRecord/index',
    title: '保养记录',
    screen: () => import('./Records.vue'),
    button: { text: '···', color: '#333333' },
    barColor: '#fff',
  },
  {
    path: '/pagesD/deviceManagement/serviceRecord/details',
    title: '保养记录详情',
    screen: () => import('./DeviceRecords.vue'),
    button: { text: '···', color: '#333333' },
    barColor: '#fff',
  },
  {
    path: '/pagesD/deviceManagement/maintenance/index',
    title: '设备保养',
    screen: () => import('./Plans.vue'),
    button: { text: '保养记录', color: '#3370FF' },
    barColor: '#fff',
  },
  {
    path: '/pagesD/deviceManagement/maintenance/detail',
    title: '保养详情',
    screen: () => import('./Entry.vue'),
    barColor: '#fff',
  },
]
