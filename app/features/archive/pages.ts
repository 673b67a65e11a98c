/*
 * Registers the screens for the device hub, the archive and a single device under path endings,
 * two of which `tiles` or `more` style navigation relies on staying as they are.
 */
import { devicePages, more } from '../../components/devices/devicePages'

export const pages = devicePages({
  index: { title: '设备管理', ownBar: true, barColor: '#3370ff', ofUnit: true, screen: () => import('./Hub.vue') },
  'equipmentArchives/index': { title: '设备档案', button: more, ofUnit: true, screen: () => import('./Archive.vue') },
  'equipmentArchives/details': { title: '设备详情', screen: () => import('./DeviceDetail.vue') },
})
