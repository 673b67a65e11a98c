/*
 * Registers the page of one's own devices for members and leaders, loading its screen on demand.
 */
import { Role } from '../../../contract/core/roles'
import type { PageRecord } from '../../platform/pages'
import { inTrees } from '../../platform/tree'

export const pages: PageRecord[] = [
  ...inTrees('vpageD/equipment/myEquipment', { title: '我的设备', screen: () => import('./MyDevices.vue') }, [
    Role.member,
    Role.leader,
  ]),
]
