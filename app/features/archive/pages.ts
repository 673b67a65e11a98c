import type { PageRecord } from '../../platform/pages'

export const pages: PageRecord[] = [
  {
    path: '/pagesD/deviceManagement/index',
    title: '设备管理',
    ownBar: true,
    screen: () => import('./Hub.vue'),
    barColor: '#3370ff',
  },
  {
    path: '/pagesD/deviceManagement/equipmentArchives/index',
    title: '设备档案',
    screen: () => import('./Archive.vue'),
    button: { text: '···', color: '#333333' },
    barColor: '#fff',
  },
  {
    path: '/pagesD/deviceManagement/equipmentArchives/details',
    title: '设备详情',
    screen: () => import('./DeviceDetail.vue'),
    barColor: '#fff',
  },
]
