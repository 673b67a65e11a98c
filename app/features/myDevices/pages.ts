import type { PageRecord } from '../../platform/pages'

export const pages: PageRecord[] = [
  { path: '/pagesA/vpageD/equipment/myEquipment', title: '我的设备' },
  { path: '/pagesC/vpagesD/equipment/myEquipment', title: '我的设备' },
]
