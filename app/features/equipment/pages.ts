import { Role } from '../../../contract/core/roles'
import type { PageRecord } from '../../platform/pages'
import { inTrees } from '../../platform/tree'

export const pages: PageRecord[] = [
  ...inTrees('vpageA/secondaryPage/equipmentAbnormality/index', { title: '设备异常' }),
  ...inTrees('vpageA/secondaryPage/equipmentAbnormality/erroMaindetails', { title: '详情' }),

  ...inTrees('vpageA/equipmenTmaint/index', { title: '设备保养', button: { text: '保养记录' } }),
  ...inTrees('vpageA/equipmenTmaint/indexChoose', { title: '设备保养' }),
  ...inTrees('vpageA/equipmenTmaint/maintenanceRecord', { title: '保养记录' }),
  ...inTrees('vpageA/equipmenTmaint/orgChoose', { title: '组织机构选择' }, [Role.member, Role.leader]),
  ...inTrees('vpageA/equipmenTmaint/maindetails', { title: '详情' }),

  ...inTrees('vpageA/equipmentSpotcheck/index', { title: '设备点检', button: { text: '点检记录' } }),
  ...inTrees('vpageA/equipmentSpotcheck/indexChoose', { title: '', ownBar: true }),
  ...inTrees('vpageA/equipmentSpotcheck/maintenanceRecord', { title: '点检记录' }),
  ...inTrees('vpageA/equipmentSpotcheck/maindetails', { title: '详情' }),
  ...inTrees('vpageA/equipmentSpotcheck/routinecheckdetails', { title: '点检项明细' }),
  ...inTrees('vpageA/equipmentSpotcheck/erroMaindetails', { title: '详情' }),
]
